import { type RefObject, useEffect, useState } from 'react';
import { hasScreenKeyboard, isCutOff, TEXT_FIELD } from '../../core/hands.ts';

type Field = RefObject<HTMLTextAreaElement | null>;

/** When the message field takes the keys: where its channel is opened, and with every reply that is begun or ended. */
export function useComposerFocus(field: Field, replies: object): void {
  const [repliesAtFirst] = useState(replies);
  useEffect(() => {
    // A draft goes on where it ended.
    const { length } = field.current!.value;
    field.current!.setSelectionRange(length, length);
  }, [field]);
  // Also when the same message is chosen once more.
  useEffect(() => {
    // Whoever only looks into a channel wants to see it, not a keyboard over half of it.
    const isBusy = () => hasScreenKeyboard() || isCutOff(field.current!) || isBusyElsewhere();
    if (replies === repliesAtFirst && isBusy()) return;
    field.current?.focus();
  }, [field, replies, repliesAtFirst]);
}

/** Whoever chose the channel may have gone on to a search field, a dialog or a popup's button while it was loading. */
function isBusyElsewhere(): boolean {
  // Behind a screen that fills the window one would write unseen.
  if (document.querySelector('[data-screen]')) return true;
  const focused = document.activeElement!;
  const dialog = focused.closest('[role="dialog"]');
  // What was sent from a dialog may have led here, and closes it.
  if (dialog?.matches('[aria-modal="false"], :has(button[aria-busy="true"])')) return false;
  return focused.matches(`${TEXT_FIELD}, [aria-haspopup][aria-expanded="true"], [role="dialog"] *`);
}
