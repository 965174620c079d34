/*
 * Shows the emoji of a tag, or a smile if it has none, on a button that opens the emoji picker.
 * Picking and removing both end in onChange, the latter with an empty string. No copy is kept
 * here, so the caller has to pass the new value back as a prop.
 */
import { Smile } from 'lucide-react';
import { translate } from '../../core/translate.ts';
import { Tooltip, useAnchor } from '../../shell/kit/index.ts';
import { EmojiGlyph } from '../../shell/members/index.ts';
import { Slot } from '../../shell/slots.tsx';

interface Props {
  /** Of the tag, counted from 1. */
  index: number;
  /** Empty for none. */
  emoji: string;
  onChange(emoji: string): void;
}

export function TagEmojiButton({ index, emoji, onChange }: Props) {
  // Null while the picker is closed, so it also decides whether the picker is rendered.
  const { anchor, toggle, close } = useAnchor();
  return (
    <>
      <Tooltip label={emoji ? translate('Değiştir · sağ tık ya da Sil: kaldır') : translate('Emoji seç')}>
        <button
          type="button"
          aria-label={
            emoji
              ? translate('{n}. etiketin emojisi: {emoji}. Değiştir', { n: index, emoji })
              : translate('{n}. etiket için emoji seç', { n: index })
          }
          aria-expanded={anchor !== null}
          className="kit-input w-10 flex-none justify-center p-0 text-[18px]"
          onClick={toggle}
          onContextMenu={(event) => {
            // With nothing to remove, the right click is left to the browser and its own menu.
            if (!emoji) return;
            event.preventDefault();
            onChange('');
          }}
          onKeyDown={({ key }) => emoji && (key === 'Delete' || key === 'Backspace') && onChange('')}
        >
          {emoji ? (
            <EmojiGlyph value={emoji} size={20} />
          ) : (
            <Smile size={18} aria-hidden className="text-muted" />
          )}
        </button>
      </Tooltip>
      {anchor && (
        <Slot
          name="emojiPicker"
          anchor={anchor}
          unicodeOnly
          onPick={(next) => {
            // One pick is enough, so the picker closes before the emoji is passed on.
            close();
            onChange(next);
          }}
          onClose={close}
        />
      )}
    </>
  );
}
