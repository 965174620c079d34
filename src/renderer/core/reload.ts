/** Starts the page anew, for a new version or another language. Whoever is in voice goes on there by themselves. */
import type { Id } from '../../domain/records.ts';
import { voiceSessionStore } from './voice/voice-session-store.ts';

interface VoicePlace {
  serverId: Id | null;
  channelId: Id;
  muted: boolean;
  deafened: boolean;
  /** Only the user can start that again. */
  wasSharing: boolean;
}

/** Kept for this tab only. */
const KEY = 'korva.voiceBeforeReload';

export function reloadPage(): void {
  const { status, serverId, channelId, muted, deafened, sharing } = voiceSessionStore.getState();
  if (status !== 'idle' && channelId) {
    const place: VoicePlace = { serverId, channelId, muted, deafened, wasSharing: sharing !== null };
    try {
      sessionStorage.setItem(KEY, JSON.stringify(place));
    } catch {
      // Then they have to click on the channel.
    }
  }
  location.reload();
}

/** Where the user was in voice when the page started itself anew. Gives it once. */
export function voiceBeforeReload(): VoicePlace | null {
  try {
    const place = JSON.parse(sessionStorage.getItem(KEY) ?? 'null') as VoicePlace | null;
    sessionStorage.removeItem(KEY);
    return place;
  } catch {
    return null;
  }
}
