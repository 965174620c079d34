import type { Id } from '../../../domain/records.ts';

/** A person's picture, a server's icon, or a wide picture. */
export type CropShape = 'circle' | 'squircle' | 'banner';

export interface ImageCropperProps {
  /** The chosen picture; the dialog is open while there is one. The caller ends it by taking the file away. */
  file: File | null;
  shape: CropShape;
  /** The widest that the result may be, in pixels. */
  maxSize: number;
  /** The most bytes that the result may have, where the cropper uploads it itself. */
  budget?: number;
  /** Shown in the previews. */
  name: string;
  /** The colour of the card in the previews. */
  tint?: string;
  /** Width to height, of banners. */
  aspect?: number;
  bannerFor?: 'profile' | 'server';
  /** A line under the controls. */
  limits?: string;
  /** Takes the result as it is. Without it the cropper uploads the picture and gives its id to `onApply`. */
  onCrop?(result: CropResult): unknown;
  onApply?(artId: Id): unknown;
  onClose(): void;
}

export interface CropResult {
  canvas: OffscreenCanvas;
  /** What was cut out, in pixels of the upright picture before it is turned. */
  rect: { x: number; y: number; width: number; height: number };
  /** Clockwise. */
  rotate: 0 | 90 | 180 | 270;
  file: File;
  /** The file moves: with `rect` and `rotate` all of its frames can be cut alike. */
  animated: boolean;
}
