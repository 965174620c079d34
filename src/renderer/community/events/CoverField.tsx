/*
 * Lets the user choose, replace or remove the cover picture of an event. useCover keeps the state
 * and does the encoding and uploading; CoverField draws what the hook returns, so a parent calls
 * the hook and spreads its result into the component. Both share the ref to a hidden file input,
 * which the visible buttons click.
 */
import { ImagePlus, Trash2 } from 'lucide-react';
import { useEffect, useRef, useState } from 'react';
import type { Id } from '../../../domain/records.ts';
import { artUrl, restApi } from '../../core/api/index.ts';
import { translate } from '../../core/translate.ts';
import { Button, IconButton, type ShowError, useSubmit } from '../../shell/kit/index.ts';
import { encodeEventCover } from './event-cover.ts';

/** The picture of an event. A new one is uploaded at once, and belongs to the event when that is saved. */
export function useCover(initial: Id | null, onError: ShowError) {
  const [cover, setCover] = useState<Cover | null>(initial ? { id: initial, url: artUrl(initial) } : null);
  // Runs when the cover changes and on unmount, freeing the object URL of the picture that is no
  // longer shown. For ordinary URLs and the empty fallback, revoking does nothing.
  useEffect(() => () => URL.revokeObjectURL(cover?.url ?? ''), [cover]);
  const chooser = useRef<HTMLInputElement>(null);

  const take = async () => {
    const { current: input } = chooser;
    const file = input?.files?.[0];
    // Without a chosen file there is nothing to take, and the present cover stays.
    if (!file) return;
    // The same file can be chosen again.
    input.value = '';
    // The cover is set last, after the upload has given an id. Until then, and when encoding or
    // uploading fails, the previous picture stays in place.
    const { data, type, url } = await encodeEventCover(file);
    const { id } = await restApi.uploadArt(data, type);
    setCover({ id, url });
  };
  const { isBusy, submit } = useSubmit(
    take,
    translate('Görsel okunamadı. PNG, JPEG ya da WebP dene.'),
    onError,
  );
  // Removing only clears this state. The event itself changes when its editor is saved with a null
  // cover.
  return { cover, isBusy, chooser, onChoose: submit, onRemove: () => setCover(null) };
}

/**
 * The id is what gets saved with the event; the url serves only the preview.
 */
interface Cover {
  id: Id;
  /** Of a picture just chosen the page's own copy, so that it needn't be fetched again. */
  url: string;
}

export function CoverField({ cover, isBusy, chooser, onChoose, onRemove }: ReturnType<typeof useCover>) {
  // The browser's file picker opens from the input, so both the large button and the replace
  // button pass their click on to it.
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
        onChange={onChoose}
      />
      {cover ? (
        <div className="relative overflow-hidden rounded-lg">
          <img
            src={cover.url}
            alt={translate('Kapak önizlemesi')}
            className="aspect-12/5 w-full object-cover"
          />
          <div className="absolute top-2 right-2 flex gap-2">
            <Button variant="secondary" size="sm" disabled={isBusy} onClick={choose}>
              {translate('Değiştir')}
            </Button>
            <IconButton label={translate('Kapağı kaldır')} danger className="bg-elev-2" onClick={onRemove}>
              <Trash2 size={18} aria-hidden />
            </IconButton>
          </div>
        </div>
      ) : (
        <button
          type="button"
          disabled={isBusy}
          className="grid justify-items-center gap-0.5 rounded-lg border border-dashed border-line-strong px-4 py-5 text-muted hover:bg-hover hover:text-fg"
          onClick={choose}
        >
          <ImagePlus size={20} aria-hidden />
          <strong className="font-semibold">
            {isBusy ? translate('Hazırlanıyor…') : translate('Görsel seç')}
          </strong>
          <span className="text-small">
            {translate('Geniş bir görsel (960×400) iyi durur; ortadan kırpılır')}
          </span>
        </button>
      )}
    </div>
  );
}
