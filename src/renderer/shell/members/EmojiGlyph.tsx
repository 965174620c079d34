import { emojiUrl } from '../../core/api/index.ts';
import { useFailedPicture } from '../../core/failed-picture.ts';
import { parseEmojiToken } from '../../core/tokens/index.ts';

/** One emoji of a status or a role: its character, or the picture of a server's own, by name where that is gone. */
export function EmojiGlyph({ value, size = 16 }: { value: string; size?: number }) {
  const own = parseEmojiToken(value);
  const [failed, setFailed] = useFailedPicture();
  if (!own) return value;
  if (failed === own.id) return `:${own.name}:`;
  return (
    <img
      src={emojiUrl(own.id)}
      alt={`:${own.name}:`}
      width={size}
      height={size}
      draggable={false}
      className="inline-block flex-none object-contain align-text-bottom"
      style={{ width: size, height: size }}
      onError={() => setFailed(own.id)}
    />
  );
}
