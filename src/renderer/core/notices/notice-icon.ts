/** The sender's picture as the system shows it beside a notice. */
import type { User } from '../../../domain/records.ts';
import { artUrl } from '../api/index.ts';
import { initials } from '../text.ts';

const NOTICE_ICON_SIZE = 96;
const CACHE_MAX = 200;
const NO_COLOR = '#4a4c56';

/**
 * Holds promises instead of finished pictures, so calls that come while an icon is still being
 * drawn share that drawing.
 */
const cache = new Map<string, Promise<string | undefined>>();

/** Drawn once for as long as name and picture are the same. Never fails. */
export function noticeAvatarCached(user: User): Promise<string | undefined> {
  const key = [user.id, user.avatar ?? '', user.avatar_color, user.display_name].join('|');
  const known = cache.get(key);
  if (known) return known;
  const icon = noticeAvatarIcon(user).catch(() => undefined);
  cache.set(key, icon);
  // A Map keeps the order of insertion, so the 201st entry pushes out the oldest one; being found
  // again doesn't make an entry younger.
  if (cache.size > CACHE_MAX) cache.delete(cache.keys().next().value!);
  return icon;
}

/** A round picture as a data address. */
async function noticeAvatarIcon(user: User): Promise<string | undefined> {
  const canvas = document.createElement('canvas');
  canvas.width = canvas.height = NOTICE_ICON_SIZE;
  const context = canvas.getContext('2d');
  if (!context) return undefined;
  context.beginPath();
  context.arc(NOTICE_ICON_SIZE / 2, NOTICE_ICON_SIZE / 2, NOTICE_ICON_SIZE / 2, 0, 2 * Math.PI);
  // The clip must be set before anything is painted, or the corners would be filled too.
  context.clip();
  // Stays visible behind the initials and wherever a picture is transparent.
  context.fillStyle = user.avatar_color || NO_COLOR;
  context.fillRect(0, 0, NOTICE_ICON_SIZE, NOTICE_ICON_SIZE);

  // A picture that can't be loaded counts as none: the initials take its place, and the icon is
  // still made.
  const picture = user.avatar ? await loadPicture(user.avatar).catch(() => null) : null;
  if (picture) {
    // The largest square from the middle, so that nothing is stretched: 300 × 200 gives side 200,
    // left 50 and top 0.
    const side = Math.min(picture.width, picture.height);
    const [left, top] = [(picture.width - side) / 2, (picture.height - side) / 2];
    context.drawImage(picture, left, top, side, side, 0, 0, NOTICE_ICON_SIZE, NOTICE_ICON_SIZE);
    picture.close();
  } else {
    context.fillStyle = 'white';
    context.font = `600 ${Math.round(0.38 * NOTICE_ICON_SIZE)}px "Segoe UI", system-ui, sans-serif`;
    context.textAlign = 'center';
    context.textBaseline = 'middle';
    context.fillText(initials(user.display_name), NOTICE_ICON_SIZE / 2, NOTICE_ICON_SIZE / 2 + 2);
  }
  return canvas.toDataURL('image/png');
}

async function loadPicture(artId: string): Promise<ImageBitmap> {
  const response = await fetch(artUrl(artId));
  if (!response.ok) throw new Error(`Avatar: ${response.status}`);
  return createImageBitmap(await response.blob());
}
