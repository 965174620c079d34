/*
 * Draws a name as one truncating span, or, if it begins with emoji, as a row of two spans of which
 * only the text may shrink. The emoji on show are hidden from screen readers, which get them from
 * an `sr-only` copy in the text span.
 */
import { joinClassNames } from '../../core/classes.ts';
import { graphemes, isNameSeparator, splitLeadingEmoji } from '../../core/text.ts';

interface NameWithEmojiProps {
  name: string;
  className?: string;
  emojiClassName?: string;
  textClassName?: string;
}

/** A name whose leading emoji stand apart, so that only the text is cut when it doesn't fit. */
export function NameWithEmoji({ name, className, emojiClassName, textClassName }: NameWithEmojiProps) {
  const { emoji, rest } = splitLeadingEmoji(name);
  if (!emoji) return <span className={joinClassNames('truncate', className, textClassName)}>{name}</span>;
  // A name of emoji alone has no first grapheme after them, hence the fallback to an empty string.
  const gap = isNameSeparator(graphemes(rest)[0] ?? '') ? '0.12em' : '0.4em';
  return (
    <span className={joinClassNames('inline-flex min-w-0', className)}>
      <span aria-hidden className={joinClassNames('shrink-0', emojiClassName)} style={{ marginRight: gap }}>
        {emoji}
      </span>
      <span className={joinClassNames('truncate', textClassName)}>
        <span className="sr-only">{emoji} </span>
        {rest}
      </span>
    </span>
  );
}
