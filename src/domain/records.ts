/**
 * The records that page and server exchange, as they travel: snake_case fields, times as
 * `2025-01-31T09:05:00.000Z`, pictures as art ids. A field that may be missing means "unchanged" where the
 * store says so; null always means "none".
 */

export type Id = string;
/** An ISO 8601 time in UTC with three decimals: sorts as text. */
export type Time = string;
/** Permission bits, see `permissions.ts`. */
export type Bits = number;

// People

export interface User {
  /**
   * Ids are plain strings to the compiler, which lets a channel's id stand where a user's is
   * meant. The field's name is what keeps them apart.
   */
  id: Id;
  username: string;
  /** Four digits, "0001" to "9999". */
  tag: string;
  display_name: string;
  avatar: Id | null;
  avatar_animated: Id | null;
  avatar_color: string;
  bot: boolean;
}

export type Status = 'online' | 'idle' | 'dnd' | 'invisible' | 'offline';

export interface CustomStatus {
  text: string | null;
  emoji: string | null;
  expires_at: Time | null;
}

export interface Presence {
  status: Status;
  custom_status: CustomStatus | null;
}

export interface Activity {
  name: string;
  started_at: Time;
  icon: Id | null;
}

export interface Listening {
  app: string;
  title: string;
  artist: string;
  album: string;
  started_at: Time;
  art: Id | null;
}

export type ConnectionType =
  | 'steam'
  | 'twitch'
  | 'youtube'
  | 'x'
  | 'github'
  | 'instagram'
  | 'spotify'
  | 'website';

export interface ProfileConnection {
  type: ConnectionType;
  handle: string;
  url: string;
}

export interface UserProfile {
  user: User;
  presence: Presence;
  bio: string;
  pronouns?: string;
  banner: Id | null;
  banner_color: string | null;
  theme_colors: [string, string] | null;
  badges: ('early' | 'founder' | 'bot_dev')[];
  connections: ProfileConnection[];
  created_at: Time;
  note?: string;
  mutual_friends: User[];
  mutual_friends_capped: boolean;
  mutual_servers: { id: Id; name: string; icon: Id | null; icon_color: string; nick: string | null }[];
  activity: Activity | null;
  listening: Listening | null;
}

/**
 * "None" is null here, whereas `note` in `UserProfile` is a field that may be missing, so a note
 * copied from here to there needs its null turned into undefined.
 */
export interface UserNote {
  user_id: Id;
  note: string | null;
  nickname: string | null;
}

export interface FriendVoice {
  server_id: Id;
  server_name: string;
  server_icon_color: string;
  channel_id: Id;
  channel_name: string;
  streaming: boolean;
}

export interface FriendEntry {
  user: User;
  /**
   * Not a `Status`: it tells how far the friendship has come. Whether the person is there is told
   * by `online` and, where it was sent, by `presence`.
   */
  status: 'friend' | 'incoming' | 'outgoing';
  online: boolean;
  activity: Activity | null;
  listening: Listening | null;
  voice: FriendVoice | null;
  presence?: Presence;
}

export interface BlockedEntry {
  user: User;
  since: Time;
}

export type DmPrivacy = 'everyone' | 'servers' | 'friends';
export type Language = 'tr' | 'en';

export interface EmailPrefs {
  digest: boolean;
  digest_previews: boolean;
  reminders: boolean;
  events: boolean;
}

export interface EmailStatus {
  email: string | null;
  pending: string | null;
  verified: boolean;
  prompt: boolean;
  prefs: EmailPrefs;
}

export interface SecurityState {
  mfa_enabled: boolean;
  recovery_codes_remaining: number;
  recovery_codes_created_at: Time | null;
}

// Signing in

export interface Session {
  token: string;
  user: User;
}

export interface MfaChallenge {
  mfa_required: true;
  ticket: string;
}

export interface VerificationPending {
  verification_required: true;
  /** The address, masked. */
  email: string;
}

/**
 * The three share no common tag, so they are told apart by which field is there: `'mfa_required'
 * in answer` narrows to the challenge, `'verification_required' in answer` to the pending address,
 * and what remains is the session with its token.
 */
export type SignInAnswer = Session | MfaChallenge | VerificationPending;

export interface Me {
  user: User;
  servers: Server[];
  dm_privacy?: DmPrivacy;
  lang: Language;
}

// Servers

export interface Server {
  id: Id;
  name: string;
  icon: Id | null;
  icon_color: string;
  banner: Id | null;
  description: string | null;
  owner_id: Id;
  member_count?: number;
  afk_channel_id: Id | null;
  afk_timeout: number;
  system_channel_id: Id | null;
  welcome_message: string | null;
  /** Missing when the server program has no entry sounds. */
  entry_sounds?: boolean;
}

export type ServerTemplate = 'friends' | 'gaming' | 'community' | 'blank';

/**
 * Two masks, so that a bit can also be left alone. With allow 4 and deny 1, bit 4 is granted, bit
 * 1 is taken away and bit 2 is mentioned by neither.
 */
export interface PermissionOverwrite {
  kind: 'role' | 'member';
  target_id: Id;
  /**
   * JavaScript's `&` and `|` work on 32 bits, though the type is a plain number: `2 ** 32 & 2 **
   * 32` is 0, so a bit that high would be lost.
   */
  allow: Bits;
  deny: Bits;
}

export type ChannelKind = 'text' | 'voice' | 'announcement' | 'forum' | 'forum_post';

export interface Channel {
  id: Id;
  server_id: Id;
  name: string;
  kind: ChannelKind;
  topic: string | null;
  position: number;
  category_id: Id | null;
  last_message_id: Id | null;
  overwrites: PermissionOverwrite[];
  /** Voice channels: kbit/s, 64 when missing. */
  bitrate?: number;
  /** Seconds between two messages of one member; 0 is off. */
  slowmode: number;
  /** Forum posts: the forum. */
  parent_id?: Id;
}

export interface Category {
  id: Id;
  server_id: Id;
  name: string;
  position: number;
  overwrites: PermissionOverwrite[];
}

export interface Member {
  user: User;
  /**
   * Ids to look up in `ServerPayload.roles`, which may be missing, so a lookup can find nothing.
   */
  roles: Id[];
  nick: string | null;
  avatar: Id | null;
  avatar_animated: Id | null;
  bio: string | null;
  /**
   * A moment and not a flag, so a reader has to compare it with the present. Comparing it as text
   * with `new Date().toISOString()` is enough, since that has the same form.
   */
  timeout_until: Time | null;
  joined_at: Time;
  online: boolean;
  presence?: Presence;
  /**
   * Three states: missing, null for no activity, or a value. `?? null` would blur the first two,
   * so a merge has to test for undefined.
   */
  activity?: Activity | null;
  listening?: Listening | null;
}

export interface Role {
  id: Id;
  name: string;
  color: string | null;
  secondary_color: string | null;
  permissions: Bits;
  position: number;
  hoist: boolean;
  mentionable: boolean;
  icon: string | null;
}

export interface ServerRules {
  message: string | null;
  rules: string[];
  required: boolean;
}

export interface VoiceChannelStatus {
  channel_id: Id;
  server_id: Id;
  text: string;
  emoji: string | null;
}

/** The answer of `GET /api/servers/{server}`. */
export interface ServerPayload {
  server: Server;
  channels: Channel[];
  categories?: Category[];
  members: Member[];
  roles?: Role[];
  voice_states: VoiceState[];
  voice_statuses?: VoiceChannelStatus[];
  rules?: ServerRules | null;
  rules_accepted_at?: Time | null;
  entry_sound_id?: Id | null;
  events?: ScheduledEvent[];
}

export interface Invite {
  code: string;
  inviter?: User;
  /**
   * Compared with `max_uses`, whose 0 needs its own case first: for a fresh invite without a
   * limit, `uses >= max_uses` is 0 >= 0 and would pass for used up.
   */
  uses: number;
  /** 0: no limit. */
  max_uses: number;
  expires_at: Time | null;
}

export interface InvitePreview {
  server: Pick<Server, 'id' | 'name' | 'icon' | 'icon_color' | 'banner' | 'description'>;
  member_count: number;
  online_count: number;
}

export interface BanEntry {
  user: User;
  reason: string | null;
  banned_by: User | null;
  created_at: Time;
}

export type AuditAction =
  | 'member_kick'
  | 'member_ban'
  | 'member_unban'
  | 'member_timeout'
  | 'member_timeout_remove'
  | 'member_roles'
  | 'member_disconnect'
  | 'member_server_mute'
  | 'member_server_unmute'
  | 'member_server_deafen'
  | 'member_server_undeafen'
  | 'role_create'
  | 'role_update'
  | 'role_delete'
  | 'channel_create'
  | 'channel_update'
  | 'channel_delete'
  | 'channel_permissions'
  | 'message_delete'
  | 'attachment_delete'
  | 'storage_retention_update'
  | 'server_update'
  | 'invite_create'
  | 'invite_delete'
  | 'bot_add'
  | 'bot_remove';

export interface AuditEntry {
  id: Id;
  action: AuditAction;
  actor: User | null;
  target_name: string | null;
  reason: string | null;
  created_at: Time;
  /** A changed value is a list of exactly two: before and after. */
  details: Record<string, unknown> | null;
}

export interface StorageFile {
  id: Id;
  filename: string;
  size: number;
  content_type: string;
  url: string;
  thumb_url: string | null;
  channel_id: Id;
  channel_name: string;
  message_id: Id;
  uploader: User | null;
  created_at: Time;
}

export interface StorageOverview {
  used: number;
  quota: number;
  file_count: number;
  retention_days: number;
  retention_choices: number[];
  files: StorageFile[];
}

// Messages

export interface Attachment {
  id: Id;
  filename: string;
  content_type: string;
  size: number;
  url: string;
  thumb_url: string | null;
  /**
   * The type lets width and height be null separately, so an aspect ratio needs both checked: at
   * run time 800 / null is Infinity.
   */
  width: number | null;
  height: number | null;
  /**
   * `url` stays a string even for an expired file, so this flag, and not a missing address, is
   * what to test.
   */
  expired: boolean;
}

export interface Reaction {
  emoji: string;
  count: number;
  me: boolean;
}

export interface Reactor {
  user: User;
  nick: string | null;
}

/**
 * A reduced copy without a reply of its own, so quotes end after one level. When `content` is
 * empty, `has_attachments` still leaves something to say about the message.
 */
export interface ReplyRef {
  id: Id;
  author: User;
  content: string;
  has_attachments: boolean;
}

export interface PollOption {
  /**
   * A number, unlike the text ids elsewhere: `1 === '1'` is false, so an option id read back from
   * an attribute or an object key has to be converted first.
   */
  id: number;
  text: string;
  emoji: string | null;
  votes: number;
  me: boolean;
}

export interface Poll {
  question: string;
  options: PollOption[];
  multi: boolean;
  /**
   * People, not votes. With `multi` the votes of the options can add up to more: 3 voters who pick
   * 2 options each make 6 votes.
   */
  voters: number;
  expires_at: Time;
  ended: boolean;
  ended_at: Time | null;
}

/**
 * A draft has no option ids, votes or end yet. `duration` is a span where `Poll` holds a moment:
 * 24 becomes 24 * 3,600,000 = 86,400,000 milliseconds before it can be added to a clock time.
 */
export interface PollDraft {
  question: string;
  options: { text: string; emoji: string | null }[];
  multi: boolean;
  /** Hours. */
  duration: number;
}

export interface ForwardInfo {
  server_id: Id | null;
  channel_id: Id;
  message_id: Id;
  author: { display_name: string } | null;
  created_at: Time;
}

export interface CrosspostSource {
  server_name: string;
  server_icon: Id | null;
  server_icon_color: string;
  channel_name: string;
}

export interface Message {
  id: Id;
  channel_id: Id;
  author: User;
  content: string;
  created_at: Time;
  edited_at: Time | null;
  kind: 'default' | 'join' | 'crosspost';
  /**
   * Read together with `reply_to`: both null means no reply, while an id beside a null `reply_to`
   * is a reply whose original is gone. So the id decides whether this is a reply at all.
   */
  reply_to_id: Id | null;
  /** Null also when the message replied to is gone. */
  reply_to: ReplyRef | null;
  attachments: Attachment[];
  reactions?: Reaction[];
  pinned: boolean;
  poll?: Poll;
  forwarded?: ForwardInfo;
  crosspost?: CrosspostSource;
  published_at?: Time;
}

export interface ReadState {
  channel_id: Id;
  last_read_id: Id;
  last_read_at: Time | null;
  mention_count: number;
  unread_count: number;
  /** True only when the channel was marked unread by hand. */
  unread?: boolean;
}

export interface SavedEntry {
  message: Message;
  server_id: Id | null;
  /**
   * Saving and reminding have fields of their own: the type allows `saved` false beside a
   * `remind_at`, so neither may be read off the other.
   */
  saved: boolean;
  saved_at: Time | null;
  remind_at: Time | null;
  reminded_at: Time | null;
}

export interface DmChannel {
  id: Id;
  kind: 'dm' | 'group';
  recipients: User[];
  name: string | null;
  owner_id: Id | null;
  last_message_id: Id | null;
  last_message_at: Time | null;
  /**
   * A count, though `unread` in `ReadState` and `ForumPost` is a boolean: with 3 here, a test for
   * `=== true` would fail.
   */
  unread: number;
  request: boolean;
}

export interface ForumTag {
  id: Id;
  name: string;
  emoji: string | null;
}

export interface ForumPost {
  id: Id;
  server_id: Id;
  forum_id: Id;
  title: string;
  /**
   * Can be null while `author_id` stays, so compare people by the id and have a fallback for the
   * name.
   */
  author: User | null;
  author_id: Id;
  preview: string;
  tags: Id[];
  thumbnail: string | null;
  locked: boolean;
  closed: boolean;
  message_count: number;
  last_message_id: Id | null;
  last_activity_at: Time;
  created_at: Time;
  unread?: boolean;
}

/**
 * Holds the fields of `CrosspostSource` and the channel's id, so it can be passed where that type
 * is expected, but not the other way round.
 */
export interface FollowLink {
  channel_id: Id;
  server_name: string;
  server_icon: Id | null;
  server_icon_color: string;
  channel_name: string;
}

export interface LinkEmbed {
  kind: 'link' | 'video' | 'image';
  url: string;
  site_name?: string;
  provider?: string;
  author?: string;
  title?: string;
  description?: string;
  color?: string;
  /** None where it can’t be had. */
  image?: string | null;
  image_width?: number;
  image_height?: number;
  large_image?: boolean;
  video_id?: string;
  video_start?: number;
}

export interface SpotifyEmbed {
  kind: 'track' | 'album' | 'playlist' | 'artist' | 'episode' | 'show' | 'jam';
  url: string;
  title: string;
  subtitle: string;
  image: string | null;
}

export interface Gif {
  id: string;
  title: string;
  /** What is posted. */
  url: string;
  preview: { url: string; mp4: string | null; width: number; height: number };
}

export interface GifPage {
  results: Gif[];
  /**
   * Null ends the list. Test for null and not for truth, as 0 is falsy too.
   */
  next: number | null;
}

// Voice, emoji, sounds, events

export interface VoiceState {
  server_id: Id | null;
  /** Null in an event: the user left. */
  channel_id: Id | null;
  user_id: Id;
  muted: boolean;
  deafened: boolean;
  streaming: boolean;
  video: boolean;
  /**
   * One id stands here and further ones in `watching_also`, so a check for a given id takes both:
   * with 'a' here and ['b'] there, this field alone misses 'b'.
   */
  watching: Id | null;
  watching_also: Id[];
  /** Their browser can't play streams in H.264. */
  needs_vp8: boolean;
  /**
   * Kept apart from `muted`, so lifting one leaves the other: with `muted` false and this true,
   * the member is still muted.
   */
  server_muted: boolean;
  server_deafened: boolean;
  can_speak: boolean;
  afk: boolean;
}

export interface VoiceToken {
  url: string;
  token: string;
  /** The room is this server's own, and lets only those hear and be heard who are shown in the channel. */
  own_room: boolean;
  afk: boolean;
  can_speak: boolean;
  can_stream: boolean;
}

export interface Emoji {
  id: Id;
  name: string;
  animated: boolean;
  server_id: Id | null;
  owner_id: Id | null;
  created_by: Id;
}

export interface Sound {
  id: Id;
  server_id: Id;
  name: string;
  emoji: string | null;
  url: string;
  /** 0 to 1. */
  volume: number;
}

export interface ScheduledEvent {
  id: Id;
  server_id: Id;
  name: string;
  description: string;
  starts_at: Time;
  ends_at: Time | null;
  status: 'scheduled' | 'active' | 'completed' | 'canceled';
  channel_id: Id | null;
  location: string | null;
  cover: Id | null;
  creator_id: Id;
  interested: boolean;
  interested_count: number;
}

// Bots, achievements, settings

export interface BotListing {
  bot: User;
  online: boolean;
  server_count: number;
  public: boolean;
  description: string | null;
  created_at: Time;
}

/** What the id of a bot tells. */
export interface BotInfo {
  bot: User;
  /** What whoever made it is called. */
  owner?: string;
}

export interface BotServerEntry {
  id: Id;
  name: string;
  icon: Id | null;
  icon_color: string;
  joined_at: Time;
}

export interface DirectoryBot {
  bot: User;
  official: boolean;
  server_count: number;
  description: string | null;
}

export interface AchievementItem {
  id: Id;
  family: string;
  tier: number;
  tiers: number;
  category: 'social' | 'game' | 'loyalty' | 'secret';
  name: string;
  description: string;
  points: number;
  hidden: boolean;
  unlocked_at: Time | null;
  progress: number;
  target: number;
  unit: string;
}

export interface AchievementList {
  items: AchievementItem[];
  showcase: Id[];
  points: number;
  unlocked: number;
  total: number;
}

/** Groups of settings by their storage key; the server does not look inside. */
export type SettingsValues = Record<string, Record<string, unknown>>;

export interface SettingsCopy {
  values: SettingsValues;
  rev: number;
  updated_at: Time | null;
}

/**
 * A folder lists server ids and not items, so folders can't nest. Flattening one level gives the
 * servers in order: server a, then a folder with b and c, makes a, b, c.
 */
export type RailLayoutItem =
  | { kind: 'server'; id: Id }
  | { kind: 'folder'; id: Id; name: string | null; color: string | null; servers: Id[] };

export interface RailLayout {
  items: RailLayoutItem[];
  rev: number;
}

export interface LeaderboardRow {
  user_id: Id;
  chips: number;
  /** By game kind, or kind and "_el" for hands. */
  stats: Record<string, { played: number; won: number }>;
}

// Game tables

export type GameKind =
  | 'vampir'
  | 'slot'
  | 'emlak'
  | 'amiral'
  | 'satranc'
  | 'king'
  | 'batak'
  | 'renk'
  | 'poker'
  | 'kelime'
  | 'dama'
  | 'tavla'
  | 'ciz'
  | 'okey_normal'
  | 'blackjack'
  | 'pisti'
  | 'okey';

/** What every game's state has; each game adds its own fields. */
export interface GameState {
  phase: string;
  /** A later version's game may have none. */
  seats?: unknown[];
  me?: { seat?: number | null; [field: string]: unknown } | null;
  /**
   * 0 is a number like the others, so test against null and not for truth. Before a comparison
   * with `me.seat`, rule null out: null === null would hold while there is no turn.
   */
  turn?: number | null;
  /** Milliseconds left to the current deadline. */
  deadline_ms?: number | null;
  /**
   * Lets any field name compile, as unknown: a misspelt one isn't caught, and a value has to be
   * narrowed before use.
   */
  [field: string]: unknown;
}

export interface GameTable {
  id?: Id;
  kind: GameKind;
  created_by: Id;
  seq: number;
  state: GameState;
}

/** One move: its name and, beside it, its arguments. */
export interface GameOp {
  /**
   * The arguments share the object with this name, as in `{ op: 'bid', amount: 5 }`, so none of
   * them can be called `op`.
   */
  op: string;
  [argument: string]: unknown;
}
