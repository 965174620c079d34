/** Remembers the voice channel that I am in, and goes back there when the program starts again. */
import { voiceBeforeReload } from '../core/reload.ts';
import { ClientStore } from '../core/store/index.ts';
import { currentPrefs, uiStore } from '../core/stores/index.ts';
import { translate } from '../core/translate.ts';
import { voiceFacade, type VoiceSession, voiceSessionStore } from '../core/voice/index.ts';
import { toast } from '../shell/kit/index.ts';

/** Remembers from now on, and goes back as soon as somebody is signed in. Returns what ends it. */
export function setupVoiceRejoin(): () => void {
  const listening = new AbortController();
  const { signal } = listening;
  // With the page its session ends too, but nobody has left.
  let isClosing = false;
  window.addEventListener('pagehide', () => (isClosing = true), { capture: true, signal });
  window.addEventListener('pageshow', () => (isClosing = false), { signal });

  const stopRemembering = voiceSessionStore.subscribe((session, before) => {
    if (!isClosing && (session.status !== before.status || session.channelId !== before.channelId)) {
      remember(session);
    }
  });
  let stopWaiting = () => {};
  const tryOnce = () => {
    const { booting, me } = ClientStore.getState();
    if (booting || !me) return false;
    stopWaiting();
    void rejoin();
    return true;
  };
  if (!tryOnce()) stopWaiting = ClientStore.subscribe(tryOnce);
  return () => {
    listening.abort();
    stopRemembering();
    stopWaiting();
  };
}

/** Calls aren't remembered: the other side may have hung up long ago. */
function remember({ status, serverId, channelId }: VoiceSession): void {
  const { lastVoice, set } = currentPrefs();
  if (status === 'connected' && serverId && channelId) {
    const isSame = lastVoice?.serverId === serverId && lastVoice.channelId === channelId;
    if (!isSame) set({ lastVoice: { serverId, channelId } });
  } else if (status === 'idle' && lastVoice) {
    set({ lastVoice: null });
  }
}

async function rejoin(): Promise<void> {
  const before = voiceBeforeReload();
  if (before) {
    // Deafened means muted too, and whoever hears again then mustn't be heard unless they want it.
    if (before.muted) voiceFacade.toggleMute();
    if (before.deafened) voiceFacade.toggleDeafen();
    await voiceFacade.join(before.serverId, before.channelId).catch(() => {});
    if (before.wasSharing) {
      toast.info(translate('Yayının durdu'), {
        description: translate('Sayfa yeniden açıldı.'),
        action: { label: translate('Yayınla'), onClick: () => uiStore.getState().openSharePicker() },
      });
    }
    return;
  }
  const { autoJoinVoice, lastVoice } = currentPrefs();
  if (!autoJoinVoice || !lastVoice || voiceSessionStore.getState().status !== 'idle') return;
  if (!ClientStore.getState().servers.some(({ id }) => id === lastVoice.serverId)) return;
  await voiceFacade.join(lastVoice.serverId, lastVoice.channelId).catch(() => {});
}
