/*
 * Draws the reactions under a message as chips, with a button for adding one and the dialog that
 * lists who reacted. A click on a chip or a pick in the emoji picker goes to `toggleReaction`, and
 * a right click writes the message and emoji into `reactionDialogStore`. Every bar watches that
 * store, and the one whose message is named there shows the dialog, so at most one message's
 * reactions are looked at.
 */
import { SmilePlus } from 'lucide-react';
import { type MouseEvent, useEffect } from 'react';
import type { Message, Reaction } from '../../../domain/records.ts';
import { useReactors } from '../../core/caches/index.ts';
import { useLatched } from '../../core/lazy.ts';
import { ClientStore } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import { latePopup, Tooltip, useAnchor } from '../../shell/kit/index.ts';
import { Slot } from '../../shell/slots.tsx';
import { EmojiGlyph, emojiLabel } from '../markdown/emoji.tsx';
import { closeReactionsDialog, openReactionsDialog, reactionDialogStore } from './reaction-dialog-store.ts';
import { reactionSummaryText, reactorNamesText } from './reaction-texts.ts';
import { toggleReaction } from './toggle-reaction.ts';
import './reactions.css';

/**
 * Imported only on demand, which keeps the dialog's code out of the bar's own module.
 */
const ReactionsDialog = latePopup(async () => (await import('./ReactionsDialog.tsx')).ReactionsDialog, {
  soon: true,
});

/** The reactions under a message, and a way to add one. */
export function ReactionBar({ message }: { message: Message }) {
  const isLookedAt = reactionDialogStore(({ messageId }) => messageId === message.id);
  // Whether the dialog is mounted is kept apart from whether it is open, so it can still be there
  // while it closes.
  const hasDialog = useLatched(isLookedAt);
  const isEmpty = !message.reactions?.length;
  // With what it shows the dialog is gone for good: the next reaction doesn't bring it back.
  useEffect(
    () => () => {
      // Runs when the bar unmounts, gets another message or turns empty or filled. `isEmpty` is
      // among the dependencies for that last case, as the bar stays mounted without reactions. The
      // store is read at that moment, so a dialog that belongs to another message is left alone.
      if (reactionDialogStore.getState().messageId === message.id) closeReactionsDialog();
    },
    [message.id, isEmpty],
  );
  // Has to stay below the hooks, which must run in the same order at each render.
  if (!message.reactions?.length) return null;
  return (
    <div className="reactions">
      {message.reactions.map((reaction) => (
        <ReactionChip key={reaction.emoji} message={message} reaction={reaction} />
      ))}
      <AddReaction message={message} />
      {hasDialog && <ReactionsDialog open={isLookedAt} message={message} reactions={message.reactions} />}
    </div>
  );
}

/**
 * `detail` counts the presses of a click: 1 for the first, 2 for the second of a double click, and
 * 0 when the keyboard did it. So `detail < 2` lets the keyboard and the first press through.
 */
function ReactionChip({ message, reaction }: { message: Message; reaction: Reaction }) {
  const { emoji, count, me } = reaction;
  const openDialog = (event: MouseEvent) => {
    // Keeps the browser's own menu away.
    event.preventDefault();
    // Not the message's menu.
    event.stopPropagation();
    openReactionsDialog(message, emoji);
  };
  return (
    <Tooltip label={<WhoReacted message={message} reaction={reaction} />}>
      <button
        type="button"
        aria-pressed={me}
        aria-label={`${emojiLabel(emoji)}: ${reactionSummaryText(reaction)}`}
        className="reaction"
        // A double click reacts too: its second press doesn't take that back.
        onClick={({ detail }) => detail < 2 && void toggleReaction(message, emoji)}
        onContextMenu={openDialog}
      >
        <EmojiGlyph value={emoji} size={16} />
        {count}
      </button>
    </Tooltip>
  );
}

/** Asks for the names when it is shown. */
function WhoReacted({ message, reaction }: { message: Message; reaction: Reaction }) {
  // While there is no list, the count alone makes the text, so the tooltip is never empty.
  const { list } = useReactors(message.id, reaction.emoji);
  const myId = ClientStore((state) => state.me?.id);
  return (
    <span className="who-reacted">
      <EmojiGlyph value={reaction.emoji} size={28} />
      {list ? reactorNamesText(list, reaction.count, myId) : reactionSummaryText(reaction)}
    </span>
  );
}

function AddReaction({ message }: { message: Message }) {
  // `anchor` is also the open state: null means that the picker is closed.
  const { anchor, toggle, close } = useAnchor();
  return (
    <>
      <Tooltip label={translate('Tepki ekle')}>
        <button
          type="button"
          aria-label={translate('Tepki ekle')}
          aria-expanded={anchor !== null}
          className="reaction add"
          onClick={toggle}
        >
          <SmilePlus size={16} aria-hidden />
        </button>
      </Tooltip>
      {anchor && (
        <Slot
          name="emojiPicker"
          anchor={anchor}
          onPick={(emoji) => void toggleReaction(message, emoji)}
          onClose={close}
        />
      )}
    </>
  );
}
