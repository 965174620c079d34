/** Every frame of the gateway, both ways, by name. Page and server are both typed by these two maps. */
import type {
  Activity,
  BlockedEntry,
  Category,
  Channel,
  CustomStatus,
  DmChannel,
  EmailStatus,
  Emoji,
  ForumPost,
  ForumTag,
  FriendEntry,
  FriendVoice,
  GameKind,
  GameOp,
  GameTable,
  Id,
  Listening,
  Member,
  Message,
  Poll,
  Presence,
  RailLayout,
  ReadState,
  Role,
  SavedEntry,
  ScheduledEvent,
  Server,
  ServerRules,
  SettingsCopy,
  Sound,
  Status,
  Time,
  User,
  UserNote,
  VoiceChannelStatus,
  VoiceState,
} from './records.ts';

type Nothing = Record<string, never>;

/** What the page sends. */
export interface ClientFrames {
  ping: Nothing;
  typing: { channel_id: Id };
  idle: { idle: boolean };
  activity: { name: string | null; started_at: Time | null; icon: Id | null };
  listening: Listening | null;
  voice_join: { channel_id: Id };
  voice_leave: Nothing;
  voice_state: {
    muted: boolean;
    deafened: boolean;
    streaming: boolean;
    video: boolean;
    watching: Id | null;
    watching_also: Id[];
    needs_vp8?: boolean;
  };
  call_ring: { channel_id: Id };
  call_cancel: { channel_id: Id };
  call_decline: { channel_id: Id };
  sound_play: { sound_id: Id };
  game_sync: { channel_id: Id };
  game_create: { channel_id: Id; kind: GameKind };
  game_act: { channel_id: Id; a: GameOp };
  game_close: { channel_id: Id };
}

export interface Features {
  email: boolean;
  gifs: boolean;
  gif_provider: 'giphy' | 'klipy' | null;
}

export interface ReadyChannel {
  id: Id;
  server_id: Id;
  name: string;
  last_message_id: Id | null;
}

/** A forum post with something new in it. */
export interface ReadyPost {
  id: Id;
  server_id: Id;
  forum_id: Id;
  name: string;
}

export interface Ready {
  user: User;
  /** An answer with the same one is as new as this frame. */
  moment?: string;
  /** What the server's clock shows. */
  now?: Time;
  features: Features;
  /** Where other computers reach this server. */
  address?: string;
  servers: Server[];
  presence: Presence;
  voice_states: VoiceState[];
  /** This person is in voice with another page, which is connected or was until a moment ago. */
  voice_elsewhere?: 'connected' | 'lost';
  blocked: BlockedEntry[];
  server_layout: RailLayout | null;
  friends: FriendEntry[];
  dms: DmChannel[];
  /** Who of these conversations is online. The others aren't. */
  people?: ({ user_id: Id } & Pick<FriendEntry, 'online' | 'presence' | 'activity' | 'listening'>)[];
  /** Missing from a server that does not list them: the page then keeps its marks. */
  channels?: (ReadyChannel & { forum: boolean })[];
  voice_channels?: ReadyChannel[];
  posts?: ReadyPost[];
  read_states?: ReadState[];
}

export interface MemberUpdate {
  server_id: Id;
  user_id: Id;
  roles: Id[];
  timeout_until?: Time | null;
  nick?: string | null;
  avatar?: Id | null;
  avatar_animated?: Id | null;
  bio?: string | null;
}

export interface LayoutChange {
  categories: { id: Id; position: number }[];
  channels: { id: Id; category_id: Id | null; position: number }[];
}

interface LostMentions {
  /** How many of the deleted messages mentioned the reader and were unread; missing when there are none. */
  mentions?: number;
}

interface ReactionChange {
  channel_id: Id;
  message_id: Id;
  emoji: string;
  user_id: Id;
  /** How many people use the emoji now. What a page does by itself before the server answers comes without. */
  count?: number;
}

interface PlayedSound {
  sound_id: Id;
  url: string;
  volume: number;
  user_id: Id;
  channel_id: Id;
}

/** A message as it arrives, with what the reader's page can't know by itself. */
export interface NewMessage extends Message {
  /** It calls a role of the reader. */
  calls_role?: boolean;
  /** It was sent here from another place: its author may not have read what stands before it. */
  sent_on?: boolean;
}

/** What the server sends. */
export interface ServerFrames {
  ready: Ready;
  pong: Nothing;
  address_update: Pick<Ready, 'address'>;
  message_create: NewMessage;
  message_update: Message;
  message_delete: { id: Id; channel_id: Id } & LostMentions;
  message_delete_bulk: { channel_id: Id; ids: Id[] } & LostMentions;
  reaction_add: ReactionChange;
  reaction_remove: ReactionChange;
  poll_update: { channel_id: Id; message_id: Id; poll: Poll; user_id: Id | null; choices: number[] | null };
  typing_start: { channel_id: Id; user_id: Id };
  /** `post` when that is what was marked unread: a page may not have heard of it. */
  read_state: ReadState & { post?: ReadyPost };
  /** Something else than reading and writing has changed how much waits in a channel. */
  unread_counts: ReadState;
  saved_update: SavedEntry;
  saved_delete: { message_id: Id };
  reminder_due: SavedEntry;
  presence_self: Presence;
  presence_update: { user_id: Id; online: boolean; status: Status; custom_status: CustomStatus | null };
  activity_update: { user_id: Id; activity: Activity | null };
  listening_update: { user_id: Id; listening: Listening | null };
  user_update: User;
  user_note_update: UserNote;
  user_settings_update: SettingsCopy;
  server_layout_update: RailLayout;
  email_update: EmailStatus;
  achievement_update: { user_id: Id };
  friend_update: FriendEntry;
  friend_remove: { user_id: Id };
  friend_voice_update: { user_id: Id; voice: FriendVoice | null };
  block_add: BlockedEntry;
  block_remove: { user_id: Id };
  dm_create: DmChannel;
  dm_update: DmChannel;
  dm_delete: { id: Id };
  call_ring: { channel_id: Id; from: User };
  call_cancel: { channel_id: Id; user_id: Id };
  call_decline: { channel_id: Id; user_id: Id };
  server_add: Server;
  server_remove: { server_id: Id; reason: 'kicked' | 'banned' | 'deleted' | 'left' };
  server_update: Server;
  member_join: { server_id: Id; member: Member };
  member_leave: { server_id: Id; user_id: Id };
  member_update: MemberUpdate;
  roles_update: { server_id: Id; roles: Role[] };
  channel_create: Channel;
  channel_update: Channel;
  channel_delete: { server_id: Id; id: Id };
  category_update: Category;
  category_delete: { server_id: Id; id: Id };
  layout_update: LayoutChange & { server_id: Id };
  server_rules_update: { server_id: Id; rules: ServerRules | null };
  rules_accepted: { server_id: Id; accepted_at: Time };
  voice_channel_status: { channel_id: Id; status: VoiceChannelStatus | null };
  voice_state_update: VoiceState;
  voice_move: { server_id: Id; channel_id: Id; by: Id };
  stream_preview: { user_id: Id; v: number };
  entry_sound: PlayedSound;
  sound_play: PlayedSound;
  sound_create: Sound;
  sound_update: Sound;
  sound_delete: { id: Id; server_id: Id };
  emoji_create: Emoji;
  emoji_update: Emoji;
  emoji_delete: { id: Id; server_id: Id | null };
  event_create: ScheduledEvent;
  event_update: ScheduledEvent;
  event_start: ScheduledEvent;
  event_delete: { server_id: Id; id: Id };
  event_interest: {
    server_id: Id;
    event_id: Id;
    user_id: Id;
    interested: boolean;
    interested_count: number;
  };
  forum_post_create: ForumPost;
  forum_post_update: ForumPost;
  forum_post_delete: { id: Id; server_id: Id; forum_id: Id };
  forum_tags_update: { forum_id: Id; tags: ForumTag[] };
  forum_activity: {
    server_id: Id;
    forum_id: Id;
    post_id: Id;
    title: string;
    author_id: Id;
    message_id: Id;
    created_at: Time;
  };
  game_state: { channel_id: Id; game: GameTable | null };
  game_error: { message: string };
}

type FrameOf<Frames> = { [T in keyof Frames]: { t: T; d: Frames[T] } }[keyof Frames];

export type ClientFrame = FrameOf<ClientFrames>;
/** One frame from the server. `t` tells the type of `d`. */
export type GatewayFrame = FrameOf<ServerFrames>;

/** Every answer of the server bears it; what a proxy or a hotel's sign-in page answers in its place doesn't. */
export const SERVER_MARK = 'X-Korva-Server';

/** Of answers: names the moment that they tell of, as `Ready` does with its own. */
export const MOMENT_HEADER = 'X-Korva-Moment';

/** Close codes that carry a meaning for the page; after any other it reconnects. */
export const CLOSE_UNAUTHORIZED = 4001;
export const CLOSE_TOO_MANY_FRAMES = 4008;
export const CLOSE_TOO_MANY_CONNECTIONS = 4009;
export const CLOSE_TRY_LATER = 1013;
