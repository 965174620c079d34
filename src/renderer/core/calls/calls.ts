/** Ringing, answering and declining in conversations. */
import type { Id } from '../../../domain/records.ts';
import { gateway } from '../gateway/index.ts';
import { closeNoticesFor } from '../notices/desktop-notices.ts';
import { isTellingWindow } from '../notices/telling-window.ts';
import { uiTones } from '../sounds/ui-tones.ts';
import { ClientStore, followState, goToPlace, valuesOf } from '../store/index.ts';
import { voiceStatesIn } from '../store/indexes.ts';
import { voiceFacade } from '../voice/voice-facade.ts';
import { voiceSessionStore } from '../voice/voice-session-store.ts';
import { callNoticeKey, RING_MS } from './incoming-call.ts';

const TONE_EVERY_MS = 2500;

let giveUpTimer: ReturnType<typeof setTimeout> | undefined;

/** Goes into the conversation's voice, and rings only if that worked. */
export async function startCall(dmId: Id): Promise<void> {
  const hasJoined = await voiceFacade.join(null, dmId).catch(() => false);
  if (!hasJoined || voiceSessionStore.getState().channelId !== dmId) return;
  gateway.send('call_ring', { channel_id: dmId });
  ClientStore.setState({ outgoingCall: dmId });
  clearTimeout(giveUpTimer);
  giveUpTimer = setTimeout(() => endOutgoingCall(dmId, true), RING_MS);
}

/** `cancel`: nobody answered, so it stops ringing there too. */
function endOutgoingCall(dmId: Id, cancel = false): void {
  if (ClientStore.getState().outgoingCall !== dmId) return;
  clearTimeout(giveUpTimer);
  ClientStore.setState({ outgoingCall: null });
  if (cancel) gateway.send('call_cancel', { channel_id: dmId });
}

export async function acceptCall(): Promise<void> {
  const { incomingCall } = ClientStore.getState();
  if (!incomingCall) return;
  ClientStore.setState({ incomingCall: null });
  goToPlace(null, incomingCall.channelId);
  // The engine says itself why a join failed.
  await voiceFacade.join(null, incomingCall.channelId).catch(() => {});
}

export function declineCall(): void {
  const { incomingCall } = ClientStore.getState();
  if (!incomingCall) return;
  ClientStore.setState({ incomingCall: null });
  gateway.send('call_decline', { channel_id: incomingCall.channelId });
}

let toneTimer: ReturnType<typeof setInterval> | undefined;

/** Rings for as long as a call waits for an answer. */
function updateCallTones(): void {
  const { incomingCall, outgoingCall } = ClientStore.getState();
  if (!incomingCall && !outgoingCall) {
    clearInterval(toneTimer);
    toneTimer = undefined;
  } else if (!toneTimer) {
    playCallTone();
    toneTimer = setInterval(playCallTone, TONE_EVERY_MS);
  }
}

function playCallTone(): void {
  const { incomingCall, outgoingCall, myPresence } = ClientStore.getState();
  if (incomingCall && myPresence.status !== 'dnd') {
    if (isTellingWindow()) uiTones.ring();
  } else if (outgoingCall) uiTones.ringback();
}

/** Rings while a call waits, and ends it when it is answered or left. Returns what ends that. */
export function setupCalls(): () => void {
  const ends = [
    // Also when the call begins: somebody may be waiting there already.
    followState(['outgoingCall', 'voiceStates'], () => {
      const { outgoingCall, voiceStates, me } = ClientStore.getState();
      if (!outgoingCall) return;
      const isAnswered = valuesOf(voiceStates).some(
        ({ server_id, channel_id, user_id }) =>
          server_id === null && channel_id === outgoingCall && user_id !== me?.id,
      );
      if (isAnswered) endOutgoingCall(outgoingCall);
    }),
    ClientStore.subscribe((now, before) => {
      const ringing = now.incomingCall?.channelId;
      if (ringing) {
        const inCall = voiceStatesIn(now.voiceStates, ringing);
        // Answered on another device, or by joining from the conversation; or the caller has gone without a word.
        if (!inCall.length || inCall.some(({ user_id }) => user_id === now.me?.id)) {
          ClientStore.setState({ incomingCall: null });
        }
      }
      if (now.incomingCall !== before.incomingCall || now.outgoingCall !== before.outgoingCall) {
        updateCallTones();
      }
      const rang = before.incomingCall?.channelId;
      if (rang && rang !== now.incomingCall?.channelId) closeNoticesFor(callNoticeKey(rang));
    }),
    voiceSessionStore.subscribe((now, before) => {
      if (before.channelId && now.channelId !== before.channelId) endOutgoingCall(before.channelId, true);
    }),
  ];
  return () => ends.forEach((end) => end());
}
