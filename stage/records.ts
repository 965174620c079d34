/**
 * What has no counterpart in a browser without a screen: it keeps what the host set, answers like an ordinary
 * desktop, and lets a test play the user. It proves nothing about a real desktop.
 */
import { EventEmitter } from 'node:events';

export interface MenuItem {
  label?: string;
  type?: string;
  role?: string;
  enabled?: boolean;
  checked?: boolean;
  click?: () => void;
}

export class Menu {
  /** The last one that was opened. */
  static shown: Menu | null = null;
  /** Nothing until the host sets one: Electron has a menu of its own then. */
  static application: Menu | null | undefined;
  static setApplicationMenu = (menu: Menu | null): void => void (Menu.application = menu);
  static getApplicationMenu = (): Menu | null | undefined => Menu.application;
  static buildFromTemplate = (items: MenuItem[]): Menu => new Menu(items);

  readonly items: MenuItem[];
  constructor(items: MenuItem[] = []) {
    // The host's own array, not a copy, so calling an item's `click` runs the host's code.
    this.items = items;
  }
  /**
   * Draws nothing: the menu is only put where a test can find it and choose an item.
   */
  popup = (): void => void (Menu.shown = this);
}

/**
 * The setters store what they get and emit nothing; a test plays a click by emitting the event
 * itself.
 */
export class Tray extends EventEmitter {
  image: unknown;
  toolTip = '';
  menu: Menu | null = null;
  constructor(image: unknown) {
    super();
    this.image = image;
  }
  setImage = (image: unknown): void => void (this.image = image);
  setToolTip = (text: string): void => void (this.toolTip = text);
  setContextMenu = (menu: Menu | null): void => void (this.menu = menu);
  destroy(): void {}
}

/**
 * Wraps the bytes without decoding them, so `toPNG` returns the very buffer that was given.
 */
class NativeImage {
  readonly buffer: Buffer;
  readonly representations: object[] = [];
  constructor(buffer: Buffer) {
    this.buffer = buffer;
  }
  isEmpty = (): boolean => this.buffer.length === 0;
  /** From the head of a PNG. */
  getSize = () =>
    this.buffer.length > 24
      ? { width: this.buffer.readUInt32BE(16), height: this.buffer.readUInt32BE(20) }
      : { width: 0, height: 0 };
  /**
   * Blank pixels of the right length, four bytes for each: a size of 16 by 16 gives 1024 bytes,
   * and an empty image gives none.
   */
  toBitmap = (): Buffer => Buffer.alloc(this.getSize().width * this.getSize().height * 4);
  toPNG = (): Buffer => this.buffer;
  toDataURL = (): string => `data:image/png;base64,${this.buffer.toString('base64')}`;
  addRepresentation = (representation: object): void => void this.representations.push(representation);
}

export const nativeImage = {
  createEmpty: () => new NativeImage(Buffer.alloc(0)),
  createFromBuffer: (buffer: Buffer) => new NativeImage(buffer),
  createFromBitmap: (pixels: Buffer) => new NativeImage(pixels),
  // Takes what follows the first comma as base64; an address without a comma gives an empty image.
  createFromDataURL: (url: string) => new NativeImage(Buffer.from(url.split(',')[1] ?? '', 'base64')),
};

class GlobalShortcut {
  /**
   * A test presses a shortcut by calling the function stored under it.
   */
  readonly registered = new Map<string, () => void>();
  /** What other programs hold. */
  readonly taken = new Set<string>();
  register(accelerator: string, callback: () => void): boolean {
    // A refused shortcut changes nothing: the callback registered first stays in place.
    if (this.taken.has(accelerator) || this.registered.has(accelerator)) return false;
    this.registered.set(accelerator, callback);
    return true;
  }
  unregister = (accelerator: string): void => void this.registered.delete(accelerator);
  unregisterAll = (): void => this.registered.clear();
  isRegistered = (accelerator: string): boolean => this.registered.has(accelerator);
}

export const globalShortcut = new GlobalShortcut();

class PowerMonitor extends EventEmitter {
  /**
   * Set by a test; no clock moves it.
   */
  idleSeconds = 0;
  isLocked = false;
  getSystemIdleTime = (): number => this.idleSeconds;
  /**
   * The lock counts before idleness. With a threshold of 60, 60 idle seconds are `idle` and 59 are
   * `active`.
   */
  getSystemIdleState = (threshold: number): string =>
    this.isLocked ? 'locked' : this.idleSeconds >= threshold ? 'idle' : 'active';
}

export const powerMonitor = new PowerMonitor();

interface Rectangle {
  x: number;
  y: number;
  width: number;
  height: number;
}

interface Display {
  id: number;
  label: string;
  scaleFactor: number;
  bounds: Rectangle;
  workArea: Rectangle;
}

class Screen extends EventEmitter {
  /**
   * A test may replace the list, but it must keep at least one display: the first is the primary
   * one, and `reduce` below throws on an empty list.
   */
  displays: Display[] = [
    {
      id: 1,
      label: '',
      scaleFactor: 1,
      bounds: { x: 0, y: 0, width: 1920, height: 1080 },
      workArea: { x: 0, y: 0, width: 1920, height: 1040 },
    },
  ];
  getAllDisplays = (): Display[] => this.displays;
  getPrimaryDisplay = (): Display => this.displays[0]!;
  getDisplayMatching({ x, y, width, height }: Rectangle): Display {
    // The shared area in square pixels. Width and height are each held at 0 or more, because two
    // negative ones would multiply to a positive area.
    const overlap = ({ bounds }: Display) =>
      Math.max(0, Math.min(x + width, bounds.x + bounds.width) - Math.max(x, bounds.x)) *
      Math.max(0, Math.min(y + height, bounds.y + bounds.height) - Math.max(y, bounds.y));
    // With two displays 1920 wide side by side, a window at x 1800, 400 wide and 600 high, covers
    // 72000 on the first and 168000 on the second, so the second wins. On a tie, or with no
    // overlap at all, the earlier display stays.
    return this.displays.reduce((best, display) => (overlap(display) > overlap(best) ? display : best));
  }
}

export const screen = new Screen();

export const dialog = {
  shown: [] as object[],
  /** The number of the button that the user presses; nobody answers without one. */
  answer: undefined as number | undefined,
  showMessageBox(...args: object[]): Promise<{ response: number }> {
    // The options come last, whether or not a window is passed before them.
    dialog.shown.push(args.at(-1)!);
    // Read when the box opens: setting an answer later does not settle a box that is already
    // waiting.
    const { answer } = dialog;
    return answer === undefined ? new Promise(() => {}) : Promise.resolve({ response: answer });
  },
};

export class Notification extends EventEmitter {
  static readonly shown: { title?: string; body?: string }[] = [];
  static isSupported = (): boolean => true;
  readonly options: { title?: string; body?: string };
  constructor(options: { title?: string; body?: string } = {}) {
    super();
    this.options = options;
  }
  /**
   * Records the options and emits nothing; a test that wants a click emits it on the instance.
   */
  show = (): void => void Notification.shown.push(this.options);
}

export const shell = {
  /** Addresses and folders that the host opened. */
  opened: [] as string[],
  // Notes the address and opens nothing. It shares its list with `openPath`, so the order between
  // the two is kept.
  openExternal: async (url: string): Promise<void> => void shell.opened.push(url),
  openPath: async (place: string): Promise<string> => (shell.opened.push(place), ''),
};

export const desktopCapturer = {
  sources: [{ id: 'screen:0:0', name: 'Ekran 1' }] as { id: string; name: string }[],
  // Each source is spread last, so a test can give it a thumbnail or other field of its own in
  // place of these defaults. The list is read anew at every call.
  getSources: async () =>
    desktopCapturer.sources.map((source) => ({
      thumbnail: nativeImage.createEmpty(),
      appIcon: null,
      display_id: '',
      ...source,
    })),
};

export const systemPreferences = {
  access: 'granted',
  getMediaAccessStatus: (): string => systemPreferences.access,
  // Any value of `access` other than `granted` counts as a refusal; no question is recorded.
  askForMediaAccess: async (): Promise<boolean> => systemPreferences.access === 'granted',
};

/**
 * Looks up the global `fetch` at each call, so a replacement made later is used.
 */
export const net = { fetch: (...args: Parameters<typeof fetch>) => fetch(...args) };
