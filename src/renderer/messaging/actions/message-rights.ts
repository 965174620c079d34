import type { Message } from '../../../domain/records.ts';

/** What I may do with a message, as its row found out. */
export interface MessageRights {
  mine: boolean;
  canPin: boolean;
  canDelete: boolean;
}

/** Polls stay as they were asked, and copies as they were published. */
export const canEdit = ({ kind, poll }: Message, mine: boolean): boolean =>
  mine && !poll && kind !== 'crosspost';
