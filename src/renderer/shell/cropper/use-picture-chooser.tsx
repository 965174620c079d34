import { type ChangeEvent, type ComponentType, type ReactNode, useRef, useState } from 'react';
import { lazyWithRetry, useLatched } from '../../core/lazy.ts';
import { translate } from '../../core/translate.ts';
import { toast } from '../kit/index.ts';
import type { CropResult, ImageCropperProps } from './contract.ts';

export const LazyImageCropper: ComponentType<ImageCropperProps> = lazyWithRetry(
  async () => (await import('./ImageCropper.tsx')).ImageCropper,
);

interface Options extends Omit<ImageCropperProps, 'file' | 'onCrop' | 'onApply' | 'onClose'> {
  /** Uploads the picture. Unless it gives something, the cropper stays open for another try. */
  take(crop: CropResult): Promise<unknown>;
}

/** A picture from a file, fitted into its shape. `chooser` has to be drawn somewhere. */
export function usePictureChooser({ take, ...cropper }: Options): { choose(): void; chooser: ReactNode } {
  const [file, setFile] = useState<File | null>(null);
  const input = useRef<HTMLInputElement>(null);
  const wasWanted = useLatched(file !== null);

  const open = ({ currentTarget }: ChangeEvent<HTMLInputElement>) => {
    const chosen = currentTarget.files?.[0];
    // The same file can be chosen again.
    currentTarget.value = '';
    if (!chosen) return;
    if (chosen.type.startsWith('image/')) setFile(chosen);
    else toast.error(translate('Bir resim seç (PNG, JPEG, WebP, GIF).'));
  };
  const close = () => setFile(null);
  return {
    choose: () => input.current?.click(),
    chooser: (
      <>
        <input
          ref={input}
          type="file"
          hidden
          accept="image/png,image/jpeg,image/webp,image/gif"
          onChange={open}
        />
        {wasWanted && (
          <LazyImageCropper
            {...cropper}
            file={file}
            onCrop={async (crop) => {
              if (await take(crop)) close();
            }}
            onClose={close}
          />
        )}
      </>
    ),
  };
}
