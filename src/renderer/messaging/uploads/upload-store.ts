/** The files that wait in the composers: the `uploads` of `draftStore`. A reload forgets them. */
import type { Id } from '../../../domain/records.ts';
import { emptyOnSignOut } from '../../core/stores/index.ts';
import type { PendingUpload } from '../shared/draft-store.ts';
import { draftStore } from '../shared/draft-store.ts';

/**
 * A channel without files has no entry, which reads as an empty list here.
 */
export const uploadsIn = (channelId: Id): PendingUpload[] => draftStore.getState().uploads[channelId] ?? [];

export const findUpload = (channelId: Id, key: string): PendingUpload | undefined =>
  uploadsIn(channelId).find((upload) => upload.key === key);

export const addUpload = (channelId: Id, upload: PendingUpload): void =>
  setUploads(channelId, [...uploadsIn(channelId), upload]);

/**
 * Puts a copy in place of the record: `runUpload` still finds the former `abort` in the one it
 * read before.
 */
export const patchUpload = (channelId: Id, key: string, change: Partial<PendingUpload>): void =>
  setUploads(
    channelId,
    uploadsIn(channelId).map((upload) => (upload.key === key ? { ...upload, ...change } : upload)),
  );

export function removeUpload(channelId: Id, key: string): void {
  const upload = findUpload(channelId, key);
  // Out of the list first: stopping it is no failure to show.
  setUploads(
    channelId,
    uploadsIn(channelId).filter((other) => other !== upload),
  );
  if (upload) release(upload);
}

export function clearUploads(channelId: Id): void {
  // Kept before the list is emptied, or nothing would be left to release.
  const uploads = uploadsIn(channelId);
  setUploads(channelId, []);
  uploads.forEach(release);
}

/**
 * The channel's key goes with its last file, so counting keys tells whether files wait anywhere.
 */
function setUploads(channelId: Id, list: PendingUpload[]): void {
  const { [channelId]: before, ...others } = draftStore.getState().uploads;
  if (!before && !list.length) return;
  draftStore.setState({ uploads: list.length ? { ...others, [channelId]: list } : others });
}

/**
 * An object URL holds on to its file until it is revoked.
 */
function release({ abort, preview }: PendingUpload): void {
  abort?.();
  if (preview) URL.revokeObjectURL(preview);
}

// The keys are gathered before the first channel is cleared, so none is skipped.
emptyOnSignOut(() => Object.keys(draftStore.getState().uploads).forEach(clearUploads));

// The host installs no update while files wait here.
draftStore.subscribe(({ uploads }, before) => {
  // Compared with the state before, so the host hears of the first file and the last, not of every
  // step of progress.
  const isBusy = Object.keys(uploads).length > 0;
  if (isBusy !== Object.keys(before.uploads).length > 0) window.korva?.setBusy(isBusy);
});
