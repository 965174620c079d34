/** Fitting a picture into the shape that it will have. Loaded when a picture is first chosen. */
import type { ComponentType } from 'react';
import { lazyWithRetry } from '../../core/lazy.ts';
import type { ImageCropperProps } from './contract.ts';

export const LazyImageCropper: ComponentType<ImageCropperProps> = lazyWithRetry(
  async () => (await import('./ImageCropper.tsx')).ImageCropper,
);

export type { CropResult, CropShape, ImageCropperProps } from './contract.ts';
export { isAnimatedFile } from './is-animated-file.ts';
