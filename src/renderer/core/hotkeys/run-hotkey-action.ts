/** What the keys do, whether they were pressed in the window or came from the host. */
import { playFavoriteSound } from '../sounds/soundboard.ts';
import { ClientStore } from '../store/index.ts';
import { prefsStore } from '../stores/prefs-store.ts';
import { uiStore } from '../stores/ui-store.ts';
import { toast } from '../toast.ts';
import { translate } from '../translate.ts';
import { noShareReason } from '../voice/no-share-reason.ts';
import { voiceFacade } from '../voice/voice-facade.ts';
import { voiceSessionStore } from '../voice/voice-session-store.ts';

/**
 * Store state is read once per press, so each case decides on the same snapshot. An id that
 * matches no case and isn't a sound does nothing.
 */
export function runHotkeyAction(id: string): void {
  const session = voiceSessionStore.getState();
  const { status, sharing } = session;
  const ui = uiStore.getState();
  switch (id) {
    case 'mute':
      return voiceFacade.toggleMute();
    case 'deafen':
      return voiceFacade.toggleDeafen();
    case 'leave':
      // Anything but idle can be left, so a connection still being made can be given up too.
      if (status !== 'idle') voiceFacade.leave().catch(() => {});
      return;
    case 'camera':
      if (status === 'connected') voiceFacade.toggleCamera();
      return;
    case 'stream': {
      if (status !== 'connected') return;
      // Stopping comes before the refusal check: a running share can be ended even when a new one
      // would be refused.
      if (sharing) return void voiceFacade.stopShare().catch(() => {});
      const refusal = noShareReason(session);
      if (refusal) return void toast.error(refusal);
      // The key may have been pressed outside the window, and the picker opens inside it.
      window.korva?.showWindow();
      return ui.openSharePicker();
    }
    case 'overlay':
      return toggleOverlay();
    case 'switcher':
      // Before anybody is signed in it would open later, over their first screen.
      return ClientStore.getState().me ? ui.toggleSwitcher() : undefined;
    case 'settings':
      return ui.settings === null ? ui.openSettings() : undefined;
    default: {
      // Exactly one digit: "sound3" plays 3, while "sound12" matches nothing.
      const sound = /^sound(\d)$/.exec(id)?.[1];
      if (sound) void playFavoriteSound(Number(sound));
    }
  }
}

/** For the actions that last as long as the key is held. */
export function applyHoldAction(id: string, down: boolean): void {
  // Both press and release must arrive here, since `down` is passed on as it is.
  if (id === 'ptt') voiceFacade.pushToTalk(down);
  else if (id === 'ptm') voiceFacade.pushToMute(down);
}

function toggleOverlay(): void {
  // `overlay` keeps the value from before the switch, so true below means it has just been hidden.
  const { overlay, set } = prefsStore.getState();
  set({ overlay: !overlay });
  toast.info(overlay ? translate('Oyun içi bindirme gizlendi') : translate('Oyun içi bindirme açık'), {
    id: 'overlay-toggle',
    duration: 1500,
  });
}
