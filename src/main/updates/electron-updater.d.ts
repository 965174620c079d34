/** The part of electron-updater that the program uses. */
declare module 'electron-updater' {
  interface Found {
    version: string;
  }
  export interface AppUpdater {
    autoDownload: boolean;
    autoInstallOnAppQuit: boolean;
    logger: Record<'info' | 'warn' | 'error', (message?: unknown) => void> | null;
    /**
     * The result can be null, so a caller has to allow for a check that brings no update
     * information.
     */
    checkForUpdates(): Promise<{ updateInfo: Found } | null>;
    quitAndInstall(isSilent?: boolean, isForceRunAfter?: boolean): void;
    /**
     * The overloads tie each event name to what its listener receives: a version, a percentage or
     * an error.
     */
    on(event: 'update-available' | 'update-downloaded', listener: (found: Found) => void): this;
    on(event: 'download-progress', listener: (progress: { percent: number }) => void): this;
    on(event: 'error', listener: (error: Error) => void): this;
  }
  export const autoUpdater: AppUpdater;
}
