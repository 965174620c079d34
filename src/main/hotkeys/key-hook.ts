/**
 * Hold keys and mouse buttons that work while another program has the focus: the helper reports them, on Windows
 * and in voice only.
 */
import { spawn, type ChildProcess } from 'node:child_process';
import { diag } from '../diag.ts';
import { liveWindow, sendToPage } from '../host.ts';
import { readLines } from '../lines.ts';
import { hasHelper, machine } from '../machine.ts';
import { wordsOf } from '../run-tool.ts';
import type { Watched } from './hotkey-config.ts';

let helper: ChildProcess | undefined;
/** What the helper was last told to watch. */
let watching = '';
let hold: Watched = new Map();
let press: Watched = new Map();
const held = new Set<string>();

export function watchKeys(nextHold: Watched, nextPress: Watched): void {
  const ids = [...new Set([...nextHold.keys(), ...nextPress.keys()])].toSorted((a, b) => a - b).join(' ');
  if (!ids || !hasHelper()) {
    stopKeyHook();
    return;
  }
  releaseHeld(new Set([...nextHold.values()].flat()));
  hold = nextHold;
  press = nextPress;
  if (ids === watching && helper) return;
  try {
    helper ??= start();
  } catch (error) {
    // What the system refuses outright, for a virus scanner say, isn't told as an event.
    diag('hotkeys.error', wordsOf(error));
    return;
  }
  watching = ids;
  helper.stdin?.write(`w ${ids}\n`);
}

export function stopKeyHook(): void {
  // The end of its input tells the helper to end.
  helper?.stdin?.end();
  forget();
  hold = new Map();
  press = new Map();
}

function forget(): void {
  helper = undefined;
  watching = '';
  releaseHeld();
}

function start(): ChildProcess {
  const own = spawn(machine.helperPath, ['--keys'], { windowsHide: true });
  const errors: string[] = [];
  diag('hotkeys.start', {});
  own.stdin.on('error', () => {});
  readLines(own.stderr, (line) => errors.push(line));
  readLines(own.stdout, (line) => {
    const [kind, id] = line.split(' ');
    if (helper === own) keyMoved(kind!, Number(id));
  });
  own.on('error', ({ message }) => {
    diag('hotkeys.error', message);
    if (helper === own) forget();
  });
  // Not at its exit already: its last words may still be on their way.
  own.on('close', (code) => {
    if (helper !== own) return;
    diag('hotkeys.exit', { code, err: errors.join('\n') || undefined });
    forget();
  });
  return own;
}

function keyMoved(kind: string, id: number): void {
  if (kind === 'u') {
    for (const action of hold.get(id) ?? []) setHeld(action, false);
  } else if (kind === 'd' && !liveWindow()?.isFocused()) {
    // In its own window the page hears the keys itself.
    for (const action of hold.get(id) ?? []) setHeld(action, true);
    for (const action of press.get(id) ?? []) sendToPage('hotkeys:action', action);
  }
}

/** The page hears each change once, whatever the keyboard repeats. */
function setHeld(action: string, isDown: boolean): void {
  if (held.has(action) === isDown) return;
  if (isDown) held.add(action);
  else held.delete(action);
  sendToPage('hotkeys:hold', action, isDown);
}

function releaseHeld(keep: Set<string> = new Set()): void {
  for (const action of held) if (!keep.has(action)) setHeld(action, false);
}
