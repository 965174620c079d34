/** The user's hotkeys that work everywhere: accelerators through the system, the rest through the key hook. */
import { app, globalShortcut } from 'electron';
import type { HotkeyBindResult } from '../../bridge/korva.ts';
import { handleIpc, onIpc } from '../guard.ts';
import { host, news, sendToPage } from '../host.ts';
import { hasHelper } from '../machine.ts';
import { parseHotkeys } from './hotkey-config.ts';
import { stopHelper, watch } from './key-hook.ts';

/** Until the page sends the user's own. */
let wanted = new Map([
  ['mute', 'CommandOrControl+Shift+M'],
  ['deafen', 'CommandOrControl+Shift+D'],
]);
/**
 * Action to the accelerator the system has granted. A refused one isn't entered, so the next
 * `bindAll` tries it again.
 */
const registered = new Map<string, string>();
let paused = false;
/**
 * Kept as received, because what may be watched depends on the connection and is worked out anew
 * when that changes.
 */
let lastCfg: unknown;

export function setupHotkeys(): void {
  bindAll();
  handleIpc('hotkeys:supported', hasHelper);
  handleIpc('hotkeys:set', (config) => {
    lastCfg = config;
    wanted = watchConfig().accelerators;
    paused = false;
    return { holdGlobal: hasHelper(), status: bindAll() };
  });
  onIpc('hotkeys:pause', (on) => {
    paused = on === true;
    bindAll();
  });
  news.on('voice', (now, before) => {
    // The accelerators need no new binding here: they don't depend on the connection, only the
    // watched keys and buttons do.
    if (now.connected !== before.connected && lastCfg !== undefined) watchConfig();
  });
  app.on('before-quit', stopHelper);
  app.on('will-quit', () => globalShortcut.unregisterAll());
}

function watchConfig() {
  const hotkeys = parseHotkeys(lastCfg, host.voice.connected);
  watch(hotkeys.hold, hotkeys.press);
  return hotkeys;
}

/** Registers what is wanted and frees the rest. */
function bindAll(): HotkeyBindResult['status'] {
  // Freeing comes before binding, so that an accelerator can pass from one action to another: if
  // Shift+M moves from mute to deafen, mute must let go of it first.
  for (const [action, accelerator] of registered) {
    if (!paused && wanted.get(action) === accelerator) continue;
    globalShortcut.unregister(accelerator);
    registered.delete(action);
  }
  if (paused) return {};
  return Object.fromEntries([...wanted].map(([action, accelerator]) => [action, bind(action, accelerator)]));
}

function bind(action: string, accelerator: string): 'ok' | 'taken' {
  if (registered.get(action) === accelerator) return 'ok';
  try {
    if (!globalShortcut.register(accelerator, () => sendToPage('hotkeys:action', action))) return 'taken';
  } catch {
    // Electron throws on text it can't read as an accelerator. 'Shift+Foo' passes
    // `validPressAccel`, for example, and is then reported like one that is in use.
    return 'taken';
  }
  registered.set(action, accelerator);
  return 'ok';
}
