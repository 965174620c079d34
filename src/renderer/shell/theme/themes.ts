/*
 * Holds the tables behind the appearance settings, and two lookups that turn a stored preference
 * into an entry. Both lookups accept only a table's own keys, so an unknown name, or one such as
 * 'toString', ends at the fallback. The labels are translated while the module loads, so they keep
 * the language of that moment.
 */
import { translate } from '../../core/translate.ts';
import type { Rgb } from './colors.ts';

/**
 * The colours of one theme, as hex text. In the themes below the layers grow lighter in the order
 * rail, side, main, sheet2, elev, elev2; a new theme should keep that order for raised surfaces to
 * stand out.
 */
export interface Theme {
  label: string;
  hint: string;
  rail: string;
  side: string;
  main: string;
  sheet2: string;
  elev: string;
  elev2: string;
  /**
   * The line colours are white with an alpha, so they suit whichever layer lies beneath: hex 12 is
   * 18 of 255, about 7 %.
   */
  line: string;
  lineStrong: string;
}

/**
 * `satisfies` checks that each theme is complete, while `as const` keeps the exact keys from which
 * ThemeId is made. The key graphite must stay, as themeById falls back to it.
 */
export const THEMES = {
  graphite: {
    label: translate('Grafit'),
    hint: translate('Varsayılan; soğuk koyu gri katmanlar.'),
    rail: '#0a0b0d',
    side: '#131418',
    main: '#18191e',
    sheet2: '#1e1f25',
    elev: '#25262d',
    elev2: '#2f3038',
    line: '#ffffff12',
    lineStrong: '#ffffff21',
  },
  oled: {
    label: translate('OLED siyah'),
    hint: translate('Saf siyah zemin; OLED ekranda pil ve göz dostu.'),
    rail: '#000000',
    side: '#070708',
    main: '#0b0b0d',
    sheet2: '#121215',
    elev: '#1a1a1e',
    elev2: '#242429',
    line: '#ffffff14',
    lineStrong: '#ffffff26',
  },
  soft: {
    label: translate('Yumuşak koyu'),
    hint: translate('Daha açık, düşük kontrastlı gri; uzun oturumda yormaz.'),
    rail: '#17181d',
    side: '#1f2027',
    main: '#25272e',
    sheet2: '#2b2d35',
    elev: '#32343d',
    elev2: '#3c3e48',
    line: '#ffffff14',
    lineStrong: '#ffffff24',
  },
} as const satisfies Record<string, Theme>;

export type ThemeId = keyof typeof THEMES;

/** Stored preferences may name a theme that this version doesn't have. */
export const themeById = (id: string): Theme =>
  Object.hasOwn(THEMES, id) ? THEMES[id as ThemeId] : THEMES.graphite;

/** Take the place of the theme's text and line colours. */
export const HIGH_CONTRAST_TOKENS = {
  fg: '#f7f8fa',
  fg2: '#d6d9df',
  muted: '#bfc3cc',
  faint: '#a9aeb8',
  line: '#ffffff30',
  lineStrong: '#ffffff4d',
};

/**
 * Also the first preset below, so the default can be found again among the choices.
 */
export const DEFAULT_ACCENT = '#FF7A4D';

/**
 * The tests hold each preset to a contrast above 2.95 with the main colour of each theme, after
 * accentPalette has adjusted it, and to no warning about a likeness to a signal colour. A new one
 * has to pass both.
 */
export const ACCENT_PRESETS: readonly { label: string; color: string }[] = [
  { label: translate('Kor'), color: DEFAULT_ACCENT },
  { label: translate('Gül'), color: '#FF6FB5' },
  { label: translate('Lavanta'), color: '#B57CFF' },
  { label: translate('Çivit'), color: '#7C8CFF' },
  { label: translate('Gök'), color: '#4DA3FF' },
  { label: translate('Camgöbeği'), color: '#2EC4D6' },
  { label: translate('Bal'), color: '#E8B34A' },
  { label: translate('Gümüş'), color: '#C3C8D2' },
];

/**
 * Signal colours as numbers from 0 to 255, ready for arithmetic. This one equals the green of
 * SPEAK_COLORS: hex 3D, DC and 84 are 61, 220 and 132.
 */
export const SPEAK_GREEN: Rgb = [61, 220, 132];
export const DANGER_RED: Rgb = [240, 71, 92];
export const WARN_AMBER: Rgb = [245, 184, 61];

export const SPEAK_COLORS = {
  green: { label: translate('Yeşil'), color: '#3DDC84' },
  blue: { label: translate('Mavi'), color: '#4DA3FF' },
  yellow: { label: translate('Sarı'), color: '#F5D24A' },
} as const;

/**
 * Factors relative to a length of 48, which becomes 40 with sm (about 0.83) and 56 with lg (about
 * 1.17).
 */
export const RAIL_SCALES = { sm: 40 / 48, md: 1, lg: 56 / 48 } as const;

export const CHAT_LEADINGS = { tight: 1.3, normal: 1.45, loose: 1.65 } as const;

/** Null: the font of the program. */
export const CHAT_FONTS = {
  onest: null,
  system: "'Segoe UI Variable Text', 'Segoe UI', system-ui, -apple-system, BlinkMacSystemFont, sans-serif",
  legible: "'Atkinson Hyperlegible Next Variable', var(--font-sans)",
} as const;

/** Avatars of the people under a voice channel, in pixels. */
export const VOICE_AVATAR_SIZES = { sm: 20, md: 24, lg: 32 } as const;

/** A table's value for a stored preference, which may be one that this version doesn't know. */
export const optionOf = <Table extends object, Fallback extends keyof Table>(
  table: Table,
  key: string,
  fallback: Fallback,
): Table[keyof Table] => (Object.hasOwn(table, key) ? table[key as keyof Table] : table[fallback]);
