/*
 * Draws a row of emoji buttons inside a menu; pressing one toggles that reaction on the message.
 * Tab skips the buttons because of their negative `tabIndex`, so focus gets to them by script.
 */
import type { KeyboardEvent } from 'react';
import type { Message } from '../../../domain/records.ts';
import { translate } from '../../core/translate.ts';
import { EmojiGlyph, emojiLabel } from '../markdown/emoji.tsx';
import { toggleReaction } from '../reactions/toggle-reaction.ts';
import './actions.css';

interface QuickReactionsProps {
  message: Message;
  emoji: readonly string[];
  onClose(): void;
}

/** A row of a menu: one press reacts. */
export const QuickReactions = ({ message, emoji, onClose }: QuickReactionsProps) => (
  <div role="group" className="quick-reactions">
    {emoji.map((value) => (
      <button
        key={value}
        type="button"
        role="menuitem"
        tabIndex={-1}
        onKeyDown={moveAlong}
        aria-label={translate('{emoji} ile tepki', { emoji: emojiLabel(value) })}
        onClick={() => {
          // The menu closes without waiting for the reaction to go through.
          onClose();
          void toggleReaction(message, value);
        }}
      >
        <EmojiGlyph value={value} size={20} />
      </button>
    ))}
  </div>
);

/** The menu itself knows only up and down. */
function moveAlong({ key, currentTarget: button }: KeyboardEvent): void {
  // There is no wrapping: at either end the sibling is null and the focus stays. Other keys give
  // null too, and as the event isn't stopped they still reach the menu.
  const next =
    key === 'ArrowRight'
      ? button.nextElementSibling
      : key === 'ArrowLeft'
        ? button.previousElementSibling
        : null;
  if (next instanceof HTMLElement) next.focus();
}
