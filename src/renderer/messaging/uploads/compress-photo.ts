/** Large photos are sent smaller, unless that would lose an animation or save nothing. */
import { PHOTO_MAX_EDGE } from '../../../domain/limits.ts';
import { compressViaWorker } from './encoding-worker.ts';
import type { MediaSize } from './measure-media.ts';

const MIN_BYTES = 1.5 * 1024 * 1024;
const TYPES = new Set(['image/jpeg', 'image/png', 'image/webp']);
/** Animations say so near the beginning. */
const HEAD_BYTES = 256 * 1024;
const QUALITY = 0.9;

export async function shouldCompress(file: File): Promise<boolean> {
  const type = file.type.toLowerCase();
  if (file.size < MIN_BYTES || !TYPES.has(type)) return false;
  try {
    return !isAnimated(type, new Uint8Array(await file.slice(0, HEAD_BYTES).arrayBuffer()));
  } catch {
    return false;
  }
}

/** Told by the bytes: the name and the type of a moving picture are those of a still one. */
export function isAnimated(type: string, head: Uint8Array): boolean {
  // One character a byte.
  const text = new TextDecoder('latin1').decode(head);
  if (type === 'image/png') {
    const animation = text.indexOf('acTL');
    const pixels = text.indexOf('IDAT');
    return animation >= 0 && (pixels < 0 || animation < pixels);
  }
  return type === 'image/webp' && text.indexOf('VP8X') === 12 && (head[20]! & 2) !== 0;
}

/** Nothing when the file had better be sent as it is. */
export async function precompressImage(file: File): Promise<(MediaSize & { file: File }) | undefined> {
  const encoded = await compressViaWorker({ file, maxEdge: PHOTO_MAX_EDGE, quality: QUALITY });
  if (!encoded || encoded.blob.size >= file.size) return undefined;
  const { blob, width, height } = encoded;
  const { type } = blob;
  return {
    file: new File([blob], nameAs(type, file.name), { type, lastModified: file.lastModified }),
    width,
    height,
  };
}

/** As WebP "tatil.son.jpeg" becomes "tatil.son.webp". */
export const nameAs = (type: string, name: string): string =>
  `${name.replace(/\.[^./\\]{1,8}$/, '') || 'resim'}.${type === 'image/jpeg' ? 'jpg' : 'webp'}`;
