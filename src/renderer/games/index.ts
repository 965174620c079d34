/** Games beside a voice channel. Nothing of them is loaded before the panel is first shown. */
import { lazyWithRetry } from '../core/lazy.ts';
import { addToCatalog, currentLanguage } from '../core/translate.ts';
import { registerSlots } from '../shell/slots.tsx';

export const setupGames = (): void => registerSlots({ gamePanel: lazyWithRetry(loadGamePanel) });

async function loadGamePanel() {
  if (currentLanguage === 'en') addToCatalog((await import('../catalog/games/index.ts')).gameTexts);
  return (await import('./GamePanel.tsx')).GamePanel;
}
