import type { Attachment } from '../../../domain/records.ts';

const IMAGES = /^image\/(?:png|jpe?g|gif|webp|avif)$/i;
const VIDEOS = /^video\/(?:mp4|webm)$/i;

type Typed = Pick<Attachment, 'content_type'>;

export const isImage = ({ content_type }: Typed): boolean => IMAGES.test(content_type);
export const isVideo = ({ content_type }: Typed): boolean => VIDEOS.test(content_type);
export const isAudio = ({ content_type }: Typed): boolean => /^audio\//i.test(content_type);

/**
 * The box of a picture or video: never enlarged, and there before the file is, so that the text below doesn't move.
 * Nothing when its size isn't known.
 */
export function fitSize(
  { width, height }: Pick<Attachment, 'width' | 'height'>,
  maxWidth: number,
  maxHeight: number,
): { width: number; aspectRatio: string } | undefined {
  if (!width || !height) return undefined;
  const scale = Math.min(1, maxWidth / width, maxHeight / height);
  return { width: Math.round(width * scale), aspectRatio: `${width} / ${height}` };
}
