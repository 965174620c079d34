/** What the central store holds and does. */
import type { GatewayFrame } from '../../../domain/frames.ts';
import type {
  Activity,
  Category,
  Channel,
  DmChannel,
  FriendEntry,
  Id,
  Listening,
  Member,
  Message,
  Presence,
  Role,
  Server,
  ServerPayload,
  Time,
  User,
  VoiceState,
} from '../../../domain/records.ts';
import type { GatewayStatus } from '../gateway/index.ts';

/** A map by id. What isn't there reads as undefined; `valuesOf` lists what is. */
export type ById<T> = Record<Id, T | undefined>;

declare const changing: unique symbol;
/**
 * One with thousands of entries, of which something changes with nearly every picture: it stays the same map and changes
 * in place (`changeInPlace`). Whoever compares an earlier state with a later one finds the same in both.
 */
export type ChangingById<T> = ById<T> & { readonly [changing]?: true };
/** One that is copied for a change: an earlier state keeps what it was. */
export type CopiedById<T> = ById<T> & { readonly [changing]?: never };

/** What is known of every channel that the user can see, also of servers that aren't loaded. */
export interface KnownChannel {
  server_id: Id;
  name: string;
  voice?: true;
  isForum?: true;
  /** A forum post, and its forum. */
  post?: true;
  forum?: Id;
}

export interface ServerDetails {
  channels: Channel[];
  categories: Category[];
  members: Member[];
  roles: Role[];
}

export type LoadMode = 'latest' | 'older' | 'newer';

/** The loaded stretch of a channel's messages. */
export interface MessageWindow {
  /** Oldest first. */
  items: Message[];
  loading: LoadMode | false;
  /** Older messages exist. */
  hasMore: boolean;
  /** Newer messages exist: the user is reading history. */
  hasNewer: boolean;
  /** Arrived while the user was not at the bottom. */
  unseen: number;
  loaded: boolean;
  /** The first load failed. */
  error: boolean;
}

export interface IncomingCall {
  channelId: Id;
  from: User;
}

export interface ClientState {
  /** Null shows the sign-in screen. */
  me: User | null;
  booting: boolean;
  /** Why the server can't be reached, as shown. */
  bootError: string | null;
  gatewayStatus: GatewayStatus;

  /** In the server's order; the user's own order is the rail layout. */
  servers: Server[];
  /** Of the servers loaded so far. */
  details: ById<ServerDetails>;
  /** Why a server's details failed to load, as shown. */
  serverErrors: ById<string>;
  knownChannels: ById<KnownChannel>;

  /** Null is the home view. */
  currentServerId: Id | null;
  /** The open conversation of the home view; null is the friends page. */
  homeView: Id | null;
  /** By server the channel shown last (or `MEMBERS_VIEW`); under `HOME_KEY` the conversation. */
  lastChannel: ById<Id>;
  /** By server the text or announcement channel shown last. */
  lastText: ById<Id>;
  /** The chat of a voice channel shows beside the voice view. */
  voiceChatOpen: boolean;

  /** By channel or conversation; only the few opened last. */
  messages: ById<MessageWindow>;
  /** Marks of server channels. A conversation's count is its own `unread`. */
  unread: ById<true>;
  mentions: ById<number>;
  readStatesLoaded: boolean;

  dms: ById<DmChannel>;
  /** Requests included. */
  friends: ById<FriendEntry>;
  myPresence: Presence;

  incomingCall: IncomingCall | null;
  /** The conversation that is being rung. */
  outgoingCall: Id | null;

  // These change in place.

  /** At most 100; only for channels in `unread`. */
  unreadCount: ChangingById<number>;
  /** The last message read, by channel or conversation, and its time. */
  readStates: ChangingById<Id>;
  readAt: ChangingById<Time>;
  /** Of people who have been online, me included. Views ask `usePresence`. */
  presence: ChangingById<Presence>;
  activities: ChangingById<Activity | null>;
  listenings: ChangingById<Listening | null>;
  /** By `voiceStateKey`: one for each person in a server's channel or in a call. */
  voiceStates: ChangingById<VoiceState>;
}

export interface ClientActions {
  /** Finds out who is signed in; tries again by itself while the server can't be reached. */
  boot(): Promise<void>;
  /** Fails when the server list has to be asked for and can't be had. */
  signIn(token: string, user: User, servers?: Server[]): Promise<void>;
  /** Leaves voice and forgets everything that belongs to the account. */
  signOut(): void;

  /** The home view with the last conversation, if it still exists. */
  goHome(): void;
  showFriends(): void;
  selectDm(dmId: Id): void;
  /** Finds or makes the conversation and opens it. */
  openDmWith(userIds: Id[]): Promise<DmChannel>;
  /** Resolves when its channel is chosen; a failed load shows in `serverErrors`. */
  selectServer(serverId: Id): Promise<void>;
  selectChannel(serverId: Id, channelId: Id): void;
  setVoiceChatOpen(open: boolean): void;
  openVoiceChat(serverId: Id, channelId: Id): void;
  /** After leaving a voice channel: back to the text channel from before, if the voice view still shows. */
  leaveVoiceView(serverId: Id, channelId: Id): void;

  addServer(server: Server): void;
  removeServer(serverId: Id): void;
  addChannel(channel: Channel): void;
  removeChannel(serverId: Id, channelId: Id): void;
  /** Changes the details of a loaded server. */
  patchDetail(serverId: Id, change: (details: ServerDetails) => ServerDetails): void;

  loadServer(serverId: Id): Promise<void>;
  loadMessages(channelId: Id, mode?: LoadMode): Promise<void>;
  /** False when the message can't be shown. */
  loadAround(channelId: Id, messageId: Id): Promise<boolean>;
  jumpToPresent(channelId: Id): Promise<void>;

  markRead(channelId: Id): void;
  /** The message and all after it. */
  markUnread(message: Message): Promise<void>;
  /** Marks a channel read that was marked unread while it was open. */
  releaseUnread(channelId: Id): void;
  markServerRead(serverId: Id): Promise<void>;

  setMyActivity(activity: Activity | null): void;
  setMyListening(listening: Listening | null): void;

  /** Applies one frame of the gateway, or the answer of a request as if it had come as one. */
  handle(frame: GatewayFrame): void;
}

export type ClientStoreState = ClientState & ClientActions;

/** What later modules add to what the store does. All are optional. */
export interface StoreHooks {
  /** Before the session ends: leaves voice. */
  signedOut(): void;
  /** `meanwhile` came while the answer was on its way, and is newer. */
  serverLoaded(serverId: Id, payload: ServerPayload, meanwhile: readonly GatewayFrame[]): void;
  /** The open channel was marked unread from here on. */
  markedUnread(channelId: Id, lastReadId: Id, lastReadAt: Time | null): void;
  serverRemoved(serverId: Id): void;
  channelDeleted(channelId: Id): void;
  /** Makes a forum's post known, if this is one. */
  findPost(channelId: Id): Promise<void>;

  /** `serverId` is `DM_SCOPE` for a conversation. */
  openMessageLinkLater(link: { serverId: Id; channelId: Id; messageId: Id }): void;
}

/** Someone in a voice channel. */
export interface VoiceOccupant {
  user: User;
  state: VoiceState;
}
