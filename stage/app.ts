/*
 * Plays the host's application object: it keeps paths, switches and lifecycle flags in memory, and
 * starts and stops the browser behind it. Paths and switches must be set before `start`, which
 * hands them to the browser, then runs `prepare` and only then announces readiness. Ending runs
 * from `quit` through closing the windows to `exit`, which waits for the browser to stop. The
 * shared set `windows` decides whether a quit goes through and when the last window is gone.
 * Requests meant for the system are merely recorded in `told`.
 */
import { EventEmitter } from 'node:events';
import {
  existsSync,
  mkdirSync,
  readFileSync,
  readlinkSync,
  rmSync,
  symlinkSync,
  watch,
  writeFileSync,
} from 'node:fs';
import { homedir, tmpdir } from 'node:os';
import path from 'node:path';
import { startBrowser, stopBrowser } from './browser.ts';

interface Closable {
  close(): void;
  isDestroyed(): boolean;
}

/**
 * Emitting is synchronous, so whoever emits this reads `defaultPrevented` right afterwards; a
 * listener that prevents after an `await` is too late.
 */
export class HostEvent {
  defaultPrevented = false;
  preventDefault = (): void => void (this.defaultPrevented = true);
}

/** The windows that are open. */
export const windows = new Set<Closable>();

class App extends EventEmitter {
  readonly isPackaged = false;
  name = 'korva';
  version = '0.0.0';
  programFolder = process.cwd();
  /** What the system would have been told. */
  readonly told: Record<string, unknown> = {};
  readonly dock = { setBadge: this.#tell('dock.setBadge'), bounce: this.#tell('dock.bounce') };

  readonly #paths: Record<string, string> = {};
  readonly #switches = new Map<string, string>();
  #isReady = false;
  #isQuitting = false;
  #isLeaving = false;
  readonly #ready = new Promise<void>((resolve) => {
    this.markReady = () => {
      // The flag is set before the event so that `isReady()` is already true inside a `ready`
      // listener.
      this.#isReady = true;
      this.emit('ready', {});
      resolve();
    };
  });
  /**
   * The promise above assigns this while the object is being built. Without `declare`, a plain
   * field here could be initialised afterwards and reset it to undefined.
   */
  declare markReady: () => void;

  readonly commandLine = {
    appendSwitch: (name: string, value = ''): void => void this.#switches.set(name, value),
    getSwitchValue: (name: string): string => this.#switches.get(name) ?? '',
  };

  async start(prepare: () => Promise<void>): Promise<void> {
    mkdirSync(this.getPath('userData'), { recursive: true });
    await startBrowser(this.getPath('userData'), this.#switches);
    await prepare();
    this.markReady();
  }

  whenReady = (): Promise<void> => this.#ready;
  isReady = (): boolean => this.#isReady;
  getVersion = (): string => this.version;
  getAppPath = (): string => this.programFolder;

  getPath(name: string): string {
    const settings = process.env.XDG_CONFIG_HOME ?? path.join(homedir(), '.config');
    // Worked out first because `logs` lies inside it: with `userData` set to `/x`, the logs are in
    // `/x/logs` unless `logs` was set itself.
    const userData = this.#paths.userData ?? path.join(settings, this.name);
    const places: Record<string, string> = {
      home: homedir(),
      appData: settings,
      userData,
      logs: path.join(userData, 'logs'),
      temp: tmpdir(),
      downloads: path.join(homedir(), 'Downloads'),
      exe: process.execPath,
    };
    return this.#paths[name] ?? places[name]!;
  }
  setPath = (name: string, folder: string): void => void (this.#paths[name] = folder);

  /** A link that holds the process id is the lock; a second process leaves its message beside it. */
  requestSingleInstanceLock(): boolean {
    const folder = this.getPath('userData');
    const lock = path.join(folder, 'stage-lock');
    mkdirSync(folder, { recursive: true });
    try {
      // The link points at a number, not at a real file, and is only read as text. One left by a
      // process that has ended is removed so that it can't block this start.
      if (!isAlive(Number(readlinkSync(lock)))) rmSync(lock);
    } catch {}
    try {
      // Making a link fails if the name exists, so of two processes starting together only one
      // gets the lock.
      symlinkSync(String(process.pid), lock);
    } catch {
      const message = { argv: process.argv, folder: process.cwd() };
      writeFileSync(path.join(folder, `stage-start-${process.pid}`), JSON.stringify(message));
      return false;
    }
    process.on('exit', () => rmSync(lock, { force: true }));
    watch(folder, (_, name) => {
      const file = path.join(folder, String(name));
      // Removing a file triggers the watcher too, so the file may be gone by now.
      if (!name?.startsWith('stage-start-') || !existsSync(file)) return;
      const text = readFileSync(file, 'utf8');
      // The event can come when the file exists but is still empty; it is left for the event that
      // follows the writing.
      if (!text) return;
      rmSync(file);
      const start = JSON.parse(text) as { argv: string[]; folder: string };
      this.emit('second-instance', {}, start.argv, start.folder);
    }).unref();
    return true;
  }

  quit(): void {
    if (this.#isQuitting) return;
    const event = new HostEvent();
    this.emit('before-quit', event);
    if (event.defaultPrevented) return;
    // Set before the windows close, so that `windowClosed` doesn't start another quit from within
    // this one.
    this.#isQuitting = true;
    for (const window of windows) window.close();
    // A window still in the set has stayed open, which calls the quit off and lets a later one try
    // again.
    if (windows.size) this.#isQuitting = false;
    else this.#leave();
  }

  exit(code = 0): void {
    if (this.#isLeaving) return;
    this.#isLeaving = true;
    // Before readiness the process ends at once, without waiting for the browser.
    if (!this.#isReady) process.exit(code);
    void stopBrowser().then(() => process.exit(code));
  }

  windowClosed(): void {
    if (windows.size || this.#isQuitting) return;
    // `emit` returns false when nobody listens, and then the program quits by default; a listener
    // takes over that decision.
    if (!this.emit('window-all-closed')) this.quit();
  }

  #leave(): void {
    this.emit('will-quit', new HostEvent());
    this.emit('quit', {}, 0);
    this.exit(0);
  }

  #tell(name: string) {
    // Only the arguments of the latest call are kept under each name.
    return (...args: unknown[]): void => void (this.told[name] = args);
  }
  relaunch = this.#tell('relaunch');
  setAppUserModelId = this.#tell('setAppUserModelId');
  setAsDefaultProtocolClient = this.#tell('setAsDefaultProtocolClient');
  setLoginItemSettings = this.#tell('setLoginItemSettings');
  setBadgeCount = this.#tell('setBadgeCount');
  disableHardwareAcceleration = this.#tell('disableHardwareAcceleration');
  /**
   * The first argument of the last `setLoginItemSettings` overrides the default; before any such
   * call, spreading undefined adds nothing.
   */
  getLoginItemSettings = (): object => ({
    openAtLogin: false,
    ...(this.told.setLoginItemSettings as object[] | undefined)?.[0],
  });
  getAppMetrics = (): object[] => [
    { type: 'Browser', cpu: { percentCPUUsage: 0 }, memory: { workingSetSize: 1024 } },
  ];
  getApplicationNameForProtocol = (): string => '';
  getFileIcon = async (): Promise<object> => ({ isEmpty: () => true });
}

export const app = new App();

function isAlive(pid: number): boolean {
  try {
    // Signal 0 is not delivered; it only tests for the process and throws if there is none.
    return process.kill(pid, 0);
  } catch {
    return false;
  }
}
