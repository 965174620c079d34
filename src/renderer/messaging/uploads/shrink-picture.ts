/** Re-encodes pictures; runs in a worker, and on the page where there is none. */
import { encodePicture } from '../../core/encode-picture.ts';

export interface EncodeJob {
  file: Blob;
  /** The longest that an edge may be, in pixels. */
  maxEdge: number;
  quality: number;
}

export interface EncodedPicture {
  blob: Blob;
  width: number;
  height: number;
}

/** Nothing of the file but its pixels is left, the place where it was taken included. */
export async function shrinkPicture({ file, maxEdge, quality }: EncodeJob): Promise<EncodedPicture> {
  const canvas = await drawScaled(file, maxEdge);
  return { blob: await encodePicture(canvas, quality), width: canvas.width, height: canvas.height };
}

/** The picture as it's meant to be seen, with no edge longer than that. */
export async function drawScaled(file: Blob, maxEdge: number): Promise<OffscreenCanvas> {
  const picture = await createImageBitmap(file, { imageOrientation: 'from-image' });
  try {
    const scale = Math.min(1, maxEdge / Math.max(picture.width, picture.height));
    const width = Math.max(1, Math.round(picture.width * scale));
    const height = Math.max(1, Math.round(picture.height * scale));
    const canvas = new OffscreenCanvas(width, height);
    const context = canvas.getContext('2d');
    if (!context) throw new Error('2d bağlamı yok');
    context.imageSmoothingQuality = 'high';
    context.drawImage(picture, 0, 0, width, height);
    return canvas;
  } finally {
    picture.close();
  }
}
