/** The user's hotkeys that work everywhere: accelerators through the system, the rest through the key hook. */
import { app, globalShortcut } from 'electron';
import type { HotkeyBindResult } from '../../bridge/korva.ts';
import { handleIpc, onIpc } from '../guard.ts';
import { host, news, sendToPage } from '../host.ts';
import { hasHelper } from '../machine.ts';
import { parseHotkeys } from './hotkey-config.ts';
import { stopKeyHook, watchKeys } from './key-hook.ts';

/** Until the page sends the user's own. */
let wanted = new Map([
  ['mute', 'CommandOrControl+Shift+M'],
  ['deafen', 'CommandOrControl+Shift+D'],
]);
const registered = new Map<string, string>();
let isPaused = false;
let lastConfig: unknown;

export function setupHotkeys(): void {
  bindAll();
  handleIpc('hotkeys:supported', hasHelper);
  handleIpc('hotkeys:set', (config) => {
    lastConfig = config;
    wanted = watch().accelerators;
    isPaused = false;
    return { holdGlobal: hasHelper(), status: bindAll() };
  });
  onIpc('hotkeys:pause', (on) => {
    isPaused = on === true;
    bindAll();
  });
  news.on('voice', (now, before) => {
    if (now.connected !== before.connected && lastConfig !== undefined) watch();
  });
  app.on('before-quit', stopKeyHook);
  app.on('will-quit', () => globalShortcut.unregisterAll());
}

function watch() {
  const hotkeys = parseHotkeys(lastConfig, host.voice.connected);
  watchKeys(hotkeys.hold, hotkeys.press);
  return hotkeys;
}

/** Registers what is wanted and frees the rest. */
function bindAll(): HotkeyBindResult['status'] {
  for (const [action, accelerator] of registered) {
    if (!isPaused && wanted.get(action) === accelerator) continue;
    globalShortcut.unregister(accelerator);
    registered.delete(action);
  }
  if (isPaused) return {};
  return Object.fromEntries([...wanted].map(([action, accelerator]) => [action, bind(action, accelerator)]));
}

function bind(action: string, accelerator: string): 'ok' | 'taken' {
  if (registered.get(action) === accelerator) return 'ok';
  try {
    if (!globalShortcut.register(accelerator, () => sendToPage('hotkeys:action', action))) return 'taken';
  } catch {
    return 'taken';
  }
  registered.set(action, accelerator);
  return 'ok';
}
