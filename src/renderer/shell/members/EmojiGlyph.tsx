import { emojiUrl } from '../../core/api/index.ts';
import { parseEmojiToken } from '../../core/tokens/index.ts';

/** One emoji of a status or a role: its character, or the picture of a server's own. */
export function EmojiGlyph({ value, size = 16 }: { value: string; size?: number }) {
  const own = parseEmojiToken(value);
  if (!own) return value;
  return (
    <img
      src={emojiUrl(own.id)}
      alt={`:${own.name}:`}
      width={size}
      height={size}
      draggable={false}
      className="inline-block flex-none object-contain align-text-bottom"
      style={{ width: size, height: size }}
    />
  );
}
