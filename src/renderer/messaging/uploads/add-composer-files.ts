/*
 * Takes files into a channel's waiting list up to the limit of a message, tells by toast when some
 * don't fit, and starts an upload for each one taken.
 */
import { MAX_FILES_PER_MESSAGE } from '../../../domain/limits.ts';
import type { Id } from '../../../domain/records.ts';
import { randomHex } from '../../core/api/index.ts';
import { translate } from '../../core/translate.ts';
import { toast } from '../../shell/kit/index.ts';
import { runUpload } from './run-upload.ts';
import { addUpload, uploadsIn } from './upload-store.ts';

/** Adds files to what is being written, as many as a message takes, and uploads them at once. */
export function addComposerFiles(channelId: Id, files: readonly File[]): void {
  if (!files.length) return;
  const room = MAX_FILES_PER_MESSAGE - uploadsIn(channelId).length;
  if (room <= 0) {
    toast.error(translate('Bir mesajda en çok {n} dosya olabilir.', { n: MAX_FILES_PER_MESSAGE }));
    return;
  }
  if (files.length > room) {
    toast(
      translate('Yalnızca ilk {n} dosya eklendi (en çok {max}).', { n: room, max: MAX_FILES_PER_MESSAGE }),
    );
  }
  for (const file of files.slice(0, room)) {
    // The random part keeps two copies of the same file apart, as records are found by this key.
    const key = `${file.name}:${file.size}:${randomHex(8)}`;
    const preview = file.type.startsWith('image/') ? URL.createObjectURL(file) : undefined;
    // Recorded first: `runUpload` looks the key up and gives up when it isn't there.
    addUpload(channelId, { key, file, preview, progress: 0 });
    void runUpload(channelId, key);
  }
}
