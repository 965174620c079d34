/** Larger pictures: moving avatars, and the banners of people and servers. */
import { ANIMATED_AVATAR_MAX_BYTES, BANNER_MAX_BYTES } from '../../domain/limits.ts';
import { PERMISSIONS } from '../../domain/permissions.ts';
import type { Id } from '../../domain/records.ts';
import { route, slowRoute, type Area, type Call } from '../area.ts';
import { changeBanner } from '../communities/servers.ts';
import { invalid } from '../core/errors.ts';
import { Fields } from '../core/input.ts';
import { storeArt, TOO_MANY_PICTURES } from '../files/art.ts';
import { avatarLine } from '../files/picture-work.ts';
import { bodyFor, readPicture } from '../files/uploads.ts';

/**
 * Takes uploaded pictures for moving avatars and banners, checks them with readPicture and files
 * them through storeArt, which gives back the id. A moving avatar is first cut by avatarLine into
 * a still and a moving picture, so its answer holds two ids, while a banner is stored as it was
 * read. The personal route only returns ids and sets nothing on the profile; the server route
 * passes its id on to changeBanner.
 */
const BANNER_PIXELS = 960;

export const profileMedia: Area = {
  name: 'profile-media',
  routes: [
    slowRoute(
      'POST /api/me/media',
      async (call) => {
        const purpose = call.body.oneOf('purpose', ['avatar', 'banner']);
        // Cutting moving pictures is work, for which others wait.
        call.korva.limits.take(`media ${call.user.id}`, 50, 600, TOO_MANY_PICTURES);
        // A banner has no moving part, so null keeps both answers in the same shape.
        return purpose === 'avatar' ? storeMovingAvatar(call) : { id: storeBanner(call), animated_id: null };
      },
      { limit: bodyFor(ANIMATED_AVATAR_MAX_BYTES) },
    ),
    route(
      'POST /api/servers/:server/banner',
      (call) => {
        const { korva, params, user } = call;
        // Comes before storeBanner, so that somebody without the right leaves no stored picture
        // behind.
        korva.rights.requireInServer(params.server, user.id, PERMISSIONS.MANAGE_SERVER);
        return changeBanner(korva, params.server, user.id, storeBanner(call));
      },
      { limit: bodyFor(BANNER_MAX_BYTES) },
    ),
  ],
};

async function storeMovingAvatar({
  korva,
  user,
  body,
}: Call<'POST /api/me/media'>): Promise<{ id: Id; animated_id: Id }> {
  const picture = readPicture(body, {
    types: ['image/gif', 'image/webp'],
    mostBytes: ANIMATED_AVATAR_MAX_BYTES,
    mostPixels: 4096,
    tooLarge: 'Hareketli resim en çok 4 MB olabilir.',
  });
  // Without a crop the region stays undefined, and without a rotation the turn is 0.
  const how = {
    region: body.raw('crop') ? readRegion(new Fields(body.raw('crop'))) : undefined,
    turn: body.has('rotate') ? body.oneOf('rotate', [0, 90, 180, 270]) : 0,
  };
  // The cutting is awaited before korva.change, whose callback is synchronous and can't wait for
  // it.
  const cut = await avatarLine.do(user.id, { kind: 'avatar', data: picture.data, how });
  if (!cut) throw invalid('Bu hareketli resim okunamadı ya da çok uzun.');
  return korva.change(() => ({
    id: storeArt(korva, { data: cut.still, type: 'image/webp' }),
    animated_id: storeArt(korva, { data: cut.moving, type: 'image/webp' }),
  }));
}

const readRegion = (crop: Fields) => ({
  left: crop.number('x'),
  top: crop.number('y'),
  width: crop.number('width'),
  height: crop.number('height'),
});

const storeBanner = ({ korva, body }: Call): Id =>
  storeArt(
    korva,
    readPicture(body, {
      types: ['image/webp', 'image/png', 'image/jpeg'],
      mostBytes: BANNER_MAX_BYTES,
      mostPixels: BANNER_PIXELS,
      tooLarge: 'Afiş en çok 512 KB olabilir.',
    }),
  );
