import { ImagePlus, Trash2 } from 'lucide-react';
import { useEffect, useRef, useState } from 'react';
import type { Id } from '../../../domain/records.ts';
import { apiErrorText, artUrl, restApi } from '../../core/api/index.ts';
import { translate } from '../../core/translate.ts';
import { Button, IconButton } from '../../shell/kit/index.ts';
import { encodeEventCover } from './event-cover.ts';

export interface CoverFieldProps {
  cover: Id | null;
  busy: boolean;
  onChange(cover: Id | null): void;
  onBusy(busy: boolean): void;
  /** Gets null when a new attempt begins. */
  onError(message: string | undefined): void;
}

/** Chooses the picture of an event and uploads it at once; it belongs to the event when that is saved. */
export function CoverField({ cover, busy, onChange, onBusy, onError }: CoverFieldProps) {
  const chooser = useRef<HTMLInputElement>(null);
  /** Of the picture just chosen, so that it needn't be fetched again. */
  const [preview, setPreview] = useState<{ cover: Id; url: string }>();
  useEffect(() => () => URL.revokeObjectURL(preview?.url ?? ''), [preview]);

  const take = async (file: File | undefined) => {
    if (!file) return;
    onBusy(true);
    onError(undefined);
    try {
      const { data, type, url } = await encodeEventCover(file);
      const { id } = await restApi.uploadArt(data, type);
      setPreview({ cover: id, url });
      onChange(id);
    } catch (error) {
      onError(apiErrorText(error, translate('Görsel okunamadı. PNG, JPEG ya da WebP dene.')));
    }
    onBusy(false);
  };
  const choose = () => chooser.current?.click();

  return (
    <div role="group" aria-label={translate('Kapak görseli')} className="grid gap-2">
      <h3 className="text-small font-semibold text-fg-2">
        {translate('Kapak görseli')}{' '}
        <span className="font-normal text-muted">· {translate('isteğe bağlı')}</span>
      </h3>
      <input
        ref={chooser}
        type="file"
        hidden
        accept="image/png,image/jpeg,image/webp,image/gif"
        onChange={({ target }) => {
          void take(target.files?.[0]);
          // The same file can be chosen again.
          target.value = '';
        }}
      />
      {cover ? (
        <div className="relative overflow-hidden rounded-lg">
          <img
            src={preview?.cover === cover ? preview.url : artUrl(cover)}
            alt={translate('Kapak önizlemesi')}
            className="aspect-12/5 w-full object-cover"
          />
          <div className="absolute top-2 right-2 flex gap-2">
            <Button variant="secondary" size="sm" disabled={busy} onClick={choose}>
              {translate('Değiştir')}
            </Button>
            <IconButton
              label={translate('Kapağı kaldır')}
              danger
              className="bg-elev-2"
              onClick={() => onChange(null)}
            >
              <Trash2 size={18} aria-hidden />
            </IconButton>
          </div>
        </div>
      ) : (
        <button
          type="button"
          disabled={busy}
          className="grid justify-items-center gap-0.5 rounded-lg border border-dashed border-line-strong px-4 py-5 text-muted hover:bg-hover hover:text-fg"
          onClick={choose}
        >
          <ImagePlus size={20} aria-hidden />
          <strong className="font-semibold">
            {busy ? translate('Hazırlanıyor…') : translate('Görsel seç')}
          </strong>
          <span className="text-small">
            {translate('Geniş bir görsel (960×400) iyi durur; ortadan kırpılır')}
          </span>
        </button>
      )}
    </div>
  );
}
