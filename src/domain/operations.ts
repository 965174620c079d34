/**
 * What the page may ask of the server: for each operation what its query asks for, what its body takes, and what it
 * answers. The server's routes and the page's requests both read this table, so the compiler finds every place that a
 * change of it concerns. Parts of a path that begin with a colon are ids, codes and names.
 */
import type { Features, LayoutChange } from './frames.ts';
import type {
  AchievementItem,
  AchievementList,
  Attachment,
  AuditAction,
  AuditEntry,
  BanEntry,
  BlockedEntry,
  BotInfo,
  BotListing,
  BotServerEntry,
  Category,
  Channel,
  ChannelKind,
  ConnectionType,
  CustomStatus,
  DirectoryBot,
  DmChannel,
  DmPrivacy,
  EmailPrefs,
  EmailStatus,
  Emoji,
  FollowLink,
  ForumPost,
  ForumTag,
  FriendEntry,
  GifPage,
  Id,
  Invite,
  InvitePreview,
  Language,
  LeaderboardRow,
  LinkEmbed,
  Me,
  Member,
  Message,
  MfaChallenge,
  PermissionOverwrite,
  Poll,
  PollDraft,
  Presence,
  RailLayout,
  RailLayoutItem,
  Reactor,
  ReadState,
  Role,
  SavedEntry,
  ScheduledEvent,
  SecurityState,
  Server,
  ServerPayload,
  ServerRules,
  ServerTemplate,
  Session,
  SettingsCopy,
  SettingsValues,
  SignInAnswer,
  Sound,
  SpotifyEmbed,
  Status,
  StorageOverview,
  Time,
  User,
  UserNote,
  UserProfile,
  VoiceToken,
} from './records.ts';

interface Operations {
  // Signing in
  'POST /api/auth/register': {
    takes: {
      username: string;
      password: string;
      display_name?: string;
      email?: string;
      /** Whether the page can wait for a verification mail. */
      verify?: boolean;
      device?: string;
      lang?: Language;
      tz_offset?: number;
    };
    answers: SignInAnswer;
  };
  'POST /api/auth/login': {
    takes: { username: string; password: string; mfa?: boolean; verify?: boolean; device?: string };
    answers: SignInAnswer;
  };
  'POST /api/auth/verify-resend': {
    takes: { username: string; password: string; email?: string };
    answers: { email: string };
  };
  'POST /api/auth/mfa': { takes: { ticket: string; code: string; device?: string }; answers: Session };
  'POST /api/auth/reset': {
    takes: { username: string; code: string; password: string; device?: string };
    answers: Session | MfaChallenge;
  };
  'POST /api/auth/forgot': { takes: { login: string } };
  'POST /api/auth/reset-email/check': {
    takes: { token: string };
    answers: { valid: boolean; username?: string; mfa?: boolean };
  };
  'POST /api/auth/reset-email': {
    takes: { token: string; password: string; code?: string };
    answers: { username: string };
  };
  'GET /api/auth/verify/:token': { answers: File };
  'GET /api/health': { answers: { features: Pick<Features, 'email'> } };
  'POST /api/gateway/ticket': { answers: { ticket: string } };

  // My account
  'GET /api/me': { answers: Me };
  'PATCH /api/me': { takes: AccountPatch; answers: User };
  'POST /api/me/media': { takes: MediaUpload; answers: { id: Id; animated_id: Id | null } };
  'PATCH /api/me/status': {
    takes: { status: Exclude<Status, 'offline'> } | { custom_status: CustomStatus | null };
    answers: Presence;
  };
  'POST /api/presence/art': { takes: { data: string; type: string }; answers: { id: Id } };
  'POST /api/feedback': { takes: FeedbackReport };
  'POST /api/me/password': { takes: { current: string; new: string }; answers: { token: string } };
  'GET /api/me/security': { answers: SecurityState };
  'POST /api/me/recovery-codes': {
    takes: { password: string };
    answers: { codes: string[]; token: string };
  };
  'POST /api/me/mfa/setup': { takes: { password: string }; answers: { secret: string; uri: string } };
  'POST /api/me/mfa/enable': {
    /** The password when two steps are on already, since recovery codes cost it. */
    takes: { code: string; password?: string; rotate?: boolean };
    answers: { token?: string; codes?: string[] };
  };
  'POST /api/me/mfa/disable': {
    takes: { password: string; code: string; rotate?: boolean };
    answers: { token?: string };
  };
  'GET /api/me/email': { answers: EmailStatus };
  'PUT /api/me/email': { takes: { email: string; password: string; code?: string }; answers: EmailStatus };
  'POST /api/me/email/resend': { answers: EmailStatus };
  'POST /api/me/email/remove': { takes: { password: string; code?: string }; answers: EmailStatus };
  'PATCH /api/me/email/prefs': { takes: Partial<EmailPrefs>; answers: EmailStatus };
  'POST /api/me/email/prompt/snooze': { answers: EmailStatus };
  'GET /api/users/@me/settings': { answers: SettingsCopy };
  'PUT /api/users/@me/settings': { takes: { values: SettingsValues }; answers: Omit<SettingsCopy, 'values'> };
  'GET /api/users/@me/settings/server-layout': { answers: RailLayout };
  'PUT /api/users/@me/settings/server-layout': { takes: { items: RailLayoutItem[] }; answers: RailLayout };
  'GET /api/users/:user/achievements': { answers: AchievementList };
  'PUT /api/me/achievements/showcase': { takes: { ids: Id[] } };
  'GET /api/me/achievements/pending': { answers: AchievementItem[] };
  'POST /api/me/achievements/ack': { takes: { ids: Id[] } };

  // People and conversations
  'GET /api/users/:user/profile': { answers: UserProfile };
  'GET /api/users/@me/notes': { answers: UserNote[] };
  /** A field that isn't given stays as it is. */
  'PUT /api/users/@me/notes/:user': {
    takes: { note?: string; nickname?: string | null };
    answers: UserNote;
  };
  'GET /api/dms': { answers: DmChannel[] };
  /** One id finds or makes the conversation with that person, several make a group. */
  'POST /api/dms': { takes: { user_ids: Id[] } & Nonce; answers: DmChannel };
  'PATCH /api/dms/:dm': { takes: { name: string }; answers: DmChannel };
  'DELETE /api/dms/:dm': {};
  'POST /api/dms/:dm/open': { answers: DmChannel };
  'POST /api/dms/:dm/accept': { answers: DmChannel };
  'POST /api/dms/:dm/ignore': {};
  'PUT /api/dms/:dm/recipients/:user': { answers: DmChannel };
  'DELETE /api/dms/:dm/recipients/:user': { answers: DmChannel | null };
  'GET /api/friends': { answers: FriendEntry[] };
  /** A user name, or user name, "#" and tag. */
  'POST /api/friends': { takes: { username: string }; answers: FriendEntry };
  'POST /api/friends/:user/accept': { answers: FriendEntry };
  /** Ends a friendship, or declines or withdraws a request. */
  'DELETE /api/friends/:user': {};
  'GET /api/users/@me/blocks': { answers: BlockedEntry[] };
  'PUT /api/users/@me/blocks/:user': { answers: BlockedEntry };
  'DELETE /api/users/@me/blocks/:user': {};

  // Servers
  'POST /api/servers': { takes: { name: string; template: ServerTemplate } & Nonce; answers: Server };
  'POST /api/servers/join': { takes: { invite_code: string }; answers: Server };
  'GET /api/servers/:server': { answers: ServerPayload };
  'PATCH /api/servers/:server': {
    takes: Partial<ServerSettings & Pick<Server, 'name' | 'icon' | 'description' | 'entry_sounds'>>;
    answers: Server;
  };
  'DELETE /api/servers/:server': {};
  'POST /api/servers/:server/leave': {};
  'POST /api/servers/:server/transfer': { takes: { user_id: Id }; answers: Server };
  /** `data`: a picture in Base64. */
  'POST /api/servers/:server/banner': { takes: { data: string }; answers: Server };
  'DELETE /api/servers/:server/banner': { answers: Server };
  'GET /api/servers/:server/rules': { answers: { rules: ServerRules | null; accepted_at: Time | null } };
  /** Null when this removed the rules. */
  'PUT /api/servers/:server/rules': { takes: ServerRules; answers: ServerRules | null };
  'POST /api/servers/:server/rules/accept': { answers: { accepted_at: Time } };
  'PUT /api/servers/:server/entry-sound': {
    takes: { sound_id: Id | null };
    answers: { sound_id: Id | null };
  };
  'GET /api/servers/:server/storage': { answers: StorageOverview };
  'PATCH /api/servers/:server/storage': {
    takes: { retention_days: number };
    answers: Pick<StorageOverview, 'retention_days'>;
  };
  'DELETE /api/servers/:server/storage/attachments/:attachment': {};
  'GET /api/servers/:server/audit-log': { query: AuditFilters; answers: AuditEntry[] };
  'GET /api/servers/:server/game-stats': { answers: { rows: LeaderboardRow[] } };
  'POST /api/servers/:server/ack': { answers: { read_states: ReadState[] } };

  // Channels
  'PATCH /api/servers/:server/layout': { takes: LayoutChange };
  'POST /api/servers/:server/categories': { takes: { name: string } & Nonce; answers: Category };
  'PATCH /api/categories/:category': { takes: { name: string }; answers: WithoutRights<Category> };
  'DELETE /api/categories/:category': {};
  'PUT /api/categories/:category/overwrites/:target': { takes: OverwriteRights; answers: Category };
  'POST /api/servers/:server/channels': {
    takes: { name: string; kind: ChannelKind; category_id?: Id | null } & Nonce;
    answers: Channel;
  };
  'PATCH /api/channels/:channel': { takes: ChannelPatch; answers: WithoutRights<Channel> };
  'DELETE /api/channels/:channel': {};
  'PUT /api/channels/:channel/overwrites/:target': { takes: OverwriteRights; answers: Channel };
  'DELETE /api/channels/:channel/overwrites/:target': {};

  // Members, roles, moderation
  'PATCH /api/servers/:server/members/@me/profile': {
    takes: Partial<Pick<Member, 'avatar' | 'avatar_animated' | 'bio'>>;
  };
  /** `user` may be "@me"; null clears the name. */
  'PATCH /api/servers/:server/members/:user': {
    takes: { nick: string | null };
    answers: { nick: string | null };
  };
  'PUT /api/servers/:server/members/:user/roles': { takes: { roles: Id[] }; answers: Pick<Member, 'roles'> };
  'POST /api/servers/:server/roles': { takes: RoleFields & Nonce; answers: Role };
  'PATCH /api/roles/:role': { takes: RoleFields };
  'DELETE /api/roles/:role': {};
  /** Answers the whole list. */
  'POST /api/roles/:role/move': { takes: { direction: 'up' | 'down' }; answers: Role[] };
  'POST /api/servers/:server/members/:user/kick': { query: { reason?: string } };
  /** 0 seconds end a timeout. */
  'PUT /api/servers/:server/members/:user/timeout': { takes: { seconds: number; reason?: string } };
  'GET /api/servers/:server/bans': { query: { before?: Time }; answers: BanEntry[] };
  'PUT /api/servers/:server/bans/:user': {
    takes: { reason?: string; delete_message_seconds: number };
    answers: { deleted_messages: number };
  };
  'DELETE /api/servers/:server/bans/:user': {};
  'PATCH /api/servers/:server/members/:user/voice': { takes: { mute: boolean } | { deafen: boolean } };
  'POST /api/servers/:server/members/:user/disconnect': {};
  'POST /api/servers/:server/members/:user/move': { takes: { channel_id: Id } };

  // Invites
  'POST /api/servers/:server/invites': { takes: Partial<InviteOptions> & Nonce; answers: Invite };
  'GET /api/servers/:server/invites': { answers: Invite[] };
  'GET /api/invites/:code': { answers: InvitePreview };
  'POST /api/invites/:code': { answers: Server };
  'DELETE /api/invites/:code': {};

  // Messages
  /** Oldest first: the newest page, or the one beside a message. */
  'GET /api/channels/:channel/messages': { query: MessagePlace & { limit?: number }; answers: Message[] };
  'POST /api/channels/:channel/messages': { takes: { content: string } & MessageExtra; answers: Message };
  'PATCH /api/messages/:message': { takes: { content: string }; answers: Message };
  'DELETE /api/messages/:message': {};
  'POST /api/messages/:message/forward': {
    takes: { channel_ids: Id[]; note?: string } & Nonce;
    answers: { messages: Message[] };
  };
  'POST /api/channels/:channel/ack': { takes: { message_id: Id } };
  /** `message_id`: the first message to be unread. */
  'POST /api/channels/:channel/unread': { takes: { message_id: Id }; answers: ReadState };
  'GET /api/messages/:message/reactions/:emoji': { query: { limit?: number }; answers: Reactor[] };
  'PUT /api/messages/:message/reactions/:emoji': {};
  'DELETE /api/messages/:message/reactions/:emoji': {};
  'GET /api/channels/:channel/pins': { answers: Message[] };
  'PUT /api/messages/:message/pin': {};
  'DELETE /api/messages/:message/pin': {};
  /** The ids of all my choices, ascending; none takes my vote back. */
  'PUT /api/messages/:message/poll/votes': { takes: { options: number[] }; answers: Poll };
  'POST /api/messages/:message/poll/end': { answers: Poll };
  'GET /api/users/@me/saved': { answers: { items: SavedEntry[] } };
  'PUT /api/users/@me/saved/:message': { answers: SavedEntry };
  'DELETE /api/users/@me/saved/:message': {};
  'PUT /api/users/@me/reminders/:message': { takes: { remind_at: Time }; answers: SavedEntry };
  'DELETE /api/users/@me/reminders/:message': {};
  'GET /api/search': { query: SearchFields; answers: { messages: Message[]; total: number } };
  'GET /api/embeds': { query: { url: string }; answers: LinkEmbed };
  'GET /api/embeds/spotify': { query: { url: string }; answers: SpotifyEmbed };
  /** The GIFs that fit the words, or those that are popular now; pages count from 1. */
  'GET /api/gifs/search': { query: GifFields; answers: GifPage };
  'GET /api/gifs/trending': { query: GifFields; answers: GifPage };
  /** The body is the file. Without a channel it isn't sent anywhere yet. */
  'POST /api/attachments': {
    query: { filename: string; width?: number; height?: number; channel_id?: Id };
    answers: Attachment;
  };

  // Announcements, forums, events
  /** From now on `channel_id` receives what is published in `source`. */
  'POST /api/channels/:source/followers': {
    takes: { channel_id: Id };
    answers: { target: Pick<FollowLink, 'server_name' | 'channel_name'> };
  };
  'GET /api/channels/:source/followers': { answers: FollowLink[] };
  'GET /api/channels/:channel/follows': { answers: FollowLink[] };
  'DELETE /api/channels/:target/follows/:source': {};
  'POST /api/messages/:message/publish': { answers: { delivered: number } };
  'GET /api/channels/:forum/posts': {
    query: { sort?: ForumSort; tag?: Id | null; offset?: number; limit?: number };
    answers: { posts: ForumPost[]; has_more: boolean };
  };
  'POST /api/channels/:forum/posts': {
    takes: { title: string; content: string; tag_ids: Id[] } & Nonce;
    answers: ForumPost;
  };
  'GET /api/forum-posts/:post': { answers: ForumPost };
  'PATCH /api/forum-posts/:post': { takes: { locked?: boolean; closed?: boolean }; answers: ForumPost };
  'GET /api/channels/:forum/tags': { answers: ForumTag[] };
  /** The whole new list; a tag without an id is a new one. */
  'PUT /api/channels/:forum/tags': {
    takes: { tags: (Omit<ForumTag, 'id'> & { id?: Id })[] };
    answers: ForumTag[];
  };
  'GET /api/servers/:server/events': { answers: ScheduledEvent[] };
  'POST /api/servers/:server/events': { takes: EventDraft & Nonce; answers: ScheduledEvent };
  'PATCH /api/events/:event': {
    takes: Partial<EventDraft & Pick<ScheduledEvent, 'status'>>;
    answers: ScheduledEvent;
  };
  'DELETE /api/events/:event': {};
  'PUT /api/events/:event/interested': { answers: ScheduledEvent };
  'DELETE /api/events/:event/interested': { answers: ScheduledEvent };
  'GET /api/events/:event/interested': { answers: User[] };

  // Voice, sounds, emoji
  'POST /api/voice/token': { takes: { channel_id: Id }; answers: VoiceToken };
  /** What the frame "voice_leave" does, for a page that is being closed: it may have no connection any more. */
  'POST /api/voice/leave': { takes: { page: string } };
  'PUT /api/channels/:channel/voice-status': { takes: { text: string; emoji: string | null } };
  'DELETE /api/channels/:channel/voice-status': {};
  /** The body is a JPEG. */
  'POST /api/voice/preview': {};
  'GET /api/voice/preview/:user': { answers: File };
  'GET /api/servers/:server/sounds': { answers: Sound[] };
  'POST /api/servers/:server/sounds': { takes: SoundUpload & Nonce; answers: Sound };
  'PATCH /api/sounds/:sound': { takes: Partial<Pick<Sound, 'name' | 'emoji' | 'volume'>>; answers: Sound };
  'DELETE /api/sounds/:sound': {};
  'GET /api/sounds/:sound/audio': { answers: File };
  /** Every emoji that I may use. */
  'GET /api/emojis': { answers: Emoji[] };
  'POST /api/servers/:server/emojis': { takes: EmojiUpload & Nonce; answers: Emoji };
  'POST /api/users/@me/emojis': { takes: EmojiUpload & Nonce; answers: Emoji };
  'PATCH /api/emojis/:emoji': { takes: { name: string }; answers: Emoji };
  'DELETE /api/emojis/:emoji': {};
  'GET /api/emojis/:emoji': { answers: File };

  // Bots
  'GET /api/bots': { answers: BotListing[] };
  /** No later answer repeats the token. */
  'POST /api/bots': { takes: { name: string } & Nonce; answers: { bot: BotListing; token: string } };
  'PATCH /api/bots/:bot': { takes: BotPatch; answers: BotListing };
  'DELETE /api/bots/:bot': {};
  'POST /api/bots/:bot/token': { answers: { token: string } };
  'GET /api/bots/:bot/servers': { answers: BotServerEntry[] };
  'DELETE /api/bots/:bot/servers/:server': {};
  'GET /api/bots/directory': { answers: DirectoryBot[] };
  'GET /api/bots/:bot/info': { answers: BotInfo };
  'POST /api/servers/:server/bots': { takes: { bot_id: Id }; answers: { joined_at: Time } };

  // Files
  'GET /api/art/:art': { answers: File };
  'GET /api/files/:file/:name': { answers: File };
  'GET /api/thumbs/:file': { answers: File };
}

export type Operation = keyof Operations;

/** What an operation's query, its body and its answer hold. */
export type Query<O> = Part<O, 'query', object>;
export type Taken<O> = Part<O, 'takes', undefined>;
export type Answer<O> = Part<O, 'answers', void>;

type Part<O, Name extends string, Otherwise> = O extends Operation
  ? Operations[O] extends Record<Name, infer Found>
    ? Found
    : Otherwise
  : never;

/** The names that a path leaves open: `server` and `user` in `/api/servers/:server/bans/:user`. */
export type Places<Path> = Path extends `${infer Start}/${infer Rest}`
  ? Places<Start> | Places<Rest>
  : Path extends `:${infer Name}`
    ? Name
    : never;

/** Answered as it is, not as JSON. */
type File = unknown;

/** Two requests with the same one are the same: it is what is sent again when an answer was lost. */
interface Nonce {
  nonce?: string;
}

/** The overwrites may be missing from this answer: who asked keeps those they knew. */
type WithoutRights<T extends { overwrites: unknown }> = Omit<T, 'overwrites'> &
  Partial<Pick<T, 'overwrites'>>;

export type AccountPatch = Partial<
  Pick<User, 'tag' | 'display_name' | 'avatar' | 'avatar_animated' | 'avatar_color'> &
    Pick<UserProfile, 'bio' | 'pronouns' | 'banner' | 'banner_color' | 'theme_colors'> & {
      connections: { type: ConnectionType; value: string }[];
      dm_privacy: DmPrivacy;
      lang: Language;
      tz_offset: number;
    }
>;

interface MediaUpload {
  purpose: 'avatar' | 'banner';
  /** The file in Base64. */
  data: string;
  /** In pixels of the source; the server crops and turns animated pictures itself. */
  crop?: { x: number; y: number; width: number; height: number };
  rotate?: 0 | 90 | 180 | 270;
  animated: boolean;
}

export interface FeedbackReport {
  kind: 'bug' | 'idea';
  message: string;
  /** Missing in a browser. */
  app_version?: string;
  platform?: string;
}

export type ServerSettings = Pick<
  Server,
  'system_channel_id' | 'welcome_message' | 'afk_channel_id' | 'afk_timeout'
>;
export type ChannelPatch = Partial<Pick<Channel, 'name' | 'topic' | 'slowmode' | 'bitrate'>>;
export type OverwriteRights = Pick<PermissionOverwrite, 'kind' | 'allow' | 'deny'>;
export type RoleFields = Partial<Omit<Role, 'id' | 'position'>>;

export interface InviteOptions {
  /** Seconds; 0 never ends. */
  max_age: number;
  max_uses: number;
  /** A valid invite of mine with the same values will do, if there is one. */
  reuse: boolean;
}

interface AuditFilters {
  action?: AuditAction | '';
  actor?: Id;
  /** The id of the last entry known. */
  before?: Id;
  limit?: number;
}

export interface MessagePlace {
  before?: Id;
  after?: Id;
  around?: Id;
}

interface GifFields {
  q?: string;
  page?: number;
  limit?: number;
}

export interface MessageExtra extends Nonce {
  reply_to_id?: Id;
  attachment_ids?: Id[];
  poll?: PollDraft;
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

export type ForumSort = 'activity' | 'created';
export type EventDraft = Pick<
  ScheduledEvent,
  'name' | 'description' | 'starts_at' | 'ends_at' | 'channel_id' | 'location' | 'cover'
>;

interface SoundUpload extends Pick<Sound, 'name' | 'emoji' | 'volume'> {
  /** The sound in Base64. */
  data: string;
  content_type: string;
}

export interface EmojiUpload {
  name: string;
  /** The picture in Base64. */
  data: string;
  content_type: string;
}

type BotPatch = Partial<
  { name: string } & Pick<User, 'avatar' | 'avatar_animated'> & Pick<BotListing, 'public' | 'description'>
>;
