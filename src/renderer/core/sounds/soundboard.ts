/** The sounds that a server's members play to each other in voice. */
import type { Id, Sound } from '../../../domain/records.ts';
import { mediaUrl, restApi } from '../api/index.ts';
import { createStore } from '../create-store.ts';
import { gateway } from '../gateway/index.ts';
import { audioStore } from '../stores/audio-store.ts';
import { prefsStore } from '../stores/prefs-store.ts';
import { emptyOnSignOut } from '../stores/sign-out.ts';
import { voiceSessionStore } from '../voice/voice-session-store.ts';
import { speakerOf } from './speaker.ts';

interface SoundboardState {
  /** In the server's order; a server whose sounds weren't loaded yet is missing. */
  byServer: Record<Id, Sound[]>;
  /** Fails with an `ApiError`. */
  load(serverId: Id): Promise<void>;
}

export const soundboardStore = createStore<SoundboardState>((set) => ({
  byServer: {},
  async load(serverId) {
    const sounds = await restApi.sounds(serverId);
    set(({ byServer }) => ({ byServer: { ...byServer, [serverId]: sounds } }));
  },
}));

/** Changes the list of a server if it is loaded. */
export function updateServerSounds(serverId: Id, change: (sounds: Sound[]) => Sound[]): void {
  const { byServer } = soundboardStore.getState();
  const sounds = byServer[serverId];
  if (sounds) soundboardStore.setState({ byServer: { ...byServer, [serverId]: change(sounds) } });
}

const SLEEP_AFTER_MS = 8000;
let soundboardAudioContext: AudioContext | undefined;
let sleepTimer: ReturnType<typeof setTimeout> | undefined;
let busyUntil = 0;

/** Awake from now on, for a sound of so many seconds, and asleep again after a while without sounds. */
function soundboardContext(seconds = 0): AudioContext {
  soundboardAudioContext ??= new AudioContext({ latencyHint: 'interactive' });
  const now = performance.now();
  busyUntil = Math.max(busyUntil, now + seconds * 1000);
  clearTimeout(sleepTimer);
  sleepTimer = setTimeout(
    () => soundboardAudioContext?.suspend().catch(() => {}),
    busyUntil - now + SLEEP_AFTER_MS,
  );
  if (soundboardAudioContext.state === 'suspended') soundboardAudioContext.resume().catch(() => {});
  return soundboardAudioContext;
}

/** The decoded sounds. */
export const soundBufferCache = new Map<Id, Promise<AudioBuffer>>();

emptyOnSignOut(() => {
  soundboardStore.setState({ byServer: {} });
  soundBufferCache.clear();
});

function loadSoundBuffer(soundId: Id, url: string): Promise<AudioBuffer> {
  let buffer = soundBufferCache.get(soundId);
  if (!buffer) {
    buffer = fetchSound(url);
    soundBufferCache.set(soundId, buffer);
    buffer.catch(() => soundBufferCache.delete(soundId));
  }
  return buffer;
}

async function fetchSound(url: string): Promise<AudioBuffer> {
  const response = await fetch(mediaUrl({ url }));
  if (!response.ok) throw new Error(`Sound: ${response.status}`);
  return soundboardContext().decodeAudioData(await response.arrayBuffer());
}

/** Plays a sound for me alone. Fails when it can't be had. */
export async function playSoundboardSound(soundId: Id, url: string, volume: number): Promise<void> {
  const buffer = await loadSoundBuffer(soundId, url);
  const output = soundboardContext(buffer.duration);
  const sound = new AudioBufferSourceNode(output, { buffer });
  sound.connect(new GainNode(output, { gain: soundboardGain(volume) })).connect(speakerOf(output));
  sound.start();
}

export const soundboardGain = (volume: number): number =>
  Math.min(
    2,
    Math.max(
      0,
      (prefsStore.getState().soundboardVolume / 100) * (audioStore.getState().outputVolume / 100) * volume,
    ),
  );

/** Plays it to everybody in the voice channel; I hear it when the server says so. */
export const sendSoundPlay = (soundId: Id): void => gateway.send('sound_play', { sound_id: soundId });

export function toggleFavoriteSound(soundId: Id): void {
  const { soundFavorites, set } = prefsStore.getState();
  set({
    soundFavorites: soundFavorites.includes(soundId)
      ? soundFavorites.filter((id) => id !== soundId)
      : [...soundFavorites, soundId],
  });
}

/** In the order of the favourites; those of other servers are left out. */
export const favoriteSounds = (sounds: readonly Sound[] | undefined, favoriteIds: readonly Id[]): Sound[] =>
  favoriteIds.flatMap((id) => sounds?.find((sound) => sound.id === id) ?? []);

/** So long the next sound has to wait. */
export const SOUNDBOARD_PLAY_COOLDOWN_MS = 1500;
let coolUntil = 0;

/** The n-th favourite of the server whose voice channel I am in, counted from 1. */
export async function playFavoriteSound(n: number): Promise<void> {
  const { status, serverId, canSpeak } = voiceSessionStore.getState();
  const isCooling = () => performance.now() < coolUntil;
  if (status !== 'connected' || !serverId || !canSpeak || isCooling()) return;
  const { byServer, load } = soundboardStore.getState();
  if (!byServer[serverId]) await load(serverId).catch(() => {});
  const sounds = soundboardStore.getState().byServer[serverId];
  const sound = favoriteSounds(sounds, prefsStore.getState().soundFavorites)[n - 1];
  // Again: another key may have been quicker while the list was loading.
  if (!sound || isCooling()) return;
  coolUntil = performance.now() + SOUNDBOARD_PLAY_COOLDOWN_MS;
  sendSoundPlay(sound.id);
}
