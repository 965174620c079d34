import { translate } from '../../core/translate.ts';

const SOUNDBOARD_FILE_MAX_BYTES = 40 * 1024 * 1024;
const SOUNDBOARD_FILE_MAX_SECONDS = 600;
const SOUNDBOARD_DECODE_RATE = 48_000;

/** The samples of a file that somebody chose. Fails with a text that says why it can't be used. */
export async function readSoundFile(file: File): Promise<AudioBuffer> {
  if (file.size > SOUNDBOARD_FILE_MAX_BYTES) throw new Error(translate('Dosya en çok 40 MB olabilir.'));
  // Hours of sound would fill the memory before their length is known.
  requireLength(await statedLength(file));
  const context = new OfflineAudioContext(1, 1, SOUNDBOARD_DECODE_RATE);
  const buffer = await context.decodeAudioData(await file.arrayBuffer()).catch(() => {
    throw new Error(translate('Bu dosya çalınamadı. MP3, OGG, WAV ya da M4A dene.'));
  });
  requireLength(buffer.duration);
  return buffer;
}

function requireLength(seconds: number): void {
  if (seconds > SOUNDBOARD_FILE_MAX_SECONDS)
    throw new Error(translate('Ses en çok 10 dakika olabilir; daha kısa bir dosya seç.'));
}

/** As the file says; 0 where it doesn't. */
function statedLength(file: File): Promise<number> {
  const url = URL.createObjectURL(file);
  const audio = new Audio();
  audio.preload = 'metadata';
  return new Promise<number>((resolve) => {
    audio.onloadedmetadata = () => resolve(Number.isFinite(audio.duration) ? audio.duration : 0);
    audio.onerror = () => resolve(0);
    audio.src = url;
  }).finally(() => URL.revokeObjectURL(url));
}
