import type { Message } from '../../../domain/records.ts';

/** Polls stay as they were asked, and copies as they were published. */
export const canEdit = ({ kind, poll }: Message, mine: boolean): boolean =>
  mine && !poll && kind !== 'crosspost';
