import { app } from 'electron';
import { onIpc } from './guard.ts';
import { host } from './host.ts';
import { AUTOSTART_ARG } from './login-item.ts';
import { machine } from './machine.ts';
import { updateStatus } from './updates/status.ts';
import { installNow } from './updates/updater.ts';
import { isDeepLink } from './window/deep-links.ts';

/** A ready update is installed on the way: on Windows it would install itself now and end the new start. */
export function restartApp(): void {
  if (updateStatus().state !== 'ready' || !installNow()) relaunch();
}

export const setupRelaunch = (): void => onIpc('app:relaunch', restartApp);

/**
 * Ends the program and starts it again as the user would: visible although this run began at login, and without
 * a link that was followed already.
 */
function relaunch(): void {
  host.quitting = true;
  if (machine.restartCode) {
    app.once('will-quit', () => app.exit(machine.restartCode));
    app.quit();
    return;
  }
  const args = process.argv.slice(1).filter((arg) => arg !== AUTOSTART_ARG && !isDeepLink(arg));
  // An AppImage runs from a place that goes away with it.
  const { APPIMAGE } = process.env;
  app.relaunch(APPIMAGE ? { args, execPath: APPIMAGE } : { args });
  app.quit();
}
