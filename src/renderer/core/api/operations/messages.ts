import type { MessageExtra, MessagePlace, SearchFields } from '../../../../domain/operations.ts';
import type { Id, Time } from '../../../../domain/records.ts';
import { ask, make, MESSAGE_PAGE_SIZE, remove, SLOW } from '../ask.ts';

const page = (channelId: Id, place: MessagePlace) =>
  ask('GET /api/channels/:channel/messages', { channel: channelId, limit: MESSAGE_PAGE_SIZE, ...place });

/** Messages and what belongs to them: read marks, reactions, polls, saved ones, search, cards and GIFs. */
export const messageOperations = {
  /** Oldest first: the newest page, or the one before or after a message. */
  messages: (channelId: Id, { before, after }: { before?: Id; after?: Id } = {}) =>
    page(channelId, { before, after }),
  messagesAround: (channelId: Id, messageId: Id) => page(channelId, { around: messageId }),
  sendMessage: (channelId: Id, content: string, extra: MessageExtra = {}) =>
    make('POST /api/channels/:channel/messages', { channel: channelId }, { content, ...extra }, SLOW),
  editMessage: (messageId: Id, content: string) =>
    ask('PATCH /api/messages/:message', { message: messageId }, { content }),
  deleteMessage: (messageId: Id) => remove('DELETE /api/messages/:message', { message: messageId }),
  forward: (messageId: Id, channelIds: Id[], note?: string) =>
    make(
      'POST /api/messages/:message/forward',
      { message: messageId },
      { channel_ids: channelIds, note: note || undefined },
      SLOW,
    ),

  ack: (channelId: Id, messageId: Id) =>
    ask('POST /api/channels/:channel/ack', { channel: channelId }, { message_id: messageId }),
  /** `messageId`: the first message to be unread. */
  markUnread: (channelId: Id, messageId: Id) =>
    ask('POST /api/channels/:channel/unread', { channel: channelId }, { message_id: messageId }),
  ackServer: (serverId: Id) => ask('POST /api/servers/:server/ack', { server: serverId }),

  react: (messageId: Id, emoji: string) =>
    ask('PUT /api/messages/:message/reactions/:emoji', { message: messageId, emoji }),
  unreact: (messageId: Id, emoji: string) =>
    remove('DELETE /api/messages/:message/reactions/:emoji', { message: messageId, emoji }),
  /** At most 100. */
  reactors: (messageId: Id, emoji: string) =>
    ask('GET /api/messages/:message/reactions/:emoji', { message: messageId, emoji, limit: 100 }),
  pin: (messageId: Id) => ask('PUT /api/messages/:message/pin', { message: messageId }),
  unpin: (messageId: Id) => remove('DELETE /api/messages/:message/pin', { message: messageId }),
  pins: (channelId: Id) => ask('GET /api/channels/:channel/pins', { channel: channelId }),
  /** The ids of all my choices, ascending; none takes my vote back. */
  vote: (messageId: Id, optionIds: number[]) =>
    ask('PUT /api/messages/:message/poll/votes', { message: messageId }, { options: optionIds }),
  endPoll: (messageId: Id) => ask('POST /api/messages/:message/poll/end', { message: messageId }),

  saved: () => ask('GET /api/users/@me/saved'),
  save: (messageId: Id) => ask('PUT /api/users/@me/saved/:message', { message: messageId }),
  unsave: (messageId: Id) => remove('DELETE /api/users/@me/saved/:message', { message: messageId }),
  remind: (messageId: Id, at: Time) =>
    ask('PUT /api/users/@me/reminders/:message', { message: messageId }, { remind_at: at }),
  unremind: (messageId: Id) => remove('DELETE /api/users/@me/reminders/:message', { message: messageId }),

  search: (fields: SearchFields) => ask('GET /api/search', fields),
  linkEmbed: (url: string) => ask('GET /api/embeds', { url }),
  spotifyEmbed: (url: string) => ask('GET /api/embeds/spotify', { url }),
  /** The GIFs that fit the words, or those that are popular now; pages count from 1. */
  gifs: (words: string, pageNumber = 1) =>
    ask(words ? 'GET /api/gifs/search' : 'GET /api/gifs/trending', { q: words, page: pageNumber, limit: 24 }),
};
