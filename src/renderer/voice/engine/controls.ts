/** Mute and deafen, by the user, by a game, by the channel for inactive people. */
import type { Id } from '../../../domain/records.ts';
import { diagEvent } from '../../core/diagnostics.ts';
import { uiTones } from '../../core/sounds/index.ts';
import { isEffectivelyMuted, voiceSessionStore } from '../../core/voice/index.ts';
import type { VoiceEngine } from './voice-engine.ts';

export function toggleMute(engine: VoiceEngine): void {
  const { deafened, muted } = voiceSessionStore.getState();
  // Who wants to speak wants to hear the answer.
  if (deafened) setDeafened(engine, false, false);
  else setMuted(engine, !muted);
}

export const toggleDeafen = (engine: VoiceEngine): void =>
  setDeafened(engine, !voiceSessionStore.getState().deafened);

function setMuted(engine: VoiceEngine, muted: boolean): void {
  const session = voiceSessionStore.getState();
  if (muted === session.muted || session.afk) return;
  engine.mutedByMicIssue = false;
  session.set({ muted, selfSpeaking: false });
  followMute(engine);
  uiTones[muted ? 'mute' : 'unmute']();
  engine.sendState();
}

/** Deafened means muted as well; afterwards the earlier choice comes back, unless `restore` is false. */
function setDeafened(engine: VoiceEngine, deafened: boolean, restore = true): void {
  const session = voiceSessionStore.getState();
  if (deafened === session.deafened || session.afk) return;
  if (deafened) engine.mutedBeforeDeafen = session.muted;
  else if (!restore) engine.mutedByMicIssue = false;
  session.set({
    deafened,
    muted: deafened || (restore && engine.mutedBeforeDeafen),
    selfSpeaking: false,
  });
  followMute(engine);
  uiTones[deafened ? 'deafen' : 'undeafen']();
  engine.applyHearing();
  engine.sendState();
}

export function setGameMuted(engine: VoiceEngine, channelId: Id, gameMuted: boolean): void {
  const session = voiceSessionStore.getState();
  if (session.channelId !== channelId || session.status === 'idle' || session.gameMuted === gameMuted) return;
  session.set({ gameMuted, selfSpeaking: false });
  followMute(engine);
  engine.sendState();
}

/** The channel became the one for inactive people, or is it no longer. */
export async function applyAfk(engine: VoiceEngine, afk: boolean): Promise<void> {
  const { set } = voiceSessionStore.getState();
  diagEvent('voice.afk', { afk });
  if (afk) {
    set({ afk, canSpeak: false, canStream: false, selfSpeaking: false });
    engine.pushToTalk(false);
    await engine.stopShare(false);
    await engine.stopCamera();
    await engine.dropMic();
  } else {
    set({ afk });
  }
  engine.applyHearing();
  engine.sendState();
  if (!afk) engine.syncPublishPermissions();
}

/** Brings the microphone in line with everything that can mute it. */
export function followMute(engine: VoiceEngine): void {
  if (isEffectivelyMuted(voiceSessionStore.getState())) {
    void engine.mic?.mute();
  } else {
    void engine.unmuteMic();
    engine.retryMic();
  }
  engine.syncCaptureCtx();
}
