import { type ChangeEvent, useRef, useState } from 'react';
import {
  SOUNDBOARD_CLIP_MAX_SECONDS,
  SOUNDBOARD_UPLOAD_MAX_BYTES,
  SOUND_NAME_MAX,
} from '../../../domain/limits.ts';
import type { Id } from '../../../domain/records.ts';
import { restApi } from '../../core/api/index.ts';
import { blobToBase64 } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { EmojiButton } from '../../shell/EmojiButton.tsx';
import { Button, FormDialog, Slider, TextInput, toast } from '../../shell/kit/index.ts';
import { readSoundFile } from './read-sound-file.ts';
import { encodeSelectionWav, loudestWindowStart, type Selection } from './selection.ts';
import './soundboard.css';
import { SoundTrimEditor } from './SoundTrimEditor.tsx';

const ACCEPTED =
  'audio/mpeg,audio/ogg,audio/wav,audio/x-wav,audio/webm,audio/mp4,audio/aac,audio/flac,.mp3,.ogg,.wav,.m4a,.aac,.flac';
/** Up to here a file may stay as it is. */
const SOUNDBOARD_WHOLE_FILE_MAX_SECONDS = 15.2;

interface Source {
  file: File;
  buffer: AudioBuffer;
}

interface AddSoundDialogProps {
  serverId: Id;
  open: boolean;
  onClose(): void;
}

/** Cuts a sound out of any file, and gives it to the server. */
export function AddSoundDialog({ serverId, open, onClose }: AddSoundDialogProps) {
  const chooser = useRef<HTMLInputElement>(null);
  const [source, setSource] = useState<Source>();
  const [selection, setSelection] = useState<Selection>({ start: 0, end: 0 });
  const [isReading, setReading] = useState(false);
  const [name, setName] = useState('');
  const [emoji, setEmoji] = useState<string | null>(null);
  const [volume, setVolume] = useState(100);
  const [error, setError] = useState<string>();

  const choose = async ({ currentTarget }: ChangeEvent<HTMLInputElement>) => {
    const file = currentTarget.files?.[0];
    // The same file can be chosen again.
    currentTarget.value = '';
    if (!file) return;
    setError(undefined);
    setReading(true);
    try {
      const buffer = await readSoundFile(file);
      const length = Math.min(SOUNDBOARD_CLIP_MAX_SECONDS, buffer.duration);
      const start = loudestWindowStart(buffer, length);
      setSource({ file, buffer });
      setSelection({ start, end: start + length });
      setName((typed) => typed || file.name.replace(/\.[^.]*$/, '').slice(0, SOUND_NAME_MAX));
    } catch (failure) {
      setError((failure as Error).message);
    }
    setReading(false);
  };

  const upload = async () => {
    if (!source) return false;
    const sound = soundOf(source, selection);
    if (sound.size > SOUNDBOARD_UPLOAD_MAX_BYTES) {
      setError(translate('Seçim 3 MB’a sığmadı; biraz kısalt.'));
      return false;
    }
    await restApi.createSound(serverId, {
      name: name.trim(),
      emoji,
      volume: volume / 100,
      data: await blobToBase64(sound),
      content_type: sound.type || 'audio/mpeg',
    });
    toast.success(translate('Ses efekti eklendi'));
    return true;
  };

  return (
    <FormDialog
      open={open}
      onClose={onClose}
      width={560}
      title={translate('Ses efekti ekle')}
      description={translate(
        'Bir ses ya da şarkı seç, istediğin en çok 15 saniyelik bölümü kırp. Yalnızca kırptığın kısım yüklenir; kanaldaki herkes tek tıkla duyar.',
      )}
      action={translate('Ekle')}
      underWay={translate('Yükleniyor…')}
      disabled={!source || isReading || !name.trim()}
      run={upload}
      errorText={translate('Ses efekti eklenemedi.')}
      onError={setError}
    >
      <div className="sound-file">
        <input ref={chooser} type="file" accept={ACCEPTED} hidden onChange={(event) => void choose(event)} />
        <Button
          variant="secondary"
          size="sm"
          data-autofocus
          disabled={isReading}
          onClick={() => chooser.current?.click()}
        >
          {source ? translate('Başka dosya seç') : translate('Ses dosyası seç')}
        </Button>
        {isReading ? (
          <span role="status">{translate('Ses açılıyor…')}</span>
        ) : (
          source && (
            <>
              <span className="truncate">{source.file.name}</span>
              <span>{translate('{sec} sn', { sec: source.buffer.duration.toFixed(1) })}</span>
            </>
          )
        )}
      </div>
      {source && open && (
        <SoundTrimEditor
          key={source.file.name + source.file.lastModified}
          buffer={source.buffer}
          {...selection}
          volume={volume / 100}
          onChange={(start, end) => setSelection({ start, end })}
        />
      )}
      <div className="flex gap-2">
        <EmojiButton
          emoji={emoji}
          label={emoji ? `Emoji: ${emoji}` : translate('Emoji seç')}
          unicodeOnly
          onPick={setEmoji}
        />
        <TextInput
          aria-label={translate('Ses adı')}
          placeholder={translate('Ses adı')}
          maxLength={SOUND_NAME_MAX}
          value={name}
          onChange={(event) => setName(event.target.value)}
        />
      </div>
      <div>
        <div aria-hidden className="flex justify-between text-small text-muted">
          <span className="font-semibold text-fg-2">{translate('Ses düzeyi')}</span>
          <span>{percent(volume)}</span>
        </div>
        <Slider label={translate('Ses düzeyi')} value={volume} format={percent} onChange={setVolume} />
      </div>
      {error && (
        <p role="alert" className="text-small text-danger-text">
          {error}
        </p>
      )}
    </FormDialog>
  );
}

const percent = (v: number): string => translate('%{v}', { v });

/** A short file that nothing is cut off stays as it is. */
function soundOf({ file, buffer }: Source, { start, end }: Selection): Blob {
  const isWhole =
    start < 0.01 &&
    end > buffer.duration - 0.01 &&
    buffer.duration <= SOUNDBOARD_WHOLE_FILE_MAX_SECONDS &&
    file.size <= SOUNDBOARD_UPLOAD_MAX_BYTES;
  if (isWhole) return file;
  const wav = encodeSelectionWav(buffer, start, end);
  return wav.size > SOUNDBOARD_UPLOAD_MAX_BYTES ? encodeSelectionWav(buffer, start, end, true) : wav;
}
