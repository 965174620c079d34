/*
 * Draws the files that wait in a channel's composer, each with its picture or an icon, its state
 * in words, and buttons to remove it or try it again. What is shown comes from the channel's
 * records in `draftStore`. Clicks go to `runUpload` and `removeUpload`, which change those
 * records, and the change brings the new state back here. The only state of a tile's own is
 * whether its preview may be drawn.
 */
import { File as FileIcon, RotateCw, X } from 'lucide-react';
import { useState } from 'react';
import { MOST_SHOWN_PIXELS } from '../../../domain/limits.ts';
import type { Id } from '../../../domain/records.ts';
import { translate, translateText } from '../../core/translate.ts';
import { IconButton, Switch, Tooltip } from '../../shell/kit/index.ts';
import { formatFileSize } from '../attachments/format-file-size.ts';
import type { PendingUpload } from '../shared/draft-store.ts';
import { draftStore } from '../shared/draft-store.ts';
import { runUpload } from './run-upload.ts';
import { removeUpload } from './upload-store.ts';
import './uploads.css';

interface UploadTilesProps {
  channelId: Id;
  /** The button that took a file away, or tried it again, is gone with that. */
  onButtonGone(): void;
}

/** The files that go with the next message. */
export function UploadTiles({ channelId, onButtonGone }: UploadTilesProps) {
  // Picks this channel's list alone, so files in another channel don't render these tiles again.
  const uploads = draftStore((drafts) => drafts.uploads[channelId]);
  // The store drops a channel's entry with its last file, so the list goes too instead of staying
  // empty.
  if (!uploads) return null;
  return (
    <ul aria-label={translate('Eklenecek dosyalar')} className="upload-tiles">
      {uploads.map((upload) => (
        <UploadTile key={upload.key} channelId={channelId} upload={upload} onButtonGone={onButtonGone} />
      ))}
    </ul>
  );
}

function UploadTile({ channelId, upload, onButtonGone }: UploadTilesProps & { upload: PendingUpload }) {
  const { key, file, preview, progress, attachment, error, compressed, original } = upload;
  const { name } = file;
  // False until the preview has loaded and proved small enough. One that never loads leaves the
  // icon in its place.
  const [isShown, setShown] = useState(false);
  return (
    <li className="upload-tile">
      {preview && (
        // Hidden until its size is known: to draw a huge one takes seconds and gigabytes.
        <img
          src={preview}
          alt=""
          hidden={!isShown}
          onLoad={(event) => setShown(!isHuge(event.currentTarget))}
        />
      )}
      {!isShown && <FileIcon size={20} aria-hidden />}
      <div>
        <strong title={name}>{name}</strong>
        <span role="status" className={error ? 'text-danger-text' : undefined}>
          {uploadStatusText(upload)}
        </span>
        {(compressed || original) && <OriginalQualitySwitch channelId={channelId} upload={upload} />}
      </div>
      {error && (
        <IconButton
          label={translate('Tekrar dene')}
          onClick={() => {
            // Passes `original` on: without it the new attempt would fall back to false and might
            // send the smaller copy.
            void runUpload(channelId, key, original);
            onButtonGone();
          }}
        >
          <RotateCw size={16} aria-hidden />
        </IconButton>
      )}
      <IconButton
        label={translate('{name} dosyasını kaldır', { name })}
        onClick={() => {
          removeUpload(channelId, key);
          onButtonGone();
        }}
      >
        <X size={16} aria-hidden />
      </IconButton>
      {!attachment && !error && <i className="progress" style={{ width: `${progress * 100}%` }} />}
    </li>
  );
}

/**
 * Counts pixels, not bytes: an SVG of a hundred bytes can ask for 9000 by 9000, which is 81
 * million.
 */
const isHuge = ({ naturalWidth, naturalHeight }: HTMLImageElement): boolean =>
  naturalWidth * naturalHeight > MOST_SHOWN_PIXELS.still;

/**
 * The order decides: an error hides everything else, and while the file is prepared its progress
 * is still 0. A progress of 0.426 reads as 43 percent. Once the attachment is there, its own size
 * is shown, which can be that of the smaller copy.
 */
function uploadStatusText({ error, preparing, attachment, progress }: PendingUpload): string {
  if (error) return translateText(error);
  if (preparing) return translate('Hazırlanıyor…');
  return attachment ? formatFileSize(attachment.size) : translate('%{v}', { v: Math.round(progress * 100) });
}

/** Sends a photo as it is instead of its smaller copy, or the other way round. */
function OriginalQualitySwitch({ channelId, upload }: { channelId: Id; upload: PendingUpload }) {
  // An unset `original` counts as off, the same default that `runUpload` has. Flipping the switch
  // starts the upload over.
  const { key, file, original = false } = upload;
  return (
    <Tooltip
      label={
        original
          ? translate('Orijinal dosya gönderilecek')
          : translate('Sıkıştırılmış hali gönderilecek (gözle fark edilmez, daha küçük)')
      }
    >
      <label className="original-quality">
        <Switch
          checked={original}
          label={translate('{name}: orijinal kalitede gönder', { name: file.name })}
          onChange={(next) => void runUpload(channelId, key, next)}
        />
        {translate('Orijinal kalite')}
      </label>
    </Tooltip>
  );
}
