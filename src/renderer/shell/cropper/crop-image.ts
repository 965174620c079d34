/** The picture that is being fitted: decoding, drawing and cutting it. */
import { coverScale, cropSourceRect, type CropView, type Size } from './crop-view.ts';

export interface CropImage extends Size {
  /** The whole picture, upright. */
  src: ImageBitmap;
  /** What is drawn while it is being fitted: a smaller copy of a large picture. */
  work: ImageBitmap;
}

const WORK_BITMAP_MAX = 2048;

export async function openCropImage(file: Blob): Promise<CropImage> {
  const src = await createImageBitmap(file, { imageOrientation: 'from-image' });
  const { width: w, height: h } = src;
  const scale = WORK_BITMAP_MAX / Math.max(w, h);
  if (scale >= 1) return { src, work: src, w, h };
  const work = await createImageBitmap(src, {
    resizeWidth: atLeastOne(w * scale),
    resizeHeight: atLeastOne(h * scale),
    resizeQuality: 'high',
  });
  return { src, work, w, h };
}

export function releaseCropImage({ src, work }: CropImage): void {
  src.close();
  work.close();
}

/** A view as it is drawn. Halfway through a turn there is no zoom to speak of, but there is a scale. */
export interface Placement extends Pick<CropView, 'x' | 'y' | 'rot'> {
  /** Heights of the frame for each pixel of the picture. */
  scale: number;
}

export const placementOf = ({ x, y, rot, z }: CropView, image: Size, aspect: number): Placement => ({
  x,
  y,
  rot,
  scale: z / coverScale(image, rot, aspect),
});

/** `cx`, `cy` and `unit`: the centre and the height of the frame on the canvas. */
export function drawView(
  context: CanvasRenderingContext2D,
  { work, w }: CropImage,
  { x, y, rot, scale }: Placement,
  cx: number,
  cy: number,
  unit: number,
): void {
  // The picture was released while its dialog fades.
  if (!work.width) return;
  context.save();
  context.imageSmoothingQuality = 'high';
  context.translate(cx + x * unit, cy + y * unit);
  context.rotate((rot * Math.PI) / 180);
  const zoom = (unit * scale * w) / work.width;
  context.scale(zoom, zoom);
  context.drawImage(work, -work.width / 2, -work.height / 2);
  context.restore();
}

/** Cuts the view out of the whole picture. It only ever gets smaller. */
export async function renderCrop(
  image: CropImage,
  view: CropView,
  maxSize: number,
  aspect: number,
): Promise<OffscreenCanvas> {
  const { sx, sy, sw, sh, ow, oh } = cropSourceRect(image, view, aspect);
  const scale = Math.min(1, maxSize / ow);
  const piece = await createImageBitmap(image.src, sx, sy, sw, sh, {
    resizeWidth: atLeastOne(sw * scale),
    resizeHeight: atLeastOne(sh * scale),
    resizeQuality: 'high',
  });
  const canvas = new OffscreenCanvas(atLeastOne(ow * scale), atLeastOne(oh * scale));
  const context = canvas.getContext('2d')!;
  context.translate(canvas.width / 2, canvas.height / 2);
  context.rotate((view.rot * Math.PI) / 180);
  context.drawImage(piece, -piece.width / 2, -piece.height / 2);
  piece.close();
  return canvas;
}

const atLeastOne = (length: number): number => Math.max(1, Math.round(length));
