/** Games beside a voice channel. Nothing of them is loaded before the panel is first shown. */
import { lazyWithRetry } from '../core/lazy.ts';
import { registerSlots } from '../shell/slots.tsx';

export const setupGames = (): void =>
  registerSlots({ gamePanel: lazyWithRetry(async () => (await import('./GamePanel.tsx')).GamePanel) });
