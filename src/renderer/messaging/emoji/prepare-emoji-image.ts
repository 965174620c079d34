import { ANIMATED_EMOJI_MAX_BYTES, EMOJI_MAX_SIZE, STATIC_EMOJI_MAX_BYTES } from '../../../domain/limits.ts';
import type { EmojiUpload } from '../../core/api/index.ts';
import { isAnimatedWebp } from '../../core/caches/index.ts';
import { blobToBase64 } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { drawScaled } from '../uploads/shrink-picture.ts';

export const EMOJI_FILE_TYPES = ['image/png', 'image/jpeg', 'image/webp', 'image/gif'];

/**
 * A file as the picture of a custom emoji. What moves goes as it is, anything else is made small. Fails with an error
 * whose text is meant to be shown.
 */
export async function prepareEmojiImage(file: File): Promise<Pick<EmojiUpload, 'data' | 'content_type'>> {
  const type = file.type.toLowerCase();
  if (!EMOJI_FILE_TYPES.includes(type)) {
    throw new Error(translate('Emoji görseli PNG, JPEG, WebP ya da GIF olmalı.'));
  }
  const bytes = new Uint8Array(await file.arrayBuffer().catch(refuseUnreadable));
  if (type === 'image/gif' || (type === 'image/webp' && isAnimatedWebp(bytes))) {
    if (bytes.length > ANIMATED_EMOJI_MAX_BYTES) {
      throw new Error(translate('Hareketli emoji en çok 256 KB olabilir. Daha küçük bir GIF seç.'));
    }
    return { data: await blobToBase64(new Blob([bytes])), content_type: type };
  }
  const canvas = await drawScaled(new Blob([bytes], { type }), EMOJI_MAX_SIZE).catch(refuseUnreadable);
  // Where it can't be made, the browser gives a PNG.
  const image = await canvas.convertToBlob({ type: 'image/webp', quality: 0.9 });
  if (image.size > STATIC_EMOJI_MAX_BYTES) {
    throw new Error(translate('Emoji görseli küçültülemedi; daha sade bir görsel seç.'));
  }
  return { data: await blobToBase64(image), content_type: image.type };
}

function refuseUnreadable(): never {
  throw new Error(translate('Görsel açılamadı.'));
}
