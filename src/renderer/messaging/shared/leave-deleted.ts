import type { Id } from '../../../domain/records.ts';
import { isWritingIn } from '../../core/hands.ts';
import { retargetModalFocus } from '../../shell/kit/index.ts';
import { findRow } from './find-row.ts';

/** Before a message goes: the keys that were on it, or will come back to it, go on in the message field. */
export function leaveDeleted(messageId: Id): void {
  const row = findRow(messageId);
  const field = document.querySelector<HTMLElement>('.composer textarea');
  // What was being written into it isn't for the next message.
  if (!row || !field || isWritingIn(row)) return;
  retargetModalFocus(row, field);
  if (row.contains(document.activeElement)) field.focus();
}
