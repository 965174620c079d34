import { type ChangeEvent, type ComponentType, type ReactNode, useRef, useState } from 'react';
import type { Id } from '../../../domain/records.ts';
import { canReadDrawn } from '../../core/encode-picture.ts';
import { useLatched } from '../../core/lazy.ts';
import { ART_IMAGE_TYPES } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { latePopup, toast } from '../kit/index.ts';
import type { CropResult, ImageCropperProps } from './contract.ts';

export const LazyImageCropper: ComponentType<ImageCropperProps> = latePopup(
  async () => (await import('./ImageCropper.tsx')).ImageCropper,
);

const MOVING_TYPES = [...ART_IMAGE_TYPES, 'image/gif'];

interface Options extends Omit<ImageCropperProps, 'file' | 'onCrop' | 'onApply' | 'onClose'> {
  /** Uploads the picture. Unless it gives something, the cropper stays open for another try. */
  take?(crop: CropResult): Promise<unknown>;
  /** Takes a picture that the cropper has uploaded itself, in the place of `take`. */
  takeArt?(artId: Id): Promise<unknown>;
  /** Offers only what stands still. */
  still?: boolean;
}

/** A picture from a file, fitted into its shape. `chooser` has to be drawn somewhere. */
export function usePictureChooser({ take, takeArt, still, ...cropper }: Options): {
  choose(): void;
  chooser: ReactNode;
} {
  const [file, setFile] = useState<File | null>(null);
  const input = useRef<HTMLInputElement>(null);
  const wasWanted = useLatched(file !== null);

  const open = ({ currentTarget }: ChangeEvent<HTMLInputElement>) => {
    const chosen = currentTarget.files?.[0];
    // The same file can be chosen again.
    currentTarget.value = '';
    if (!chosen) return;
    const isTaken = still ? ART_IMAGE_TYPES.includes(chosen.type) : chosen.type.startsWith('image/');
    if (isTaken && !canReadDrawn()) {
      toast.error(translate('Tarayıcın resimleri küçültmeye izin vermiyor'), {
        description: translate('Adres çubuğundaki simgeden izin verip yeniden dene.'),
      });
    } else if (isTaken) setFile(chosen);
    else if (still) toast.error(translate('Bir resim seç (PNG, JPEG ya da WebP).'));
    else toast.error(translate('Bir resim seç (PNG, JPEG, WebP, GIF).'));
  };
  const close = () => setFile(null);
  const closeWhen = async (taken: Promise<unknown>) => {
    if (await taken) close();
  };
  return {
    choose: () => input.current?.click(),
    chooser: (
      <>
        <input
          ref={input}
          type="file"
          hidden
          accept={(still ? ART_IMAGE_TYPES : MOVING_TYPES).join()}
          onChange={open}
        />
        {wasWanted && (
          <LazyImageCropper
            {...cropper}
            file={file}
            onCrop={take && ((crop) => closeWhen(take(crop)))}
            onApply={takeArt && ((artId) => closeWhen(takeArt(artId)))}
            onClose={close}
          />
        )}
      </>
    ),
  };
}
