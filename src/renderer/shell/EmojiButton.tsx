import { SmilePlus } from 'lucide-react';
import { useAnchor } from './kit/index.ts';
import { EmojiGlyph } from './members/EmojiGlyph.tsx';
import { Slot } from './slots.tsx';

interface Props {
  /** The chosen one. */
  emoji: string | null;
  label: string;
  /** Servers' own emoji aren't offered. */
  unicodeOnly?: boolean;
  onPick(emoji: string): void;
}

/** Stands before the words that an emoji goes with. */
export function EmojiButton({ emoji, label, unicodeOnly, onPick }: Props) {
  const { anchor, toggle, close } = useAnchor();
  const pick = (picked: string) => {
    close();
    onPick(picked);
  };
  return (
    <>
      <button
        type="button"
        aria-label={label}
        aria-expanded={anchor !== null}
        className="grid size-10 flex-none place-items-center rounded-md bg-elev-2 text-[20px] text-muted hover:text-fg"
        onClick={toggle}
      >
        {emoji ? <EmojiGlyph value={emoji} size={22} /> : <SmilePlus size={20} aria-hidden />}
      </button>
      {anchor && (
        <Slot name="emojiPicker" anchor={anchor} unicodeOnly={unicodeOnly} onPick={pick} onClose={close} />
      )}
    </>
  );
}
