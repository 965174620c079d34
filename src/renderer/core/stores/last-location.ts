/** Where the user was, so that the next start opens there. */
import type { Id } from '../../../domain/records.ts';
import { isPlainObject, readLocal, readLocalText, writeLocal, writeLocalText } from './local-data.ts';
import { isText, mapOf } from './stored-fields.ts';

const LAST_KEY = 'korva.last';
const VOICE_CHAT_KEY = 'korva.voiceChat';

interface LastLocation {
  /** A server, or the home marker. */
  server?: string;
  /** The last channel of each server, and the last conversation. */
  channels: Record<string, Id>;
}

export function readLastLocation(): LastLocation {
  const stored = readLocal(LAST_KEY);
  if (!isPlainObject(stored)) return { channels: {} };
  const channels = (mapOf(isText)(stored.channels) ?? {}) as LastLocation['channels'];
  return typeof stored.server === 'string' ? { server: stored.server, channels } : { channels };
}

export const saveLastLocation = (server: string, channels: Record<string, Id>): void =>
  writeLocal(LAST_KEY, { server, channels });

/** Whether the chat beside a voice channel was open. */
export const readVoiceChatOpen = (): boolean => readLocalText(VOICE_CHAT_KEY) === '1';
export const saveVoiceChatOpen = (open: boolean): void => writeLocalText(VOICE_CHAT_KEY, open ? '1' : '0');
