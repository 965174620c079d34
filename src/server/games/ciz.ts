/** Çiz ve Tahmin Et: the rules. */
import {
  CIZ_CHUNK_POINTS,
  CIZ_ERASER,
  CIZ_GUESS_MAX,
  type CizChoice,
  type CizFeedEntry,
  type CizState,
  type Stroke,
  strokePointCount,
  CIZ_CHOOSE_MS,
} from '../../domain/games/ciz.ts';
import type { Id } from '../../domain/records.ts';
import { invalid } from '../core/errors.ts';
import type { Fields } from '../core/input.ts';
import { judgeGuess } from './ciz-guesses.ts';
import { CIZ_WORDS } from './ciz-words.ts';
import { anyOf, type Engine, move, shuffled } from './engine.ts';
import type { Table } from './table.ts';

/**
 * Places run from 0 to 9, and `players` holds one entry for each, taken or not.
 */
const SEATS = 10;
const CHOOSE_SECONDS = CIZ_CHOOSE_MS / 1000;
const REVEAL_SECONDS = 7;
/** The last guess is seen before the word is told. */
const ALL_KNOW_SECONDS = 1.5;
/** What was sent in time still counts. */
const GRACE = 0.5;
const ROUNDS = [1, 2, 3, 5] as const;
const TIMES = [60, 80, 100, 120] as const;
/**
 * Counted in points, where one x and y pair is one point; all strokes of a turn share it.
 */
const INK = 4000;
const MOST_LETTERS_SHOWN = 3;
/** A harder word is worth more. */
const LEVEL_FACTORS = [1, 1.15, 1.3];
const FEED_SHOWN = 50;
/** More than are shown: not everybody sees all of them. */
const FEED_KEPT = 500;
/** So long after a turn its last points may still be on their way, in milliseconds. */
const LATE = 2000;

/**
 * Belongs to a place while somebody sits there. `leaving` keeps the same object under the user's
 * id, and `sitDown` puts it back, perhaps at another place.
 */
interface Player {
  score: number;
  turnPoints: number;
}

interface Line {
  entry: CizFeedEntry;
  /** Who sees it; everybody without it. */
  to?: Id[];
}

/** Everything about a turn that the next one begins without. */
interface Turn {
  /**
   * One word per level, in the order of the levels, so the index that `choose` reads is also the
   * level. Empty unless the drawer is choosing.
   */
  choices: CizChoice[];
  /**
   * Stays set during the reveal, so that the word can be told. It is still null there when the
   * drawer left before choosing.
   */
  chosen: CizChoice | null;
  /** Places of letters that everybody sees. */
  open: number[];
  /** Who has guessed the word. Getting up and sitting down again doesn't make them forget it. */
  knowers: Id[];
  /**
   * Each stroke is one flat list: colour, size, then x and y in turn.
   */
  strokes: Stroke[];
  /** The last stroke is still being drawn. */
  isStrokeOpen: boolean;
  /**
   * The number of points in all strokes together. Whatever adds or removes points has to change it
   * too.
   */
  ink: number;
  /** Points lie there that people don't see yet. */
  isBehind: boolean;
  reason?: CizState['reason'];
}

/**
 * The turn's fields lie directly in the game, so assigning `newTurn()` over it resets them and
 * leaves scores, feed and decks alone.
 */
interface Ciz extends Turn {
  rounds: number;
  seconds: number;
  round: number;
  /**
   * A place, not a user. Null before the first turn, which `nextTurn` takes as a place before the
   * first.
   */
  drawer: number | null;
  players: Player[];
  /** Who has got up in this game. */
  leavers: Record<Id, Player>;
  /**
   * Not set back by `start`, so a new game doesn't repeat the number of an earlier turn.
   */
  turnId: number;
  /**
   * Goes up when points are taken away by undo or clear, not when they are added.
   */
  rev: number;
  feed: Line[];
  /**
   * The id of the newest line. It goes on counting when `start` empties the feed, so ids stay
   * unique.
   */
  lastLine: number;
  /** The words of each level that haven't been offered yet. */
  decks: string[][];
  /** Who drew last, and until when. */
  stopped: { user: Id; at: number } | null;
  winners: number[];
}

type CizTable = Table<Ciz>;

/**
 * `reason` is listed although it is undefined: `Object.assign` would otherwise leave the last
 * turn's reason in place.
 */
const newTurn = (): Turn => ({
  choices: [],
  chosen: null,
  open: [],
  knowers: [],
  strokes: [],
  isStrokeOpen: false,
  ink: 0,
  isBehind: false,
  reason: undefined,
});

/**
 * The function makes a separate object for each place; one shared object would give everybody the
 * same score.
 */
const newPlayers = (): Player[] => Array.from({ length: SEATS }, () => ({ score: 0, turnPoints: 0 }));

/**
 * A turn goes from choosing to drawing to reveal, and `nextTurn` begins another or ends the game.
 * Each phase has a timer, and moves or people leaving can end it early, so whatever changes the
 * phase also stops the timers that no longer apply.
 */
export const ciz: Engine<Ciz, CizState> = {
  seats: SEATS,
  players: 2,
  peopleOnly: true,
  waitsForReturn: true,

  create: () => ({
    ...newTurn(),
    rounds: 2,
    seconds: 80,
    round: 0,
    drawer: null,
    players: newPlayers(),
    leavers: {},
    turnId: 0,
    rev: 0,
    feed: [],
    lastLine: 0,
    decks: [[], [], []],
    stopped: null,
    winners: [],
  }),

  start(table) {
    // The decks are not reset, so words offered in one game don't come again in the next until
    // their level has run out.
    Object.assign(table.game, {
      round: 1,
      drawer: null,
      players: newPlayers(),
      leavers: {},
      feed: [],
      winners: [],
    });
    nextTurn(table);
  },

  settle(table) {
    const { game, seats } = table;
    // Has to come first: it finds the drawer through the place and the seat, and both are emptied
    // below.
    noteStop(table);
    for (const [place, seat] of seats.entries()) if (seat?.hasGotUp) seats[place] = null;
    Object.assign(game, newTurn(), { round: 0, drawer: null });
  },

  leaving(table, seat) {
    const { game, seats } = table;
    const isDrawer = seat === game.drawer;
    // Kept before the seat is freed, as the user's id is read from it.
    game.leavers[seats[seat]!.user] = game.players[seat]!;
    // The result names them.
    if (isDrawer) seats[seat]!.hasGotUp = true;
    else table.free(seat);
    if (!table.isPlaying) return;
    // A drawer who has got up still holds the seat, so held seats alone would count one too many.
    if (seats.filter((held) => held && !held.hasGotUp).length < 2) return table.toLobby();
    if (table.phase === 'reveal') return;
    if (isDrawer) endTurn(table, 'left');
    else endWhenAllKnow(table);
  },

  absent(table, seat) {
    if (table.phase !== 'choosing' && table.phase !== 'drawing') return;
    // An absent drawer ends the turn. An absent guesser is no longer waited for, which may leave
    // nobody who still has to guess.
    if (seat === table.game.drawer) endTurn(table, 'left');
    else endWhenAllKnow(table);
  },

  options: {
    rounds({ game }, value) {
      game.rounds = value.oneOf('rounds', ROUNDS);
    },
    time({ game }, value) {
      game.seconds = value.oneOf('time', TIMES, 'Geçersiz süre.');
    },
  },

  sitDown(table, place, userId) {
    if (!table.isPlaying) return false;
    // Without a wished place the first empty one is taken; `indexOf` gives -1 when there is none.
    const free = place ?? table.seats.indexOf(null);
    if (free < 0) throw invalid('Masa dolu.');
    if (table.seats[free]) throw invalid('Bu koltuk dolu.');
    table.seat(free, userId);
    // Who comes back gets the old score, even at another place; others begin with zero.
    table.game.players[free] = table.game.leavers[userId] ?? { score: 0, turnPoints: 0 };
    return true;
  },

  moves: {
    choose: move({
      read: (fields) => fields.integer('index', { max: CIZ_WORDS.length - 1, message: 'Kelime seç.' }),
      forAll: true,
      make(table: CizTable, seat, index) {
        const { game, phase } = table;
        if (phase !== 'choosing' || seat !== game.drawer) throw invalid('Şu an kelime seçemezsin.');
        beginDrawing(table, game.choices[index]!);
      },
    }),

    guess: move({
      read(fields) {
        const message = 'Bir şey yaz.';
        const text = fields.text('text', { max: CIZ_GUESS_MAX, message }).trim();
        if (!text) throw invalid(message);
        return text;
      },
      forAll: true,
      make(table: CizTable, seat, text, userId) {
        if (seat < 0) throw invalid('Tahmin etmek için masaya otur.');
        const { game, phase } = table;
        // Close guesses count as telling too, since they would give others a strong hint.
        const tells = ({ word }: CizChoice) => judgeGuess(text, word) !== 'other';
        // While drawing, the drawer can't write at all. While choosing, just lines that tell one
        // of the offered words are refused. In the reveal `choices` is empty and everything may be
        // written.
        if (seat === game.drawer && (phase === 'drawing' || game.choices.some(tells))) {
          throw invalid('Çizen tahmin edemez.');
        }
        say(table, seat, text, userId);
        catchUp(table);
      },
    }),

    stroke: move({
      read: (fields) => ({
        color: fields.integer('c', { max: CIZ_ERASER, message: BAD_DRAWING }),
        size: fields.integer('w', { max: 2, message: BAD_DRAWING }),
        points: readPoints(fields),
      }),
      forAll: true,
      repeats: true,
      make(table: CizTable, seat, { color, size, points }, userId) {
        if (!isDrawing(table, seat, userId)) return false;
        const { game } = table;
        // Checked before the stroke is added, so that a refusal leaves no empty stroke behind.
        requireInk(game);
        game.strokes.push([color, size]);
        game.isStrokeOpen = true;
        return addPoints(table, points);
      },
    }),

    pts: move({
      read: readPoints,
      forAll: true,
      repeats: true,
      make(table: CizTable, seat, points, userId) {
        if (!isDrawing(table, seat, userId)) return false;
        // Undo and clear close the stroke. Points that arrive after them would otherwise be added
        // to the stroke before it.
        if (!table.game.isStrokeOpen) throw invalid('Çizgi bulunamadı.');
        requireInk(table.game);
        return addPoints(table, points);
      },
    }),

    undo: move({
      forAll: true,
      repeats: true,
      make(table: CizTable, seat, _, userId) {
        if (!isDrawing(table, seat, userId)) return false;
        const { game } = table;
        const last = game.strokes.pop();
        if (!last) throw invalid('Geri alınacak çizgi yok.');
        takeAway(table, strokePointCount(last));
      },
    }),

    clear: move({
      forAll: true,
      make(table: CizTable, seat, _, userId) {
        if (!isDrawing(table, seat, userId)) return false;
        const { game } = table;
        if (!game.strokes.length) throw invalid('Tuval zaten boş.');
        game.strokes = [];
        takeAway(table, game.ink);
      },
    }),
  },

  shared: ({ game }) => ({ name: 'strokes', value: game.strokes }),

  view(table, { seat, user }) {
    const { game, phase, seats } = table;
    const isDrawer = seat !== null && seat === game.drawer;
    const hasGuessed = seat !== null && game.knowers.includes(user);
    const isTold = phase === 'reveal' || phase === 'game_end';
    const word = game.chosen?.word;
    // The timer that ends this phase. Other phases have none here and get no deadline. `GRACE` is
    // taken off again, so the countdown people see reaches zero half a second before the timer
    // runs out.
    const ending = { choosing: chooseByChance, drawing: timeUp }[phase];
    return {
      ...(ending && { deadline_ms: Math.round(1000 * Math.max(0, table.left(ending) - GRACE)) }),
      drawer: game.drawer,
      turn_id: game.turnId,
      ...(word && (isTold || isDrawer || hasGuessed) && { word }),
      ...(word && phase === 'drawing' && { mask: maskOf(word, game.open) }),
      ...(phase === 'choosing' && isDrawer && { choices: game.choices }),
      strokes: game.strokes,
      rev: game.rev,
      ink: game.ink,
      ink_max: INK,
      draw_secs: game.seconds,
      time_options: TIMES,
      round: game.round,
      rounds_total: game.rounds,
      rounds_options: ROUNDS,
      ...(game.reason && { reason: game.reason }),
      feed: game.feed
        .filter(({ to }) => !to || to.includes(user))
        .slice(-FEED_SHOWN)
        .map(({ entry }) => entry),
      winners: game.winners,
      seats: (place) => ({
        score: game.players[place]!.score,
        turn_points: game.players[place]!.turnPoints,
        drawing: place === game.drawer,
        guessed: game.knowers.includes(seats[place]!.user),
        ...(seats[place]!.standIn === 'absent' && { away: true }),
      }),
      ...(seat !== null && { me: { drawing: isDrawer, guessed: hasGuessed } }),
    };
  },
};

// Turns

/** In each round everybody draws once, from the first seat to the last. */
function nextTurn(table: CizTable): void {
  const { game, seats } = table;
  // Drawers who got up kept their seats for the reveal. They are freed before `players` is read,
  // or they could be chosen again.
  for (const [place, seat] of seats.entries()) if (seat?.hasGotUp) table.free(place);
  const { players } = table;
  const there = players.filter((place) => isThere(table, place));
  // When everybody is absent the turn goes to one of them all the same, so there is a drawer in
  // any case.
  const able = there.length ? there : players;
  // With people at 0, 3 and 5, the drawer at 3 is followed by 5. After 5 nobody is found, and the
  // next round begins at 0.
  let drawer = able.find((place) => place > (game.drawer ?? -1));
  if (drawer === undefined) {
    if (game.round === game.rounds) return endGame(table);
    game.round++;
    drawer = able[0]!;
  }
  Object.assign(game, newTurn(), { drawer, turnId: game.turnId + 1 });
  // Leavers are included, or somebody who comes back would bring along points from an older turn.
  for (const player of [...game.players, ...Object.values(game.leavers)]) player.turnPoints = 0;
  game.choices = CIZ_WORDS.map((words, level) => {
    if (!game.decks[level]!.length) game.decks[level] = shuffled(words, table.random);
    return { word: game.decks[level]!.pop()!, level };
  });
  table.phase = 'choosing';
  table.after(CHOOSE_SECONDS + GRACE, chooseByChance);
}

const chooseByChance = (table: CizTable): void =>
  beginDrawing(table, anyOf(table.game.choices, table.random));

function beginDrawing(table: CizTable, chosen: CizChoice): void {
  const { game } = table;
  // When the drawer has chosen, the timer is still running and would replace the word in the
  // middle of the drawing.
  table.stop(chooseByChance);
  Object.assign(game, { chosen, choices: [] });
  table.phase = 'drawing';
  table.after(game.seconds + GRACE, timeUp);
  table.after(game.seconds / 2, openLetter);
}

/** From half of the time on, in even steps: one letter for every three of the word. */
function openLetter(table: CizTable): void {
  const { game } = table;
  const letters = [...game.chosen!.word].flatMap((letter, place) => (letter === ' ' ? [] : place));
  // Seven letters give two: in a turn of 80 seconds one opens after 40 and the other 20 seconds
  // later. Spaces don't count.
  const count = Math.min(MOST_LETTERS_SHOWN, Math.floor(letters.length / 3));
  game.open.push(
    anyOf(
      letters.filter((place) => !game.open.includes(place)),
      table.random,
    ),
  );
  if (game.open.length < count) table.after(game.seconds / 2 / count, openLetter);
}

/**
 * Splits the word as `openLetter` does, so that places mean the same in both. "ab cd" with place 3
 * open becomes "__ c_".
 */
const maskOf = (word: string, open: readonly number[]): string =>
  [...word].map((letter, place) => (letter === ' ' || open.includes(place) ? letter : '_')).join('');

const isThere = ({ seats }: CizTable, place: number): boolean => seats[place]!.standIn !== 'absent';

const doAllKnow = (table: CizTable): boolean => {
  const { knowers, drawer } = table.game;
  const stillGuesses = (place: number) =>
    place !== drawer && isThere(table, place) && !knowers.includes(table.seats[place]!.user);
  // Without the first condition a turn where all guessers are absent would count as guessed by
  // everybody.
  return knowers.length > 0 && !table.players.some(stillGuesses);
};

/**
 * Time can run out during the short wait after the last guess; the reason is then still that all
 * knew it.
 */
const timeUp = (table: CizTable): void => endTurn(table, doAllKnow(table) ? 'all' : 'time');
const allKnow = (table: CizTable): void => endTurn(table, 'all');

function endWhenAllKnow(table: CizTable): void {
  // A wait that has begun is not started again, for instance when somebody leaves during it.
  if (doAllKnow(table) && !table.left(allKnow)) table.after(ALL_KNOW_SECONDS, allKnow);
}

function endTurn(table: CizTable, reason: CizState['reason']): void {
  const { game } = table;
  // Before the phase changes, because `noteStop` does nothing outside of drawing.
  noteStop(table);
  for (const step of [chooseByChance, timeUp, allKnow, openLetter, catchUp]) table.stop(step);
  Object.assign(game, { reason, choices: [], isStrokeOpen: false });
  table.phase = 'reveal';
  // As people sit now, nobody is left to draw after this turn, so `nextTurn` would end the game.
  const isLast = game.round === game.rounds && !table.players.some((place) => place > game.drawer!);
  table.after(REVEAL_SECONDS, nextTurn, { shown: !isLast });
}

function endGame(table: CizTable): void {
  const { game, players } = table;
  const best = Math.max(...players.map((place) => game.players[place]!.score));
  // Everybody with the best score wins, so there can be several. People who have left are not
  // compared.
  game.winners = players.filter((place) => game.players[place]!.score === best);
  Object.assign(game, { drawer: null, knowers: [] });
  table.finish(game.winners);
}

// Guesses

function say(table: CizTable, seat: number, text: string, user: Id): void {
  const { game, seats } = table;
  const add = (line: Pick<CizFeedEntry, 'kind' | 'text'>, to?: Id[]) => {
    const entry = { id: ++game.lastLine, user, ...line };
    game.feed = [...game.feed, { entry, to }].slice(-FEED_KEPT);
  };
  if (table.phase !== 'drawing') return add({ kind: 'chat', text });
  if (game.knowers.includes(user)) {
    // The list is copied as it is now: who guesses the word later doesn't get to see these earlier
    // lines.
    return add({ kind: 'inner', text }, [...game.knowers, seats[game.drawer!]!.user]);
  }
  const closeness = judgeGuess(text, game.chosen!.word);
  if (closeness === 'other') return add({ kind: 'chat', text });
  if (closeness === 'close') return add({ kind: 'close', text }, [user]);
  // Goes to everybody and therefore leaves out the text, which is the word.
  add({ kind: 'correct' });
  game.knowers.push(user);
  reward(table, seat);
  endWhenAllKnow(table);
}

/** Who is quick gets more, and whoever draws has a part in it. */
function reward(table: CizTable, seat: number): void {
  const { game } = table;
  // From 1 at the start down to 0. In the last half second the difference would be negative, so it
  // is held at 0.
  const timeLeft = Math.max(0, table.left(timeUp) - GRACE) / game.seconds;
  // With half of the time left and level 1 this is (30 + 35) * 1.15 = 74.75, so the guesser gets
  // 75. Among five players the drawer gets 15 for it.
  const worth = (30 + 70 * timeLeft) * LEVEL_FACTORS[game.chosen!.level]!;
  const give = (place: number, points: number) => {
    const player = game.players[place]!;
    player.turnPoints += points;
    player.score += points;
  };
  give(seat, Math.round(worth));
  give(game.drawer!, Math.round(worth / table.players.length));
}

// Drawing

const BAD_DRAWING = 'Geçersiz çizim.';

function readPoints(fields: Fields): number[] {
  const points = fields.raw('p');
  // x and y follow each other in one flat list, so the length has to be even. Both are whole
  // numbers from 0 to 1000.
  const isDrawing =
    Array.isArray(points) &&
    points.length > 0 &&
    points.length <= 2 * CIZ_CHUNK_POINTS &&
    points.length % 2 === 0 &&
    points.every((value) => Number.isInteger(value) && value >= 0 && value <= 1000);
  if (!isDrawing) throw invalid(BAD_DRAWING);
  return points as number[];
}

/** False for what was on its way when the turn ended; others are told that they can't. */
function isDrawing({ game, phase, now }: CizTable, seat: number, user: Id): boolean {
  const isDrawer = seat === game.drawer;
  if (isDrawer && phase === 'drawing') return true;
  // Compares the user and not the seat, which the drawer may have left by now.
  if (game.stopped?.user === user && now - game.stopped.at < LATE) return false;
  throw invalid(isDrawer && phase === 'choosing' ? 'Önce kelime seç.' : 'Şu an sen çizmiyorsun.');
}

function noteStop({ game, phase, seats, now }: CizTable): void {
  const drawer = phase === 'drawing' ? seats[game.drawer!] : null;
  if (drawer) game.stopped = { user: drawer.user, at: now };
}

function requireInk({ ink }: Ciz): void {
  if (ink >= INK) throw invalid('Çizim sınırına ulaşıldı.');
}

/** Continues the last stroke as far as the ink goes. The more lies there, the less often people get it. */
function addPoints(table: CizTable, points: readonly number[]): false {
  const { game } = table;
  // At 3990 points ten more fit, which is 20 numbers; the rest is dropped without an error.
  const fitting = points.slice(0, 2 * (INK - game.ink));
  game.strokes.at(-1)!.push(...fitting);
  game.ink += fitting.length / 2;
  // One timer serves all points that come in before it runs out. The wait grows from 0.1 seconds
  // to 0.5 when the ink is used up.
  if (!game.isBehind) table.after(0.1 + game.ink / 10_000, catchUp);
  game.isBehind = true;
  return false;
}

/** The state that goes out now has the whole drawing. */
function catchUp(table: CizTable): void {
  table.stop(catchUp);
  table.game.isBehind = false;
}

function takeAway(table: CizTable, points: number): void {
  const { game } = table;
  game.ink -= points;
  game.rev++;
  game.isStrokeOpen = false;
  catchUp(table);
}
