/**
 * What the folders of messaging agree on. Each folder's `index.ts` exports what is named here, with these types:
 * - markdown: `MessageBody` `PreviewText` `EmojiGlyph` `openMessageLink`; attachments: `MessageAttachments`; embeds: `LinkEmbeds` `SpotifyCard` `spotifyLinks` `linkEmbedUrls` `useLinkEmbed`; reactions: `ReactionBar`
 * - actions: `MessageToolbarHost` `MessageContextMenu` `MessageEditor` `PinsButton`; composer: `ComposerGate`; outbox: `outboxStore` `pendingRows` `queueMessage` `retryQueued` `dropPending`; uploads: `UploadTiles` and what changes `uploads` of `draftStore`
 * - shared: `draftStore` `MarkdownContext` `jumpToMessage` `scrollToMessage` `Timestamp` `openChatDialog` `toastApiError`; list: `TextChannelView` `MessageList` `clearUnreadMark` `ackChannelNow`
 *
 * Rows take the pieces from `shared/pieces/`, one file a folder. There stand simple stand-ins until a folder is
 * ready; then its file becomes one line: `export * from '../../markdown/index.ts';`. Inside messaging import from
 * the file that has what you need (`../shared/jump-to-message.ts`), not from `messaging/index.ts`: that would be a cycle.
 */
import type {
  Attachment,
  Channel,
  DmChannel,
  Id,
  LinkCard,
  Message,
  Role,
  Time,
} from '../../domain/records.ts';
import type { Anchor } from '../shell/kit/index.ts';

// Where people write

/** A direct or group conversation in the place of a channel. */
export interface ConversationChannel {
  /** The conversation's. */
  id: Id;
  server_id: null;
  kind: 'dm';
  /** As `dmDisplayName` gives it. */
  name: string;
  dm: DmChannel;
}

/** What a message list and a composer can stand in. */
export type ChatChannel = Channel | ConversationChannel;

export interface ComposerGateProps {
  channel: ChatChannel;
}

// Text

/**
 * Renders the whole dialect; `text` is the message's content with its tokens. Lines of text end at 74 characters;
 * a block that needs more room, such as code, may be `var(--message-wide, auto)` wide.
 */
export interface MessageBodyProps {
  text: string;
}

/** One line without blocks, for replies and previews. */
export interface PreviewTextProps {
  text: string;
}

/** A standard emoji or a custom emoji token. */
export interface EmojiGlyphProps {
  value: string;
  /** Pixels. */
  size?: number;
}

/** What mentions in a text are looked up in. The message list provides it; elsewhere it is empty. */
export interface MarkdownLookups {
  roles: ReadonlyMap<Id, Role>;
  usernames: ReadonlySet<string>;
}

export interface MessageLinkTarget {
  /** `DM_LINK_SERVER` for a conversation. */
  serverId: Id;
  channelId: Id;
  messageId: Id;
}

// Under the text

export interface MessageAttachmentsProps {
  attachments: readonly Attachment[];
}

/** Gets the content as it is and finds the addresses itself. */
export interface LinkEmbedsProps {
  text: string;
}

export interface SpotifyCardProps {
  address: string;
  /** The author's display name. */
  from: string;
}

export type EmbedCacheEntry = { state: 'loading' | 'none' } | { state: 'ok'; embed: LinkCard };

export interface ReactionBarProps {
  message: Message;
}

// Actions

/** What I may do with a message, as its row found out. */
export interface MessageRights {
  mine: boolean;
  canPin: boolean;
  canDelete: boolean;
}

/** Mounted when the pointer or the focus first comes to a row: it may be in it already. */
export interface MessageToolbarHostProps extends MessageRights {
  message: Message;
  /** The row's element, which carries `data-mid`. */
  row: HTMLElement;
  /** The row's menu is open: the toolbar stays. */
  hold: boolean;
  /** Opens the row’s menu at the button, and closes it again. */
  onMore(anchor: Anchor): void;
}

export interface MessageContextMenuProps extends MessageRights {
  message: Message;
  at: Anchor;
  onClose(): void;
}

/** Stands in place of the text while `editing` of `composerStore` names the message. */
export interface MessageEditorProps {
  message: Message;
}

export interface PinsButtonProps {
  channelId: Id;
  canPin: boolean;
}

// Sending

/** A message on its way. */
export interface PendingMessage {
  /** Unique; its row's message id is `PENDING_PREFIX` and this. */
  nonce: string;
  channelId: Id;
  /** As it is sent, with tokens. */
  content: string;
  replyTo: Message | null;
  attachments: Attachment[];
  /** When the current attempt began, and when the message was queued; milliseconds. */
  at: number;
  since: number;
  /** The newest message when it was queued, null in an empty channel; missing: not known. */
  after?: Id | null;
  status: 'sending' | 'failed';
  /** Why it failed, as shown. */
  error?: string;
}

export const PENDING_PREFIX = 'pending:';

export const isPendingId = (messageId: Id): boolean => messageId.startsWith(PENDING_PREFIX);

/** `outboxStore`. A channel is in it only while something is pending there; the oldest first. */
export interface OutboxState {
  items: Record<Id, PendingMessage[] | undefined>;
}

/** A pending message and the message that stands for it in the list. `pendingRows` gives them. */
export interface PendingRow {
  outgoing: PendingMessage;
  message: Message;
}

export interface OutgoingMessage {
  channelId: Id;
  content: string;
  replyTo?: Message | null;
  attachments?: Attachment[];
}

// Writing

/** A file that waits in a composer: uploading until it has its `attachment` or an `error`. */
export interface PendingUpload {
  key: string;
  /** As the user gave it, never the compressed copy. */
  file: File;
  /** An object URL, for pictures. */
  preview?: string;
  /** 0 to 1. */
  progress: number;
  /** Numbers the attempts; only the latest may change the record. */
  run?: number;
  abort?: () => void;
  attachment?: Attachment;
  error?: string;
  /** The user wants it sent unchanged. */
  original?: boolean;
  preparing?: boolean;
  compressed?: boolean;
}

/** `draftStore`: what is being written, by channel. The composer changes `text`, the uploads `uploads`. */
export interface DraftState {
  /** Never an empty text. The draft changed last is the last. */
  text: Record<Id, string>;
  uploads: Record<Id, PendingUpload[] | undefined>;
}

// Reading

/** Up to where a channel was read when it was opened. */
export interface ReadMark {
  readId: Id;
  readAt: Time | null;
}

/** A dialog about a message or a channel. */
export type ChatDialogRequest =
  | { kind: 'remind' | 'forward'; message: Message }
  /** `slowmode` in seconds, 0 for who is exempt. */
  | { kind: 'poll'; channel: ChatChannel; slowmode: number };
