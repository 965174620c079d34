import { ChevronLeft, ChevronRight, Download, X } from 'lucide-react';
import { useEffect, useLayoutEffect, useRef } from 'react';
import { createPortal } from 'react-dom';
import type { Attachment } from '../../../domain/records.ts';
import { mediaUrl } from '../../core/api/index.ts';
import { translate } from '../../core/translate.ts';
import { containedEvents, IconButton, Tooltip, ZLayer } from '../../shell/kit/index.ts';
import { useModalKeys, useModalReturn } from '../../shell/kit/modal-focus.ts';
import { downloadHandler } from './download.ts';
import { formatFileSize } from './format-file-size.ts';

interface ImageLightboxProps {
  images: readonly Attachment[];
  index: number;
  onIndex(index: number): void;
  onClose(): void;
}

const LEVEL = 70;

/** One picture over the whole window, and the way to those beside it. */
export function ImageLightbox({ images, index, onIndex, onClose }: ImageLightboxProps) {
  const box = useRef<HTMLDivElement>(null);
  const image = images[index]!;
  const before = index > 0 ? () => onIndex(index - 1) : undefined;
  const after = index < images.length - 1 ? () => onIndex(index + 1) : undefined;
  const { filename: name, size } = image;
  const address = mediaUrl(image);

  useEffect(() => {
    const turn = ({ key }: KeyboardEvent) => {
      if (key === 'ArrowLeft') before?.();
      if (key === 'ArrowRight') after?.();
    };
    window.addEventListener('keydown', turn, true);
    return () => window.removeEventListener('keydown', turn, true);
  });
  useModalKeys(box, true, onClose);
  useModalReturn(box, true);
  useLayoutEffect(() => box.current!.focus(), []);

  return createPortal(
    <ZLayer z={LEVEL}>
      <div
        ref={box}
        role="dialog"
        aria-modal
        aria-label={name}
        tabIndex={-1}
        className="image-viewer"
        style={{ zIndex: LEVEL }}
        {...containedEvents}
      >
        <div aria-hidden className="backdrop" onClick={onClose} />
        <header>
          <p>
            <span title={name}>{name}</span> · {formatFileSize(size)}
          </p>
          <Tooltip label={translate('İndir')} side="bottom">
            <a
              href={address}
              download={name}
              aria-label={translate('İndir')}
              className="kit-icon-button"
              onClick={downloadHandler(address, name)}
            >
              <Download size={18} aria-hidden />
            </a>
          </Tooltip>
          <IconButton label={translate('Kapat (Esc)')} tooltipSide="bottom" onClick={onClose}>
            <X size={18} aria-hidden />
          </IconButton>
        </header>
        <img key={image.id} src={address} alt={name} />
        {before && (
          <IconButton label={translate('Önceki')} className="previous" onClick={before}>
            <ChevronLeft size={20} aria-hidden />
          </IconButton>
        )}
        {after && (
          <IconButton label={translate('Sonraki')} className="next" onClick={after}>
            <ChevronRight size={20} aria-hidden />
          </IconButton>
        )}
      </div>
    </ZLayer>,
    document.body,
  );
}
