/** How far an update is. Every change reaches the page and the tray. */
import type { UpdateStatus } from '../../bridge/korva.ts';
import { diag } from '../diag.ts';
import { news, sendToPage } from '../host.ts';

const startedAt = Date.now();
let status: UpdateStatus = { state: 'idle' };

export const updateStatus = (): UpdateStatus => status;

export function setStatus(next: UpdateStatus): void {
  status = next;
  sendToPage('update:status', next);
  news.emit('updateStatus');
}

/** A new version has arrived; the log tells how long after the program's start. */
export const logDownloaded = (version: string): void =>
  diag('update.downloaded', { version, afterMs: Date.now() - startedAt });

/** A newer version that the user has to fetch by hand. */
export function setManual(version: string): void {
  if (status.state === 'manual' && status.version === version) return;
  diag('update.manual', { version });
  setStatus({ state: 'manual', version });
}

/** From here on a check would only disturb. */
export const isUnderWay = (): boolean =>
  status.state === 'downloading' || status.state === 'ready' || status.state === 'installing';
