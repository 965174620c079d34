/** Downloads that the page asks for open a save dialog with the name that the page gave. */
import path from 'node:path';
import { app, session, type DownloadItem } from 'electron';
import { onIpc } from './guard.ts';
import { liveWin } from './host.ts';

/** File names by address, until their download starts. */
const pendingNames = new Map<string, string>();

export function setupDownloads(): void {
  onIpc('download:start', (url, name) => {
    const window = liveWin();
    if (!window || typeof url !== 'string' || !/^https?:\/\//i.test(url) || !URL.canParse(url)) return;
    if (typeof name === 'string' && name) pendingNames.set(new URL(url).href, name.slice(0, 200));
    window.webContents.downloadURL(url);
  });
  session.defaultSession.on('will-download', (_, item) => {
    const name = fileName(takeName(item) ?? item.getFilename());
    item.setSaveDialogOptions({ defaultPath: path.join(app.getPath('downloads'), name) });
  });
}

/** Nothing but dots would name a folder: Windows takes "..." and ".. " for one as well. */
const fileName = (name: string): string => name.replace(/[\\/:*?"<>|]/g, '_').replace(/^[. ]*$/, '_');

/** A redirect leads to another address, so the first one of the chain counts. */
function takeName(item: DownloadItem): string | undefined {
  const first = item.getURLChain()[0] ?? item.getURL();
  const url = URL.canParse(first) ? new URL(first).href : first;
  const name = pendingNames.get(url);
  pendingNames.delete(url);
  return name;
}
