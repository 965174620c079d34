import { app } from 'electron';
import { onIpc } from './guard.ts';
import { host } from './host.ts';
import { AUTOSTART_ARG } from './login-item.ts';
import { isDeepLink } from './window/deep-links.ts';

/**
 * Ends the program and starts it again as the user would: visible although this run began at login, and without
 * a link that was followed already.
 */
export function relaunch(): void {
  host.isQuitting = true;
  const args = process.argv.slice(1).filter((arg) => arg !== AUTOSTART_ARG && !isDeepLink(arg));
  // An AppImage runs from a place that goes away with it.
  const { APPIMAGE } = process.env;
  app.relaunch(APPIMAGE ? { args, execPath: APPIMAGE } : { args });
  app.quit();
}

export const setupRelaunch = (): void => onIpc('app:relaunch', relaunch);
