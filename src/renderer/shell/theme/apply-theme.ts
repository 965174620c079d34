/*
 * Carries the preferences over to the document element as style variables and data attributes, and
 * passes zoom, spellcheck and the clock format to those who need them. After the first run, each
 * change in the store runs `applyTheme` in full; `setCssVar` remembers what it wrote and skips
 * values that stayed the same. A null value hands a variable back to the stylesheet, which
 * therefore holds the defaults.
 */
import { type Prefs, prefsStore } from '../../core/stores/prefs-store.ts';
import { setClock12h } from '../../core/tokens/index.ts';
import { accentPalette } from './accent.ts';
import { desaturate, hexToRgb, type Rgb, rgbToCss } from './colors.ts';
import {
  CHAT_FONTS,
  CHAT_LEADINGS,
  DANGER_RED,
  HIGH_CONTRAST_TOKENS,
  optionOf,
  RAIL_SCALES,
  SPEAK_COLORS,
  SPEAK_GREEN,
  themeById,
  WARN_AMBER,
} from './themes.ts';

/** Follows the preferences from now on. Run once, before anything is drawn. */
export function installAppearance(): void {
  // Subscribing reports later changes only, so the current state has to be applied by hand.
  applyTheme(prefsStore.getState());
  prefsStore.subscribe(applyTheme);

  const { zoom: firstZoom, spellcheck: firstSpellcheck } = prefsStore.getState();
  window.korva?.setZoom(firstZoom);
  // `window.korva` may be absent, and `setSpellcheck` may be absent even where it exists; either
  // way the call is skipped.
  window.korva?.setSpellcheck?.(firstSpellcheck);
  prefsStore.subscribe(({ zoom, spellcheck }, before) => {
    // The listener runs for every preference, so comparing with the state before keeps unrelated
    // changes from setting the zoom again.
    if (zoom !== before.zoom) window.korva?.setZoom(zoom);
    if (spellcheck !== before.spellcheck) window.korva?.setSpellcheck?.(spellcheck);
  });
}

/** Writes a reader's choices as variables and flags of the document element, which the stylesheet reads. */
export function applyTheme(prefs: Prefs): void {
  // Limited to 0 to 1: a stored 150 counts as 1, and a negative number as 0.
  const share = Math.max(0, Math.min(100, prefs.saturation)) / 100;
  applySurfaces(prefs);

  // Takes the saturation in percent, not `share`, as `accentPalette` does its own limiting. The
  // result depends on the theme's background too, so a change of theme can change the accent.
  const accent = accentPalette(prefs.accent, prefs.saturation, themeById(prefs.theme).main);
  setCssVar('--color-ember', accent.ember);
  setCssVar('--color-ember-hi', accent.hi);
  setCssVar('--color-ember-ink', accent.ink);
  setCssVar('--color-ember-soft', accent.soft);

  // The last number is the alpha of the soft variant: 0.2 becomes 51 of 255, written as "33" at
  // the end of the colour. `warn` has no soft variant to write.
  setTintVar('speak', SPEAK_GREEN, share, 0.2);
  setTintVar('danger', DANGER_RED, share, 0.15);
  setTintVar('warn', WARN_AMBER, share);

  // Unlike the tints above, the ring is written at full saturation too, since its colour is a
  // choice of the reader. The `!` relies on each colour in `SPEAK_COLORS` being "#rrggbb".
  const ring = hexToRgb(optionOf(SPEAK_COLORS, prefs.speakColor, 'green').color)!;
  setCssVar('--color-speak-ring', rgbToCss(desaturate(ring, share)));
  document.documentElement.dataset.speakRing = prefs.speakRing;

  setRootFlag('reduceMotion', prefs.reduceMotion);
  setRootFlag('underlineLinks', prefs.underlineLinks);
  // Compact mode switches this flag off, even when the preference is on.
  setRootFlag('hideAvatars', prefs.hideAvatars && !prefs.compact);
  applyChatText(prefs);
  setCssVar('--rail-scale', String(optionOf(RAIL_SCALES, prefs.railSize, 'md')));
  setClock12h(prefs.clock === '12');
}

function applySurfaces({ theme: id, highContrast }: Prefs): void {
  const theme = themeById(id);
  // High contrast replaces the line colours and, further down, the text colours; the surfaces
  // remain those of the theme.
  const lines = highContrast ? HIGH_CONTRAST_TOKENS : theme;
  setCssVar('--color-rail', theme.rail);
  setCssVar('--color-side', theme.side);
  setCssVar('--color-main', theme.main);
  setCssVar('--color-sheet-2', theme.sheet2);
  setCssVar('--color-elev', theme.elev);
  setCssVar('--color-elev-2', theme.elev2);
  setCssVar('--color-line', lines.line);
  setCssVar('--color-line-strong', lines.lineStrong);

  // Without high contrast these become null, which also clears the values left from when it was
  // on.
  const text = highContrast ? HIGH_CONTRAST_TOKENS : undefined;
  setCssVar('--color-fg', text?.fg ?? null);
  setCssVar('--color-fg-2', text?.fg2 ?? null);
  setCssVar('--color-muted', text?.muted ?? null);
  setCssVar('--color-faint', text?.faint ?? null);
  setRootFlag('contrast', highContrast);
  document.documentElement.dataset.theme = id;
}

/**
 * The gaps in pixels that are accepted; any other stored number becomes 16.
 */
const GROUP_GAPS = [0, 4, 8, 16];

function applyChatText({ chatFont, chatSize, chatLeading, groupGap, clock }: Prefs): void {
  // Null stands for the stylesheet's own font: the variable is removed and the flag goes with it.
  const font = optionOf(CHAT_FONTS, chatFont, 'onest');
  setCssVar('--chat-font', font);
  setRootFlag('chatFont', font !== null);
  setCssVar('--chat-size', `${chatSize}px`);
  setCssVar('--chat-leading', String(optionOf(CHAT_LEADINGS, chatLeading, 'normal')));

  const gap = GROUP_GAPS.includes(groupGap) ? groupGap : 16;
  setCssVar('--group-gap', `${gap}px`);
  // Compact gaps are rounded to whole pixels: 16 gives 6, 8 gives 3, and 4 gives 1.5, which
  // becomes 2.
  setCssVar('--group-gap-compact', `${Math.round(gap * 0.375)}px`);
  setCssVar('--time-col', clock === '12' ? '56px' : '44px');
}

/**
 * The last value given to each variable. It holds only as long as these variables are changed
 * through `setCssVar` alone; a change made elsewhere would go unnoticed and might not be
 * overwritten.
 */
const written = new Map<string, string | null>();

/** Sets a style variable of the document element; null takes it away, and the stylesheet's own value applies. */
function setCssVar(name: string, value: string | null): void {
  // A name not seen before gives undefined, which differs from null, so even a first null gets
  // through.
  if (written.get(name) === value) return;
  written.set(name, value);
  if (value === null) document.documentElement.style.removeProperty(name);
  else document.documentElement.style.setProperty(name, value);
}

/** A data attribute of the document element that is there, without a value, or not. */
function setRootFlag(name: string, on: boolean): void {
  // Off has to remove the attribute: a selector such as `[data-contrast]` would match "false" as
  // well.
  if (on) document.documentElement.dataset[name] = '';
  else delete document.documentElement.dataset[name];
}

/** A signal colour at less than full saturation; at full saturation the stylesheet's own value applies. */
function setTintVar(name: string, color: Rgb, fraction: number, softAlpha?: number): void {
  // At a fraction of 1 there is no tint, and both variables are cleared rather than written.
  const tint = fraction < 1 ? desaturate(color, fraction) : undefined;
  setCssVar(`--color-${name}`, tint ? rgbToCss(tint) : null);
  if (softAlpha !== undefined) setCssVar(`--color-${name}-soft`, tint ? rgbToCss(tint, softAlpha) : null);
}
