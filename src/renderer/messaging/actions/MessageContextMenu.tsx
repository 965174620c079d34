/*
 * Shows one of three things at the same anchor: the message's menu, the emoji picker or the
 * reminder choices. Entries of the menu switch the mode, and nothing switches it back; onClose
 * ends all three.
 */
import { useState } from 'react';
import type { Message } from '../../../domain/records.ts';
import { type Anchor, Menu } from '../../shell/kit/index.ts';
import { Slot } from '../../shell/slots.tsx';
import { useQuickReactions } from '../reactions/quick-reactions.ts';
import { toggleReaction } from '../reactions/toggle-reaction.ts';
import { remindMeItems } from '../reminders/remind-me-items.tsx';
import { messageMenuItems } from './message-menu-items.tsx';
import type { MessageRights } from './message-rights.ts';

export interface MessageContextMenuProps extends MessageRights {
  message: Message;
  at: Anchor;
  onClose(): void;
}

/** The menu of a message, and what it can turn into. */
export function MessageContextMenu(props: MessageContextMenuProps) {
  const { message, at, onClose } = props;
  const [mode, setMode] = useState<'menu' | 'react' | 'remind'>('menu');
  // Taken now: the menu's own focus may end the selection.
  const [selection] = useState(() => selectionIn(message.id));
  // Stands above the early return, because hooks must run in the same order in every mode.
  const quickReactions = useQuickReactions();

  if (mode === 'react') {
    const react = (emoji: string) => void toggleReaction(message, emoji);
    return <Slot name="emojiPicker" anchor={at} onPick={react} onClose={onClose} />;
  }
  const items =
    mode === 'remind'
      ? remindMeItems(message)
      : messageMenuItems({
          ...props,
          selection,
          quickReactions,
          react: () => setMode('react'),
          remind: () => setMode('remind'),
        });
  // The key makes the reminder choices a new menu, so no inner state of the first one carries
  // over.
  return <Menu key={mode} anchor={at} width={248} items={items} onClose={onClose} />;
}

/** What is selected, if the selection begins in this message. */
function selectionIn(messageId: string): string {
  // Without a range getRangeAt would throw. The start is mostly a text node, which has no closest,
  // hence the step to its parent. Text that runs on into the next message is returned whole; one
  // that began in an earlier message gives ''.
  const selection = window.getSelection();
  if (!selection?.rangeCount) return '';
  const { startContainer } = selection.getRangeAt(0);
  const element = startContainer instanceof Element ? startContainer : startContainer.parentElement;
  return element?.closest<HTMLElement>('[data-mid]')?.dataset.mid === messageId ? selection.toString() : '';
}
