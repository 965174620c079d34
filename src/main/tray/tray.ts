/** The tray icon: the program's handle while its window is hidden. */
import { app, Menu, Notification, Tray, type MenuItemConstructorOptions } from 'electron';
import type { UpdateStatus, VoiceAction } from '../../bridge/korva.ts';
import { diag } from '../diag.ts';
import { host, news, sendToPage } from '../host.ts';
import { machine } from '../machine.ts';
import { restartApp } from '../relaunch.ts';
import { locale, t } from '../texts.ts';
import { updateStatus } from '../updates/status.ts';
import { checkNow, hasUpdates, installNow } from '../updates/updater.ts';
import { trayIcon } from './icons.ts';

/**
 * Kept at module level, because a tray that nothing refers to can be garbage collected, and its
 * icon would vanish.
 */
let tray: Tray | undefined;
/**
 * True while a check from the menu runs. It outranks the update status in the menu and holds off a
 * second check.
 */
let checkingUpdate = false;

/**
 * Any of the four kinds of news redraws the whole tray from the current state. The call at the end
 * gives the new icon its first tooltip and menu.
 */
export function setupTray(): void {
  tray = new Tray(trayIcon(false));
  tray.on('click', () => news.emit('show'));
  host.hasTray = true;
  for (const change of ['voice', 'badge', 'language', 'updateStatus'] as const) news.on(change, updateTray);
  updateTray();
}

/**
 * Image, tooltip and menu are all made anew from the host's state, so it doesn't matter which news
 * came or how often. Deafened shows the muted image too, and a count goes before a dot: a count of
 * 3 with the dot set gives 'count'.
 */
function updateTray(): void {
  const { voice, badge } = host;
  tray?.setImage(
    trayIcon(voice.muted || voice.deafened, badge.count > 0 ? 'count' : badge.dot ? 'dot' : 'none'),
  );
  tray?.setToolTip(toolTip());
  tray?.setContextMenu(Menu.buildFromTemplate(trayMenu()));
}

function toolTip(): string {
  // Lower case follows the chosen language: in Turkish '3 Ileti' becomes '3 ıleti'. A missing call
  // or an empty label drops out below, and with neither the name stands alone.
  const parts = [host.voice.connected && t('ses bağlı'), host.badge.label.toLocaleLowerCase(locale())];
  const status = parts.filter(Boolean).join(' · ');
  return status ? `KORVA — ${status}` : 'KORVA';
}

function trayMenu(): MenuItemConstructorOptions[] {
  const { muted, deafened, connected } = host.voice;
  // A click flips a check box by itself; what counts is the state that the page reports back.
  const ask = (action: VoiceAction) => () => {
    sendToPage('voice:action', action);
    // The state hasn't changed yet, so this puts the check mark back where it was. It moves when
    // the page's answer arrives as 'voice' news.
    updateTray();
  };
  return [
    { label: t('KORVA’yı aç'), click: () => void news.emit('show') },
    { type: 'separator' },
    { label: t('Mikrofonu sustur'), type: 'checkbox', checked: muted, click: ask('toggle-mute') },
    { label: t('Sağırlaştır'), type: 'checkbox', checked: deafened, click: ask('toggle-deafen') },
    { label: t('Ses kanalından ayrıl'), enabled: connected, click: ask('disconnect') },
    { type: 'separator' },
    ...(hasUpdates() ? [updateItem(updateStatus())] : []),
    {
      label: t('Yeniden başlat'),
      click: () => {
        diag('app.restart', { from: 'tray' });
        restartApp();
      },
    },
    { label: t('Çıkış'), click: quit },
  ];
}

/**
 * Items that only report progress are disabled. States without a case, such as 'idle' and 'error',
 * offer a new check.
 */
function updateItem(status: UpdateStatus): MenuItemConstructorOptions {
  if (checkingUpdate) return { label: t('Denetleniyor…'), enabled: false };
  switch (status.state) {
    case 'ready':
      return { label: t('Güncellemeyi kur ({v})', { v: status.version }), click: () => void installNow() };
    case 'manual':
      return { label: t('Yeni sürümü indir ({v})', { v: status.version }), click: () => void installNow() };
    case 'downloading': {
      const { percent } = status;
      // No figure is shown until something has arrived: 42 gives '%42', while 0 gives the plain
      // text.
      const label = percent > 0 ? t('Güncelleme iniyor… %{p}', { p: percent }) : t('Güncelleme iniyor…');
      return { label, enabled: false };
    }
    case 'installing':
      return { label: t('Güncelleme kuruluyor…'), enabled: false };
    default:
      return { label: t('Güncellemeleri denetle'), click: () => void checkUpdatesFromTray() };
  }
}

async function checkUpdatesFromTray(): Promise<void> {
  if (checkingUpdate) return;
  if (!machine.isPackaged) {
    trayNotice(t('Geliştirme sürümünde güncelleme denetlenmez.'));
    return;
  }
  // Raised before the first redraw and lowered before the second, since updateItem reads it each
  // time to choose between the waiting label and the result.
  checkingUpdate = true;
  updateTray();
  const status = await checkNow();
  checkingUpdate = false;
  updateTray();
  // The notice tells the outcome of this one check, from the status that checkNow returned.
  const notice = noticeOf(status);
  if (notice) trayNotice(notice);
}

/**
 * A state without a text here, such as 'installing', gives undefined, and then no notice appears.
 */
function noticeOf(status: UpdateStatus): string | undefined {
  switch (status.state) {
    case 'idle':
      return t('KORVA güncel (sürüm {v}).', { v: app.getVersion() });
    case 'downloading':
      // The brackets belong to the value, so an empty version leaves no empty pair behind; '2.0.0'
      // gives ' (2.0.0)'.
      return t('Yeni sürüm indiriliyor{v}. Hazır olunca menüden kurabilirsin.', {
        v: status.version && ` (${status.version})`,
      });
    case 'ready':
      return t('Güncelleme hazır ({v}). Kurmak için menüden "Güncellemeyi kur"u seç.', { v: status.version });
    case 'manual':
      return t('Yeni sürüm var ({v}). Menüden indirebilirsin.', { v: status.version });
    case 'error':
      return t('Güncellemeler denetlenemedi. İnternet bağlantını kontrol edip tekrar dene.');
    default:
      return undefined;
  }
}

function trayNotice(body: string): void {
  // Where the system has no notifications, the text is dropped and the menu alone shows the state.
  if (Notification.isSupported()) new Notification({ title: 'KORVA', body, silent: true }).show();
}

function quit(): void {
  // Set before app.quit, which begins by closing the windows, so that code handling a close can
  // tell quitting from hiding.
  host.quitting = true;
  app.quit();
}
