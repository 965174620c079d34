/** Larger pictures: moving avatars, and the banners of people and servers. */
import { PERMISSIONS } from '../../domain/permissions.ts';
import type { Id } from '../../domain/records.ts';
import { route, type Area, type Call } from '../area.ts';
import { storeArt } from '../files/art.ts';
import { invalid } from '../core/errors.ts';
import { firstFrame } from '../files/first-frame.ts';
import { updateServer } from '../communities/servers.ts';
import { bodyFor, readPicture } from '../files/uploads.ts';

const AVATAR_BYTES = 4 * 1024 * 1024;
const BANNER_BYTES = 512 * 1024;
const BANNER_PIXELS = 960;

export const profileMedia: Area = {
  name: 'profile-media',
  routes: [
    route(
      'POST /api/me/media',
      (call) =>
        call.body.oneOf('purpose', ['avatar', 'banner']) === 'avatar'
          ? storeMovingAvatar(call)
          : { id: storeBanner(call), animated_id: null },
      { limit: bodyFor(AVATAR_BYTES) },
    ),
    route(
      'POST /api/servers/:server/banner',
      (call) => {
        call.korva.rights.requireInServer(call.params.server!, call.user.id, PERMISSIONS.MANAGE_SERVER);
        return updateServer(call.korva, call.params.server!, { banner: storeBanner(call) });
      },
      { limit: bodyFor(BANNER_BYTES) },
    ),
  ],
};

function storeMovingAvatar({ korva, body }: Call): { id: Id; animated_id: Id } {
  const picture = readPicture(body, {
    types: ['image/gif', 'image/webp'],
    mostBytes: AVATAR_BYTES,
    mostPixels: 4096,
    tooLarge: 'Hareketli resim en çok 4 MB olabilir.',
  });
  const still = firstFrame(picture.data, picture.type);
  if (!still) throw invalid('Bu hareketli resim okunamadı.');
  return { id: storeArt(korva, { data: still, type: picture.type }), animated_id: storeArt(korva, picture) };
}

const storeBanner = ({ korva, body }: Call): Id =>
  storeArt(
    korva,
    readPicture(body, {
      types: ['image/webp', 'image/png', 'image/jpeg'],
      mostBytes: BANNER_BYTES,
      mostPixels: BANNER_PIXELS,
      tooLarge: 'Afiş en çok 512 KB olabilir.',
    }),
  );
