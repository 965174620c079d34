import { encodePicture } from '../../core/encode-picture.ts';
import { type EncodedImage, blobToBase64 } from '../../core/stores/index.ts';

/** The longest side, and how much wider than high. */
const WIDTH = 960;
const RATIO = 2.4;
const EVENT_COVER_MAX_BYTES = 60 * 1024;
const QUALITY_STEPS = [0.85, 0.75, 0.6, 0.45, 0.3];

/** The middle of a picture in the shape of an event's card. Fails when it can't be read or made small enough. */
export async function encodeEventCover(file: Blob): Promise<EncodedImage & { url: string }> {
  const picture = await createImageBitmap(file);
  try {
    const width = Math.min(picture.width, picture.height * RATIO);
    const height = width / RATIO;
    const outWidth = Math.min(WIDTH, Math.round(width));
    const canvas = new OffscreenCanvas(outWidth, Math.round(outWidth / RATIO));
    const context = canvas.getContext('2d')!;
    context.imageSmoothingQuality = 'high';
    const [left, top] = [(picture.width - width) / 2, (picture.height - height) / 2];
    context.drawImage(picture, left, top, width, height, 0, 0, canvas.width, canvas.height);
    for (const quality of QUALITY_STEPS) {
      const blob = await encodePicture(canvas, quality);
      if (blob.size > EVENT_COVER_MAX_BYTES) continue;
      return {
        data: await blobToBase64(blob),
        type: blob.type || 'image/webp',
        url: URL.createObjectURL(blob),
      };
    }
    throw new Error('The cover stays too large.');
  } finally {
    picture.close();
  }
}
