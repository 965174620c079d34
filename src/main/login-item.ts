/** The system's entry that starts the program at login. Linux and development builds have none. */
import { existsSync, writeFileSync } from 'node:fs';
import { app } from 'electron';
import { isMac, isWindows, machine, userFile } from './machine.ts';

/** Tells a start at login from others on Windows. */
export const AUTOSTART_ARG = '--autostart';

const entry = () => (isWindows() ? { args: [AUTOSTART_ARG] } : {});

export const hasLoginItem = (): boolean => machine.isPackaged && (isWindows() || isMac());

export const isOpenedAtLogin = (): boolean => hasLoginItem() && app.getLoginItemSettings(entry()).openAtLogin;

export const openAtLogin = (on: boolean): void => app.setLoginItemSettings({ openAtLogin: on, ...entry() });

/** Whether this run was started by the login entry. */
export function wasStartedAtLogin(): boolean {
  if (!isMac()) return process.argv.includes(AUTOSTART_ARG);
  try {
    return app.getLoginItemSettings().wasOpenedAtLogin;
  } catch {
    return false;
  }
}

/** From here on the user's choice holds, even when the preferences are lost. */
export function markSeeded(): void {
  const marker = userFile('autostart-seeded');
  try {
    if (!existsSync(marker)) writeFileSync(marker, '1');
  } catch {}
}
