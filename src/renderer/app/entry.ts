/** The first module of the page: diagnostics, then the English catalog if it's wanted, then everything else. */
import { diagEvent, installDiagHooks } from '../core/diagnostics.ts';
import { currentLanguage, installCatalog } from '../core/translate.ts';

installDiagHooks();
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
  await import('./main.tsx');
}
