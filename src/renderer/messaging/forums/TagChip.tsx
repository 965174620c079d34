import type { ForumTag } from '../../../domain/records.ts';
import { joinClassNames } from '../../core/classes.ts';
import { EmojiGlyph } from '../../shell/members/EmojiGlyph.tsx';

interface TagChipProps {
  tag: Pick<ForumTag, 'name' | 'emoji'>;
  on?: boolean;
  /** With it the chip is a button that is pressed or not. */
  onClick?: () => void;
  size?: 'md' | 'sm';
}

export function TagChip({ tag: { name, emoji }, on = false, onClick, size = 'md' }: TagChipProps) {
  const content = (
    <>
      {emoji && <EmojiGlyph value={emoji} size={14} />} {name}
    </>
  );
  const className = size === 'sm' ? 'kit-tag' : joinClassNames('kit-chip', on && 'on');
  if (!onClick) return <span className={className}>{content}</span>;
  return (
    <span className={className}>
      <button type="button" aria-pressed={on} onClick={onClick}>
        {content}
      </button>
    </span>
  );
}
