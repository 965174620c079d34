/** The game that runs, and what follows from it for notifications. */
import { createStore } from '../create-store.ts';
import { readLocalText, writeLocalText } from '../stores/local-data.ts';
import { type NotifySettings, notifyStore } from './notify-store.ts';

/** A status that may be restored when do-not-disturb ends by itself. */
export type AutoFrom = 'online' | 'idle' | null;

interface FocusState {
  game: string | null;
  /** Whether games are looked for has an answer yet. */
  gameKnown: boolean;
  /** Game mode is off until the next start. */
  sessionOff: boolean;
  /** These are quiet hours. */
  quietNow: boolean;
  /** Set exactly while do-not-disturb was switched on by itself. */
  autoFrom: AutoFrom;
}

const AUTO_KEY = 'korva.focus.auto';

export const focusStore = createStore<FocusState>(() => ({
  game: null,
  gameKnown: false,
  sessionOff: false,
  quietNow: false,
  autoFrom: asAutoFrom(readLocalText(AUTO_KEY)),
}));

export function setDetectedGame(game: string | null): void {
  const now = focusStore.getState();
  if (now.game !== game || !now.gameKnown) focusStore.setState({ game, gameKnown: true });
}

export const setGameModeSessionOff = (off: boolean): void => focusStore.setState({ sessionOff: off });

/** Kept, so that a start in the middle of a game still restores the right status later. */
export function setAutoFrom(autoFrom: AutoFrom): void {
  writeLocalText(AUTO_KEY, autoFrom);
  focusStore.setState({ autoFrom });
  const quietFrom = (focusStore.getState().quietNow && autoFrom) || '';
  const { quietFrom: before, set } = notifyStore.getState();
  if (quietFrom !== before) set({ quietFrom });
}

export const clearAutoFrom = (): void => setAutoFrom(null);

type GameMode = NotifySettings['gameMode'];

export const isGameModeActive = (
  { game, sessionOff }: Pick<FocusState, 'game' | 'sessionOff'>,
  gameMode: GameMode,
): boolean => gameMode !== 'off' && game !== null && !sessionOff;

export function useGameModeActive(): { mode: Exclude<GameMode, 'off'>; game: string } | null {
  const mode = notifyStore(({ gameMode }) => gameMode);
  const game = focusStore((focus) => (isGameModeActive(focus, mode) ? focus.game : null));
  return game !== null && mode !== 'off' ? { mode, game } : null;
}

export function asAutoFrom(status: string | null): AutoFrom {
  return status === 'online' || status === 'idle' ? status : null;
}
