import type { Id } from '../../../domain/records.ts';
import { emojiUrl } from '../../core/api/index.ts';
import { useFailedPicture } from '../../core/failed-picture.ts';
import { parseEmojiToken } from '../../core/tokens/index.ts';

/** An emoji that somebody uploaded, as large as the text around it wants; its name where the picture fails. */
export function CustomEmoji({ id, name }: { id: Id; name: string }) {
  const [failed, setFailed] = useFailedPicture();
  const label = `:${name}:`;
  if (failed === id) return label;
  return (
    <img
      src={emojiUrl(id)}
      alt={label}
      title={label}
      draggable={false}
      loading="lazy"
      decoding="async"
      className="custom-emoji"
      onError={() => setFailed(id)}
    />
  );
}

/** A standard emoji or a custom emoji token; `size` in pixels. */
export function EmojiGlyph({ value, size }: { value: string; size?: number }) {
  const custom = parseEmojiToken(value);
  return (
    <span className="emoji-glyph" style={{ fontSize: size }}>
      {custom ? <CustomEmoji {...custom} /> : value}
    </span>
  );
}

/** What an emoji is called where its picture isn't seen. */
export function emojiLabel(value: string): string {
  const custom = parseEmojiToken(value);
  return custom ? `:${custom.name}:` : value;
}
