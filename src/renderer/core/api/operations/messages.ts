import type {
  GifPage,
  Id,
  LinkEmbed,
  Message,
  SpotifyEmbed,
  Poll,
  PollDraft,
  Reactor,
  ReadState,
  SavedEntry,
  Time,
} from '../../../../domain/records.ts';
import { get, patch, post, put, remove, SLOW } from '../calls.ts';
import { messagesPath, path, query, withQuery } from '../paths.ts';

interface MessageExtra {
  reply_to_id?: Id;
  attachment_ids?: Id[];
  poll?: PollDraft;
  /** Two requests with the same one are the same message: browsers repeat a request by themselves. */
  nonce?: string;
}

/** What is searched for, in one place: `server_id` (with `voice`), `channel_id` or `all`. */
export interface SearchFields {
  q?: string;
  server_id?: Id;
  voice?: boolean;
  channel_id?: Id;
  all?: boolean;
  author_id?: Id;
  has?: 'file' | 'image' | 'link';
  pinned?: boolean;
  mentions?: 'me';
  after?: Time;
  before?: Time;
  sort?: 'asc';
  offset?: number;
  limit?: number;
}

const page = (channelId: Id, place: { before?: Id; after?: Id; around?: Id }) =>
  get<Message[]>(messagesPath(channelId, place));

/** Messages and what belongs to them: read marks, reactions, polls, saved ones, search, cards and GIFs. */
export const messageOperations = {
  /** Oldest first: the newest page, or the one before or after a message. */
  messages: (channelId: Id, { before, after }: { before?: Id; after?: Id } = {}) =>
    page(channelId, { before, after }),
  messagesAround: (channelId: Id, messageId: Id) => page(channelId, { around: messageId }),
  sendMessage: (channelId: Id, content: string, extra: MessageExtra = {}) =>
    post<Message>(path`/api/channels/${channelId}/messages`, { content, ...extra }, SLOW),
  editMessage: (messageId: Id, content: string) =>
    patch<Message>(path`/api/messages/${messageId}`, { content }),
  deleteMessage: (messageId: Id) => remove(path`/api/messages/${messageId}`),
  forward: (messageId: Id, channelIds: Id[], note?: string, nonce?: string) =>
    post<{ messages: Message[] }>(
      path`/api/messages/${messageId}/forward`,
      { channel_ids: channelIds, note: note || undefined, nonce },
      SLOW,
    ),

  ack: (channelId: Id, messageId: Id) =>
    post(path`/api/channels/${channelId}/ack`, { message_id: messageId }),
  /** `messageId`: the first message to be unread. */
  markUnread: (channelId: Id, messageId: Id) =>
    post<ReadState>(path`/api/channels/${channelId}/unread`, { message_id: messageId }),
  ackServer: (serverId: Id) => post<{ read_states: ReadState[] }>(path`/api/servers/${serverId}/ack`),

  react: (messageId: Id, emoji: string) => put(path`/api/messages/${messageId}/reactions/${emoji}`),
  unreact: (messageId: Id, emoji: string) => remove(path`/api/messages/${messageId}/reactions/${emoji}`),
  /** At most 100. */
  reactors: (messageId: Id, emoji: string) =>
    get<Reactor[]>(path`/api/messages/${messageId}/reactions/${emoji}?limit=100`),
  pin: (messageId: Id) => put(path`/api/messages/${messageId}/pin`),
  unpin: (messageId: Id) => remove(path`/api/messages/${messageId}/pin`),
  pins: (channelId: Id) => get<Message[]>(path`/api/channels/${channelId}/pins`),
  /** The ids of all my choices, ascending; none takes my vote back. */
  vote: (messageId: Id, optionIds: number[]) =>
    put<Poll>(path`/api/messages/${messageId}/poll/votes`, { options: optionIds }),
  endPoll: (messageId: Id) => post<Poll>(path`/api/messages/${messageId}/poll/end`),

  saved: () => get<{ items: SavedEntry[] }>('/api/users/@me/saved'),
  save: (messageId: Id) => put<SavedEntry>(path`/api/users/@me/saved/${messageId}`),
  unsave: (messageId: Id) => remove(path`/api/users/@me/saved/${messageId}`),
  remind: (messageId: Id, at: Time) =>
    put<SavedEntry>(path`/api/users/@me/reminders/${messageId}`, { remind_at: at }),
  unremind: (messageId: Id) => remove(path`/api/users/@me/reminders/${messageId}`),

  search: (fields: SearchFields) =>
    get<{ messages: Message[]; total: number }>(`/api/search?${query({ ...fields })}`),
  linkEmbed: (url: string) => get<LinkEmbed>(path`/api/embeds?url=${url}`),
  spotifyEmbed: (url: string) => get<SpotifyEmbed>(path`/api/embeds/spotify?url=${url}`),
  /** The GIFs that fit the words, or those that are popular now; pages count from 1. */
  gifs: (words: string, pageNumber = 1) =>
    get<GifPage>(
      withQuery(words ? '/api/gifs/search' : '/api/gifs/trending', { q: words, page: pageNumber, limit: 24 }),
    ),
};
