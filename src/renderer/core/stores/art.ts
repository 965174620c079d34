/** Pictures that are uploaded once and then named by an id: avatars, icons, covers. */
import type { Id } from '../../../domain/records.ts';
import { restApi } from '../api/index.ts';
import { emptyOnSignOut } from './sign-out.ts';
import { type EncodedImage, squareImageEncode } from './square-image.ts';

/** Types that may be uploaded as they are. */
export const ART_IMAGE_TYPES: readonly string[] = ['image/png', 'image/jpeg', 'image/webp'];
export const ART_UPLOAD_MAX_BYTES = 60 * 1024;

/** The picture itself where it is small enough, else a smaller square of it. */
async function prepareArtImage(
  data: string,
  type: string,
  maxSize: number,
  maxBytes?: number,
): Promise<EncodedImage> {
  const bytes = Uint8Array.from(atob(data), (letter) => letter.charCodeAt(0));
  const picture = await createImageBitmap(new Blob([bytes], { type }));
  try {
    const fits =
      picture.width <= maxSize &&
      picture.height <= maxSize &&
      (maxBytes === undefined || bytes.length <= maxBytes) &&
      ART_IMAGE_TYPES.includes(type);
    return fits ? { data, type } : await squareImageEncode(picture, maxSize, maxBytes, type);
  } finally {
    picture.close();
  }
}

const DAY_MS = 86_400_000;
const uploads = new Map<string, Promise<Id | null>>();
emptyOnSignOut(() => uploads.clear());

/** Uploads each picture once a day; null when that failed, and then the next call tries again. */
export function uploadArtCached(
  data: string,
  type: string,
  size = 160,
  maxBytes?: number,
): Promise<Id | null> {
  const key = [type, size, data.length, data.slice(0, 48), data.slice(-48)].join(':');
  let upload = uploads.get(key);
  if (!upload) {
    upload = prepareArtImage(data, type || 'image/png', size, maxBytes)
      .then(uploadArt)
      .catch(() => {
        uploads.delete(key);
        return null;
      });
    uploads.set(key, upload);
    // The server forgets what nobody has shown for a week.
    setTimeout(() => uploads.delete(key), DAY_MS);
  }
  return upload;
}

/** Null when it failed. */
export const uploadArtImage = (
  picture: ImageBitmap,
  type: string,
  size: number,
  maxBytes?: number,
): Promise<Id | null> =>
  squareImageEncode(picture, size, maxBytes, type)
    .then(uploadArt)
    .catch(() => null);

const uploadArt = async ({ data, type }: EncodedImage): Promise<Id> =>
  (await restApi.uploadArt(data, type)).id;
