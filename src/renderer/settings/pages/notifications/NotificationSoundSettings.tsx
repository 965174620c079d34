/*
 * Sets whether and how loudly message sounds play, and lets each kind have a sound file of its
 * own. The switch and volume live in `notifyStore`, but the interface sounds in `audioStore` rank
 * above them: when those are off, the controls here are disabled apart from choosing or resetting
 * a file. Custom sounds are loaded on mount into `customSoundsStore`, from which each row picks
 * its own. Moving the slider saves at once but plays a preview only after a pause.
 */
import { Play, RotateCcw } from 'lucide-react';
import { type ChangeEvent, useEffect, useRef } from 'react';
import {
  type CustomSoundKind,
  customSoundsStore,
  deleteCustomSound,
  loadCustomSounds,
  notifyStore,
  playNotificationSound,
  saveCustomSound,
  SoundFileError,
} from '../../../core/notices/index.ts';
import { audioStore } from '../../../core/stores/index.ts';
import { translate } from '../../../core/translate.ts';
import { Button, IconButton, toast, useAction } from '../../../shell/kit/index.ts';
import { SettingsGroup, SliderRow, SwitchRow } from '../../../shell/settings-frame/index.ts';
import { percent } from '../voice/ValueSlider.tsx';

/**
 * `kind` is the key for reading, saving, deleting and playing a sound, so one row component serves
 * the whole list.
 */
const CUSTOM_SOUND_KINDS: readonly { kind: CustomSoundKind; title: string }[] = [
  { kind: 'message', title: translate('Mesaj') },
  { kind: 'mention', title: translate('Bahsetme ve anahtar kelime') },
  { kind: 'dm', title: translate('Özel mesaj') },
];

/** The last move of the slider is heard, not each. */
const PREVIEW_AFTER_MS = 220;

export function NotificationSoundSettings() {
  const { messageSound, volume, set } = notifyStore();
  const soundEffects = audioStore((audio) => audio.soundEffects);
  // Either switch is enough to silence. This one value disables the slider and the listening
  // buttons and dims the list.
  const isSilent = !soundEffects || !messageSound;
  // A ref and not state, because the timer must outlive renders without causing any.
  const preview = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => {
    // Not awaited: the rows show the default sound until the store has something for them.
    void loadCustomSounds();
    // Leaving within the delay cancels the preview, which would otherwise sound after the page is
    // gone.
    return () => clearTimeout(preview.current);
  }, []);

  return (
    <SettingsGroup title={translate('Bildirim sesleri')}>
      <SwitchRow
        title={translate('Mesaj sesi')}
        hint={
          soundEffects
            ? translate(
                'Yeni mesajda kısa bir damla sesi; adın geçince bir nota daha uzun. Baktığın kanalda çalmaz.',
              )
            : translate('Arayüz sesleri kapalı (aşağıda).')
        }
        disabled={!soundEffects}
        checked={messageSound}
        onChange={(next) => set({ messageSound: next })}
      />
      <SliderRow
        title={
          <span className="flex justify-between">
            {translate('Ses düzeyi')}
            <span className="font-normal text-muted tabular-nums">{percent(volume)}</span>
          </span>
        }
        hint={translate('Yalnızca mesaj, bahsetme ve özel mesaj sesleri; arayüz sesleri etkilenmez.')}
        label={translate('Bildirim ses düzeyi')}
        min={0}
        max={100}
        notch={100}
        format={percent}
        disabled={isSilent}
        value={volume}
        onChange={(next) => {
          // Stored before the timer starts, so the number and the slider follow each move without
          // waiting for the preview.
          set({ volume: next });
          // Each move starts the wait anew: moves at 0, 100 and 200 ms give a single sound at
          // about 420 ms.
          clearTimeout(preview.current);
          preview.current = setTimeout(() => playNotificationSound('message'), PREVIEW_AFTER_MS);
        }}
      />
      <div className="py-3">
        <strong className="font-medium">{translate('Özel sesler')}</strong>
        <p className="kit-hint mt-0.5!">
          {translate(
            'Kendi sesini seç: en çok 1 MB ve 5 saniye (MP3, OGG, WAV, M4A). Dosya yalnızca bu cihazda saklanır.',
          )}
        </p>
        <ul className={isSilent ? 'mt-2 opacity-60' : 'mt-2'}>
          {CUSTOM_SOUND_KINDS.map((row) => (
            <CustomSoundRow key={row.kind} {...row} disabled={isSilent} />
          ))}
        </ul>
      </div>
    </SettingsGroup>
  );
}

/**
 * `disabled` covers listening only; a file can still be chosen or reset while the sounds are off.
 */
interface CustomSoundRowProps {
  kind: CustomSoundKind;
  title: string;
  /** Nothing would be heard now. */
  disabled: boolean;
}

function CustomSoundRow({ kind, title, disabled }: CustomSoundRowProps) {
  // Selects one kind, so a new sound for mentions doesn't redraw the row for messages. Nothing
  // there means the default sound, and the reset button stays hidden.
  const own = customSoundsStore((sounds) => sounds[kind]);
  // The file input is hidden, so the visible button opens it through this ref.
  const chooser = useRef<HTMLInputElement>(null);
  // `isBusy` disables the file button while a save runs, so a second file can't be picked from it
  // meanwhile.
  const { isBusy, run: save } = useAction(
    async (file: File) => {
      // Awaited before playing, so a file that fails to save isn't played and the error goes to
      // the callback below.
      await saveCustomSound(kind, file);
      playNotificationSound(kind);
    },
    '',
    (_, failure) => {
      // The callback also runs without a failure; then the sound just played is sign enough.
      if (!failure) return;
      // A `SoundFileError` carries a message fit to show as it is. Other errors get a general
      // text, as their messages aren't meant for the person.
      const description = failure instanceof SoundFileError ? failure.message : translate('Dosya okunamadı.');
      toast.error(translate('Ses eklenemedi'), { description });
    },
  );
  const choose = ({ target }: ChangeEvent<HTMLInputElement>) => {
    // Taken out before the input is cleared, because clearing it empties its file list. `files`
    // can be null, hence the empty array.
    const [file] = target.files ?? [];
    // So that the same file can be chosen again.
    target.value = '';
    // With no file in the list there is nothing to save, and the current sound stays.
    if (file) void save(file);
  };

  return (
    <li className="flex min-h-12 items-center gap-2">
      <IconButton
        label={translate('{title}: sesi dinle', { title })}
        disabled={disabled}
        onClick={() => playNotificationSound(kind)}
      >
        <Play size={18} aria-hidden />
      </IconButton>
      <span className="min-w-0 flex-1">
        <span className="block truncate">{title}</span>
        <span className="block truncate text-meta text-muted">
          {own
            ? translate('{name} · {sec} sn', { name: own.name, sec: own.duration.toFixed(1) })
            : translate('Varsayılan ses')}
        </span>
      </span>
      <input ref={chooser} type="file" accept="audio/*" hidden onChange={choose} />
      {own && (
        <IconButton
          label={translate('{title}: varsayılana dön', { title })}
          onClick={() => void deleteCustomSound(kind)}
        >
          <RotateCcw size={18} aria-hidden />
        </IconButton>
      )}
      <Button variant="secondary" size="sm" disabled={isBusy} onClick={() => chooser.current?.click()}>
        {own ? translate('Değiştir') : translate('Dosya seç')}
      </Button>
    </li>
  );
}
