/** The program's own preferences: what closing does, hardware acceleration, the language of its texts. */
import { existsSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import { app } from 'electron';
import type { DesktopPrefs, PrefsView } from '../bridge/korva.ts';
import { handleIpc } from './guard.ts';
import { hasLoginItem, isOpenedAtLogin, markSeeded, openAtLogin, wasStartedAtLogin } from './login-item.ts';
import { userFile } from './machine.ts';

type StoredPrefs = DesktopPrefs & { autostartSeeded?: boolean };

const defaults: DesktopPrefs = {
  closeToTray: true,
  startMinimized: true,
  minimizeToTray: false,
  hardwareAcceleration: true,
  language: 'tr',
};
const switches = ['closeToTray', 'startMinimized', 'minimizeToTray', 'hardwareAcceleration'] as const;

let cached: StoredPrefs | undefined;
let isAccelerated = true;

/** Read from the file once a run. Keys that this version doesn't know are kept. */
export function appPrefs(): StoredPrefs {
  if (!cached) {
    const stored = readFile();
    cached = { ...stored, ...defaults, ...knownPrefs(stored) };
  }
  return cached;
}

export const prefsView = (): PrefsView => ({
  ...appPrefs(),
  hardwareAccelerationActive: isAccelerated,
  openAtLogin: isOpenedAtLogin(),
  loginSupported: hasLoginItem(),
});

/** Takes only what it knows from a patch; a failed save still holds for this run. */
export function setPrefs(patch: Record<string, unknown>): PrefsView {
  save({ ...appPrefs(), ...knownPrefs(patch) });
  if (typeof patch.openAtLogin === 'boolean' && hasLoginItem()) {
    openAtLogin(patch.openAtLogin);
    markSeeded();
  }
  return prefsView();
}

export function setupPrefs(): void {
  handleIpc('prefs:get', prefsView);
  handleIpc('prefs:set', (patch) =>
    setPrefs(typeof patch === 'object' ? ((patch ?? {}) as Record<string, unknown>) : {}),
  );
}

/** A new installation starts at login until the user says otherwise; asked only once. */
export function seedAutostart(): void {
  if (!hasLoginItem() || existsSync(userFile('autostart-seeded'))) return;
  const stored = readFile();
  // An unreadable file belongs to an older installation, whose choice isn't ours to change.
  const isSeeded = existsSync(userFile('prefs.json')) && (!stored || stored.autostartSeeded === true);
  if (!isSeeded) {
    openAtLogin(true);
    save(appPrefs());
  }
  markSeeded();
}

/** This run began at login and is to stay in the tray. */
export const launchedHidden = (): boolean => appPrefs().startMinimized && wasStartedAtLogin();

/** Counts only before the program is ready. */
export function applyHardwareAcceleration(): void {
  if (appPrefs().hardwareAcceleration !== false) return;
  app.disableHardwareAcceleration();
  isAccelerated = false;
}

function knownPrefs(from: Record<string, unknown> = {}): Partial<DesktopPrefs> {
  const known: Partial<DesktopPrefs> = {};
  for (const key of switches) if (typeof from[key] === 'boolean') known[key] = from[key];
  if (from.language === 'tr' || from.language === 'en') known.language = from.language;
  return known;
}

function readFile(): Record<string, unknown> | undefined {
  try {
    const stored: unknown = JSON.parse(readFileSync(userFile('prefs.json'), 'utf8'));
    return typeof stored === 'object' && stored ? (stored as Record<string, unknown>) : undefined;
  } catch {
    return undefined;
  }
}

function save(prefs: StoredPrefs): void {
  cached = { ...prefs, autostartSeeded: true };
  const file = userFile('prefs.json');
  const draft = `${file}.tmp`;
  const text = JSON.stringify(cached);
  try {
    writeFileSync(draft, text);
    renameSync(draft, file);
  } catch {
    try {
      writeFileSync(file, text);
    } catch {}
    try {
      rmSync(draft, { force: true });
    } catch {}
  }
}
