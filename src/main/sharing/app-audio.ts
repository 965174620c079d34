/** The sound of one application for a shared window: Windows only, recorded by the helper. */
import path from 'node:path';
import { app, MessageChannelMain, utilityProcess, type UtilityProcess } from 'electron';
import { APP_AUDIO_PORT } from '../../bridge/channels.ts';
import { diag } from '../diag.ts';
import { handleIpc, onIpc } from '../guard.ts';
import { liveWin, news } from '../host.ts';
import { collectLines } from '../lines.ts';
import { hasHelper, machine } from '../machine.ts';
import type { AppAudioNews } from './app-audio-host.ts';

/** A helper that still runs after this is fine: the application may just be silent. */
const FIRST_RESULT_MS = 1500;
/**
 * Time for the recorder to end its helper by itself before it is killed.
 */
const KILL_AFTER_MS = 2000;

/**
 * The one recorder that is wanted now. Code that has waited compares its own recorder with this to
 * learn whether a stop or a newer start came between.
 */
let current: UtilityProcess | undefined;

export function setupAppAudio(): void {
  handleIpc('appaudio:available', hasHelper);
  handleIpc('appaudio:start', start);
  onIpc('appaudio:stop', stop);
  news.on('newPage', stop);
  app.on('before-quit', stop);
}

function stop(): void {
  // Cleared before the recorder ends, so that its late exit finds another value here and neither
  // logs nor stops again.
  const ending = current;
  current = undefined;
  if (!ending) return;
  try {
    ending.postMessage({ t: 'stop' });
  } catch {}
  setTimeout(() => ending.kill(), KILL_AFTER_MS).unref();
}

async function start(sourceId: unknown): Promise<boolean> {
  // Even a request that is refused below ends the recording before it.
  stop();
  // The handle is the first number: "window:1234:0" gives "1234".
  const hwnd = typeof sourceId === 'string' ? /^window:(\d{1,20}):/.exec(sourceId)?.[1] : undefined;
  if (!hwnd || !liveWin() || !hasHelper()) return false;

  const recorder = utilityProcess.fork(path.join(machine.codeFolder, 'app-audio-host.cjs'), [], {
    serviceName: 'KORVA uygulama sesi',
    stdio: 'ignore',
  });
  current = recorder;
  const { port1, port2 } = new MessageChannelMain();
  // Listens before the recorder gets its order, so that no early news is missed.
  const result = follow(recorder);
  recorder.postMessage({ exe: machine.helperPath, hwnd }, [port1]);

  const isGood = await result.started;
  // Asked again, because the window may have closed during the wait.
  const window = liveWin();
  if (isGood && current === recorder && window) {
    window.webContents.postMessage(APP_AUDIO_PORT, null, [port2]);
    diag('appaudio.start', { sourceId });
    return true;
  }
  diag('appaudio.failed', { sourceId, err: result.errors() });
  port2.close();
  // Only its own recorder: a newer start may have taken the place already.
  if (current === recorder) stop();
  return false;
}

/** Logs what a recorder says. `started` settles with its first sign of life or failure. */
function follow(recorder: UtilityProcess): { started: Promise<boolean>; errors: () => string | undefined } {
  const complaints: string[] = [];
  const errors = () => complaints.join('\n') || undefined;
  const printed = collectLines((line) => {
    const report = parseReport(line);
    if (report) diag('appaudio.capture', report);
    else complaints.push(line);
  });
  let isRunning = false;
  let settle: (isGood: boolean) => void;
  // The executor runs at once, so settle is set before anything can call it. Only the first call
  // counts; later ones change nothing.
  const started = new Promise<boolean>((resolve) => (settle = resolve));
  const fail = () => {
    isRunning = false;
    settle(false);
    if (current === recorder) stop();
  };

  recorder.on('message', (news: AppAudioNews) => {
    // Not yet a success: the helper may still fail before the first sound.
    if (news.t === 'spawn') isRunning = true;
    else if (news.t === 'data') settle(true);
    else if (news.t === 'stderr') printed.add(news.text);
    else if (news.t === 'error') {
      complaints.push(news.err);
      diag('appaudio.error', news.err);
      fail();
    } else {
      // Comes before errors() is read, so that the last words are logged too.
      printed.end();
      diag('appaudio.exit', { code: news.code, err: errors() });
      fail();
    }
  });
  recorder.on('exit', (code) => {
    // Logged only when the process ended without reporting an error or exit first, as those clear
    // current through fail().
    if (current === recorder) diag('appaudio.host-exit', { code });
    fail();
  });
  // A helper that spawned but sent no sound counts as good after 1500 ms; one that never spawned
  // counts as failed.
  setTimeout(() => settle(isRunning), FIRST_RESULT_MS);
  return { started, errors };
}

/** The helper's reports are lines of JSON; everything else that it prints is an error. */
function parseReport(line: string): unknown {
  if (!line.startsWith('{')) return undefined;
  try {
    return JSON.parse(line);
  } catch {
    // A broken report is then kept as a complaint, like plain text.
    return undefined;
  }
}
