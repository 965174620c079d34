/** Finds out which game the user plays, from the list of running programs. */
import type { ActivityRecord } from '../../bridge/korva.ts';
import { diag } from '../diag.ts';
import { handleIpc, onIpc } from '../guard.ts';
import { sendToPage } from '../host.ts';
import { isWindows } from '../machine.ts';
import { wordsOf } from '../run-tool.ts';
import { customGames, hiddenGames } from './games-config.ts';
import { matchGame } from './games.ts';
import { iconOf, processNames, windowedProcesses } from './processes.ts';

const EVERY_MS = 30_000;

interface Game {
  exe: string;
  name: string;
  isHidden: boolean;
}

let timer: NodeJS.Timeout | undefined;
let current: ActivityRecord | null = null;
let currentExe = '';
let scanning = false;
let wantIcons = true;
let custom = new Map<string, string>();
let hidden = new Set<string>();

export function setupActivity(): void {
  handleIpc('activity:current', () => current);
  handleIpc('activity:windows', windowedProcesses);
  onIpc('activity:enable', (on, icons) => enable(on === true, icons !== false));
  onIpc('activity:games', (received) => {
    custom = customGames(received);
    hidden = hiddenGames(received);
    if (timer) void scan();
  });
}

function enable(on: boolean, icons: boolean): void {
  wantIcons = icons;
  clearInterval(timer);
  timer = undefined;
  if (on) {
    timer = setInterval(() => void scan(), EVERY_MS).unref();
    void addIcon();
    void scan();
  } else if (current) {
    report(null, '');
  }
}

async function scan(): Promise<void> {
  if (scanning) return;
  scanning = true;
  try {
    const game = bestGame(await processNames());
    // It may have been switched off meanwhile.
    if (timer) update(game);
  } catch (error) {
    diag('activity.scan-error', wordsOf(error));
  }
  scanning = false;
}

/** The first game that the user doesn't hide; a hidden one only when nothing else runs. */
function bestGame(names: string[]): Game | undefined {
  let found: Game | undefined;
  for (const exe of names) {
    const game = gameOf(exe);
    if (!game || (found && game.isHidden)) continue;
    found = game;
    if (!game.isHidden) break;
  }
  return found;
}

function gameOf(exe: string): Game | undefined {
  const titleOf = (program: string) => custom.get(program) ?? matchGame(program);
  const name = titleOf(exe) ?? (isWindows() ? undefined : titleOf(`${exe}.exe`));
  return name ? { exe, name, isHidden: hidden.has(exe) || hidden.has(name.toLowerCase()) } : undefined;
}

function update(game: Game | undefined): void {
  if (game?.name === current?.name && (game?.isHidden ?? false) === (current?.hidden ?? false)) return;
  if (!game) {
    report(null, '');
    return;
  }
  const { name, exe, isHidden } = game;
  const startedAt = current?.name === name ? current.started_at : new Date().toISOString();
  report({ name, started_at: startedAt, ...(isHidden && { hidden: true }) }, exe);
  void addIcon();
}

function report(activity: ActivityRecord | null, exe: string): void {
  current = activity;
  currentExe = exe;
  diag('activity', activity && { name: activity.name });
  sendToPage('activity:changed', activity);
}

async function addIcon(): Promise<void> {
  const activity = current;
  if (!wantIcons || !activity || activity.icon_data || activity.hidden) return;
  const icon = await iconOf(currentExe);
  if (!icon || current !== activity) return;
  current = { ...activity, icon_data: icon };
  sendToPage('activity:changed', current);
}
