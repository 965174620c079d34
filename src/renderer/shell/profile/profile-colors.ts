/** A person's own colours on their profile. Whatever they choose, what is written over them can be read. */
import type { CSSProperties } from 'react';
import type { Id, User, UserProfile } from '../../../domain/records.ts';
import { artUrl } from '../../core/api/index.ts';
import { BLACK, hexToRgb, mixColor, relativeLuminance, rgbToCss } from '../theme/colors.ts';

type MaybeProfile = Pick<UserProfile, 'banner_color' | 'theme_colors'> | null | undefined;
type ThemeColors = readonly [primary: string, secondary: string];

export const profileAccentColor = (user: Pick<User, 'avatar_color'>, profile: MaybeProfile): string =>
  toHex(profile?.banner_color) ?? profileThemeColors(profile)?.[0] ?? user.avatar_color;

/** Null unless both can be read. */
export function profileThemeColors(profile: MaybeProfile): ThemeColors | null {
  const [primary, secondary, ...others] = (profile?.theme_colors ?? []).map(toHex);
  return primary && secondary && !others.length ? [primary, secondary] : null;
}

/** Paints a card, and gives everything on it the colour that it stands on as `--card`. */
export function profileCardStyle(accent: string, theme: ThemeColors | null): CSSProperties {
  const [card, end] = theme
    ? theme.map((color) => onGround(color, themeShare(color)))
    : [onGround(accent, 0.07)];
  return { '--card': card, background: end ? `linear-gradient(${card}, ${end})` : card } as CSSProperties;
}

/** With a picture it shows that; the colour is there until the picture is. */
export const profileBannerBackground = (color: string, image?: Id | null): string =>
  [
    // A little higher than the banner: where that ends between two pixels, a light line would begin it anew.
    'linear-gradient(transparent 35%, #00000038) top / 100% calc(100% + 1px)',
    image
      ? `url(${JSON.stringify(artUrl(image))}) center / cover`
      : 'radial-gradient(at 0 0, #ffffff29, transparent 55%) no-repeat',
    color,
  ].join(', ');

const GROUND = hexToRgb('#16171b')!;

const onGround = (color: string, share: number): string =>
  rgbToCss(mixColor(GROUND, hexToRgb(color) ?? GROUND, share));

/** The lighter a colour, the less of it. */
function themeShare(color: string): number {
  const luminance = relativeLuminance(hexToRgb(color) ?? BLACK);
  return luminance > 0.5 ? 0.1 : luminance > 0.25 ? 0.15 : 0.22;
}

/** Colours are stored with or without their "#". */
function toHex(color: string | null | undefined): string | undefined {
  const digits = /^#?([\da-f]{6})$/i.exec(color?.trim() ?? '')?.[1];
  return digits && `#${digits}`;
}
