/*
 * Works out the accent that a server brings along, from its icon or, if it has none, from its own
 * icon colour. An icon's colour comes from a cache that outlives the component, or from a fetch
 * that ends in local state. Either way it is then desaturated as the preferences ask and set off
 * against the side colour of the theme.
 */
import { useEffect, useState } from 'react';
import type { Id, Server } from '../../../domain/records.ts';
import { prefsStore } from '../../core/stores/prefs-store.ts';
import { desaturate, hexToRgb, raiseContrast, relativeLuminance, rgbToCss } from './colors.ts';
import { fetchIconColorOnce, serverAccentCache } from './icon-color.ts';
import { themeById } from './themes.ts';

/** The colour that the interface takes on in a server; null when it keeps its own. */
export function useServerAccent(
  server: Pick<Server, 'icon' | 'icon_color'> | null | undefined,
): string | null {
  const isOn = prefsStore((prefs) => prefs.serverAccent);
  const saturation = prefsStore((prefs) => prefs.saturation);
  const background = prefsStore((prefs) => themeById(prefs.theme).side);
  // Called before the early return, since hooks must run in the same order on each render. Passing
  // null while the setting is off keeps it from fetching.
  const ofIcon = useIconColor(isOn ? server?.icon : null);
  if (!isOn || !server) return null;
  // While an icon's colour is unknown this gives null; it doesn't borrow icon_color in the
  // meantime.
  return serverAccentFromColor(server.icon ? ofIcon : server.icon_color, saturation, background);
}

function useIconColor(icon: Id | null | undefined): string | null {
  // The colour is kept with its icon, so that after a change of server the old colour isn't taken
  // for the new icon's.
  const [fetched, setFetched] = useState<{ icon: Id; color: string | null }>();

  useEffect(() => {
    // Asks `has`, not `get`: a cached null is an answer too and needs no second fetch.
    if (!icon || serverAccentCache.has(icon)) return;
    // Drops an answer that arrives after the icon has changed or the component has gone.
    let isCurrent = true;
    void fetchIconColorOnce(icon).then((color) => isCurrent && setFetched({ icon, color }));
    return () => {
      isCurrent = false;
    };
  }, [icon]);

  if (!icon) return null;
  return serverAccentCache.get(icon) ?? (fetched?.icon === icon ? fetched.color : null);
}

/** Almost black icons would only give a grey. */
const DARKEST = 0.05;

export function serverAccentFromColor(
  text: string | null,
  saturation: number,
  background: string,
): string | null {
  const color = text && hexToRgb(text);
  if (!color || relativeLuminance(color) < DARKEST) return null;
  // Contrast comes last, because taking out saturation can alter it. A saturation of 50 is passed
  // as 0.5.
  return rgbToCss(raiseContrast(desaturate(color, saturation / 100), hexToRgb(background)!, 3));
}
