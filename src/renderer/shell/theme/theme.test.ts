/*
 * Checks the colour arithmetic, the theme and accent tables, what applyTheme leaves on the root
 * element, and the colours taken from icons. `apply` lays a partial change over the default
 * preferences, and `written` reads an inline custom property back. The tests share one document
 * and one local storage, so what a test changes there has to be undone before the next.
 */
import { afterEach, expect, test } from 'vitest';
import { DEFAULT_PREFS, type Prefs } from '../../core/stores/prefs-store.ts';
import { contrastRatio, hexToRgb, hslToRgb, rgbToHsl } from './colors.ts';
import { dominantColor } from './icon-color.ts';
import { ACCENT_PRESETS, accentPalette, accentWarning, applyTheme, THEMES } from './index.ts';
import { serverAccentFromColor } from './use-server-accent.ts';
import './theme.css';

const root = document.documentElement;
const apply = (change: Partial<Prefs>) => applyTheme({ ...DEFAULT_PREFS, ...change });
const written = (name: string) => root.style.getPropertyValue(name);

// The root element outlives a test; applying the plain defaults takes the last test's changes off
// it.
afterEach(() => apply({}));

test('colours survive the way to hue, saturation and lightness and back', () => {
  for (const { color } of ACCENT_PRESETS) {
    const rgb = hexToRgb(color)!;
    // The way through hue and back leaves fractions, while hexToRgb gave whole numbers, hence the
    // rounding.
    expect(hslToRgb(rgbToHsl(rgb)).map(Math.round)).toEqual(rgb);
  }
});

test('every accent can be told from every theme, and its ink reads on it', () => {
  // Besides the presets come the hard cases: near black, a dark pure blue and red, white, and a
  // text that is no hex colour but must still give a palette.
  const accents = [
    ...ACCENT_PRESETS.map(({ color }) => color),
    '#101010',
    '#00007f',
    '#7f0000',
    '#ffffff',
    'none',
  ];
  for (const { main } of Object.values(THEMES)) {
    for (const accent of accents) {
      const { ember, ink } = accentPalette(accent, 100, main);
      expect(contrastRatio(hexToRgb(ember)!, hexToRgb(main)!)).toBeGreaterThan(2.95);
      expect(contrastRatio(hexToRgb(ink)!, hexToRgb(ember)!)).toBeGreaterThan(3);
    }
  }
  // A bright accent is kept as chosen; near black has to be made lighter before it can be told
  // from the background.
  expect(accentPalette('#FF7A4D').lifted).toBe(false);
  expect(accentPalette('#101010').lifted).toBe(true);
});

test.each([
  ['#2ecc71', 'Konuşma'],
  ['#ff4d6a', 'Tehlike'],
  ['#050505', 'Çok koyu'],
  ['no colour', undefined],
])('the warning about %s', (accent, start) => {
  // Without a warning the optional call gives undefined, which is what the last row expects.
  // Should that row get a warning after all, startsWith('') would give true and the test would
  // fail.
  expect(accentWarning(accent)?.startsWith(start ?? '')).toBe(start === undefined ? undefined : true);
});

test('no accent that we offer is confused with a signal', () => {
  expect(ACCENT_PRESETS.map(({ color }) => accentWarning(color)).filter(Boolean)).toEqual([]);
});

test('the signal colours are written only below full saturation', () => {
  const names = [
    '--color-speak',
    '--color-speak-soft',
    '--color-danger',
    '--color-danger-soft',
    '--color-warn',
  ];
  apply({ saturation: 50 });
  expect(names.map(written).every(Boolean)).toBe(true);
  // The soft colour is the full one with an alpha of hex 33, which is 51 of 255, or 20 %.
  expect(written('--color-speak-soft')).toBe(`${written('--color-speak')}33`);
  // This has to follow the 50 above: it shows that going back to 100 removes the properties, and
  // doesn't just leave them unwritten.
  apply({ saturation: 100 });
  expect(names.map(written).some(Boolean)).toBe(false);
});

test('what the preferences give the stylesheet', () => {
  // No theme is called 'neon', so the cast gets it past the type. The data attribute keeps the
  // stored name, while the colours fall back to those of graphite.
  apply({
    theme: 'neon' as 'soft',
    groupGap: 12,
    hideAvatars: true,
    compact: true,
    highContrast: true,
    clock: '12',
  });
  expect({ ...root.dataset }).toEqual({ theme: 'neon', contrast: '', speakRing: 'thin' });
  expect(
    ['--color-main', '--group-gap', '--group-gap-compact', '--time-col', '--color-fg'].map(written),
  ).toEqual([THEMES.graphite.main, '16px', '6px', '56px', '#f7f8fa']);
});

test('the colour of an icon', () => {
  // Builds flat RGBA data: a count, then the pixel to repeat. [3, 255, 0, 0, 255] becomes three
  // red pixels, twelve numbers in all.
  const picture = (...parts: [count: number, ...pixel: number[]][]) =>
    parts.flatMap(([count, ...pixel]) => Array.from({ length: count }, () => pixel).flat());
  // Greys and white have no hue to offer, and 3 red pixels among 103 are too few. Further down, 15
  // blue ones beat 5 red ones although 80 grey ones outnumber both, and blue with an alpha of 20
  // doesn't count at all.
  const greys = picture([50, 128, 128, 128, 255], [50, 255, 255, 255, 255]);
  expect(dominantColor(greys)).toBeNull();
  expect(dominantColor([...greys, ...picture([3, 255, 0, 0, 255])])).toBeNull();
  expect(dominantColor(picture([80, 128, 128, 128, 255], [15, 0, 0, 255, 255], [5, 255, 0, 0, 255]))).toEqual(
    [0, 0, 255],
  );
  expect(dominantColor(picture([100, 0, 0, 255, 20]))).toBeNull();

  // Pure blue is too dark against the side bar and comes back changed; near black is given up.
  expect(serverAccentFromColor('#0000ff', 100, THEMES.graphite.side)).not.toBe('#0000ff');
  expect(serverAccentFromColor('#050505', 100, THEMES.graphite.side)).toBeNull();
});

test('colours of icons are still known at the next start', async () => {
  // The stray 5 must be dropped without losing its neighbours, and the null must stay: it records
  // an icon that is known to have no colour.
  localStorage.setItem('korva.serverAccent', '[["a","#ff0000"],["b",null],5]');
  // The query makes this another module to the loader, so its code runs again and reads the
  // storage as at a start. The plain path would give the instance that is already loaded.
  const again = new URL('./icon-color.ts?again', import.meta.url).href;
  const { serverAccentCache } = (await import(/* @vite-ignore */ again)) as typeof import('./icon-color.ts');
  expect([...serverAccentCache]).toEqual([
    ['a', '#ff0000'],
    ['b', null],
  ]);
  localStorage.removeItem('korva.serverAccent');
});
