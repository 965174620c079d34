/** What `require('electron')` gives a host that runs on the stage. */
export { app } from './app.ts';
export { WebContents as webContents } from './contents.ts';
export { MessageChannelMain, utilityProcess } from './ports.ts';
export * from './records.ts';
export { ipcMain, protocol, session } from './session.ts';
export { BrowserWindow } from './window.ts';
