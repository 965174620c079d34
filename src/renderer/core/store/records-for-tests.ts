/** Small records for tests: what isn't given is nothing special. */
import type {
  Channel,
  DmChannel,
  Id,
  Member,
  Message,
  Server,
  User,
  VoiceState,
} from '../../../domain/records.ts';
import type { ClientState } from './types.ts';

/**
 * The id doubles as username and display name, so a test can look for one word. As in the builders
 * below, the given fields are spread last and win over the defaults, and every call makes a new
 * object.
 */
export const user = (id: Id, fields: Partial<User> = {}): User => ({
  id,
  username: id,
  tag: '0001',
  display_name: id,
  avatar: null,
  avatar_animated: null,
  avatar_color: '#3ddc84',
  bot: false,
  ...fields,
});

/** `id` also orders them in time. */
export const message = (id: number | string, fields: Partial<Message> = {}): Message => ({
  id: String(id),
  channel_id: 'genel',
  author: user('veli'),
  content: `mesaj ${id}`,
  created_at: new Date(1_750_000_000_000 + Number(id) * 1000 || 0).toISOString(),
  edited_at: null,
  kind: 'default',
  reply_to_id: null,
  reply_to: null,
  attachments: [],
  pinned: false,
  ...fields,
});

/**
 * Both ends are included: `messages(3, 5)` has length 5 - 3 + 1 = 3 and gives the ids "3", "4" and
 * "5", written one second apart. With `to` below `from` the list is empty.
 */
export const messages = (from: number, to: number): Message[] =>
  Array.from({ length: to - from + 1 }, (_, place) => message(from + place));

/**
 * The fields replace whole values, not parts of them: to change only a name, pass `user: user(id,
 * { display_name })`, since a given `user` takes the place of the default one.
 */
export const member = (id: Id, fields: Partial<Member> = {}): Member => ({
  user: user(id),
  roles: [],
  nick: null,
  avatar: null,
  avatar_animated: null,
  bio: null,
  timeout_until: null,
  joined_at: '2025-01-31T09:05:00.000Z',
  online: true,
  ...fields,
});

/**
 * Sits in the voice channel that `atTheTable` sets up, with nothing switched on and allowed to
 * speak.
 */
export const voiceState = (user_id: Id, fields: Partial<VoiceState> = {}): VoiceState => ({
  server_id: 'masa',
  channel_id: 'oda',
  user_id,
  muted: false,
  deafened: false,
  streaming: false,
  video: false,
  watching: null,
  watching_also: [],
  needs_vp8: false,
  server_muted: false,
  server_deafened: false,
  can_speak: true,
  afk: false,
  ...fields,
});

/**
 * Every channel starts at position 0, so a test that cares about order has to give positions, as
 * `atTheTable` does.
 */
export const channel = (id: Id, fields: Partial<Channel> = {}): Channel => ({
  id,
  server_id: 'masa',
  name: id,
  kind: 'text',
  topic: null,
  position: 0,
  category_id: null,
  last_message_id: null,
  overwrites: [],
  slowmode: 0,
  ...fields,
});

/**
 * Belongs to "veli", while `me` in `atTheTable` is "ali": rights tested there aren't an owner's
 * unless `owner_id` is given.
 */
export const server = (id: Id, fields: Partial<Server> = {}): Server => ({
  id,
  name: id,
  icon: null,
  icon_color: '#3ddc84',
  banner: null,
  description: null,
  owner_id: 'veli',
  afk_channel_id: null,
  afk_timeout: 900,
  system_channel_id: null,
  welcome_message: null,
  ...fields,
});

/**
 * The recipients hold the other person, not "ali". Nothing is unread, so `clearMarks` leaves it as
 * it is unless a test passes a count.
 */
export const dm = (id: Id, fields: Partial<DmChannel> = {}): DmChannel => ({
  id,
  kind: 'dm',
  recipients: [user('veli')],
  name: null,
  owner_id: null,
  last_message_id: null,
  last_message_at: null,
  unread: 0,
  request: false,
  ...fields,
});

/** Ali in the server "masa" with Veli: the text channels "genel" (open) and "medya", the voice channel "oda". */
export const atTheTable = (): Partial<ClientState> => ({
  me: user('ali'),
  booting: false,
  readStatesLoaded: true,
  servers: [server('masa')],
  details: {
    masa: {
      channels: [
        channel('genel'),
        channel('medya', { position: 1 }),
        channel('oda', { kind: 'voice', position: 2 }),
      ],
      categories: [],
      members: [member('ali', { roles: ['usta'] }), member('veli', { nick: 'Kaptan' })],
      roles: [],
    },
  },
  knownChannels: {
    genel: { server_id: 'masa', name: 'genel' },
    medya: { server_id: 'masa', name: 'medya' },
    oda: { server_id: 'masa', name: 'oda', voice: true },
  },
  currentServerId: 'masa',
  lastChannel: { masa: 'genel' },
});
