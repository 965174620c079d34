/** Brings people back into the voice channel or call in which the page ended: by itself, or when the program starts. */
import type { Ready } from '../../domain/frames.ts';
import { gateway } from '../core/gateway/index.ts';
import {
  forgetVoicePlace,
  keepVoicePlace,
  keepVoicePlaceForRestart,
  takeVoicePlace,
} from '../core/reload.ts';
import { ClientStore } from '../core/store/index.ts';
import { currentPrefs } from '../core/stores/index.ts';
import { translate } from '../core/translate.ts';
import { voiceFacade, type VoiceSession, voiceSessionStore } from '../core/voice/index.ts';
import { tellPicturesEnd } from './tell-ends.ts';

/** A call that makes the page crash mustn't do so again and again. */
const CALM_MS = 60_000;

const KEPT = [
  'status',
  'channelId',
  'muted',
  'deafened',
  'sharing',
  'camera',
] as const satisfies (keyof VoiceSession)[];

/** Remembers from now on, and goes back as soon as somebody is signed in. Returns what ends it. */
export function setupVoiceRejoin(): () => void {
  const listening = new AbortController();
  const { signal } = listening;
  // With the page its session ends too, but nobody has left.
  let isClosing = false;
  const close = () => {
    isClosing = true;
    forgetVoicePlace();
  };
  window.addEventListener('pagehide', close, { capture: true, signal });
  window.addEventListener('pageshow', () => (isClosing = false), { signal });

  const stopRemembering = voiceSessionStore.subscribe((session, before) => {
    if (isClosing) return;
    if (KEPT.some((name) => session[name] !== before[name])) keepVoicePlace();
    if (session.status !== before.status || session.channelId !== before.channelId) remember(session);
  });
  const stopUpdates = window.korva?.onUpdateStatus(({ state }) => {
    if (state === 'installing') keepVoicePlaceForRestart();
  });
  const stopWaiting = gateway.onFrame('ready', ({ voice_elsewhere }) => {
    stopWaiting();
    void goBack(voice_elsewhere);
  });
  return () => {
    listening.abort();
    stopRemembering();
    stopUpdates?.();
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

async function goBack(elsewhere: Ready['voice_elsewhere']): Promise<void> {
  const place = takeVoicePlace();
  // It would take the call from another window or device.
  if (elsewhere === 'connected' || voiceSessionStore.getState().status !== 'idle') return;
  if (place) {
    // After a crash only as long as the others still see them there.
    const isCrash = elsewhere === 'lost' && Date.now() - place.returnedAt > CALM_MS;
    if (!place.isReload && !isCrash) return;
    // Deafened means muted too, and whoever hears again then mustn't be heard unless they want it.
    if (place.muted) voiceFacade.toggleMute();
    if (place.deafened) voiceFacade.toggleDeafen();
    await voiceFacade.join(place.serverId, place.channelId).catch(() => {});
    return tellPicturesEnd(place, translate('Sayfa yeniden açıldı.'));
  }
  const { autoJoinVoice, lastVoice } = currentPrefs();
  // Browsers get the setting with the account, but don't show it.
  if (!window.korva || !autoJoinVoice || !lastVoice) return;
  if (!ClientStore.getState().servers.some(({ id }) => id === lastVoice.serverId)) return;
  await voiceFacade.join(lastVoice.serverId, lastVoice.channelId).catch(() => {});
}
