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

/** Longer ones aren't made; what is longer all the same ends here. */
const MOST_MS = 16_000;
const SLEEP_AFTER_MS = 8000;
let board: { context: AudioContext; entry: AudioNode } | undefined;
let sleepTimer: ReturnType<typeof setTimeout> | undefined;

/** Where sounds go in. Awake from now on, and asleep again after a while without sounds. */
function wakeSoundboard(): { context: AudioContext; entry: AudioNode } {
  board ??= openSoundboard();
  const { context } = board;
  clearTimeout(sleepTimer);
  sleepTimer = setTimeout(() => context.suspend().catch(() => {}), MOST_MS + SLEEP_AFTER_MS);
  if (context.state === 'suspended') context.resume().catch(() => {});
  return board;
}

/** What is louder than people talk is turned down to about that. */
function openSoundboard(): { context: AudioContext; entry: AudioNode } {
  const context = new AudioContext({ latencyHint: 'interactive' });
  const entry = new DynamicsCompressorNode(context, { threshold: -24, knee: 6, ratio: 4, attack: 0.003 });
  // Such a node turns everything up by itself.
  entry.connect(new GainNode(context, { gain: 0.34 })).connect(speakerOf(context));
  return { context, entry };
}

/** The files. Playing unfolds them bit by bit: a small one can hold hours. */
export const soundFileCache = new Map<Id, Promise<Blob>>();

emptyOnSignOut(() => {
  soundboardStore.setState({ byServer: {} });
  soundFileCache.clear();
});

function loadSoundFile(soundId: Id, url: string): Promise<Blob> {
  let file = soundFileCache.get(soundId);
  if (!file) {
    file = fetchSound(url);
    soundFileCache.set(soundId, file);
    file.catch(() => soundFileCache.delete(soundId));
  }
  return file;
}

async function fetchSound(url: string): Promise<Blob> {
  const response = await fetch(mediaUrl({ url }));
  if (!response.ok) throw new Error(`Sound: ${response.status}`);
  return response.blob();
}

/** What ends the sounds that play. */
const playing = new Set<() => void>();

/** Plays a sound for me alone. Fails when it can't be had. */
export async function playSoundboardSound(soundId: Id, url: string, volume: number): Promise<void> {
  const address = URL.createObjectURL(await loadSoundFile(soundId, url));
  const sound = new Audio(address);
  const { context, entry } = wakeSoundboard();
  const gain = new GainNode(context, { gain: soundboardGain(volume) });
  context.createMediaElementSource(sound).connect(gain).connect(entry);
  const end = () => {
    clearTimeout(limit);
    playing.delete(end);
    sound.pause();
    gain.disconnect();
    URL.revokeObjectURL(address);
  };
  const limit = setTimeout(end, MOST_MS);
  playing.add(end);
  sound.addEventListener('ended', end);
  await sound.play().catch((error: unknown) => {
    end();
    throw error;
  });
}

export function stopSoundboard(): void {
  for (const end of playing) end();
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
