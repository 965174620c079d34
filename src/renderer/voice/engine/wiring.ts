/** What the engine listens to, apart from its room and what the server says about voice. */
import { diagEvent } from '../../core/diagnostics.ts';
import { restApi } from '../../core/api/index.ts';
import { GATEWAY_SESSION_ID, gateway } from '../../core/gateway/index.ts';
import { blockedStore } from '../../core/people/index.ts';
import { ClientStore, registerStoreHooks } from '../../core/store/index.ts';
import { audioStore, listDevices } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { type VoiceSession, voiceSessionStore } from '../../core/voice/index.ts';
import { toast } from '../../shell/kit/index.ts';
import { onBlurInUse } from './blur.ts';
import { isAfkChannel } from './join.ts';
import { LogLevel, setLogExtension, setLogLevel } from './media-room.ts';
import { micBitrate, usesDfn3 } from './mic-options.ts';
import { loadDfnAssets } from './noise-runtimes.ts';
import type { VoiceEngine } from './voice-engine.ts';

const session = () => voiceSessionStore.getState();

export function recordMediaLog(): void {
  setLogLevel(LogLevel.info);
  setLogExtension((level, msg, ctx) => {
    if (level >= LogLevel.info) diagEvent(`lk.${LogLevel[level]}`, { msg, ctx });
  });
}

/** The channel's bitrate may change, and which channel is for those who are away. */
export function followChannel(engine: VoiceEngine): void {
  ClientStore.subscribe((now, before) => {
    const { serverId, channelId, status, afk } = session();
    if (now.servers !== before.servers && status === 'connected' && serverId) {
      const isAfk = isAfkChannel(serverId, channelId);
      if (isAfk !== afk) void engine.applyAfk(isAfk);
    }
    if (now.details !== before.details && engine.mic && micBitrate(engine) !== engine.micKbps) {
      engine.queueSettings('voice.bitrate-failed', () => engine.applyBitrate(micBitrate(engine)));
    }
  });
}

/** The largest suppressor takes its time to load. */
export function warmNoiseWhenIdle(): void {
  if (!usesDfn3(audioStore.getState())) return;
  const warm = () =>
    void loadDfnAssets().catch((error: unknown) => diagEvent('dfn.prewarm-failed', { error }));
  if ('requestIdleCallback' in window) requestIdleCallback(warm, { timeout: 15_000 });
  else setTimeout(warm, 3000);
}

export const followBlur = (engine: VoiceEngine): void => void onBlurInUse(() => engine.pushVoiceState());

export const followSettings = (engine: VoiceEngine): void =>
  void audioStore.subscribe((next, previous) =>
    engine.queueSettings('settings.apply-failed', () => engine.onSettings(next, previous)),
  );

export const followBlocks = (engine: VoiceEngine): void =>
  void blockedStore.subscribe(() => {
    if (audioStore.getState().muteBlocked) engine.applyHearing();
  });

const REPORTED = [
  'muted',
  'gameMuted',
  'deafened',
  'afk',
  'serverMuted',
  'serverDeafened',
  'status',
  'sharing',
] as const satisfies (keyof VoiceSession)[];

/** The desktop program, the gateway and the server each want to know a part of the session. */
export const reportSession = (engine: VoiceEngine): void =>
  void voiceSessionStore.subscribe((now, before) => {
    if (REPORTED.some((name) => now[name] !== before[name])) engine.pushVoiceState();
    if (now.status !== before.status) gateway.setInVoice(now.status !== 'idle');
    const hasWatchedChanged = now.watching !== before.watching || now.watchingAlso !== before.watchingAlso;
    if (hasWatchedChanged) engine.sendState();
  });

export const leaveWithPage = (engine: VoiceEngine): void =>
  window.addEventListener('pagehide', () => {
    if (session().status !== 'idle') {
      gateway.send('voice_leave');
      // Firefox has closed the connection by now.
      restApi.leaveVoice(GATEWAY_SESSION_ID).catch(() => {});
    }
    engine.room?.disconnect().catch(() => {});
  });

/** Until then a page without a microphone may make no sound. */
export function startSoundWithFirstClick(engine: VoiceEngine): void {
  for (const type of ['click', 'keydown'] as const) {
    window.addEventListener(type, () => engine.startSilentPlayers(), { capture: true, once: true });
  }
}

/** Ctrl+Shift+P marks a moment in the diagnostics log, for whoever reads it later. */
export const markOnKeyPress = (): void =>
  window.addEventListener('keydown', (event) => {
    if (!event.ctrlKey || !event.shiftKey || event.key.toUpperCase() !== 'P' || event.repeat) return;
    event.preventDefault();
    const { watching, sharing } = session();
    diagEvent('user.mark', { watching, sharing: sharing !== null });
    toast(translate('İşaretlendi'), {
      description: translate('Bu an tanı kaydına not edildi.'),
      duration: 1500,
    });
  });

export const followRemovals = (engine: VoiceEngine): void =>
  registerStoreHooks({
    serverRemoved(serverId) {
      if (session().serverId === serverId) void engine.leave(false);
    },
    channelDeleted(channelId) {
      if (session().channelId === channelId) void engine.leave();
    },
  });

export const followDevices = (engine: VoiceEngine): void =>
  // Pages that came over plain http have no devices.
  navigator.mediaDevices?.addEventListener('devicechange', async () => {
    // Firefox answers only once its window is in front, and the queue mustn't wait for that.
    await listDevices();
    engine.queueSettings('voice.devicechange-failed', () => engine.onDeviceChange());
  });
