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
}

/** Kept for this tab only. */
const KEY = 'korva.voicePlace';

let isReload = false;
let returnedAt = 0;

export function reloadPage(): void {
  isReload = true;
  keepVoicePlace();
  location.reload();
}

/** To be called with every change: a page that crashes can't say any more where its user was. */
export function keepVoicePlace(): void {
  const { status, serverId, channelId, muted, deafened, sharing, camera } = voiceSessionStore.getState();
  if (status === 'idle' || !channelId) return dropVoicePlace();
  const place: VoicePlace = {
    serverId,
    channelId,
    muted,
    deafened,
    sharing: sharing !== null,
    camera,
    isReload,
    returnedAt,
  };
  try {
    sessionStorage.setItem(KEY, JSON.stringify(place));
  } catch {
    // Then they have to click on the channel.
  }
}

/** The user closes the page, or loads it anew. */
export function forgetVoicePlace(): void {
  if (!isReload) dropVoicePlace();
}

function dropVoicePlace(): void {
  try {
    sessionStorage.removeItem(KEY);
  } catch {
    // Nothing is kept where nothing may be.
  }
}

/** Where the user was in voice when the page ended without their doing. Gives it once. */
export function takeVoicePlace(): VoicePlace | null {
  try {
    const place = JSON.parse(sessionStorage.getItem(KEY) ?? 'null') as VoicePlace | null;
    sessionStorage.removeItem(KEY);
    if (place) returnedAt = Date.now();
    return place;
  } catch {
    return null;
  }
}
