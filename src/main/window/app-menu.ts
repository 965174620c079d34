/**
 * The program's own menu. The framework's would also reload the page, which ends a call, and zoom past the limits:
 * its keys work in a window without a menu bar, too.
 */
import { Menu } from 'electron';
import { isMac } from '../machine.ts';

/** macOS has the keys for copying and for closing only through a menu. */
export const setupAppMenu = (): void =>
  Menu.setApplicationMenu(
    isMac()
      ? Menu.buildFromTemplate([{ role: 'appMenu' }, { role: 'editMenu' }, { role: 'windowMenu' }])
      : null,
  );
