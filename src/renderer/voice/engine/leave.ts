import { diagEvent } from '../../core/diagnostics.ts';
import { uiTones } from '../../core/sounds/index.ts';
import { ClientStore } from '../../core/store/index.ts';
import { IDLE_VOICE_SESSION, type VoiceSession, voiceSessionStore } from '../../core/voice/index.ts';
import type { VoiceEngine } from './voice-engine.ts';

/** Everybody learns of it at once; the promise is for the room's end. */
export async function leave(
  engine: VoiceEngine,
  sound = true,
  announce = true,
  reconnecting = false,
): Promise<void> {
  const { status, serverId, channelId, set } = voiceSessionStore.getState();
  const isTold = announce && status !== 'idle';
  if (engine.room) diagEvent('voice.leave');
  engine.joinSeq += 1;
  const seq = engine.joinSeq;
  if (!reconnecting) engine.rejoinId += 1;
  if (isTold) {
    engine.announceLeave();
    if (sound) uiTones.selfLeave();
  } else if (!reconnecting) {
    engine.announced = null;
  }
  set(reconnecting ? { status: 'reconnecting' } : { status: 'idle', serverId: null, channelId: null });

  await closeRoom(engine);
  // A newer join or leave has the session.
  if (seq !== engine.joinSeq) return;
  forgetSession(engine, reconnecting);
  if (isTold && serverId && channelId) ClientStore.getState().leaveVoiceView(serverId, channelId);
}

/** Once for everybody who asks meanwhile. No new room is opened before it is done. */
export function closeRoom(engine: VoiceEngine): Promise<void> {
  engine.leaving ??= Promise.resolve()
    .then(() => takeDown(engine))
    .finally(() => void (engine.leaving = null));
  return engine.leaving;
}

async function takeDown(engine: VoiceEngine): Promise<void> {
  const { room, mic, proc, playbackCtx, players } = engine;
  // First, and whatever else takes its time: nobody is heard any more.
  mic?.stop();
  // Both begin by ending the capture. What they still have to tell the room goes with the room.
  engine.stopShare(false).catch(() => {});
  engine.stopCamera().catch(() => {});
  engine.stopStats();
  engine.mic = engine.proc = null;
  for (const player of players.values()) player.stop();
  players.clear();
  await Promise.allSettled([room?.disconnect(), proc?.destroy()]);
  room?.removeAllListeners();
  playbackCtx?.close().catch(() => {});
  engine.room = engine.playbackCtx = null;
  engine.parkCaptureCtx();
}

/** Takes back everything that belonged to one room; a rejoin keeps what the user chose in it. */
export function forgetSession(engine: VoiceEngine, reconnecting: boolean): void {
  clearTimeout(engine.graceTimer);
  engine.streamGrace.clear();
  const session = voiceSessionStore.getState();
  const kept = reconnecting ? [...KEPT, ...KEPT_BY_REJOIN] : KEPT;
  session.set({
    ...IDLE_VOICE_SESSION,
    ...(Object.fromEntries(kept.map((name) => [name, session[name]])) as Partial<VoiceSession>),
  });
}

const KEPT = [
  'status',
  'serverId',
  'channelId',
  'muted',
  'deafened',
  'noiseInUse',
  'watchQuality',
  // The next microphone opens for the key that is still held.
  'pttActive',
] as const satisfies (keyof VoiceSession)[];

const KEPT_BY_REJOIN = [
  'watching',
  'watchingAlso',
  'popped',
  'ptmActive',
  'gameMuted',
  'serverMuted',
  'serverDeafened',
] as const satisfies (keyof VoiceSession)[];
