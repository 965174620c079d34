/** The game tables of the voice channels: at most one in each, in memory as long as somebody comes by. */
import { randomInt } from 'node:crypto';
import type { GameKind, GameOp, Id } from '../../domain/records.ts';
import { slowRoute, type Area } from '../area.ts';
import { every } from '../core/clock.ts';
import { steadyClock } from '../core/steady-clock.ts';
import { type Connection, SHARED } from '../core/hub.ts';
import { inMemory } from '../core/in-memory.ts';
import { Fields } from '../core/input.ts';
import type { Korva } from '../core/korva.ts';
import { peopleInVoice, voiceStateOf } from '../voice/voice-states.ts';
import { engines } from './engines.ts';
import { countGame, listScores, makeBank, scoreTables } from './scores.ts';
import { type House, Table } from './table.ts';

/**
 * Counted from the first look that finds the channel empty. The sweep does the looking, so a table
 * may outlive this by up to about half a minute.
 */
const EMPTY_FOR = 10 * 60 * 1000;
/**
 * Voice changes bring a look of their own. The sweep is for what no change announces, such as a
 * channel that has been empty for long enough.
 */
const SWEEP_SECONDS = 30;
/**
 * Node fires a timeout of more than about 24.8 days at once. A shortened timer does no harm: it
 * wakes the table, and `setTimer` then plans the rest.
 */
const LONGEST_TIMER = 60 * 60 * 1000;

interface Held {
  table: Table;
  timer?: NodeJS.Timeout;
  /** Since when nobody is in the channel. */
  emptySince?: number;
}

/**
 * Kept per running server. `isLookPlanned` merges many voice changes into one look; `isOver` stops
 * work that is still queued when the server shuts down.
 */
const state = inMemory((korva) => ({
  tables: new Map<Id, Held>(),
  bank: makeBank(korva),
  isLookPlanned: false,
  isOver: false,
}));

/**
 * Each frame first finds out through `placeOf` whether its sender is in that channel, and touches
 * a table only through `run`. The small table `channel_games` holds what a game keeps for its
 * channel beyond the life of a table, and goes with the channel.
 */
export const games: Area = {
  name: 'games',
  migrations: [
    scoreTables,
    `CREATE TABLE channel_games (
       channel_id TEXT NOT NULL REFERENCES channels ON DELETE CASCADE,
       name TEXT NOT NULL,
       value TEXT NOT NULL,
       PRIMARY KEY (channel_id, name)
     );`,
  ],
  routes: [
    slowRoute('GET /api/servers/:server/game-stats', async ({ korva, user, params }) => {
      korva.rights.requireInServer(params.server, user.id);
      return { rows: await listScores(korva, state(korva).bank, params.server, user.id) };
    }),
  ],
  frames: {
    game_sync(korva, connection, data) {
      const place = placeOf(korva, connection, data);
      if (place) answerTable(korva, connection, place.channelId);
    },
    game_create(korva, connection, data) {
      const place = placeOf(korva, connection, data);
      const kind = new Fields(data).text('kind') as GameKind;
      // A call has no server, so no table can be opened in it: results are counted by server.
      if (!place?.serverId) return;
      const { channelId, serverId } = place;
      // Whatever kind was asked for, the channel keeps the table it has, and only the asker gets
      // an answer.
      if (state(korva).tables.has(channelId)) return answerTable(korva, connection, channelId);
      // Without `hasOwn`, a name like "constructor" would find something that every object
      // inherits.
      const engine = Object.hasOwn(engines, kind) && engines[kind];
      if (!engine) return korva.hub.answer(connection, 'game_error', { message: 'Bilinmeyen hamle.' });
      const table = new Table(kind, engine, connection.userId, makeHouse(korva, serverId, channelId));
      // Stored before `run`, which looks the table up by its channel and would otherwise do
      // nothing.
      state(korva).tables.set(channelId, { table });
      run(korva, channelId, () => table.show());
    },
    game_act(korva, connection, data) {
      const place = placeOf(korva, connection, data);
      const op = (data as { a?: GameOp }).a;
      if (!place || typeof op?.op !== 'string') return;
      run(korva, place.channelId, (table) => {
        // A refusal comes back as a text and goes to the sender alone.
        const message = table.act(connection.userId, op);
        if (message) korva.hub.answer(connection, 'game_error', { message });
      });
    },
    game_close(korva, connection, data) {
      const place = placeOf(korva, connection, data);
      if (!place) return;
      run(korva, place.channelId, (table) => {
        const message = 'Oyuncular varken yalnızca açan kapatabilir';
        // Whoever opened the table may close it at any time, others only while no seat is taken.
        if (table.createdBy === connection.userId || !table.taken)
          end(korva, place.channelId, connection.userId);
        else korva.hub.answer(connection, 'game_error', { message });
      });
    },
  },
  start(korva) {
    const own = state(korva);
    korva.db.watch(['voice_states', 'channels'], () => planLook(korva));
    const stop = every(SWEEP_SECONDS, 'game tables', korva, () => {
      // A table may be dropped during this walk; a Map's iterator copes with that.
      for (const channelId of own.tables.keys()) {
        run(korva, channelId, (table) => {
          table.wake();
          look(korva, channelId);
        });
      }
    });
    return () => {
      // Set first: looks and works that are already planned still run, but find this and do
      // nothing.
      own.isOver = true;
      stop();
      for (const { timer } of own.tables.values()) clearTimeout(timer);
    };
  },
};

/** Shows one page the table of the channel, or that there is none. */
export function answerTable(korva: Korva, connection: Connection, channelId: Id): void {
  const answer = (table?: Table) =>
    korva.hub.answer(connection, 'game_state', {
      channel_id: channelId,
      game: table?.stateFor(connection.userId) ?? null,
    });
  // An existing table goes through `run`, so its state is read after the present change is stored,
  // and a fault in its view ends the table like any other fault.
  if (state(korva).tables.has(channelId)) run(korva, channelId, answer);
  else answer();
}

/** Where somebody sits who sends a frame about a channel; only there does it mean anything. Calls have no server. */
function placeOf(korva: Korva, { userId }: Connection, data: unknown) {
  const channelId = new Fields(data).id('channel_id');
  const place = voiceStateOf(korva, userId);
  return place?.channel_id === channelId ? { channelId, serverId: place.server_id } : undefined;
}

/**
 * Everything that happens at a table, as a change of its own after the present one: rows can be undone, a table in
 * memory can't. So a fault ends the table, and nothing else.
 */
function run(korva: Korva, channelId: Id, work: (table: Table) => void): void {
  korva.db.afterCommit(() => {
    const own = state(korva);
    const held = own.tables.get(channelId);
    // By the time the change is stored, an earlier work may have ended the table.
    if (!held || own.isOver) return;
    try {
      korva.change(() => work(held.table));
    } catch (error) {
      korva.log(`game table ${held.table.kind}`, error);
      own.bank.release(held.table);
      drop(korva, channelId);
    }
    // Any work may have moved the table's next moment, so the timer is set anew each time. After a
    // drop there is no table, and nothing is set.
    setTimer(korva, channelId);
  });
}

function setTimer(korva: Korva, channelId: Id): void {
  const held = state(korva).tables.get(channelId);
  if (!held) return;
  // One timer for each table: the old one goes even when nothing new is planned.
  clearTimeout(held.timer);
  const at = held.table.nextAt();
  if (at === null) return;
  // A moment that is already past gives 0. One that is two hours away gives one hour, and the
  // other hour is planned when that timer has fired.
  const delay = Math.min(LONGEST_TIMER, Math.max(0, at - steadyClock.now()));
  held.timer = setTimeout(() => run(korva, channelId, (table) => table.wake()), delay);
}

/** Ends a table. What is staked there is played out first, and a running game is lost for whoever closes it. */
function end(korva: Korva, channelId: Id, closer?: Id): void {
  const { tables, bank } = state(korva);
  // Only called from within `run`, which has just found the table.
  const table = tables.get(channelId)!.table;
  // The order matters: closing may still pay out through the bank, so the bank lets go of the
  // table afterwards, and only then is it forgotten.
  table.close(closer);
  bank.release(table);
  drop(korva, channelId);
}

function drop(korva: Korva, channelId: Id): void {
  const { tables } = state(korva);
  clearTimeout(tables.get(channelId)?.timer);
  tables.delete(channelId);
  korva.hub.send(peopleInVoice(korva, channelId), 'game_state', { channel_id: channelId, game: null });
}

const makeHouse = (korva: Korva, serverId: Id, channelId: Id): House => ({
  now: () => steadyClock.now(),
  // `randomInt` leaves out its upper limit, as `Random` demands, and throws for 0: a game must not
  // draw from an empty list.
  random: (below) => randomInt(below),
  bank: state(korva).bank,
  show(table) {
    // Worked out once for everybody. Each person's state carries only a placeholder in that field,
    // and the hub gets the value itself a single time.
    const shared = table.engine.shared?.(table);
    const stateFor = (userId: Id) => {
      const game = table.stateFor(userId);
      if (shared) Object.assign(game.state, { [shared.name]: SHARED });
      return { channel_id: channelId, game };
    };
    korva.hub.send(peopleInVoice(korva, channelId), 'game_state', stateFor, shared?.value);
  },
  count: (kind, played, won) => countGame(korva, serverId, kind, played, won),
  // A second value of the same name replaces the first.
  keep: (name, value) =>
    korva.db.run(
      'INSERT OR REPLACE INTO channel_games VALUES (?, ?, ?)',
      channelId,
      name,
      JSON.stringify(value),
    ),
  kept(name) {
    const row = korva.db.get<{ value: string }>(
      'SELECT value FROM channel_games WHERE channel_id = ? AND name = ?',
      channelId,
      name,
    );
    return row && JSON.parse(row.value);
  },
  log: korva.log,
});

/** After a change of who is where, once it is stored. */
function planLook(korva: Korva): void {
  const own = state(korva);
  if (own.isLookPlanned || !own.tables.size) return;
  own.isLookPlanned = true;
  setImmediate(() => {
    // Reset before the looks, so that a change which they cause themselves can plan another one.
    own.isLookPlanned = false;
    if (own.isOver) return;
    for (const channelId of own.tables.keys()) run(korva, channelId, () => look(korva, channelId));
  });
}

/** Tells a table who is there. It ends with its channel, and when nobody has come by for long. */
function look(korva: Korva, channelId: Id): void {
  const held = state(korva).tables.get(channelId)!;
  // A row without `lost_at` is "here", one with it is "lost", and a seated person without a row is
  // "gone" below.
  const people = new Map(
    korva.db
      .all<{ user_id: Id; lost_at: string | null }>(
        'SELECT user_id, lost_at FROM voice_states WHERE channel_id = ?',
        channelId,
      )
      .map((row) => [row.user_id, row.lost_at ? 'lost' : 'here'] as const),
  );
  // The first empty moment is kept until somebody has a row again. People who have lost their
  // connection still have one, so they keep the table alive.
  held.emptySince = people.size ? undefined : (held.emptySince ?? steadyClock.now());
  const isLeft = held.emptySince !== undefined && steadyClock.now() - held.emptySince >= EMPTY_FOR;
  // Nobody is named as the closer here, so this ending isn't held against anyone. It returns
  // before the seats are told anything.
  if (isLeft || !korva.db.get('SELECT 1 FROM channels WHERE id = ?', channelId)) return end(korva, channelId);
  for (const seat of held.table.seats) {
    if (seat && !seat.bot) held.table.setPresence(seat.user, people.get(seat.user) ?? 'gone');
  }
}
