/**
 * Follows a shared game: when the user shares its launcher and the game starts, the share moves to the game, and
 * back when it ends. The page does the moving; this finds the windows. Only Windows tells whose they are.
 */
import type { GameShareTarget } from '../../bridge/korva.ts';
import { diag } from '../diag.ts';
import { handleIpc, onIpc } from '../guard.ts';
import { news, sendToPage } from '../host.ts';
import { isWindows } from '../machine.ts';
import { customGames } from '../presence/games-config.ts';
import { matchGame } from '../presence/games.ts';
import { wordsOf } from '../run-tool.ts';
import { FAMILIES, familyRule, ruleFor, targetOf, type FollowRule } from './game-families.ts';
import { openWindows } from './open-windows.ts';

const EVERY_MS = 5000;
const WAIT_MS = 90_000;
const WAIT_STEP_MS = 1000;

interface Follow {
  rule: FollowRule;
  /** The window that is shared now. */
  current: string;
  timer: NodeJS.Timeout;
  /** A search for a replacement runs, so the poll rests. */
  isWaiting: boolean;
}

let follow: Follow | undefined;
/** Counts starts and stops, so that a start notices what came after it. */
let turn = 0;
let custom = new Map<string, string>();

export function setupGameShare(): void {
  handleIpc('gameshare:follow', start);
  handleIpc('gameshare:now', replacement);
  handleIpc('gameshare:source', sourceOf);
  onIpc('gameshare:stop', stop);
  news.on('newPage', stop);
  onIpc('activity:games', (received) => void (custom = customGames(received)));
}

const titleOf = (exe: string) => custom.get(exe) ?? matchGame(exe);

function stop(): void {
  turn++;
  clearInterval(follow?.timer);
  follow = undefined;
}

async function start(sourceId: unknown): Promise<string | null> {
  stop();
  const own = turn;
  if (!isWindows() || typeof sourceId !== 'string' || !sourceId.startsWith('window:')) return null;
  const windows = await openWindows();
  const window = windows.find(({ id }) => id === sourceId);
  const rule = window && ruleFor(window, windows, titleOf);
  if (!rule || own !== turn) return null;
  const timer = setInterval(() => void poll(), EVERY_MS).unref();
  follow = { rule, current: sourceId, timer, isWaiting: false };
  const { name, isLauncher } = rule;
  diag('gameshare.follow', { exe: window.exe, family: isLauncher ? null : name, launcher: isLauncher });
  return name;
}

async function poll(): Promise<void> {
  const now = follow;
  if (!now || now.isWaiting) return;
  try {
    const target = targetOf(now.rule, await openWindows());
    if (follow !== now || now.isWaiting || !target || target.id === now.current) return;
    switchTo(now, target);
    sendToPage('gameshare:switch', target);
  } catch (error) {
    diag('gameshare.error', wordsOf(error));
  }
}

/** The shared window has ended: waits for another one of the same game. */
async function replacement(): Promise<GameShareTarget | null> {
  const now = follow;
  if (!now) return null;
  const ended = now.current;
  const startedAt = Date.now();
  now.isWaiting = true;
  try {
    while (follow === now) {
      const windows = await openWindows().catch(() => []);
      if (follow !== now) return null;
      const target = targetOf(
        now.rule,
        windows.filter(({ id }) => id !== ended),
      );
      const waitedMs = Date.now() - startedAt;
      if (target) {
        switchTo(now, target, waitedMs);
        return target;
      }
      if (waitedMs >= WAIT_MS) break;
      await new Promise((resolve) => setTimeout(resolve, WAIT_STEP_MS));
    }
    diag('gameshare.gone', { from: ended });
    return null;
  } finally {
    now.isWaiting = false;
  }
}

function switchTo(now: Follow, { id, kind }: GameShareTarget, waitedMs?: number): void {
  diag('gameshare.switch', { from: now.current, to: id, kind, waitedMs });
  now.current = id;
}

/** The window to share for a game that the page names. */
async function sourceOf(name: unknown): Promise<string | null> {
  if (!isWindows() || typeof name !== 'string' || !name) return null;
  const windows = await openWindows();
  const family = FAMILIES.find((candidate) => candidate.name === name);
  if (family) return targetOf(familyRule(family), windows)?.id ?? null;
  const lower = name.toLowerCase();
  const window =
    windows.find(({ exe }) => exe && titleOf(exe) === name) ??
    windows.find(({ title }) => title.toLowerCase().includes(lower));
  return window?.id ?? null;
}
