/** Loads a crashed page again; when it keeps crashing, asks the user. */
import { app, dialog, type BrowserWindow } from 'electron';
import { diag } from '../diag.ts';
import { RENDERER_URL } from '../guard.ts';
import { host, news } from '../host.ts';
import { wordsOf } from '../run-tool.ts';
import { t } from '../texts.ts';

const CRASH_WINDOW_MS = 60_000;
const MAX_CRASHES = 3;
const RELOAD_MS = 500;

let crashes: number[] = [];
let crashDialogOpen = false;

export function recoverRenderer(window: BrowserWindow, reason: string): void {
  if (reason === 'clean-exit' || host.quitting) return;
  const now = Date.now();
  // Crashes older than a minute are forgotten, so a rare crash never adds up to a question.
  crashes = [...crashes.filter((time) => now - time <= CRASH_WINDOW_MS), now];
  // The first three within a minute each reload after half a second; the fourth asks.
  if (crashes.length <= MAX_CRASHES) {
    setTimeout(() => reload(window), RELOAD_MS);
    return;
  }
  diag('renderer.crash-loop', { count: crashes.length });
  // While the question is open, further crashes neither open a second one nor reload.
  if (!crashDialogOpen) void askUser(window);
}

async function askUser(window: BrowserWindow): Promise<void> {
  crashDialogOpen = true;
  // The dialog belongs to the window, which may be in the tray, so the window is shown first.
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
      // Starting from zero allows three automatic reloads again.
      crashes = [];
      reload(window);
    } else {
      // Set before quitting, or the window's `close` listener could hide it in the tray instead.
      host.quitting = true;
      app.quit();
    }
  } catch {
    // The dialog can't be shown; the next crash tries again.
  }
  crashDialogOpen = false;
}

function reload(window: BrowserWindow): void {
  // The window may have closed during the half second before a reload.
  if (window.isDestroyed() || host.quitting) return;
  window.loadURL(RENDERER_URL).catch((error: unknown) => diag('renderer.reload-failed', wordsOf(error)));
}
