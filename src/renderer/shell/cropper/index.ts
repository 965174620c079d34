/** Fitting a picture into the shape that it will have. Loaded when a picture is first chosen. */
export type { CropResult, ImageCropperProps } from './contract.ts';
export { isAnimatedFile } from './is-animated-file.ts';
export { LazyImageCropper, usePictureChooser } from './use-picture-chooser.tsx';
