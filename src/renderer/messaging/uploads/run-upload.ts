/*
 * Takes one waiting file from its record to an attachment: makes a smaller copy if that is wanted,
 * measures, sends, and notes the result or the error. Each call stores the next `run` number, and
 * its later writes go through `change`, which does nothing once the record is gone or has a newer
 * number.
 */
import type { Id } from '../../../domain/records.ts';
import { apiErrorText, uploadAttachment } from '../../core/api/index.ts';
import { prefsStore } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import type { PendingUpload } from '../shared/draft-store.ts';
import { precompressImage, shouldCompress } from './compress-photo.ts';
import { measureMedia } from './measure-media.ts';
import { findUpload, patchUpload } from './upload-store.ts';

/** Uploads a waiting file, from the beginning. Only the latest attempt for a file may change its record. */
export async function runUpload(channelId: Id, key: string, original = false): Promise<void> {
  const upload = findUpload(channelId, key);
  if (!upload) return;
  const { file } = upload;
  const run = (upload.run ?? 0) + 1;
  const isCurrent = () => findUpload(channelId, key)?.run === run;
  const change = (fields: Partial<PendingUpload>) => {
    if (isCurrent()) patchUpload(channelId, key, fields);
  };
  patchUpload(channelId, key, {
    run,
    progress: 0,
    attachment: undefined,
    error: undefined,
    abort: undefined,
    original,
    preparing: false,
  });
  // Only after the new `run` is stored: the stopped attempt then finds itself outdated and shows
  // no error.
  upload.abort?.();

  let smaller: Awaited<ReturnType<typeof precompressImage>>;
  if (!original && prefsStore.getState().compressImages && (await shouldCompress(file))) {
    change({ preparing: true });
    smaller = await precompressImage(file);
    change({ preparing: false, compressed: Boolean(smaller) });
  }
  const size = smaller ?? (await measureMedia(file));
  // Preparing takes a while. A file taken out or started again meanwhile isn't sent from here.
  if (!isCurrent()) return;

  const onProgress = (progress: number) => change({ progress });
  const { done, abort } = uploadAttachment(smaller?.file ?? file, size, onProgress, channelId);
  // Nothing is awaited since the check above, so a removal can't slip in before `abort` is on
  // record.
  change({ abort });
  try {
    change({ attachment: await done, progress: 1 });
  } catch (error) {
    // What can't be read fails like a lost connection: a folder, or a file that is gone by now.
    const isReadable = await file
      .slice(0, 1)
      .arrayBuffer()
      .then(Boolean, () => false);
    change({
      error: isReadable
        ? apiErrorText(error, translate('Yüklenemedi'))
        : translate('Dosya okunamadı. Klasörler gönderilemez.'),
    });
  }
}
