/**
 * Starts the page anew, for a new version or another language. Whoever is in voice goes on there by themselves, also
 * after a crash.
 */
import type { Id } from '../../domain/records.ts';
import { voiceSessionStore } from './voice/voice-session-store.ts';

interface VoicePlace {
  serverId: Id | null;
  channelId: Id;
  muted: boolean;
  deafened: boolean;
  /** Only the user can start these again. */
  sharing: boolean;
  camera: boolean;
  /** The page has started itself anew, rather than crashed. */
  isReload: boolean;
  /** When the page before this one went back there by itself, in ms since the epoch. */
  returnedAt: number;
  /** When the program was about to start anew, in ms since the epoch. */
  restartedAt?: number;
}

const KEY = 'korva.voicePlace';
/** Kept for this tab only, unless the program itself starts anew. By name: where nothing may be kept, a look fails. */
type Keeper = 'sessionStorage' | 'localStorage';
/** An update takes its time. Who comes back later has gone. */
const RESTART_MS = 5 * 60_000;

let isReload = false;
let returnedAt = 0;

export function reloadPage(): void {
  isReload = true;
  keepVoicePlace();
  location.reload();
}

/** To be called with every change: a page that crashes can't say any more where its user was. */
export function keepVoicePlace(): void {
  const place = voicePlace();
  if (place) return keep('sessionStorage', place);
  drop('sessionStorage');
  // The program may not have started anew after all.
  drop('localStorage');
}

/** The desktop program is about to start itself anew. */
export function keepVoicePlaceForRestart(): void {
  const place = voicePlace();
  if (place) keep('localStorage', { ...place, isReload: true, restartedAt: Date.now() });
}

function voicePlace(): VoicePlace | null {
  const { status, serverId, channelId, muted, deafened, sharing, camera } = voiceSessionStore.getState();
  if (status === 'idle' || !channelId) return null;
  return { serverId, channelId, muted, deafened, sharing: sharing !== null, camera, isReload, returnedAt };
}

function keep(storage: Keeper, place: VoicePlace): void {
  try {
    window[storage].setItem(KEY, JSON.stringify(place));
  } catch {
    // Then they have to click on the channel.
  }
}

/** The user closes the page, or loads it anew. */
export function forgetVoicePlace(): void {
  if (!isReload) drop('sessionStorage');
}

function drop(storage: Keeper): void {
  try {
    window[storage].removeItem(KEY);
  } catch {
    // Nothing is kept where nothing may be.
  }
}

/** Where the user was in voice when the page ended without their doing. Gives it once. */
export function takeVoicePlace(): VoicePlace | null {
  try {
    const place = take('sessionStorage') ?? take('localStorage');
    if (!place || Date.now() - (place.restartedAt ?? Date.now()) > RESTART_MS) return null;
    returnedAt = Date.now();
    return place;
  } catch {
    return null;
  }
}

function take(storage: Keeper): VoicePlace | null {
  const place = JSON.parse(window[storage].getItem(KEY) ?? 'null') as VoicePlace | null;
  drop(storage);
  return place;
}
