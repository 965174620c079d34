import type { ForumTag } from '../../../domain/records.ts';
import { joinClassNames } from '../../core/classes.ts';

export interface TagChipProps {
  tag: Pick<ForumTag, 'name' | 'emoji'>;
  on?: boolean;
  /** With it the chip is a button that is pressed or not. */
  onClick?: () => void;
  size?: 'md' | 'sm';
}

export function TagChip({ tag: { name, emoji }, on = false, onClick, size = 'md' }: TagChipProps) {
  const text = emoji ? `${emoji} ${name}` : name;
  const className = size === 'sm' ? 'kit-tag' : joinClassNames('kit-chip', on && 'on');
  if (!onClick) return <span className={className}>{text}</span>;
  return (
    <span className={className}>
      <button type="button" aria-pressed={on} onClick={onClick}>
        {text}
      </button>
    </span>
  );
}
