/** After an update the files of the page that is open are gone. */
import { SERVER_MARK } from '../../domain/frames.ts';
import { reloadPage } from './reload.ts';
import { toast } from './toast.ts';
import { translate } from './translate.ts';
import { isAnythingUnfinished } from './unfinished.ts';

const RELOAD_KEY = 'korva.chunkReload';
const RELOAD_EVERY_MS = 60_000;

const CHUNK_FAILURE =
  /Failed to fetch dynamically imported module|Importing a module script failed|Loading chunk [\w-]+ failed|error loading dynamically imported module|Failed to load module script|Unable to preload CSS/i;

const isChunkLoadError = (error: unknown): boolean =>
  error instanceof Error && CHUNK_FAILURE.test(error.message);

interface Circumstances {
  isDesktop: boolean;
  isOnline: boolean;
  now: number;
  storage: Pick<Storage, 'getItem' | 'setItem'>;
}

/** After an update the files of the page that is open are gone; a reload gets the new ones. Once a minute. */
export function shouldReloadForChunkError(
  error: unknown,
  { isDesktop, isOnline, now, storage }: Circumstances,
): boolean {
  if (isDesktop || !isOnline || !isChunkLoadError(error)) return false;
  try {
    const last = Number(storage.getItem(RELOAD_KEY) ?? Number.NaN);
    if (Number.isFinite(last) && now - last < RELOAD_EVERY_MS) return false;
    storage.setItem(RELOAD_KEY, String(now));
    return true;
  } catch {
    // Without a memory of the last reload it could go on for ever.
    return false;
  }
}

/** Called with everything that a section's boundary catches. */
export function reloadOnChunkError(error: unknown): void {
  try {
    const mayReload = shouldReloadForChunkError(error, {
      isDesktop: window.korva !== undefined,
      isOnline: navigator.onLine,
      now: Date.now(),
      storage: sessionStorage,
    });
    if (mayReload) void reloadIfUpdated();
  } catch {
    // Without storage it could go on for ever.
  }
}

/**
 * Mostly a file is missing because the network is. Then a reload would end at the browser's own error page, or at a
 * hotel's sign-in page, and take with it every message that couldn't be sent.
 */
async function reloadIfUpdated(): Promise<void> {
  const start = document.querySelector('script[type="module"][src]')?.getAttribute('src');
  const answer = await fetch('./', { cache: 'no-store' }).catch(() => null);
  if (!start || !answer?.ok || !answer.headers.has(SERVER_MARK)) return;
  if ((await answer.text()).includes(start)) return;
  if (!isAnythingUnfinished()) return reloadPage();
  toast.info(translate('Korva güncellendi'), {
    id: 'updated',
    description: translate('İşin bitince sayfayı yenile.'),
    duration: Infinity,
    action: { label: translate('Yenile'), onClick: reloadPage },
  });
}
