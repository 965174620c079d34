/** Colours as three channels from 0 to 255, fractions allowed. */
export type Rgb = readonly [red: number, green: number, blue: number];

export const BLACK: Rgb = [0, 0, 0];
export const WHITE: Rgb = [255, 255, 255];

/** Reads "#rrggbb"; null for any other text. */
export function hexToRgb(text: string): Rgb | null {
  const digits = /^#([0-9a-f]{6})$/i.exec(text.trim())?.[1];
  if (!digits) return null;
  const value = Number.parseInt(digits, 16);
  return [value >> 16, (value >> 8) & 255, value & 255];
}

export const rgbToCss = (color: Rgb, alpha = 1): string =>
  `#${[...color, ...(alpha < 1 ? [alpha * 255] : [])]
    .map((channel) => Math.round(channel).toString(16).padStart(2, '0'))
    .join('')}`;

export const mixColor = (a: Rgb, b: Rgb, t: number): Rgb => [
  a[0] + (b[0] - a[0]) * t,
  a[1] + (b[1] - a[1]) * t,
  a[2] + (b[2] - a[2]) * t,
];

/** Moves a colour toward the grey that looks as bright: 1 leaves it as it is, 0 gives the grey. */
export function desaturate(color: Rgb, fraction: number): Rgb {
  const grey = 0.2126 * color[0] + 0.7152 * color[1] + 0.0722 * color[2];
  return mixColor([grey, grey, grey], color, fraction);
}

/** Hue in turns, saturation and lightness from 0 to 1. */
type Hsl = readonly [hue: number, saturation: number, lightness: number];

export function rgbToHsl(color: Rgb): Hsl {
  const [red, green, blue] = color.map((channel) => channel / 255) as [number, number, number];
  const max = Math.max(red, green, blue);
  const min = Math.min(red, green, blue);
  const range = max - min;
  const lightness = (max + min) / 2;
  if (range === 0) return [0, 0, lightness];
  const sixth =
    max === red
      ? (green - blue) / range
      : max === green
        ? (blue - red) / range + 2
        : (red - green) / range + 4;
  return [((sixth + 6) % 6) / 6, range / (1 - Math.abs(2 * lightness - 1)), lightness];
}

export function hslToRgb([hue, saturation, lightness]: Hsl): Rgb {
  const reach = saturation * Math.min(lightness, 1 - lightness);
  const channel = (offset: number) => {
    const place = (offset + hue * 12) % 12;
    return 255 * (lightness - reach * Math.max(-1, Math.min(place - 3, 9 - place, 1)));
  };
  return [channel(0), channel(8), channel(4)];
}

export function shiftLightness(color: Rgb, delta: number): Rgb {
  const [hue, saturation, lightness] = rgbToHsl(color);
  return hslToRgb([hue, saturation, Math.max(0, Math.min(1, lightness + delta))]);
}

/** As WCAG 2 has it, from 0 to 1. */
export function relativeLuminance(color: Rgb): number {
  const [red, green, blue] = linear(color);
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue;
}

/** As WCAG 2 has it, from 1 to 21. */
export function contrastRatio(a: Rgb, b: Rgb): number {
  const [dark, light] = [relativeLuminance(a), relativeLuminance(b)].sort((x, y) => x - y) as [
    number,
    number,
  ];
  return (light + 0.05) / (dark + 0.05);
}

const LIGHTNESS_STEP = 0.02;

/** The colour itself where it can be told from the background, else the first lighter one that can. */
export function raiseContrast(color: Rgb, background: Rgb, minimum: number): Rgb {
  if (contrastRatio(color, background) >= minimum) return color;
  const [hue, saturation, lightness] = rgbToHsl(color);
  for (let step = 0; lightness + step * LIGHTNESS_STEP <= 1; step++) {
    const lighter = hslToRgb([hue, saturation, lightness + step * LIGHTNESS_STEP]);
    if (contrastRatio(lighter, background) >= minimum) return lighter;
  }
  return WHITE;
}

/** How different two colours look: 0 for equal ones, 1 between black and white (Oklab). */
export function colorDistance(a: Rgb, b: Rgb): number {
  const other = oklab(b);
  return Math.hypot(...oklab(a).map((value, place) => value - other[place]!));
}

function oklab(color: Rgb): number[] {
  const [r, g, b] = linear(color);
  const l = Math.cbrt(0.4122214708 * r + 0.5363325363 * g + 0.0514459929 * b);
  const m = Math.cbrt(0.2119034982 * r + 0.6806995451 * g + 0.1073969566 * b);
  const s = Math.cbrt(0.0883024619 * r + 0.2817188376 * g + 0.6299787005 * b);
  return [
    0.2104542553 * l + 0.793617785 * m - 0.0040720468 * s,
    1.9779984951 * l - 2.428592205 * m + 0.4505937099 * s,
    0.0259040371 * l + 0.7827717662 * m - 0.808675766 * s,
  ];
}

const linear = (color: Rgb) =>
  color.map((channel) => {
    const share = channel / 255;
    return share <= 0.04045 ? share / 12.92 : ((share + 0.055) / 1.055) ** 2.4;
  }) as [number, number, number];
