/** Uploading the pictures of people. They belong to somebody only once their profile is saved. */
import { ANIMATED_AVATAR_MAX_BYTES } from '../../../domain/limits.ts';
import type { Id, User } from '../../../domain/records.ts';
import { apiErrorText, restApi } from '../../core/api/index.ts';
import { encodePicture } from '../../core/encode-picture.ts';
import { ART_UPLOAD_MAX_BYTES, blobToBase64, uploadArtImage } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import type { CropResult } from '../../shell/cropper/index.ts';
import { toast } from '../../shell/kit/index.ts';

export type AvatarPictures = Pick<User, 'avatar' | 'avatar_animated'>;

/** In pixels. */
export const AVATAR_EDGE = 512;
export const AVATAR_FILE_HINT = translate('PNG, JPEG, WebP ya da GIF · GIF en çok 4 MB, hareketli kalır');

/** The still picture and, of one that moves, the moving one. Nothing after a failure, which it tells by itself. */
export async function uploadAvatar(crop: CropResult): Promise<AvatarPictures | undefined> {
  if (crop.animated) return uploadAnimatedAvatar(crop);
  const picture = crop.canvas.transferToImageBitmap();
  const avatar = await uploadArtImage(picture, 'image/webp', AVATAR_EDGE, ART_UPLOAD_MAX_BYTES);
  if (avatar) return { avatar, avatar_animated: null };
  toast.error(translate('Resim yüklenemedi.'));
}

async function uploadAnimatedAvatar({ file, rect, rotate }: CropResult): Promise<AvatarPictures | undefined> {
  if (file.size > ANIMATED_AVATAR_MAX_BYTES) {
    toast.error(translate('Hareketli resim en çok 4 MB olabilir.'), {
      description: translate('Daha kısa ya da daha küçük bir GIF dene.'),
    });
    return;
  }
  try {
    const { id, animated_id } = await restApi.uploadMedia({
      purpose: 'avatar',
      data: await blobToBase64(file),
      crop: rect,
      rotate,
      animated: true,
    });
    return { avatar: id, avatar_animated: animated_id };
  } catch (error) {
    toast.error(apiErrorText(error, translate('Hareketli resim yüklenemedi.')));
  }
}

export const BANNER_MAX_WIDTH = 960;
/** A little less than the server takes. */
const BANNER_TARGET_BYTES = 480 * 1024;
const BANNER_QUALITIES = [0.86, 0.78, 0.68, 0.56];

/** Nothing after a failure, which it tells by itself. */
export async function uploadProfileBanner({ canvas }: CropResult): Promise<Id | undefined> {
  try {
    let picture: Blob | undefined;
    for (const quality of BANNER_QUALITIES) {
      picture = await encodePicture(canvas, quality);
      if (picture.size <= BANNER_TARGET_BYTES) break;
    }
    const data = await blobToBase64(picture!);
    return (await restApi.uploadMedia({ purpose: 'banner', data, animated: false })).id;
  } catch (error) {
    toast.error(apiErrorText(error, translate('Afiş yüklenemedi.')));
  }
}
