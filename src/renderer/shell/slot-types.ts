/** The names of pieces and actions that later subjects register (see `slots.tsx`). Add what you need. */
import type { ServerPermissions } from '../../domain/permissions.ts';
import type { Channel, Id, Member, Message, Role, Server, User } from '../../domain/records.ts';
import type { Anchor, MaybeItem, MenuItemRecord, MenuProps } from './kit/index.ts';

/** Pieces by name, with their props. */
export interface Slots {
  /** The home view: friends and conversations, and the list beside the rail that leads to them. */
  homeView: object;
  homeSidebar: object;
  /** Asks a new member to accept the server's rules. */
  rulesGate: { serverId: Id };
  /** The panel of the running voice connection, above the user's own row. */
  voicePanel: object;
  /** Microphone and headphones, in the user's own row. */
  voiceButtons: object;
  /** The row "Etkinlikler" of a channel list, and the card of the next event under it. */
  serverEvents: { serverId: Id };
  /** The menu of a server: what every place offers, and the items of the place that opens it. */
  serverMenu: ServerMenuProps;
  /** The menu of a person, oneself included. */
  userMenu: UserMenuProps;
  /** The small profile card beside what was clicked. */
  profilePopover: {
    user: User;
    serverId: Id | null;
    anchor: Anchor;
    trigger: HTMLElement | null;
    /** Of the anchor; right when not given. */
    side?: 'left' | 'right';
    onClose(): void;
  };
  /** Where the user chooses a presence and a custom status. */
  statusMenu: { anchor: Anchor; onClose(): void };
  /** Gives a standard emoji's characters, or the token of a server's own emoji. */
  emojiPicker: {
    anchor: Anchor;
    unicodeOnly?: boolean;
    onPick(emoji: string): void;
    /** With it GIFs are offered too; gets the address of the chosen one. */
    onGif?(address: string): void;
    onClose(): void;
  };
  /** A message text as it is written: markdown, mentions, emoji. */
  messageBody: { text: string };
  /** The same as one plain line. */
  previewText: { text: string };
  /** Under a message: its poll, and the cards of the server invitations in its text. */
  pollCard: { message: Message };
  inviteCards: { text: string };
  /** Of announcements: that followers got it, and where a copy came from. */
  publishedMark: { message: Message };
  crosspostSource: { message: Message };
  /** In the header of a channel: following its announcements, and searching its server. */
  followButton: { channel: Channel };
  messageSearch: { serverId: Id };
  /** The inbox button at the foot of the rail, in a narrow window. */
  railInbox: object;
  /** What waits for the user: mentions, unread messages, reminders. */
  inbox: { anchor: Anchor; onClose(): void };
  /** The dialogs of messages: reminder, forwarding, poll. */
  chatDialogs: object;
}

export interface UserMenuProps extends Pick<MenuProps, 'anchor' | 'trigger' | 'side' | 'align' | 'onClose'> {
  user: User;
  /** It was opened from their profile. */
  hideProfile?: boolean;
}

export interface ServerMenuProps extends Pick<MenuProps, 'anchor' | 'trigger' | 'width' | 'onClose'> {
  server: Server;
  /** Above everything else. */
  lead?: readonly MenuItemRecord[];
  /** After the server's settings. */
  extra?: readonly MaybeItem[];
  /** What changes the view, after the notification settings. */
  view?: readonly MaybeItem[];
}

/** Actions by name. */
export interface Openers {
  createServer: () => void;
  joinServer: (code?: string) => void;
  createChannel: (serverId: Id, categoryId: Id | null) => void;
  createCategory: (serverId: Id) => void;
  createEvent: (serverId: Id) => void;
  invite: (serverId: Id) => void;
  /** The user's settings, at one of their pages. */
  settings: (page?: string) => void;
  /** The settings of a channel or a category, at one of their tabs. */
  channelSettings: (id: Id, tab?: string) => void;
  botDirectory: () => void;
  /** Choosing the sound that greets me in a server's voice channels. */
  entrySound: (serverId: Id) => void;
  /** Looks a forum post up, so that the store knows its channel if I may see it. Never fails. */
  findForumPost: (postId: Id) => Promise<void>;
  /** Gives an announcement to the channels that follow. */
  publishMessage: (message: Message) => void;
  /** What a message's menu offers after "Bana hatırlat": when. */
  reminderMenuItems: (message: Message, close: () => void) => readonly MenuItemRecord[];
  /** Choosing where the posts of an announcement channel shall arrive too. */
  followChannel: (channel: Channel) => void;
  /** The settings of a server, at one of their tabs. */
  serverSettings: (serverId: Id, tab?: string) => void;
  /** How a server tells about its messages. */
  serverNotifications: (serverId: Id) => void;
  /** Who I am in a server: name, picture, text. */
  serverProfile: (serverId: Id) => void;
  /** The name that I give to a friend. */
  friendNickname: (user: User) => void;
  /** Giving a member another name, if I may. */
  nicknameMenuItem: (...target: ModerationTarget) => MenuItemRecord | undefined;
  /** Timeout, kick and ban, as far as I may. */
  moderationMenuItems: (...target: ModerationTarget) => readonly MenuItemRecord[];
}

export type ModerationTarget = [
  server: Server,
  mine: ServerPermissions,
  roles: readonly Role[],
  member: Member,
  myId: Id,
];
