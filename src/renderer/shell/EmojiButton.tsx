/*
 * Draws a button that shows the chosen emoji, or a placeholder, and opens the emoji picker at
 * itself. The choice belongs to the caller: picking and removing only call back, and the new emoji
 * returns as a prop.
 */
import { SmilePlus } from 'lucide-react';
import type { KeyboardEvent, MouseEvent } from 'react';
import { translate } from '../core/translate.ts';
import { Tooltip, useAnchor } from './kit/index.ts';
import { EmojiGlyph } from './members/EmojiGlyph.tsx';
import { Slot } from './slots.tsx';

interface Props {
  /** The chosen one. */
  emoji: string | null;
  label: string;
  /** Servers' own emoji aren't offered. */
  unicodeOnly?: boolean;
  onPick(emoji: string): void;
  /** With it a right click, or a key that deletes, takes the emoji away. */
  onRemove?: () => void;
}

/** Stands before the words that an emoji goes with. */
export function EmojiButton({ emoji, label, unicodeOnly, onPick, onRemove }: Props) {
  const { anchor, toggle, close } = useAnchor();
  // Undefined when there is nothing to take away or the caller doesn't allow it; both ways of
  // removing depend on it.
  const remove = emoji ? onRemove : undefined;
  // Attached only when something can be removed, so otherwise a right click keeps the browser's
  // own menu, which is held back here.
  const removeByPointer = (event: MouseEvent) => {
    event.preventDefault();
    remove?.();
  };
  // Always attached, so the optional call makes the keys do nothing when there is no emoji to
  // remove.
  const removeByKey = ({ key }: KeyboardEvent) => {
    if (key === 'Delete' || key === 'Backspace') remove?.();
  };
  return (
    <>
      <Tooltip
        label={emoji ? onRemove && translate('Değiştir · sağ tık ya da Sil: kaldır') : translate('Emoji seç')}
      >
        <button
          type="button"
          aria-label={label}
          aria-expanded={anchor !== null}
          className="kit-input w-10 flex-none justify-center p-0 text-[20px]"
          onClick={toggle}
          onContextMenu={remove && removeByPointer}
          onKeyDown={removeByKey}
        >
          {emoji ? (
            <EmojiGlyph value={emoji} size={22} />
          ) : (
            <SmilePlus size={18} aria-hidden className="text-muted" />
          )}
        </button>
      </Tooltip>
      {anchor && (
        <Slot name="emojiPicker" anchor={anchor} unicodeOnly={unicodeOnly} onPick={onPick} onClose={close} />
      )}
    </>
  );
}
