/*
 * Opens the chosen file for as long as it is wanted, and finds out separately whether it moves.
 * Each effect ignores an answer that comes after its cleanup.
 */
import { useEffect, useState } from 'react';
import { translate } from '../../core/translate.ts';
import { toast } from '../kit/index.ts';
import { type CropImage, openCropImage, releaseCropImage } from './crop-image.ts';
import { isAnimatedFile } from './is-animated-file.ts';

/** The decoded picture, as long as it is wanted. One that can't be decoded is reported and given up. */
export function useCropImage(file: File, isWanted: boolean, onGiveUp: () => void): CropImage | undefined {
  const [image, setImage] = useState<CropImage>();
  // Keeps the first callback. As a dependency, a new function on each render would decode the file
  // over and over.
  const [giveUp] = useState(() => onGiveUp);

  useEffect(() => {
    if (!isWanted) return;
    let isCurrent = true;
    const opening = openCropImage(file);
    opening.then(
      (opened) => isCurrent && setImage(opened),
      () => {
        if (!isCurrent) return;
        toast.error(translate('Bu resim açılamadı.'));
        giveUp();
      },
    );
    return () => {
      isCurrent = false;
      // Waits for the decoding, so a picture that arrives after the cleanup is released as well. A
      // failed one has nothing to release.
      opening.then(releaseCropImage, () => {});
    };
  }, [file, isWanted, giveUp]);

  return image;
}

export function useIsAnimated(file: File): boolean {
  const [isAnimated, setAnimated] = useState(false);
  useEffect(() => {
    let isCurrent = true;
    isAnimatedFile(file).then(
      (answer) => isCurrent && setAnimated(answer),
      () => {},
    );
    return () => {
      isCurrent = false;
    };
  }, [file]);
  return isAnimated;
}
