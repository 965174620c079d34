/**
 * Hold keys and mouse buttons that work while another program has the focus: the helper reports them, on Windows
 * and in voice only.
 */
import { spawn, type ChildProcess } from 'node:child_process';
import { diag } from '../diag.ts';
import { liveWin, sendToPage } from '../host.ts';
import { readLines } from '../lines.ts';
import { hasHelper, machine } from '../machine.ts';
import { wordsOf } from '../run-tool.ts';
import type { Watched } from './hotkey-config.ts';

let helper: ChildProcess | undefined;
/** What the helper was last told to watch. */
let watchKey = '';
let holdById: Watched = new Map();
let pressById: Watched = new Map();
const held = new Set<string>();

export function watch(nextHold: Watched, nextPress: Watched): void {
  const ids = [...new Set([...nextHold.keys(), ...nextPress.keys()])].toSorted((a, b) => a - b).join(' ');
  if (!ids || !hasHelper()) {
    stopHelper();
    return;
  }
  releaseHeld(new Set([...nextHold.values()].flat()));
  holdById = nextHold;
  pressById = nextPress;
  if (ids === watchKey && helper) return;
  try {
    helper ??= start();
  } catch (error) {
    // What the system refuses outright, for a virus scanner say, isn't told as an event.
    diag('hotkeys.error', wordsOf(error));
    return;
  }
  watchKey = ids;
  helper.stdin?.write(`w ${ids}\n`);
}

export function stopHelper(): void {
  // The end of its input tells the helper to end.
  helper?.stdin?.end();
  forget();
  holdById = new Map();
  pressById = new Map();
}

function forget(): void {
  helper = undefined;
  watchKey = '';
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
    for (const action of holdById.get(id) ?? []) sendHold(action, false);
  } else if (kind === 'd' && !liveWin()?.isFocused()) {
    // In its own window the page hears the keys itself.
    for (const action of holdById.get(id) ?? []) sendHold(action, true);
    for (const action of pressById.get(id) ?? []) sendToPage('hotkeys:action', action);
  }
}

/** The page hears each change once, whatever the keyboard repeats. */
function sendHold(action: string, isDown: boolean): void {
  if (held.has(action) === isDown) return;
  if (isDown) held.add(action);
  else held.delete(action);
  sendToPage('hotkeys:hold', action, isDown);
}

function releaseHeld(keep: Set<string> = new Set()): void {
  for (const action of held) if (!keep.has(action)) sendHold(action, false);
}
