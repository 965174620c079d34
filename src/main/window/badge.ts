/** The number of unread items on the taskbar button, the dock icon or the launcher. */
import { app, nativeImage, type NativeImage } from 'electron';
import type { BadgeUpdate } from '../../bridge/korva.ts';
import { diag } from '../diag.ts';
import { onIpc } from '../guard.ts';
import { host, liveWin, news } from '../host.ts';
import { isMac, isWindows } from '../machine.ts';

const PNG = 'data:image/png;base64,';
const LONGEST_IMAGE = 64_000;

/**
 * Kept between updates, because applyOverlay needs it again whenever the window is shown, restored
 * or focused; null clears the button.
 */
let overlayIcon: NativeImage | null = null;

/** Windows forgets the image when the button goes away, so it is set again with every show. */
export function applyOverlay(): void {
  if (isWindows()) liveWin()?.setOverlayIcon(overlayIcon, overlayIcon ? host.badge.label : '');
}

export function setupBadge(): void {
  onIpc('window:badge', (received) => {
    const { overlay, ...badge } = checkBadge(received);
    host.badge = badge;
    diag('badge', { count: badge.count, dot: badge.dot });
    if (isWindows()) {
      const isShown = badge.count > 0 || badge.dot;
      // An image without anything unread is dropped, so a count of 0 without a dot clears the
      // overlay even if the page sent one.
      overlayIcon = overlay && isShown ? nativeImage.createFromDataURL(overlay) : null;
      applyOverlay();
    } else if (isMac()) {
      // The count wins over the dot, and the empty string takes the badge away.
      app.dock?.setBadge(badge.count > 0 ? String(badge.count) : badge.dot ? '•' : '');
    } else {
      app.setBadgeCount(badge.count);
    }
    news.emit('badge');
  });
}

/**
 * Nothing from the page is taken on its word: `Object(null)` is an empty object, so even null
 * gives an empty badge instead of an exception.
 */
export function checkBadge(received: unknown): BadgeUpdate {
  const { count, dot, label, overlay } = Object(received) as Partial<Record<keyof BadgeUpdate, unknown>>;
  // 12.7 becomes 12, -3 becomes 0 and 1e9 becomes 9999; NaN, infinity and strings count as 0.
  const number = Number.isFinite(count) ? Math.min(9999, Math.max(0, Math.floor(count as number))) : 0;
  const isImage = typeof overlay === 'string' && overlay.startsWith(PNG) && overlay.length < LONGEST_IMAGE;
  return {
    count: number,
    dot: dot === true && number === 0,
    label: typeof label === 'string' ? label.slice(0, 80) : '',
    overlay: isImage ? overlay : null,
  };
}
