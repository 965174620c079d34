import { memo, type ReactNode, useState } from 'react';
import { EMOJI_SHORTCODES } from '../composer/emoji-shortcodes.ts';
import { EmojiGlyph } from '../markdown/emoji.tsx';
import { stripSkinTone } from '../reactions/skin-tone.ts';
import type { PickableEmoji } from './pickable-emoji.ts';

interface EmojiGridProps {
  emoji: readonly PickableEmoji[];
  onPick(value: string): void;
  /** In place of the emoji, when there are none. */
  empty: ReactNode;
  /** Stands under the grid until the pointer or the focus is on an emoji. */
  hint: string;
}

/** The emoji to choose from, and under them the one that is looked at. */
export function EmojiGrid({ emoji, onPick, empty, hint }: EmojiGridProps) {
  const [seen, setSeen] = useState<PickableEmoji>();
  return (
    <>
      {emoji.length ? <Buttons emoji={emoji} onPick={onPick} onSee={setSeen} /> : empty}
      <footer>
        {seen && emoji.includes(seen) ? (
          <>
            <EmojiGlyph value={seen.value} size={24} />
            <strong className="truncate">{labelOf({ ...seen, name: nameOf(seen) })}</strong>
            <small className="truncate">{seen.group}</small>
          </>
        ) : (
          hint
        )}
      </footer>
    </>
  );
}

const labelOf = ({ name, value }: PickableEmoji) => (name ? `:${name}:` : value);

/** Its own name, or the word by which a standard emoji can be typed. */
const nameOf = ({ name, value }: PickableEmoji) =>
  name ?? EMOJI_SHORTCODES.find(({ emoji }) => emoji === stripSkinTone(value))?.name;

interface ButtonsProps extends Pick<EmojiGridProps, 'emoji' | 'onPick'> {
  onSee(emoji?: PickableEmoji): void;
}

/** Drawn anew only for other emoji, not with each that the pointer passes. */
const Buttons = memo(({ emoji, onPick, onSee }: ButtonsProps) => (
  <div className="emoji-grid" onPointerLeave={() => onSee()} onBlur={() => onSee()}>
    {emoji.map((each, place) => (
      <button
        key={place}
        type="button"
        aria-label={labelOf(each)}
        tabIndex={place ? -1 : 0}
        onPointerEnter={() => onSee(each)}
        onFocus={() => onSee(each)}
        onClick={() => onPick(each.value)}
      >
        <EmojiGlyph value={each.value} size={24} />
      </button>
    ))}
  </div>
));
