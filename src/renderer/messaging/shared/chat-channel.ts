import type { Channel, DmChannel, Id } from '../../../domain/records.ts';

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
