import type { EmojiUpload, Taken } from '../../../../domain/operations.ts';
import type { Id, Sound } from '../../../../domain/records.ts';
import { ask, make, path, remove, SLOW } from '../ask.ts';
import { apiConfig } from '../config.ts';
import { authorization } from '../request.ts';

/** Voice channels, the soundboard and custom emoji. */
export const voiceOperations = {
  voiceToken: (channelId: Id) => ask('POST /api/voice/token', {}, { channel_id: channelId }),
  /** For a page that is being closed: it reaches the server all the same. */
  leaveVoice: (page: string) =>
    fetch(apiConfig.baseUrl + path('POST /api/voice/leave'), {
      method: 'POST',
      headers: authorization(),
      body: JSON.stringify({ page }),
      keepalive: true,
    }),
  setVoiceStatus: (channelId: Id, text: string, emoji: string | null) =>
    ask('PUT /api/channels/:channel/voice-status', { channel: channelId }, { text, emoji }),
  clearVoiceStatus: (channelId: Id) =>
    remove('DELETE /api/channels/:channel/voice-status', { channel: channelId }),

  sounds: (serverId: Id) => ask('GET /api/servers/:server/sounds', { server: serverId }),
  createSound: (serverId: Id, sound: Taken<'POST /api/servers/:server/sounds'>) =>
    make('POST /api/servers/:server/sounds', { server: serverId }, sound),
  updateSound: (soundId: Id, fields: Partial<Pick<Sound, 'name' | 'emoji' | 'volume'>>) =>
    ask('PATCH /api/sounds/:sound', { sound: soundId }, fields),
  deleteSound: (soundId: Id) => remove('DELETE /api/sounds/:sound', { sound: soundId }),

  /** Every emoji that I may use. */
  emojis: () => ask('GET /api/emojis'),
  createServerEmoji: (serverId: Id, emoji: EmojiUpload) =>
    make('POST /api/servers/:server/emojis', { server: serverId }, emoji, SLOW),
  createMyEmoji: (emoji: EmojiUpload) => make('POST /api/users/@me/emojis', {}, emoji, SLOW),
  renameEmoji: (emojiId: Id, name: string) => ask('PATCH /api/emojis/:emoji', { emoji: emojiId }, { name }),
  deleteEmoji: (emojiId: Id) => remove('DELETE /api/emojis/:emoji', { emoji: emojiId }),
};
