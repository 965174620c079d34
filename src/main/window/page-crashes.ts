/** Loads a crashed page again; when it keeps crashing, asks the user. */
import { app, dialog, type BrowserWindow } from 'electron';
import { diag } from '../diag.ts';
import { PAGE_URL } from '../guard.ts';
import { host, news } from '../host.ts';
import { wordsOf } from '../run-tool.ts';
import { t } from '../texts.ts';

const CRASH_WINDOW_MS = 60_000;
const MOST_CRASHES = 3;
const RELOAD_MS = 500;

let crashes: number[] = [];
let isAsking = false;

export function recoverPage(window: BrowserWindow, reason: string): void {
  if (reason === 'clean-exit' || host.isQuitting) return;
  const now = Date.now();
  crashes = [...crashes.filter((time) => now - time <= CRASH_WINDOW_MS), now];
  if (crashes.length <= MOST_CRASHES) {
    setTimeout(() => reload(window), RELOAD_MS);
    return;
  }
  diag('renderer.crash-loop', { count: crashes.length });
  if (!isAsking) void askUser(window);
}

async function askUser(window: BrowserWindow): Promise<void> {
  isAsking = true;
  news.emit('show');
  try {
    const { response } = await dialog.showMessageBox(window, {
      type: 'error',
      title: 'KORVA',
      message: t('KORVA arayüzü art arda kapandı.'),
      detail: t(
        'Tekrar deneyebilir ya da uygulamayı kapatabilirsin. Sorun sürerse ayarlardan donanım hızlandırmayı kapatmayı dene.',
      ),
      buttons: [t('Tekrar dene'), t('Çıkış')],
      defaultId: 0,
      cancelId: 1,
      noLink: true,
    });
    if (response === 0 && !window.isDestroyed()) {
      crashes = [];
      reload(window);
    } else {
      host.isQuitting = true;
      app.quit();
    }
  } catch {
    // The dialog can't be shown; the next crash tries again.
  }
  isAsking = false;
}

function reload(window: BrowserWindow): void {
  if (window.isDestroyed() || host.isQuitting) return;
  window.loadURL(PAGE_URL).catch((error: unknown) => diag('renderer.reload-failed', wordsOf(error)));
}
