/** Asks for the user's attention: the taskbar button flashes until the window is looked at. */
import { app } from 'electron';
import { diag } from '../diag.ts';
import { onIpc } from '../guard.ts';
import { host, liveWin, news } from '../host.ts';
import { isMac } from '../machine.ts';

export function stopAttention(): void {
  if (!isMac()) liveWin()?.flashFrame(false);
}

export function setupAttention(): void {
  onIpc('window:attention', () => {
    const window = liveWin();
    if (!window || (window.isFocused() && !window.isMinimized() && window.isVisible())) return;
    // A flashing button would be seen in the shared picture.
    if (host.voice.sharing) {
      diag('attention.skipped', 'sharing');
      return;
    }
    diag('attention');
    if (isMac()) app.dock?.bounce('informational');
    else window.flashFrame(true);
  });
  news.on('voice', (now, before) => {
    if (now.sharing && !before.sharing) stopAttention();
  });
}
