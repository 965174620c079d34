/** The first module of the page: diagnostics, what the server is asked first, the English catalog if it's wanted, then everything else. */
import { diagEvent, installDiagHooks } from '../core/diagnostics.ts';
import { currentLanguage, installCatalog } from '../core/translate.ts';
import { askForFirstScreen } from './ask-ahead.ts';

installDiagHooks();
askForFirstScreen();
void loadCatalogAndBoot();

async function loadCatalogAndBoot(): Promise<void> {
  document.documentElement.lang = currentLanguage;
  if (currentLanguage === 'en') {
    try {
      installCatalog((await import('../catalog/index.ts')).EN);
    } catch (error) {
      diagEvent('i18n.load-failed', String(error));
    }
  }
  // This makes it a file of its own: browsers read two side by side.
  void import('react-dom/client');
  await import('./main.tsx');
}
