/** When an update may install itself: only when nobody is in the way. */
import type { WindowMode } from './markers.ts';

const LAUNCH_WINDOW_MS = 180_000;
const AWAY_MS = 600_000;
const AWAY_HIDDEN_MS = 300_000;

interface Surroundings {
  mode: WindowMode;
  isFocused: boolean;
  isLocked: boolean;
  /** How long the computer has been without input. */
  awayMs: number;
  /** Since the program started. */
  runningMs: number;
  /** Started in the tray, and nobody has looked at a window since. */
  isUnseen: boolean;
}

export function installReason(now: Surroundings): 'launch' | 'locked' | 'away' | undefined {
  if (now.mode === 'shown') return now.isFocused && now.awayMs >= AWAY_MS ? 'away' : undefined;
  if (now.mode === 'hidden' && now.isUnseen && now.runningMs < LAUNCH_WINDOW_MS) return 'launch';
  if (now.isLocked) return 'locked';
  return now.awayMs >= (now.mode === 'hidden' ? AWAY_HIDDEN_MS : AWAY_MS) ? 'away' : undefined;
}
