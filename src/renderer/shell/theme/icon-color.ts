/** The colour that a server's icon is mostly made of, and what is known of icons seen before. */
import type { Id } from '../../../domain/records.ts';
import { artUrl } from '../../core/api/index.ts';
import { readLocal, writeLocal } from '../../core/stores/local-data.ts';
import { type Rgb, rgbToCss } from './colors.ts';

const CACHE_KEY = 'korva.serverAccent';
const CACHE_MAX = 200;
const SAMPLE_PX = 24;

/** Colours by icon id, the oldest first; null for icons that have none. */
export const serverAccentCache = loadServerAccentCache();
const serverAccentFetches = new Map<Id, Promise<string | null>>();

/** One request for each icon at a time. Null also when the icon can't be had: it is asked for again later. */
export function fetchIconColorOnce(iconId: Id): Promise<string | null> {
  const running = serverAccentFetches.get(iconId);
  if (running) return running;
  const fetching = iconColor(iconId)
    .then(
      (color) => {
        serverAccentCache.set(iconId, color);
        saveServerAccentCache();
        return color;
      },
      () => null,
    )
    .finally(() => serverAccentFetches.delete(iconId));
  serverAccentFetches.set(iconId, fetching);
  return fetching;
}

async function iconColor(iconId: Id): Promise<string | null> {
  const response = await fetch(artUrl(iconId), { mode: 'cors', cache: 'force-cache' });
  if (!response.ok) throw new Error(String(response.status));
  const bitmap = await createImageBitmap(await response.blob(), {
    resizeWidth: SAMPLE_PX,
    resizeHeight: SAMPLE_PX,
    resizeQuality: 'medium',
  });
  try {
    const context = new OffscreenCanvas(SAMPLE_PX, SAMPLE_PX).getContext('2d');
    if (!context) return null;
    context.drawImage(bitmap, 0, 0);
    const color = dominantColor(context.getImageData(0, 0, SAMPLE_PX, SAMPLE_PX).data);
    return color && rgbToCss(color);
  } finally {
    bitmap.close();
  }
}

/** A picture whose strongest colour covers less than this has none. */
const LEAST_SHARE = 0.04;

/** Of RGBA pixels: the mean of the heaviest of 24 hues. Greys, near-black and near-white don't count. */
export function dominantColor(pixels: ArrayLike<number>): Rgb | null {
  const hues = new Map<number, { weight: number; sums: [number, number, number] }>();
  for (let at = 0; at < pixels.length; at += 4) {
    const color: Rgb = [pixels[at]!, pixels[at + 1]!, pixels[at + 2]!];
    const max = Math.max(...color);
    const min = Math.min(...color);
    const saturation = max && (max - min) / max;
    const isPale = min > 225 && saturation < 0.4;
    if (pixels[at + 3]! < 128 || saturation < 0.25 || max < 50 || isPale) continue;

    const bucket = Math.floor(4 * hueOf(color, max, min));
    const entry = hues.get(bucket) ?? { weight: 0, sums: [0, 0, 0] };
    const weight = (saturation * max) / 255;
    entry.weight += weight;
    color.forEach((channel, place) => (entry.sums[place]! += channel * weight));
    hues.set(bucket, entry);
  }
  const heaviest = [...hues.values()].reduce<{ weight: number; sums: Rgb } | null>(
    (best, entry) => (best && best.weight >= entry.weight ? best : entry),
    null,
  );
  if (!heaviest || heaviest.weight < (pixels.length / 4) * LEAST_SHARE) return null;
  const { weight, sums } = heaviest;
  return [sums[0] / weight, sums[1] / weight, sums[2] / weight];
}

/** In sixths of the colour circle. */
function hueOf([red, green, blue]: Rgb, max: number, min: number): number {
  const range = max - min;
  if (max === red) return ((green - blue) / range + 6) % 6;
  return max === green ? (blue - red) / range + 2 : (red - green) / range + 4;
}

function loadServerAccentCache(): Map<Id, string | null> {
  const stored = readLocal(CACHE_KEY);
  const entries = Array.isArray(stored) ? stored.filter(isCacheEntry) : [];
  return new Map(entries);
}

// No constant: the cache is read while this file is still being carried out.
function isCacheEntry(entry: unknown): entry is [Id, string | null] {
  return Array.isArray(entry) && typeof entry[0] === 'string';
}

const saveServerAccentCache = (): void => writeLocal(CACHE_KEY, [...serverAccentCache].slice(-CACHE_MAX));
