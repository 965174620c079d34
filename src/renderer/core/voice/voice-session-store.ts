/** The live voice session. Only the voice engine writes it; everybody else reads. */
import type { Id } from '../../../domain/records.ts';
import { createStore } from '../create-store.ts';
import type { NoiseSuppression } from '../stores/builtin-audio-profiles.ts';
import { holdWork } from '../unfinished.ts';
import type { ShareInfo } from './voice-operations.ts';

export type ConnectionQuality = 'excellent' | 'good' | 'poor' | 'lost' | 'unknown';
export type WatchQuality = 'auto' | 'high' | 'low';
/** A stream shown outside the window: picture in picture, or a window of its own. */
export type PopMode = 'pip' | 'window';

/** A picture that is sent or received, as the media library gives it: it is shown by attaching it. */
export interface VideoTrack {
  readonly mediaStreamTrack: MediaStreamTrack;
  attach(element: HTMLMediaElement): unknown;
  detach(element: HTMLMediaElement): unknown;
  /** Received ones: how large and whether at all this place shows the picture, which comes in no better quality. */
  observeElementInfo?(place: VideoPlace): void;
  stopObservingElementInfo?(place: VideoPlace): void;
}

/** Where a picture is shown, for places that the media library can't judge by itself. */
export interface VideoPlace {
  element: HTMLMediaElement;
  width(): number;
  height(): number;
  visible: boolean;
  /** Shown even while the page is hidden. */
  pictureInPicture: boolean;
  /** ms since the epoch. */
  visibilityChangedAt: number;
  /** The library's; to be called after a change. */
  handleResize?(): void;
  handleVisibilityChanged?(): void;
  observe(): void;
  stopObserving(): void;
}

/** Measured every few seconds; null: not known. */
export interface VoiceStats {
  /** Round trip, ms. */
  rtt: number | null;
  /** Lost packets that I sent, percent. */
  loss: number | null;
  /** Received sound that had to be made up, percent, of the worst track. */
  concealed: number | null;
  /** Received, ms, of the worst track. */
  jitter: number | null;
  sendJitter: number | null;
  /** ms, of the worst track. */
  bufferDelay: number | null;
  /** Of my microphone, kbit/s: what is sent, and what is aimed at. */
  bitrate: number | null;
  codecTarget: number | null;
  /** Sound is sent twice against losses. */
  red: boolean | null;
}

export interface VideoStreamStats {
  width: number;
  height: number;
  fps: number;
  kbps: number;
  codec: string;
  /** Why the sender holds the quality down. */
  limit?: string;
  /** Nearly nothing is sent: the picture stands still. */
  idle: boolean;
}

export interface VoiceSession {
  status: 'idle' | 'connecting' | 'connected' | 'reconnecting';
  /** Null in a call of a conversation. */
  serverId: Id | null;
  /** The channel or conversation that is joined or being joined. */
  channelId: Id | null;
  muted: boolean;
  /** By a game, for its night. */
  gameMuted: boolean;
  deafened: boolean;
  /** The push-to-talk key is held and lets my voice through. */
  pttActive: boolean;
  ptmActive: boolean;
  selfSpeaking: boolean;
  /** Others who speak now. */
  speaking: Record<Id, true>;
  quality: Record<Id, ConnectionQuality>;
  stats: VoiceStats;
  /** What really runs. */
  noiseInUse: NoiseSuppression;
  canSpeak: boolean;
  canStream: boolean;
  /** This is the server's channel for inactive people. */
  afk: boolean;
  serverMuted: boolean;
  serverDeafened: boolean;
  /** Why the microphone could not be opened. */
  micIssue: 'denied' | 'missing' | 'busy' | 'failed' | null;
  /** People whose sound arrives unsteadily. */
  jittery: Record<Id, true>;
  /** What I send, or everything that I receive, is unsteady. */
  netWarn: 'up' | 'down' | null;
  /** Others who stream, in the room's order. */
  streamers: Id[];
  /** The primary stream; without it none is watched. */
  watching: Id | null;
  watchingAlso: Id[];
  popped: Record<Id, PopMode>;
  /** Shared screens: the watched ones and my own. */
  videoTracks: Record<Id, VideoTrack>;
  sharing: ShareInfo | null;
  watchQuality: WatchQuality;
  /** The primary stream comes in several qualities. */
  watchLayers: boolean;
  camera: boolean;
  /** My own included. */
  cameraTracks: Record<Id, VideoTrack>;
  shareStats: Record<Id, VideoStreamStats>;
}

interface VoiceSessionState extends VoiceSession {
  set(change: Partial<VoiceSession>): void;
}

/** Whether I am in this voice channel or call with this device. */
export const useIsInVoice = (channelId: Id): boolean =>
  voiceSessionStore((session) => session.status !== 'idle' && session.channelId === channelId);

export const MAX_WATCHED_STREAMS = 4;

export const EMPTY_VOICE_STATS: VoiceStats = {
  rtt: null,
  loss: null,
  concealed: null,
  jitter: null,
  sendJitter: null,
  bufferDelay: null,
  bitrate: null,
  codecTarget: null,
  red: null,
};

export const NO_JITTER: Record<Id, true> = {};

/** How every session begins. */
export const IDLE_VOICE_SESSION: VoiceSession = {
  status: 'idle',
  serverId: null,
  channelId: null,
  muted: false,
  gameMuted: false,
  deafened: false,
  pttActive: false,
  ptmActive: false,
  selfSpeaking: false,
  speaking: {},
  quality: {},
  stats: EMPTY_VOICE_STATS,
  noiseInUse: 'off',
  canSpeak: true,
  canStream: true,
  afk: false,
  serverMuted: false,
  serverDeafened: false,
  micIssue: null,
  jittery: NO_JITTER,
  netWarn: null,
  streamers: [],
  watching: null,
  watchingAlso: [],
  popped: {},
  videoTracks: {},
  sharing: null,
  watchQuality: 'auto',
  watchLayers: false,
  camera: false,
  cameraTracks: {},
  shareStats: {},
};

export const voiceSessionStore = createStore<VoiceSessionState>((set) => ({ ...IDLE_VOICE_SESSION, set }));

// Everything else comes back by itself.
holdWork(() => voiceSessionStore.getState().sharing !== null);

type Flags = Pick<
  VoiceSession,
  'muted' | 'deafened' | 'afk' | 'serverMuted' | 'serverDeafened' | 'gameMuted'
>;

export const isEffectivelyMuted = (session: Flags): boolean =>
  session.muted || session.deafened || session.afk || session.serverMuted || session.gameMuted;

export const isEffectivelyDeafened = (session: Pick<Flags, 'deafened' | 'afk' | 'serverDeafened'>): boolean =>
  session.deafened || session.afk || session.serverDeafened;

/** The primary one first. */
export const watchedStreams = ({
  watching,
  watchingAlso,
}: Pick<VoiceSession, 'watching' | 'watchingAlso'>): Id[] =>
  watching === null ? [] : [watching, ...watchingAlso];
