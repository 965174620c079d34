/** Fitting a picture into the shape that it will have. Loaded when a picture is first chosen. */
export type { CropResult, ImageCropperProps } from './contract.ts';
export { usePictureChooser } from './use-picture-chooser.tsx';
