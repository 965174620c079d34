/** Kelime Avı: the rules. */
import {
  isSolved,
  KELIME_LETTERS,
  KELIME_ROWS,
  KELIME_SEATS,
  type KelimeMark,
  type KelimeMode,
  type KelimeRow,
  type KelimeState,
  type LetterMarks,
  TR_LOWER,
} from '../../domain/games/kelime.ts';
import type { BotLevel } from '../../domain/games/common.ts';
import type { Id } from '../../domain/records.ts';
import { invalid } from '../core/errors.ts';
import { anyOf, type Engine, move, type Random } from './engine.ts';
import { ANSWERS, WORDS } from './kelime-words.ts';
import type { Table } from './table.ts';

/**
 * What the options may be set to; `oneOf` gets the same lists that the view shows.
 */
const ROUNDS = [3, 5, 7];
const TIMES = [120, 180, 300];
/**
 * Only when playing together: a race has one time for the whole round.
 */
const TURN_SECONDS = 40;
const COUNTDOWN = 3;
/** So long the letters of the last guess turn over. */
const LAST_LOOK = 3;
/** A last guess is still on its way when the time is up. */
const GRACE = 0.5;
/**
 * Solving at the first guess is worth 6, or 8 for whoever is first of all; at the sixth it is
 * worth 1, or 3.
 */
const FIRST_BONUS = 2;

/**
 * Decides whether a guess is a word at all. The words to look for are drawn from the smaller
 * `ANSWERS`.
 */
const isWord = new Set(WORDS);

/** What belongs to one seat. */
interface Player {
  total: number;
  /** Rounds that this seat has solved, solved before all others, and the milliseconds that it took for all. */
  solves: number;
  /**
   * Breaks ties between equal totals, before `time` does.
   */
  firsts: number;
  /**
   * A round that wasn't solved counts with its full time, so giving up is never quicker than
   * solving.
   */
  time: number;
  /** Of this round, in a race. */
  guesses: KelimeRow[];
  points: number;
  /**
   * Counted from the end of the countdown; null as long as the word isn't found.
   */
  solvedMs: number | null;
  isFirst: boolean;
}

interface Kelime {
  mode: KelimeMode;
  rounds: number;
  time: number;
  dict: boolean;
  players: Player[];
  round: number;
  /** The words of this match; the last one is looked for. */
  words: string[];
  /** No word comes twice at a table. */
  used: string[];
  /** On the table's clock: the end of the countdown. */
  startsAt: number;
  /**
   * The one board of a game together, each row with the seat that guessed it. In a race it stays
   * empty, and the rows are with the players.
   */
  shared: KelimeState['shared'];
  draft: string | null;
  wins: number;
  /**
   * Seats, best first. Only a race has them, and only from the end of a round to the start of the
   * next.
   */
  standings: number[] | null;
  /** By person, so that a new one in a seat isn't told of somebody else's. */
  rejects: Record<Id, number>;
}

type KelimeTable = Table<Kelime>;

/**
 * A function and not a constant, so that no two seats share one list of guesses.
 */
const newRound = () => ({ guesses: [], points: 0, solvedMs: null, isFirst: false });
const newPlayer = (): Player => ({ total: 0, solves: 0, firsts: 0, time: 0, ...newRound() });
const newPlayers = () => Array.from({ length: KELIME_SEATS }, newPlayer);

/**
 * `start` and the end of each break lead to `startRound`; guesses go to `guessAlone` or
 * `guessTogether`, which bring on `endRound`, and that leads to the next round or to `endGame`.
 * The functions below change the memory and plan with the table's clock; `view` only reads.
 */
export const kelime: Engine<Kelime, KelimeState> = {
  seats: KELIME_SEATS,
  players: 1,
  letsWait: true,

  create: () => ({
    mode: 'race',
    rounds: 5,
    time: 180,
    dict: true,
    players: newPlayers(),
    round: 0,
    words: [],
    used: [],
    startsAt: 0,
    shared: [],
    draft: null,
    wins: 0,
    standings: null,
    rejects: {},
  }),

  start(table) {
    // The options and `used` stay as they are, so a second match at this table goes on with fresh
    // words.
    Object.assign(table.game, { players: newPlayers(), round: 0, words: [], wins: 0 });
    startRound(table);
  },

  options: {
    mode: ({ game }, value) => void (game.mode = value.oneOf('mode', ['race', 'coop'])),
    rounds: ({ game }, value) => void (game.rounds = value.oneOf('rounds', ROUNDS)),
    time: ({ game }, value) => void (game.time = value.oneOf('time', TIMES)),
    dict: ({ game }, value) => void (game.dict = value.flag('dict')),
  },

  /** Who got up in the middle of a round still has their seat. */
  sitDown(table, _place, userId) {
    // Looks for the seat that `leaving` has kept for this person. Without one the answer is false,
    // and the table seats them in its usual way.
    const own = table.seats.findIndex((held) => held?.user === userId && held.hasGotUp);
    if (own >= 0) table.seat(own, userId);
    return own >= 0;
  },

  moves: {
    guess: move({
      // Exactly one whole word in small Turkish letters. The pattern is built when a guess is
      // read, not when the module loads, since `letters` is declared further down.
      read: (fields) => fields.text('word', { pattern: letters(KELIME_LETTERS) }),
      phases: ['playing'],
      make(table: KelimeTable, seat, word) {
        const { game } = table;
        const isTogether = game.mode === 'coop';
        // A pause is either the countdown or the last look after the final guess; in neither may
        // the board change.
        if (table.isPaused) throw invalid('Bir saniye…');
        if (isTogether && table.turn !== seat) throw invalid('Sıra sende değil.');
        const player = game.players[seat]!;
        if (table.seats[seat]!.waiting || isDone(player)) throw invalid('Bunu şimdi yapamazsın.');
        // Together, nobody may repeat what another one has tried; in a race each has only their
        // own rows to mind.
        const tried: readonly KelimeRow[] = isTogether ? game.shared : player.guesses;
        if (tried.some((row) => row.word === word)) throw invalid('Bu sözcüğü denedin.');
        if (game.dict && !isWord.has(word)) {
          const { user } = table.seats[seat]!;
          // Not thrown but counted: the number goes up even for the same word twice, so the page
          // can tell a new rejection from an old one. No row is used up.
          game.rejects[user] = (game.rejects[user] ?? 0) + 1;
        } else if (isTogether) guessTogether(table, seat, word);
        else guessAlone(table, seat, word);
      },
    }),

    // Whatever comes after the turn was on its way.
    draft: move({
      // May be empty, which is what is left when everything has been deleted.
      read: (fields) => fields.text('word', { pattern: letters(0) }),
      forAll: true,
      make({ game, phase, turn, isPaused }: KelimeTable, seat, word) {
        const isOpen = phase === 'playing' && game.mode === 'coop' && !isPaused;
        // False means that nothing is shown anew. A draft of null counts as empty, so deleting
        // nothing makes no noise. Spectators have seat −1 and never match the turn.
        if (!isOpen || turn === null || turn !== seat || (game.draft ?? '') === word) return false;
        game.draft = word;
      },
    }),
  },

  view(table, { seat, user }) {
    const { game, phase, now } = table;
    const isRace = game.mode === 'race';
    const isOver = phase === 'round_end' || phase === 'game_end';
    const startsIn = game.startsAt - now;
    // `startsIn` falls below 0 once the countdown is over. In a race of 180 seconds, 10 seconds
    // into it, this is −10,000 + 180,000 = 170,000. During the grace it is negative, and 0 is
    // shown.
    const raceLeft = startsIn + game.time * 1000;
    const player = seat === null ? null : game.players[seat]!;
    // The keyboard is coloured only by rows that this viewer may read: their own in a race, the
    // common ones together.
    const known = isRace ? (player?.guesses ?? []) : game.shared;
    return {
      phase: phase as KelimeState['phase'],
      mode: game.mode,
      round: game.round,
      rounds_total: game.rounds,
      rounds_options: ROUNDS,
      time: game.time,
      time_options: TIMES,
      dict: game.dict,
      starting_ms: phase === 'playing' && startsIn > 0 ? startsIn : null,
      ...(table.left(endRound) > 0 && { deadline_ms: Math.max(0, Math.round(raceLeft)) }),
      turn_ms: TURN_SECONDS * 1000,
      shared: game.shared,
      draft: game.draft,
      coop_wins: game.wins,
      answer: isOver ? game.words.at(-1)! : null,
      words: phase === 'game_end' ? game.words : [],
      standings: isOver ? game.standings : null,
      // Others get the marks of each row without its letters, so nobody can copy a guess.
      seats(index) {
        const { guesses, solvedMs, isFirst, points, total } = game.players[index]!;
        return {
          rows: guesses.map(({ marks }) => marks),
          tries: guesses.length,
          solved: solvedMs !== null,
          solved_ms: solvedMs,
          first: isFirst,
          done: isDone(game.players[index]!),
          points,
          total,
        };
      },
      me: {
        keyboard: bestMarks(known),
        ...(player && {
          ...(isRace && { guesses: player.guesses }),
          reject: { n: game.rejects[user] ?? 0 },
          solved: player.solvedMs !== null,
          done: isDone(player),
        }),
      },
    };
  },

  // In a race nobody plays for people who aren't there: their board stands still.
  actors({ game, phase, players, seats, turn }) {
    if (phase !== 'playing') return [];
    if (game.mode === 'coop') return turn === null ? [] : [turn];
    // Computers work on their boards side by side; a race has no turn.
    return players.filter((seat) => seats[seat]!.bot && !isDone(game.players[seat]!));
  },

  pace(table) {
    const { game, random } = table;
    if (game.mode === 'coop') return 4 + random(4001) / 1000;
    // From 20 to 40 seconds for a guess, so that computers don't outrun people; once no person is
    // still guessing, 2 seconds are enough.
    return arePeopleDone(table) ? 2 : 20 + random(20_001) / 1000;
  },

  play: ({ game, random }, seat, level) => ({ op: 'guess', word: chooseWord(game, seat, level, random) }),

  // The turn passes and no guess is lost, unless somebody never types.
  timeUp(table, seat) {
    const { game, random } = table;
    // With three or more turns missed, a word is guessed for them. Otherwise a game together with
    // somebody who never types would go round without an end.
    if (table.seats[seat]!.missed > 2) {
      guessTogether(table, seat, chooseWord(game, seat, 'normal', random));
    } else passTurn(table, seat);
  },

  absent: (table) => endIfDone(table),

  leaving(table, place) {
    const { seats } = table;
    const seat = seats[place]!;
    // Another person who is still at the table; computers and those who have got up don't count.
    const staysSomebody = seats.some((held) => held && held !== seat && !held.bot && !held.hasGotUp);
    if (table.phase !== 'playing' || !staysSomebody) return table.free(place);
    // The seat is kept until the round ends.
    const goneSince = table.house.now();
    Object.assign(seat, {
      standIn: 'absent',
      hasGotUp: true,
      hasLeft: true,
      lostSince: goneSince,
      goneSince,
    });
    // The leaver may have been the last one that a race was waiting for.
    endIfDone(table);
  },

  // Whoever comes later is behind everybody else.
  joined({ game, players }, seat) {
    const others = players.map((place) => game.players[place]!);
    // With totals of 12 and 7 and times of 300,000 and 500,000, a newcomer starts at 7 and
    // 500,000. Having been first in no round either, they don't win a tie on what happened before
    // they came.
    game.players[seat] = {
      ...newPlayer(),
      total: Math.min(...others.map(({ total }) => total)),
      time: Math.max(...others.map(({ time }) => time)),
    };
  },
};

/** So many letters, up to a whole word. */
const letters = (least: number) => new RegExp(`^[${TR_LOWER}]{${least},${KELIME_LETTERS}}$`);

/**
 * Together, the players' own rows and times stay untouched, so nobody is ever done by this.
 */
const isDone = ({ guesses, solvedMs }: Player): boolean =>
  solvedMs !== null || guesses.length === KELIME_ROWS;

/** What a guess tells of the word. A letter counts as often as the word has it, right places first. */
export function marksOf(guess: string, word: string): KelimeMark[] {
  // The letters of the word that the guess hasn't put in the right place: only these can still
  // earn a 1.
  const rest = [...word].filter((letter, place) => guess[place] !== letter);
  return [...guess].map((letter, place) => {
    if (word[place] === letter) return 2;
    const found = rest.indexOf(letter);
    if (found < 0) return 0;
    // Each letter is used up once. For "araba" against "kitap" the first a takes the only one, and
    // the other two get 0.
    rest.splice(found, 1);
    return 1;
  });
}

function bestMarks(rows: readonly KelimeRow[]): LetterMarks {
  const known: LetterMarks = {};
  for (const { word, marks } of rows) {
    for (const [place, letter] of [...word].entries()) {
      // A later, worse mark doesn't undo a better one.
      known[letter] = Math.max(known[letter] ?? 0, marks[place]!) as KelimeMark;
    }
  }
  return known;
}

function startRound(table: KelimeTable): void {
  const { game, random } = table;
  // Says which seat begins; only a game together needs it.
  const first = table.newHand();
  for (const player of game.players) Object.assign(player, newRound());
  // Each entry is a different answer, so equal lengths mean that none is left. Without this the
  // draw below would have nothing to choose from.
  if (game.used.length === ANSWERS.length) game.used = [];
  const word = anyOf(
    ANSWERS.filter((answer) => !game.used.includes(answer)),
    random,
  );
  game.used.push(word);
  game.words.push(word);
  Object.assign(game, { shared: [], draft: null, standings: null });
  game.round++;
  // Both the times of the solvers and the time left are counted from here, so the countdown costs
  // nobody anything.
  game.startsAt = table.now + COUNTDOWN * 1000;
  table.phase = 'playing';
  table.pause(COUNTDOWN, begin);
  if (game.mode === 'coop') return table.turnTo(first, TURN_SECONDS);
  table.turnTo(null);
  // Counted from now, so the countdown is part of it: 3 + 180 + 0.5 seconds. The function itself
  // is the name by which `view` asks for the time left and `endIfDone` calls the plan off.
  table.after(COUNTDOWN + game.time + GRACE, endRound);
}

/** The countdown is over. */
function begin(): void {}

function guessAlone(table: KelimeTable, seat: number, word: string): void {
  const { game } = table;
  const player = game.players[seat]!;
  const marks = marksOf(word, game.words.at(-1)!);
  player.guesses = [...player.guesses, { word, marks }];
  if (isSolved(marks)) {
    // Has to come before this player's own time is set, or nobody would ever be the first.
    player.isFirst = game.players.every(({ solvedMs }) => solvedMs === null);
    player.solvedMs = Math.round(table.now - game.startsAt);
    // Third guess and first of all: 6 + 1 − 3 + 2 = 6.
    player.points = KELIME_ROWS + 1 - player.guesses.length + (player.isFirst ? FIRST_BONUS : 0);
    player.total += player.points;
    player.solves++;
    if (player.isFirst) player.firsts++;
  }
  // A computer may have planned its guess for up to 40 seconds from now; with no person left to
  // wait for, `pace` gives it 2.
  if (arePeopleDone(table)) table.rethink();
  endIfDone(table);
}

/** Nobody waits for people who aren't there. */
const isAwaited = ({ game, seats }: KelimeTable, place: number): boolean =>
  !seats[place]!.standIn && !isDone(game.players[place]!);

/**
 * Computers are left out, as this is what decides how quickly they play.
 */
const arePeopleDone = (table: KelimeTable): boolean =>
  !table.players.some((place) => !table.seats[place]!.bot && isAwaited(table, place));

function endIfDone(table: KelimeTable): void {
  const { game, phase, seats, players } = table;
  // With no person present a race isn't cut short: it runs until its time is up, and they may come
  // back to it.
  const isAnybodyThere = seats.some((seat) => seat && !seat.bot && !seat.standIn);
  if (game.mode === 'coop' || phase !== 'playing' || !isAnybodyThere) return;
  // Computers are waited for too, until they have solved it or filled their board.
  if (players.some((place) => isAwaited(table, place))) return;
  // The end that was planned with the start of the round has to go, or the round would end a
  // second time.
  table.stop(endRound);
  table.pause(LAST_LOOK, endRound);
}

function guessTogether(table: KelimeTable, seat: number, word: string): void {
  const { game } = table;
  const marks = marksOf(word, game.words.at(-1)!);
  game.shared = [...game.shared, { word, marks, seat }];
  // Only a wrong guess with rows left passes the turn. A solved word and the sixth wrong one both
  // go on to the end of the round.
  if (isSolved(marks)) game.wins++;
  else if (game.shared.length < KELIME_ROWS) return passTurn(table, seat);
  game.draft = null;
  table.turnTo(null);
  table.pause(LAST_LOOK, endRound);
}

function passTurn(table: KelimeTable, seat: number): void {
  // What was half typed belongs to the turn that is over.
  table.game.draft = null;
  table.turnTo(table.next(seat), TURN_SECONDS);
}

function endRound(table: KelimeTable): void {
  const { game, seats } = table;
  table.turnTo(null);
  // Comes before `table.players` is read, so those who have got up are neither timed nor ranked.
  for (const [place, seat] of seats.entries()) if (seat?.hasGotUp) table.free(place);
  for (const place of table.players) {
    const player = game.players[place]!;
    // An unsolved round of three minutes adds 180,000.
    player.time += player.solvedMs ?? game.time * 1000;
  }
  if (game.mode === 'race') {
    const worth = (place: number) => game.players[place]!;
    // The higher total goes first, then more rounds solved first, then less time. With equal
    // totals and firsts, 95,000 comes before 120,000.
    game.standings = table.players.toSorted(
      (a, b) =>
        worth(b).total - worth(a).total || worth(b).firsts - worth(a).firsts || worth(a).time - worth(b).time,
    );
  }
  const isLast = game.round === game.rounds;
  // The results stay up for a break, and the table then calls the function given here.
  table.endHand('round_end', isLast ? endGame : startRound, { isLast });
}

/** In a race the first one wins. Alone and together one plays against the words: half of them have to be found. */
function endGame(table: KelimeTable): void {
  const { game, players } = table;
  const isRace = game.mode === 'race';
  if (isRace && players.length > 1) {
    // Somebody may have left during the break after the last round; the win then goes to the best
    // of those who are still seated.
    game.standings = game.standings!.filter((place) => table.seats[place]);
    return table.finish(game.standings.slice(0, 1));
  }
  const solves = players.map((place) => game.players[place]!.solves);
  // Whoever races alone is measured by their own solved rounds. The 0 is for a table without
  // players, where the maximum would be −Infinity.
  const found = isRace ? Math.max(0, ...solves) : game.wins;
  // Of five rounds, three are enough (6 ≥ 5) and two aren't (4 < 5). Together, all players win or
  // none does.
  table.finish(found * 2 >= game.rounds ? players : []);
}

/** One that agrees with everything that is known. A weak player tries rare words too. */
function chooseWord(
  { mode, players, shared }: Kelime,
  seat: number,
  level: BotLevel,
  random: Random,
): string {
  const rows: readonly KelimeRow[] = mode === 'coop' ? shared : players[seat]!.guesses;
  // Takes the candidate for the answer and asks whether each earlier guess would have got the
  // marks that it did get. A wrong guess never fits again, since it would be all 2 against itself,
  // so no computer repeats one.
  const fits = (word: string) =>
    rows.every((row) => marksOf(row.word, word).every((mark, place) => mark === row.marks[place]));
  // Never an empty list: the word that is looked for agrees with all its own marks, and is in both
  // lists.
  return anyOf((level === 'easy' ? WORDS : ANSWERS).filter(fits), random);
}
