/** The host's entry: what has to happen before the framework is ready. */
import path from 'node:path';
import { app } from 'electron';
import { diag } from './diag.ts';
import { host, news } from './host.ts';
import { AUTOSTART_ARG } from './login-item.ts';
import { isMac, isWindows } from './machine.ts';
import { registerPageScheme } from './page-server.ts';
import { applyHardwareAcceleration } from './prefs.ts';
import { BUNDLE_ID } from './settings.ts';
import { start } from './start.ts';
import { linkIn, openLink, PROTOCOL, startWithLink } from './window/deep-links.ts';

registerPageScheme();
// Not that of an installed Korva: two programs can't share one.
if (!app.isPackaged) {
  app.setPath('userData', process.env.KORVA_USER_DATA ?? path.join(app.getAppPath(), '.desktop'));
}
applyHardwareAcceleration();

// A second start hands its arguments to the first one and ends.
if (app.requestSingleInstanceLock()) run();
else app.exit(0);

function run(): void {
  if (isWindows()) nameForWindows();
  keepMicrophoneVolume();
  startWithLink(process.argv);
  registerLinks();
  app.on('second-instance', (_, args) => {
    const link = linkIn(args);
    if (link) openLink(link);
    // At login the system may start it right after the user has, who is busy with something else by then.
    else if (!args.includes(AUTOSTART_ARG)) news.emit('show');
  });
  app.on('open-url', (event, url) => {
    event.preventDefault();
    openLink(url);
  });

  process.on('uncaughtException', (error) => logFailure('[ana süreç hatası]', 'main.uncaught', error));
  process.on('unhandledRejection', (reason) =>
    logFailure('[ana süreç: yakalanmamış ret]', 'main.unhandled-rejection', reason),
  );
  app.on('before-quit', () => void (host.quitting = true));
  app.on('window-all-closed', () => {
    if (!isMac()) app.quit();
  });

  app
    .whenReady()
    .then(start)
    .catch((error: unknown) => {
      console.error('[açılış hatası]', error);
      diag('app.start-failed', stackOf(error));
    });
}

/** Windows puts who shows notices into its Start menu: there an installed Korva has its own entry. */
function nameForWindows(): void {
  if (!app.isPackaged) app.name = 'Korva (npm start)';
  app.setAppUserModelId(app.isPackaged ? BUNDLE_ID : `${BUNDLE_ID}.start`);
}

/** The web engine would turn the user's microphone up and down by itself. */
function keepMicrophoneVolume(): void {
  const others = app.commandLine.getSwitchValue('disable-features').split(',').filter(Boolean);
  app.commandLine.appendSwitch('disable-features', [...others, 'WebRtcAllowInputVolumeAdjustment'].join(','));
}

/** A development launch needs its script's place as well. */
function registerLinks(): void {
  const [, script] = process.argv;
  if (process.defaultApp && script) {
    app.setAsDefaultProtocolClient(PROTOCOL, process.execPath, [path.resolve(script)]);
  } else {
    app.setAsDefaultProtocolClient(PROTOCOL);
  }
}

function logFailure(words: string, event: string, reason: unknown): void {
  console.error(words, reason);
  const message = reason instanceof Error ? reason.message : String(reason);
  diag(event, { message: message.slice(0, 500), stack: stackOf(reason) });
}

const stackOf = (reason: unknown): string =>
  String((reason instanceof Error && reason.stack) || reason).slice(0, 2000);
