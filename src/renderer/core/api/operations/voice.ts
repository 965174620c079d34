import type { Emoji, Id, Sound, VoiceToken } from '../../../../domain/records.ts';
import { get, patch, post, put, remove, SLOW } from '../calls.ts';
import { path } from '../paths.ts';

export interface EmojiUpload {
  name: string;
  /** The picture in Base64. */
  data: string;
  content_type: string;
}

interface SoundUpload extends Pick<Sound, 'name' | 'emoji' | 'volume'> {
  /** The sound in Base64. */
  data: string;
  content_type: string;
}

/** Voice channels, the soundboard and custom emoji. */
export const voiceOperations = {
  voiceToken: (channelId: Id) => post<VoiceToken>('/api/voice/token', { channel_id: channelId }),
  setVoiceStatus: (channelId: Id, text: string, emoji: string | null) =>
    put(path`/api/channels/${channelId}/voice-status`, { text, emoji }),
  clearVoiceStatus: (channelId: Id) => remove(path`/api/channels/${channelId}/voice-status`),

  sounds: (serverId: Id) => get<Sound[]>(path`/api/servers/${serverId}/sounds`),
  createSound: (serverId: Id, sound: SoundUpload) => post(path`/api/servers/${serverId}/sounds`, sound),
  updateSound: (soundId: Id, fields: Partial<Pick<Sound, 'name' | 'emoji' | 'volume'>>) =>
    patch(path`/api/sounds/${soundId}`, fields),
  deleteSound: (soundId: Id) => remove(path`/api/sounds/${soundId}`),

  /** Every emoji that I may use. */
  emojis: () => get<Emoji[]>('/api/emojis'),
  createServerEmoji: (serverId: Id, emoji: EmojiUpload) =>
    post<Emoji>(path`/api/servers/${serverId}/emojis`, emoji, SLOW),
  createMyEmoji: (emoji: EmojiUpload) => post<Emoji>('/api/users/@me/emojis', emoji, SLOW),
  renameEmoji: (emojiId: Id, name: string) => patch<Emoji>(path`/api/emojis/${emojiId}`, { name }),
  deleteEmoji: (emojiId: Id) => remove(path`/api/emojis/${emojiId}`),
};
