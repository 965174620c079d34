/**
 * The game tables of the voice channels. The server owns the games; the page shows its last word and sends moves.
 */
import { isGameOver } from '../../../domain/games/common.ts';
import type { GameKind, GameOp, GameState, GameTable, Id } from '../../../domain/records.ts';
import { createStore } from '../create-store.ts';
import { gateway } from '../gateway/index.ts';
import { readLocalText, writeLocalText } from '../stores/local-data.ts';
import { emptyOnSignOut } from '../stores/sign-out.ts';
import { toast } from '../toast.ts';
import { translate, translateText } from '../translate.ts';
import { voiceFacade } from '../voice/voice-facade.ts';
import { voiceSessionStore } from '../voice/voice-session-store.ts';

export interface HeldGameTable extends GameTable {
  /** When the current deadline runs out, by `performance.now()`: the wall clock may be moved. */
  deadlineAt: number | null;
  /** Once the game is over: as it ended. Some get up while others still read the result. */
  final?: GameState;
}

interface GameTablesState {
  /** Null: the channel has no table. Missing: not known yet. */
  tables: Record<Id, HeldGameTable | null>;
  /** Whether the game panel is open. */
  open: boolean;
  setOpen(open: boolean): void;
}

const OPEN_KEY = 'korva.games.open';

export const gameTablesStore = createStore<GameTablesState>((set) => ({
  tables: {},
  open: readLocalText(OPEN_KEY) === '1',
  setOpen(open) {
    writeLocalText(OPEN_KEY, open ? '1' : '0');
    set({ open });
  },
}));

export const useGameTable = (channelId: Id): HeldGameTable | null | undefined =>
  gameTablesStore(({ tables }) => tables[channelId]);

/** A game, and not only its lobby. */
export const isGameRunning = (table: GameTable | null | undefined): boolean =>
  Boolean(table) && table!.state.phase !== 'lobby';

/** Channels whose table was asked for and hasn't come yet. */
const awaited = new Set<Id>();
/** Where I sat when the connection was lost. A server that starts anew has no tables. */
let seatedIn: Id | null = null;

emptyOnSignOut(() => {
  gameTablesStore.setState({ tables: {} });
  awaited.clear();
  seatedIn = null;
});

export function requestGameSync(channelId: Id): void {
  awaited.add(channelId);
  gateway.send('game_sync', { channel_id: channelId });
}

export const createGameTable = (channelId: Id, kind: GameKind): void =>
  gateway.send('game_create', { channel_id: channelId, kind });
/** A refused move comes back as a toast; nothing changes here before the server says so. */
export const sendGameAction = (channelId: Id, op: GameOp): void =>
  gateway.send('game_act', { channel_id: channelId, a: op });
export const closeGameTable = (channelId: Id): void => gateway.send('game_close', { channel_id: channelId });

/** A state that was overtaken on its way: an older one of the same table. */
export function isStaleGameState(
  held: GameTable | null | undefined,
  incoming: GameTable | null,
  isSyncAnswer: boolean,
): boolean {
  if (!held || !incoming) return false;
  const isSameTable =
    held.id && incoming.id
      ? held.id === incoming.id
      : // Without ids a table that was opened anew looks like the old one; an answer is never late.
        !isSyncAnswer && held.kind === incoming.kind && held.created_by === incoming.created_by;
  return isSameTable && incoming.seq < held.seq;
}

/** With everybody who has got up since the end, and with what I saw if that was me. */
function finalState(held: HeldGameTable | null | undefined, { id, state }: GameTable): GameState | undefined {
  if (!isGameOver(state)) return undefined;
  const before = held?.id === id ? held?.final : undefined;
  if (!before) return state;
  return {
    ...state,
    seats: state.seats?.map((seat, place) => seat ?? before.seats?.[place]),
    me: typeof state.me?.seat === 'number' ? state.me : before.me,
  };
}

/** In the village nobody may talk at night who plays and is alive, if the table wants it so. */
export function isVampireNightMuted(table: GameTable | null): boolean {
  if (table?.kind !== 'vampir') return false;
  const { phase, seats, me, config } = table.state as GameTable['state'] & {
    config?: { night_mute?: boolean };
  };
  if (!config?.night_mute || typeof me?.seat !== 'number') return false;
  const seat = seats?.[me.seat] as { alive?: boolean } | null | undefined;
  return Boolean(seat?.alive) && (phase === 'night' || phase === 'reveal');
}

function receiveTable(channelId: Id, game: GameTable | null): void {
  const { tables } = gameTablesStore.getState();
  const isSyncAnswer = awaited.delete(channelId);
  if (isStaleGameState(tables[channelId], game, isSyncAnswer)) return;
  if (seatedIn === channelId) {
    seatedIn = null;
    if (!game) toast.info(translate('Bağlantın yokken masa kapandı.'));
  }
  const left = game?.state.deadline_ms;
  const deadlineAt = typeof left === 'number' ? performance.now() + left : null;
  const table = game && { ...game, deadlineAt, final: finalState(tables[channelId], game) };
  gameTablesStore.setState({ tables: { ...tables, [channelId]: table } });
  // Only there does it matter, and only there is the engine loaded.
  if (voiceSessionStore.getState().channelId === channelId) {
    voiceFacade.setGameMuted(channelId, isVampireNightMuted(table));
  }
}

const joinedChannel = ({ status, channelId } = voiceSessionStore.getState()): Id | null =>
  status === 'connected' ? channelId : null;

/** Keeps the table of my voice channel current. Returns what ends it. */
export function setupGameTableSync(): () => void {
  const ends = [
    gateway.onFrame('game_state', ({ channel_id, game }) => receiveTable(channel_id, game)),
    gateway.onFrame('game_error', ({ message }) => void toast.error(translateText(message))),
    gateway.onStatus((status) => {
      const { channelId } = voiceSessionStore.getState();
      if (status !== 'open') {
        const seat = channelId && gameTablesStore.getState().tables[channelId]?.state.me?.seat;
        if (typeof seat === 'number') seatedIn = channelId;
      }
      // The server forgets with the connection who wants to hear of which table.
      else if (joinedChannel()) requestGameSync(channelId!);
    }),
    voiceSessionStore.subscribe((now, before) => {
      if (now.channelId !== before.channelId) seatedIn = null;
      const channelId = joinedChannel(now);
      if (channelId && channelId !== joinedChannel(before)) requestGameSync(channelId);
    }),
  ];
  return () => ends.forEach((end) => end());
}
