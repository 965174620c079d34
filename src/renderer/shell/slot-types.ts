import type { Channel, DmChannel, Id, User } from '../../domain/records.ts';
import type { Anchor } from './kit/index.ts';

/** The pieces that a later folder draws for an earlier one, by name and with their props (see `slots.tsx`). */
export interface Slots {
  /** A message text as it is written: markdown, mentions, emoji. */
  messageBody: { text: string };
  /** A message text as one plain line. */
  previewText: { text: string };
  /** Gives a standard emoji's characters, or the token of a server's own emoji. */
  emojiPicker: {
    anchor: Anchor;
    unicodeOnly?: boolean;
    onPick(emoji: string): void;
    /** With it GIFs are offered too; gets the address of the chosen one. */
    onGif?(address: string): void;
    onClose(): void;
  };
  /** Under a message: the cards of the server invitations in its text. */
  inviteCards: { text: string };
  /** Asks a new member to accept the server's rules. */
  rulesGate: { serverId: Id };
  /** The row "Etkinlikler" of a channel list, and the card of the next event under it. */
  serverEvents: { serverId: Id };
  /** Beside a voice channel's stage. `wide`: no stream stands there. */
  gamePanel: { channel: Channel; wide: boolean };
  /** The panel of the running voice connection, above the user's own row. */
  voicePanel: object;
  /** Microphone and headphones, in the user's own row. */
  voiceButtons: object;
  /** Above a conversation's messages: its call, while there is one. */
  callPanel: { dm: DmChannel };
  /** Beside a conversation: the profile of the other person. */
  dmProfile: { user: User };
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
}
