import { translate } from '../../core/translate.ts';
import {
  BLACK,
  colorDistance,
  contrastRatio,
  desaturate,
  hexToRgb,
  mixColor,
  raiseContrast,
  relativeLuminance,
  type Rgb,
  rgbToCss,
  shiftLightness,
  WHITE,
} from './colors.ts';
import { DANGER_RED, DEFAULT_ACCENT, SPEAK_GREEN, THEMES } from './themes.ts';

interface AccentPalette {
  ember: string;
  /** Under the pointer. */
  hi: string;
  /** Text on the accent. */
  ink: string;
  soft: string;
  /** Whether the chosen colour had to be lightened to be seen. */
  lifted: boolean;
}

/** An accent can be told from the background: at least 3 to 1. Its ink reads on it: 4.5 to 1. */
const VISIBLE = 3;
const READABLE = 4.5;

/** The accent as it can be used on a background, with what goes with it. */
export function accentPalette(
  accent: string,
  saturation = 100,
  background: string = THEMES.graphite.main,
): AccentPalette {
  const chosen = hexToRgb(accent) ?? hexToRgb(DEFAULT_ACCENT)!;
  const base = desaturate(chosen, Math.max(0, Math.min(100, saturation)) / 100);
  const ember = raiseContrast(base, hexToRgb(background) ?? BLACK, VISIBLE);
  return {
    ember: rgbToCss(ember),
    hi: rgbToCss(shiftLightness(ember, 0.06)),
    ink: rgbToCss(inkOn(ember)),
    soft: rgbToCss(ember, 0.14),
    lifted: rgbToCss(ember) !== rgbToCss(base),
  };
}

function inkOn(ember: Rgb): Rgb {
  const dark = mixColor(ember, BLACK, 0.88);
  const onDark = contrastRatio(dark, ember);
  const onWhite = contrastRatio(WHITE, ember);
  return onDark >= READABLE || onDark >= onWhite ? dark : WHITE;
}

const CONFUSABLE = 0.09;

/** What is awkward about a chosen accent, if anything. */
export function accentWarning(accent: string): string | undefined {
  const color = hexToRgb(accent);
  if (!color) return;
  if (colorDistance(color, SPEAK_GREEN) < CONFUSABLE)
    return translate('Konuşma yeşiline çok yakın: konuşma halkası ve “seste” işaretleriyle karışabilir.');
  if (colorDistance(color, DANGER_RED) < CONFUSABLE)
    return translate('Tehlike kırmızısına çok yakın: Sil, Ayrıl gibi tehlikeli düğmelerle karışabilir.');
  const isDark =
    relativeLuminance(color) < 0.02 && contrastRatio(color, hexToRgb(THEMES.graphite.main)!) < VISIBLE;
  return isDark ? translate('Çok koyu: okunsun diye biraz açılır.') : undefined;
}
