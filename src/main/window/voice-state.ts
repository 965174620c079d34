/** Keeps what the page says about the call; the tray, the hotkeys and others follow it. */
import type { DesktopVoiceState } from '../../bridge/korva.ts';
import { onIpc } from '../guard.ts';
import { host, liveWin, news, NOT_IN_VOICE } from '../host.ts';

export function applyVoiceState(state: DesktopVoiceState): void {
  const before = host.voice;
  host.voice = state;
  // Blurring the camera needs every frame, also while the window is hidden.
  liveWin()?.webContents.setBackgroundThrottling(!(state.connected && state.blur));
  news.emit('voice', state, before);
}

export function setupVoiceState(): void {
  // A call ends with its page, which can't say so any more.
  news.on('newPage', () => applyVoiceState(NOT_IN_VOICE));
  onIpc('voice:state', (received) => {
    if (typeof received !== 'object' || !received) return;
    const state = { ...NOT_IN_VOICE };
    for (const field of Object.keys(state) as (keyof DesktopVoiceState)[]) {
      state[field] = (received as Record<string, unknown>)[field] === true;
    }
    applyVoiceState(state);
  });
}
