/** What the voice engine does for the rest of the page. The engine itself is loaded late, see `voice-facade.ts`. */
import type { Id } from '../../../domain/records.ts';
import type { PopMode, WatchQuality } from './voice-session-store.ts';

export type SharePreset = '720p30' | '1080p30' | '1080p60' | '1440p30' | '1440p60' | '2160p30' | '2160p60';

export interface ShareSettings {
  preset: SharePreset;
  /** Fluid motion, or sharp text. */
  mode: 'motion' | 'detail';
  /** Sends a low quality beside the full one, for viewers with weak connections. */
  layers: boolean;
  audio: boolean;
}

export interface ShareRequest extends ShareSettings {
  /** A screen or window that the host listed; in a browser tab the browser asks. */
  sourceId?: string;
}

/** The running share. `audio`: its sound is being sent. */
export interface ShareInfo extends ShareSettings {
  source?: string;
  /** There is sound that could be sent. */
  hasAudio: boolean;
  /** In VP8 instead of H.264, which somebody's browser can't play. */
  inVp8: boolean;
}

export interface ShareSource {
  sourceId?: string;
  audio: boolean;
}

export interface VoiceOperations {
  /** No server: the call of a conversation. False when the join failed or another one overtook it. */
  join(serverId: Id | null, channelId: Id): Promise<boolean>;
  /** With the leave tone, telling the server, for good: unless said otherwise. */
  leave(tone?: boolean, announce?: boolean, toRejoin?: boolean): Promise<void>;
  startShare(request: ShareRequest): Promise<void>;
  updateShare(settings: Partial<ShareSettings>): Promise<void>;
  /** False when the old source is still shown. */
  switchShare(source: ShareSource): Promise<boolean>;
  stopShare(tone?: boolean): Promise<void>;
  /** Gives what ends the test. With `monitor` I hear myself. */
  startMicTest(monitor: boolean, signal?: AbortSignal): Promise<() => void>;

  /** Shows a stream largest and keeps only those outside the window; null: none. */
  watch(userId: Id | null): void;
  addWatch(userId: Id): void;
  unwatch(userId: Id): void;
  focusWatch(userId: Id): void;
  /** Null: back into the window. */
  setPopped(userId: Id, mode: PopMode | null): void;
  setWatchQuality(quality: WatchQuality): void;
  /** While deafened it ends that instead, and the microphone is open. */
  toggleMute(): void;
  setGameMuted(channelId: Id, muted: boolean): void;
  toggleDeafen(): void;
  toggleCamera(): void;
  pushToTalk(held: boolean): void;
  pushToMute(held: boolean): void;
  retryMic(): void;

  /** This person's coming and going makes no sound now: they only lost the connection. */
  isQuiet(userId: Id): boolean;
}
