/*
 * Checks what becomes of a chosen file before it is uploaded as an emoji: still pictures are
 * scaled and encoded as WebP, moving ones pass through unchanged, and others are refused with a
 * message.
 */
import { expect, test } from 'vitest';
import { prepareEmojiImage } from './prepare-emoji-image.ts';

async function picture(width: number, height: number, type = 'image/png'): Promise<Blob> {
  const canvas = new OffscreenCanvas(width, height);
  canvas.getContext('2d')!.fillRect(0, 0, width, height);
  return canvas.convertToBlob({ type });
}

/**
 * Decodes the result, so the data must really be a picture and not just carry the right type.
 */
const sizeOf = async ({ data, content_type }: { data: string; content_type: string }) => {
  const { width, height } = await createImageBitmap(
    await (await fetch(`data:${content_type};base64,${data}`)).blob(),
  );
  return [width, height];
};

// The longer side is brought down to 128, so 1000 × 500 becomes 128 × 64, while 20 × 30 isn't
// enlarged.
test.each([
  [1000, 500, 'image/png', [128, 64]],
  [20, 30, 'image/webp', [20, 30]],
])('a still picture of %i × %i is encoded anew', async (width, height, type, size) => {
  const image = await prepareEmojiImage(new File([await picture(width, height, type)], 'a', { type }));
  expect(image.content_type).toBe('image/webp');
  expect(await sizeOf(image)).toEqual(size);
});

/**
 * Only the marks of an animated WebP, with no picture in it, so decoding it would fail.
 */
const moving = 'RIFF....WEBPVP8X..........ANIM';

test.each([
  ['a GIF', 'GIF89a', 'image/gif'],
  ['a moving WebP', moving, 'image/webp'],
])('%s goes as it is', async (_, text, type) => {
  expect(await prepareEmojiImage(new File([text], 'a', { type }))).toEqual({
    data: btoa(text),
    content_type: type,
  });
});

test.each([
  ['image/svg+xml', '<svg/>', 'Emoji görseli PNG, JPEG, WebP ya da GIF olmalı.'],
  ['image/png', 'no picture', 'Görsel açılamadı.'],
  ['image/gif', 'x'.repeat(300_000), 'Hareketli emoji en çok 256 KB olabilir. Daha küçük bir GIF seç.'],
])('a file of type %s with %.10s is refused', async (type, text, message) => {
  await expect(prepareEmojiImage(new File([text], 'a', { type }))).rejects.toThrow(message);
});
