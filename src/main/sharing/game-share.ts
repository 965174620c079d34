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
import { FAMILIES, familyRule, ruleFor, target, type FollowRule } from './game-families.ts';
import { windows } from './open-windows.ts';

const EVERY_MS = 5000;
const WAIT_MS = 90_000;
const WAIT_STEP_MS = 1000;

interface Follow {
  rule: FollowRule;
  /** The window that is shared now. */
  current: string;
  timer: NodeJS.Timeout;
  /** A search for a replacement runs, so the poll rests. */
  waiting: boolean;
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
  const open = await windows();
  const window = open.find(({ id }) => id === sourceId);
  const rule = window && ruleFor(window, open, titleOf);
  if (!rule || own !== turn) return null;
  const timer = setInterval(() => void evaluate(), EVERY_MS).unref();
  follow = { rule, current: sourceId, timer, waiting: false };
  const { name, isLauncher } = rule;
  diag('gameshare.follow', { exe: window.exe, family: isLauncher ? null : name, launcher: isLauncher });
  return name;
}

async function evaluate(): Promise<void> {
  const now = follow;
  if (!now || now.waiting) return;
  try {
    const found = target(now.rule, await windows());
    if (follow !== now || now.waiting || !found || found.id === now.current) return;
    switchTo(now, found);
    sendToPage('gameshare:switch', found);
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
  now.waiting = true;
  try {
    while (follow === now) {
      const open = await windows().catch(() => []);
      if (follow !== now) return null;
      const found = target(
        now.rule,
        open.filter(({ id }) => id !== ended),
      );
      const waitedMs = Date.now() - startedAt;
      if (found) {
        switchTo(now, found, waitedMs);
        return found;
      }
      if (waitedMs >= WAIT_MS) break;
      await new Promise((resolve) => setTimeout(resolve, WAIT_STEP_MS));
    }
    diag('gameshare.gone', { from: ended });
    return null;
  } finally {
    now.waiting = false;
  }
}

function switchTo(now: Follow, { id, kind }: GameShareTarget, waitedMs?: number): void {
  diag('gameshare.switch', { from: now.current, to: id, kind, waitedMs });
  now.current = id;
}

/** The window to share for a game that the page names. */
async function sourceOf(name: unknown): Promise<string | null> {
  if (!isWindows() || typeof name !== 'string' || !name) return null;
  const open = await windows();
  const family = FAMILIES.find((candidate) => candidate.name === name);
  if (family) return target(familyRule(family), open)?.id ?? null;
  const lower = name.toLowerCase();
  const window =
    open.find(({ exe }) => exe && titleOf(exe) === name) ??
    open.find(({ title }) => title.toLowerCase().includes(lower));
  return window?.id ?? null;
}
