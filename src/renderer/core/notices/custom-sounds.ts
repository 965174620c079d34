/** The user's own notification sounds. They live in the browser's database and never leave this device. */
import { CUSTOM_SOUND_MAX_BYTES } from '../../../domain/limits.ts';
import { createStore } from '../create-store.ts';
import { translate } from '../translate.ts';

export type CustomSoundKind = 'message' | 'mention' | 'dm';

interface CustomSoundRecord {
  kind: CustomSoundKind;
  /** The file's name. */
  name: string;
  type: string;
  size: number;
  /** Seconds. */
  duration: number;
  data: ArrayBuffer;
}

type SoundSummary = Pick<CustomSoundRecord, 'name' | 'duration' | 'size'>;

const SOUND_MAX_SECONDS = 5;
const SECONDS_TOLERANCE = 0.05;

/** A file that can't be used; the message says why, to the user. */
export class SoundFileError extends Error {
  override readonly name = 'SoundFileError';
}

/** What is stored for each kind, for the settings page. */
export const customSoundsStore = createStore<Partial<Record<CustomSoundKind, SoundSummary>>>(() => ({}));

const customSoundRecords = new Map<CustomSoundKind, CustomSoundRecord>();
const decodedCustomSounds = new Map<CustomSoundKind, Promise<AudioBuffer | null>>();
let loading: Promise<void> | undefined;

/** Reads the stored sounds, once per page. Without a database there are none. */
export const loadCustomSounds = (): Promise<void> =>
  (loading ??= soundsDbTransaction<CustomSoundRecord[]>('readonly', (sounds) => sounds.getAll()).then(
    (all) => {
      for (const record of all) customSoundRecords.set(record.kind, record);
      customSoundsStore.setState(
        Object.fromEntries(all.map((record) => [record.kind, summaryOf(record)])),
        true,
      );
    },
    () => {},
  ));

/** The sound ready to play; null when there is none of this kind, or it doesn't decode. */
export function customSoundBuffer(
  kind: CustomSoundKind,
  context: BaseAudioContext,
): Promise<AudioBuffer | null> {
  const record = customSoundRecords.get(kind);
  if (!record) return Promise.resolve(null);
  let buffer = decodedCustomSounds.get(kind);
  if (!buffer) decodedCustomSounds.set(kind, (buffer = decode(record.data, context).catch(() => null)));
  return buffer;
}

/** Takes a file as the sound of a kind, or fails with a `SoundFileError`. */
export async function saveCustomSound(kind: CustomSoundKind, file: File): Promise<void> {
  if (file.size > CUSTOM_SOUND_MAX_BYTES) throw new SoundFileError(translate('Dosya 1 MB’tan büyük.'));
  if (file.type && !file.type.startsWith('audio/')) {
    throw new SoundFileError(translate('Bu bir ses dosyası değil.'));
  }
  const data = await file.arrayBuffer().catch(unreadable);
  const { duration } = await decode(data, new OfflineAudioContext(1, 1, 44_100)).catch(unreadable);
  if (duration > SOUND_MAX_SECONDS + SECONDS_TOLERANCE) {
    const values = { max: SOUND_MAX_SECONDS, sec: duration.toFixed(1) };
    throw new SoundFileError(translate('Ses {max} saniyeden uzun ({sec} sn).', values));
  }
  const record = { kind, name: file.name, type: file.type || 'audio/*', size: file.size, duration, data };
  // What is read from the database must not arrive later and bring the old sound back.
  await loadCustomSounds();
  await soundsDbTransaction('readwrite', (sounds) => sounds.put(record)).catch(() => {
    throw new SoundFileError(translate('Ses kaydedilemedi (depolama kapalı ya da dolu).'));
  });
  customSoundRecords.set(kind, record);
  decodedCustomSounds.delete(kind);
  customSoundsStore.setState({ [kind]: summaryOf(record) });
}

export async function deleteCustomSound(kind: CustomSoundKind): Promise<void> {
  await loadCustomSounds();
  await soundsDbTransaction('readwrite', (sounds) => sounds.delete(kind)).catch(() => {});
  customSoundRecords.delete(kind);
  decodedCustomSounds.delete(kind);
  const { [kind]: _, ...others } = customSoundsStore.getState();
  customSoundsStore.setState(others, true);
}

const summaryOf = ({ name, duration, size }: SoundSummary): SoundSummary => ({ name, duration, size });

/** Decoding takes the bytes away, so it gets its own. */
const decode = (data: ArrayBuffer, context: BaseAudioContext) => context.decodeAudioData(data.slice(0));

function unreadable(): never {
  throw new SoundFileError(translate('Dosya okunamadı. MP3, OGG, WAV ya da M4A dene.'));
}

/** One request in a transaction of its own. */
export async function soundsDbTransaction<Result>(
  mode: IDBTransactionMode,
  ask: (sounds: IDBObjectStore) => IDBRequest<Result>,
): Promise<Result> {
  const db = await openDatabase();
  try {
    return await new Promise<Result>((resolve, reject) => {
      const transaction = db.transaction('sounds', mode);
      const request = ask(transaction.objectStore('sounds'));
      transaction.oncomplete = () => resolve(request.result);
      transaction.onerror = transaction.onabort = () => reject(transaction.error);
    });
  } finally {
    db.close();
  }
}

const openDatabase = () =>
  new Promise<IDBDatabase>((resolve, reject) => {
    const request = indexedDB.open('korva-sounds', 1);
    request.onupgradeneeded = () => {
      if (!request.result.objectStoreNames.contains('sounds')) {
        request.result.createObjectStore('sounds', { keyPath: 'kind' });
      }
    };
    request.onsuccess = () => resolve(request.result);
    request.onerror = () => reject(request.error);
  });
