/** Pictures cut to a small square, as text for the server. */
import { encodePicture } from '../encode-picture.ts';

export interface EncodedImage {
  /** Base64. */
  data: string;
  type: string;
}

/** Tried one after the other while the picture is larger than it may be. */
const QUALITY_STEPS = [0.8, 0.7, 0.55, 0.4];

/**
 * The middle of a picture, at most `maxSize` pixels wide and high. With a limit in bytes the quality drops until
 * the picture fits; the last step is taken as it is.
 */
export async function squareImageEncode(
  picture: ImageBitmap,
  maxSize: number,
  maxBytes: number | undefined,
  type: string,
): Promise<EncodedImage> {
  const side = Math.min(picture.width, picture.height);
  const size = Math.min(maxSize, side);
  const canvas = new OffscreenCanvas(size, size);
  const context = canvas.getContext('2d')!;
  context.imageSmoothingQuality = 'high';
  const [left, top] = [(picture.width - side) / 2, (picture.height - side) / 2];
  context.drawImage(picture, left, top, side, side, 0, 0, size, size);

  let blob: Blob;
  if (maxBytes === undefined) {
    blob = await encodePicture(canvas, 0.85, type === 'image/jpeg' ? type : undefined);
  } else {
    blob = await encodePicture(canvas, 0.9);
    for (const quality of QUALITY_STEPS) {
      if (blob.size <= maxBytes) break;
      blob = await encodePicture(canvas, quality);
    }
  }
  return { data: await blobToBase64(blob), type: blob.type || 'image/jpeg' };
}

/** In slices: a whole picture is too many arguments for one call. */
export async function blobToBase64(blob: Blob): Promise<string> {
  const bytes = new Uint8Array(await blob.arrayBuffer());
  let text = '';
  for (let start = 0; start < bytes.length; start += 32_768) {
    text += String.fromCharCode(...bytes.subarray(start, start + 32_768));
  }
  return btoa(text);
}
