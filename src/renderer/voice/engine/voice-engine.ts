/**
 * The voice engine: one object for the life of the page that carries the user into a channel's media room. What it
 * does stands in the files around, a subject a file, as functions that take the engine; what it remembers stands
 * here. Files of different subjects call each other only through the engine.
 */
import type { Id } from '../../../domain/records.ts';
import { diagEvent } from '../../core/diagnostics.ts';
import type { VoiceOperations } from '../../core/voice/index.ts';
import type { AppAudioCapture } from './app-audio.ts';
import * as audiences from './audience.ts';
import * as camera from './camera.ts';
import * as captureContext from './capture-context.ts';
import * as controls from './controls.ts';
import * as devices from './devices.ts';
import * as governor from './governor.ts';
import { join } from './join.ts';
import { leave } from './leave.ts';
import type { LocalAudioTrack, LocalVideoTrack, VoiceRoom } from './media-room.ts';
import type { MicProcessor } from './mic-processor.ts';
import { startMicTest } from './mic-test.ts';
import * as microphone from './microphone.ts';
import * as playback from './playback.ts';
import * as pushKeys from './push-keys.ts';
import { followConnection, rejoin } from './rejoin.ts';
import type { RemoteAudioPlayer } from './remote-audio-player.ts';
import * as reports from './reports.ts';
import * as roomEvents from './room-events.ts';
import { onSettings } from './settings-changes.ts';
import * as share from './share.ts';
import { installSdpBitratePatch, preferH264Codecs } from './share-transport.ts';
import {
  CaptureRateSampler,
  JitterWatch,
  type MicFrames,
  ReceiveAudioSampler,
  SendLossWatch,
  type SendReading,
  type VideoReading,
} from './stats-samplers.ts';
import * as stats from './stats.ts';
import * as voiceStates from './voice-states.ts';
import * as watching from './watching.ts';
import * as wiring from './wiring.ts';

export type Timer = ReturnType<typeof setTimeout>;

export class VoiceEngine implements VoiceOperations {
  // The room, and what runs for it
  room: VoiceRoom | null = null;
  /** Rooms that have connected: only they can be lost. */
  readonly connectedRooms = new WeakSet<VoiceRoom>();
  /** Nothing in rooms that see to it themselves. */
  audience: audiences.Audience | undefined;
  playbackCtx: AudioContext | null = null;
  /** By identity, a colon and the track's source. */
  readonly players = new Map<string, RemoteAudioPlayer>();

  // The order of what overlaps: whoever waits compares these afterwards
  /** Raised by every join and every leave. */
  joinSeq = 0;
  /** Raised when the user joins or leaves: a running rejoin loop then ends. */
  rejoinId = 0;
  rejoinTries = 0;
  rejoinSpent = 0;
  rejoinOkAt = 0;
  /** When the user last chose a channel or call here. */
  chosenAt = 0;
  /** Where the server has me, as far as I told it. */
  announced: Id | null = null;
  /** False until the server has heard that I left: the connection may have been dead by then. */
  isLeaveTaken = true;
  /** Runs while the engine takes its room down: what the room says about that is no news. */
  leaving: Promise<void> | null = null;
  /** Settings, devices and bitrate, one step after the other. */
  settingsQueue: Promise<void> = Promise.resolve();

  // The microphone
  mic: LocalAudioTrack | null = null;
  proc: MicProcessor | null = null;
  /** Shared by the microphone and its tests. */
  captureCtx: AudioContext | null = null;
  captureCloseTimer: Timer | undefined;
  /** How many are being opened, by join. */
  readonly micPending = new Map<number, number>();
  /** The join whose microphone is being replaced. */
  micStartingSeq = -1;
  /** What it is sent with, kbit/s. */
  micKbps = 0;
  /** The user is muted only because the microphone failed. */
  mutedByMicIssue = false;
  mutedBeforeDeafen = false;
  pttHeld = false;
  pttFallback: Timer | undefined;
  readonly testProcs = new Set<MicProcessor>();
  /** dBFS, as the gate last reported it. */
  lastThreshold = -50;
  /** The chosen speaker was gone at the last look. */
  outputMissing = false;

  // Who came, who went, and what was said about it. Times are in epoch milliseconds
  readyAt = 0;
  readonly recentLeaves = new Map<Id, { channel: Id; at: number }>();
  readonly quietUntil = new Map<Id, number>();
  removalToldAt = 0;
  readonly netToastAt = { up: 0, down: 0 };

  // Statistics
  statsTimer: Timer | undefined;
  statsGen = 0;
  statsTick = 0;
  readonly prevRecv = new ReceiveAudioSampler();
  readonly netWatch = new JitterWatch();
  readonly sendLoss = new SendLossWatch();
  prevSend: SendReading | null = null;
  readonly prevVideo = new Map<Id, VideoReading>();
  prevMicFrames: MicFrames | null = null;
  readonly capRate = new CaptureRateSampler();

  // My share, and the streams of others
  shareTracks: MediaStreamTrack[] = [];
  shareStarting: Promise<void> | null = null;
  shareStopping: Promise<void> | null = null;
  /** Raised by every stop: a start that waited then gives up. */
  shareCancel = 0;
  appAudio: AppAudioCapture | null = null;
  /** The running switch to another source. */
  switchingShare: Promise<boolean> | null = null;
  /** What changes the running share, one step after the other. */
  shareChanges: Promise<void> = Promise.resolve();
  /** The game or launcher whose windows the host follows. */
  followingGame: string | null = null;
  shareGov: governor.GovernorState | null = null;
  shareGovTimer: Timer | undefined;
  shareGovGen = 0;
  /** Until when somebody counts as streaming before their picture has arrived. */
  readonly streamGrace = new Map<Id, number>();
  graceTimer: Timer | undefined;

  // The camera
  camTrack: LocalVideoTrack | null = null;
  camStarting: Promise<void> | null = null;
  /** Raised by every stop: a start that waited then gives up. */
  camCancel = 0;
  camPending: LocalVideoTrack | null = null;

  join = this.#with(join);
  leave = this.#with(leave);
  rejoin = this.#with(rejoin);
  announceNetWarn = this.#with(reports.announceNetWarn);
  announce = this.#with(reports.announce);
  announceLeave = this.#with(reports.announceLeave);
  tellPlace = this.#with(reports.tellPlace);
  sendState = this.#with(reports.sendState);
  pushVoiceState = this.#with(reports.pushVoiceState);

  bindRoom = this.#with(roomEvents.bindRoom);
  takeTracks = this.#with(roomEvents.takeTracks);
  openAudience = this.#with(audiences.openAudience);
  tellAudience = this.#with(audiences.tellAudience);
  isAdmitted = this.#with(audiences.isAdmitted);
  isQuiet = this.#with(voiceStates.isQuiet);
  tellRemoval = this.#with(voiceStates.tellRemoval);
  applyModeration = this.#with(voiceStates.applyModeration);

  startShare = this.#with(share.startShare);
  updateShare = this.#with(share.updateShare);
  switchShare = this.#with(share.switchShare);
  stopShare = this.#with(share.stopShare);
  followViewers = this.#with(share.followViewers);
  startGovernor = this.#with(governor.startGovernor);
  stopGovernor = this.#with(governor.stopGovernor);
  releaseGovernor = this.#with(governor.releaseGovernor);
  checkShareAdaptation = this.#with(governor.checkShareAdaptation);

  watch = this.#with(watching.watch);
  addWatch = this.#with(watching.addWatch);
  unwatch = this.#with(watching.unwatch);
  focusWatch = this.#with(watching.focusWatch);
  setPopped = this.#with(watching.setPopped);
  setWatchQuality = this.#with(watching.setWatchQuality);
  applyWatchQuality = this.#with(watching.applyWatchQuality);
  refreshStreamers = this.#with(watching.refreshStreamers);

  stopCamera = this.#with(camera.stopCamera);
  toggleCamera = this.#with(camera.toggleCamera);
  resendCamera = this.#with(camera.resendCamera);
  applyBlur = this.#with(camera.applyBlur);

  captureContext = this.#with(captureContext.captureContext);
  idleCaptureCtx = this.#with(captureContext.idleCaptureCtx);
  parkCaptureCtx = this.#with(captureContext.parkCaptureCtx);
  syncCaptureCtx = this.#with(captureContext.syncCaptureCtx);
  publishMic = this.#with(microphone.publishMic);
  micOpening = this.#with(microphone.micOpening);
  makeProcessor = this.#with(microphone.makeProcessor);
  syncPublishPermissions = this.#with(microphone.syncPublishPermissions);
  micFailed = this.#with(microphone.micFailed);
  retryMic = this.#with(microphone.retryMic);
  unmuteMic = this.#with(microphone.unmuteMic);
  dropMic = this.#with(microphone.dropMic);
  applyBitrate = this.#with(microphone.applyBitrate);
  toggleMute = this.#with(controls.toggleMute);
  toggleDeafen = this.#with(controls.toggleDeafen);
  followMute = this.#with(controls.followMute);
  setGameMuted = this.#with(controls.setGameMuted);
  applyAfk = this.#with(controls.applyAfk);
  pushToTalk = this.#with(pushKeys.pushToTalk);
  pttReleased = this.#with(pushKeys.pttReleased);
  pushToMute = this.#with(pushKeys.pushToMute);
  onDeviceChange = this.#with(devices.onDeviceChange);
  restartMicOnDefault = this.#with(devices.restartMicOnDefault);
  onSettings = this.#with(onSettings);

  play = this.#with(playback.play);
  applyVolume = this.#with(playback.applyVolume);
  applyDeaf = this.#with(playback.applyDeaf);
  applyHearing = this.#with(playback.applyHearing);
  startSilentPlayers = this.#with(playback.startSilentPlayers);
  followChosenDevice = this.#with(playback.followChosenDevice);
  syncPlaybackCtx = this.#with(playback.syncPlaybackCtx);

  startStats = this.#with(stats.startStats);
  stopStats = this.#with(stats.stopStats);
  startMicTest = this.#with(startMicTest);

  /** Everything that the engine listens to, for the life of the page. */
  constructor() {
    preferH264Codecs();
    share.followGameWindows(this);
    installSdpBitratePatch();
    wiring.recordMediaLog();
    wiring.followChannel(this);
    wiring.warmNoiseWhenIdle();
    wiring.followBlur(this);
    wiring.followSettings(this);
    wiring.followBlocks(this);
    voiceStates.followModeration(this);
    audiences.followAudience(this);
    wiring.reportSession(this);
    followConnection(this);
    wiring.leaveWithPage(this);
    voiceStates.followVoiceStates(this);
    wiring.startSoundWithFirstClick(this);
    wiring.markOnKeyPress();
    voiceStates.followGatewayFrames(this);
    wiring.followRemovals(this);
    wiring.followDevices(this);
  }

  /** One step after the other; a failed one is recorded under this name, and the next goes on. */
  queueSettings(failure: string, step: () => Promise<void>): void {
    this.settingsQueue = this.settingsQueue
      .then(step)
      .catch((error: unknown) => diagEvent(failure, { error }));
  }

  #with<Arguments extends unknown[], Answer>(
    operation: (engine: VoiceEngine, ...args: Arguments) => Answer,
  ): (...args: Arguments) => Answer {
    return (...args) => operation(this, ...args);
  }
}
