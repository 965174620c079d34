/** Renk Eşle: the rules. */
import {
  isWildCard,
  RENK_COLOR_ORDER,
  RENK_VALUES,
  type RenkCard,
  type RenkColor,
  type RenkEvent,
  type RenkRound,
  type RenkState,
} from '../../domain/games/renk.ts';
import type { GameOp } from '../../domain/records.ts';
import { invalid } from '../core/errors.ts';
import { anyOf, bestOf, type Engine, move, type Random, shuffled } from './engine.ts';
import type { Table } from './table.ts';

const TURN_SECONDS = 20;
/**
 * Cards that each player is dealt at the start of a round.
 */
const IN_HAND = 7;
/**
 * With a target of 0 any total is enough, so the first round is also the last.
 */
const TARGETS = [500, 0] as const;
const CATCH_SECONDS = 4;
const PENALTY = 2;
/** Cards that people see of the pile. */
const OPEN = 6;

/** One 0 of each colour and two of all else, four of each wild card. */
const DECK: readonly RenkCard[] = [
  ...RENK_COLOR_ORDER.flatMap((color) =>
    RENK_VALUES.flatMap((value): RenkCard[] =>
      value === '0' ? [`${color}0`] : [`${color}${value}`, `${color}${value}`],
    ),
  ),
  ...Array.from({ length: 4 }, () => ['W', 'W4'] as const).flat(),
];
/**
 * Each card once, as the list of what a play move may name.
 */
const CARDS = [...new Set(DECK)];

/**
 * The total lasts for the game, hand and call for one round. The round's result is set by endRound
 * and disappears when the next round replaces the record.
 */
interface Player {
  total: number;
  hand: RenkCard[];
  called: boolean;
  round?: RenkRound;
}

interface Renk {
  target: number;
  stacking: boolean;
  players: Player[];
  deck: RenkCard[];
  /** All played cards, top last. */
  pile: RenkCard[];
  /**
   * Kept apart from the pile, since a wild card on top doesn't tell which colour was chosen.
   */
  color: RenkColor;
  direction: 1 | -1;
  reverses: number;
  round: number;
  plays: number;
  last: RenkEvent | null;
  /**
   * Cards to draw that have piled up and wait for an answer or for somebody to take them.
   */
  stack: number;
  /** Drawn in this turn: nothing else can be played. */
  drawn: RenkCard | null;
  /** Who draws so many when the pause is over. */
  owed: { seat: number; n: number } | null;
  /**
   * The seat that can be caught with one uncalled card; endExposed clears it together with its
   * timer.
   */
  exposed: number | null;
  /** Computers that notice it. */
  catchers: number[];
  /** In a row, by people who could neither play nor draw. */
  passes: number;
  locked: boolean;
  roundWinner: number | null;
  winner: number | null;
}

type RenkTable = Table<Renk>;

const newPlayer = (total = 0): Player => ({ total, hand: [], called: false });
const newPlayers = () => Array.from({ length: 6 }, () => newPlayer());

/**
 * startRound deals and gives the first turn. Moves then pass it on through giveTurnTo, which also
 * looks for players who can't do anything. Penalties wait in owed until a pause is over. A round
 * ends with an empty hand or when all have passed in a row, and endRound leads to the next round
 * or to endGame.
 */
export const renk: Engine<Renk, RenkState> = {
  seats: 6,
  players: 2,
  leaving: 'computer',
  letsWait: true,
  optionsRefusal: 'Ayarlar oyun başlamadan değişir.',

  create: () => ({
    target: TARGETS[0],
    stacking: false,
    players: newPlayers(),
    deck: [],
    pile: [],
    color: 'r',
    direction: 1,
    reverses: 0,
    round: 0,
    plays: 0,
    last: null,
    stack: 0,
    drawn: null,
    owed: null,
    exposed: null,
    catchers: [],
    passes: 0,
    locked: false,
    roundWinner: null,
    winner: null,
  }),

  start(table) {
    const { game } = table;
    Object.assign(game, { players: newPlayers(), winner: null });
    // Games of a single round are told apart by its number.
    if (game.target) game.round = 0;
    startRound(table);
  },

  options: {
    target({ game }, fields) {
      game.target = fields.oneOf('target', TARGETS);
    },
    stacking({ game }, fields) {
      game.stacking = fields.flag('stacking');
    },
  },

  moves: {
    play: move({
      // The colour may be missing here, as only a wild card needs one; for other cards it is
      // ignored.
      read: (fields) => ({
        card: fields.oneOf('card', CARDS),
        color: fields.has('color') ? fields.oneOf('color', RENK_COLOR_ORDER) : undefined,
      }),
      phases: ['playing'],
      onTurn: true,
      make(table: RenkTable, seat, { card, color }) {
        const refusal = refuse(table.game, seat, card);
        if (refusal) throw invalid(refusal);
        if (!isWildCard(card)) play(table, seat, card, card[0] as RenkColor);
        else if (color) play(table, seat, card, color);
        else throw invalid('Bir renk seç.');
      },
    }),

    draw: move({
      phases: ['playing'],
      onTurn: true,
      make(table: RenkTable, seat) {
        const { game } = table;
        if (game.drawn) throw invalid('Zaten çektin: at ya da geç.');
        // The deck is refilled after each card drawn or played, so an empty one means that there
        // is nothing left to draw.
        if (!game.deck.length) throw invalid('Bunu şimdi yapamazsın.');
        draw(table, seat);
      },
    }),

    pass: move({
      phases: ['playing'],
      onTurn: true,
      make(table: RenkTable, seat) {
        if (!table.game.drawn) throw invalid('Önce bir kart çek.');
        table.game.last = { kind: 'pass', seat, victim: null, n: 0 };
        giveTurnTo(table, neighbour(table, seat));
      },
    }),

    call_last: move({
      phases: ['playing'],
      // Not bound to the turn: whoever forgot to call has lost the turn already but may still do
      // it until caught.
      make(table: RenkTable, seat) {
        const { game } = table;
        const player = game.players[seat]!;
        if (player.called) throw invalid('Zaten söyledin.');
        if (player.hand.length > 2) throw invalid('Son kart demek için bir kartın kalmalı.');
        if (!canCall(table, seat)) throw invalid('Bunu şimdi yapamazsın.');
        player.called = true;
        if (game.exposed === seat) endExposed(table);
      },
    }),

    catch: move({
      read: (fields) => fields.integer('seat', { max: 5 }),
      phases: ['playing'],
      make(table: RenkTable, seat, caught) {
        const { game, players } = table;
        if (caught === seat || !players.includes(caught)) throw invalid('Geçersiz hedef.');
        if (game.exposed !== caught) throw invalid('Yakalanacak kimse yok.');
        if (!players.includes(seat)) throw invalid('Bunu şimdi yapamazsın.');
        // Cards still owed from a draw card are handed out first, and owed is cleared with that,
        // so the pause that ends later finds nothing to pay twice.
        payOwed(table);
        const n = take(table, caught, PENALTY);
        endExposed(table);
        game.last = { kind: 'caught', seat, victim: caught, n };
        // The penalty may have taken the last cards, leaving the one on turn with no move.
        passIfStuck(table);
      },
    }),
  },

  view: (table, { seat }) => {
    const { game, phase, isPaused } = table;
    const isDone = phase === 'round_end' || phase === 'game_end';
    return {
      round: game.round,
      target: game.target,
      stacking: game.stacking,
      stack: game.stack,
      turn_ms: TURN_SECONDS * 1000,
      direction: game.direction,
      reverses: game.reverses,
      color: game.color,
      last: game.last,
      pile: game.pile.slice(-OPEN),
      deck: game.deck.length,
      plays: game.plays,
      paused: isPaused,
      locked: game.locked,
      exposed:
        game.exposed === null ? null : { seat: game.exposed, ms: Math.round(table.left(endExposed) * 1000) },
      round_winner: game.roundWinner,
      winner: game.winner,
      // Others see only the number of cards. Hands are laid open with the round's result, once the
      // round or the game is over.
      seats(index) {
        const { hand, total, called, round } = game.players[index]!;
        return { count: hand.length, total, called, ...(isDone && round && { round }) };
      },
      ...(seat !== null && { me: viewOfOwn(table, seat) }),
    };
  },

  actors({ game, phase, turn }) {
    if (phase !== 'playing') return [];
    const onTurn = turn === null ? [] : [turn];
    // While somebody can be caught, the catchers act beside the one on turn; the set keeps a seat
    // in both roles from appearing twice.
    return game.exposed === null ? onTurn : [...new Set([...onTurn, ...game.catchers])];
  },

  // Whoever could catch somebody takes a moment longer to notice it.
  pace(table, seat) {
    const { game, random } = table;
    if (game.exposed === null || !game.catchers.includes(seat)) return undefined;
    // Aims at a moment at least 1.5 seconds after the exposure and subtracts what has passed
    // since. With 600 drawn and one second gone, that is 2.1 - 1 = 1.1 seconds. It never goes
    // below 0.3.
    return Math.max(0.3, 1.5 + random(1501) / 1000 - (CATCH_SECONDS - table.left(endExposed)));
  },

  play(table, seat, level) {
    const { game, turn } = table;
    // Catching comes before one's own turn, as that chance runs out first.
    if (game.exposed !== null && game.catchers.includes(seat)) return { op: 'catch', seat: game.exposed };
    return turn === seat ? choose(table, seat, level === 'normal') : undefined;
  },

  // Whoever comes later has no more than anybody else.
  joined({ game, players }, seat) {
    game.players[seat] = newPlayer(Math.min(...players.map((place) => game.players[place]!.total)));
  },
};

function viewOfOwn(table: RenkTable, seat: number): Omit<Required<RenkState['me']>, 'seat'> {
  const { game, phase, turn, isPaused } = table;
  const { hand, called } = game.players[seat]!;
  const isOnTurn = phase === 'playing' && turn === seat;
  return {
    hand,
    playable: hand.map((card) => isOnTurn && !refuse(game, seat, card)),
    drawn: isOnTurn && game.drawn !== null,
    can_draw: isOnTurn && !isPaused && !game.drawn && game.deck.length > 0,
    can_pass: isOnTurn && !isPaused && game.drawn !== null,
    can_call: canCall(table, seat),
    called,
  };
}

/** On one's own turn with two cards, or with one as long as one can be caught. */
function canCall({ game, phase, turn }: RenkTable, seat: number): boolean {
  const { hand, called } = game.players[seat]!;
  if (called || phase !== 'playing') return false;
  // Calling with two cards is done ahead of playing one of them; the call then holds and play
  // exposes nobody.
  return game.exposed === seat || (turn === seat && hand.length === 2);
}

/**
 * Wild cards have no sign of their own, so on top of one only the chosen colour counts.
 */
const valueOf = (card: RenkCard | undefined): string => (!card || isWildCard(card) ? '' : card[1]!);

/** Why this card can't be played now. */
function refuse(game: Renk, seat: number, card: RenkCard): string | undefined {
  const { color, pile, drawn, stack } = game;
  const { hand } = game.players[seat]!;
  if (!hand.includes(card)) return 'Bu kart elinde yok.';
  if (drawn && card !== drawn) return 'Yalnızca çektiğin kartı atabilirsin.';
  // While draw cards are stacked, only answers decides. That also lifts the rule that a draw four
  // needs a hand without the current colour.
  if (stack) {
    return answers(game, card) ? undefined : 'Üstüne yalnızca +2 ya da +4 koyabilirsin; koyamıyorsan çek.';
  }
  if (card === 'W') return undefined;
  if (card === 'W4') {
    const hasColor = hand.some((own) => !isWildCard(own) && own[0] === color);
    return hasColor ? "+4'ü yalnızca elinde bu renk yokken atabilirsin." : undefined;
  }
  const fits = card[0] === color || valueOf(card) === valueOf(pile.at(-1));
  return fits ? undefined : 'Bu kart uymuyor.';
}

/** What passes a draw two or a draw four on. */
function answers({ pile, color }: Renk, card: RenkCard): boolean {
  if (card === 'W4') return true;
  // On a draw two any other draw two will do; on a draw four it must have the chosen colour.
  return valueOf(card) === 'D' && (pile.at(-1) !== 'W4' || card[0] === color);
}

/** Who comes so many places later, in the direction of play. */
function neighbour({ game, players }: RenkTable, seat: number, places = 1): number {
  const place = players.indexOf(seat) + places * game.direction;
  // The index may be negative, which at counts from the end: among three, one place back from the
  // first is the last. Among two, two places lead back to the same seat. The given seat has to be
  // one of the players.
  return players.at(place % players.length)!;
}

function startRound(table: RenkTable): void {
  const { game, random } = table;
  const first = table.newHand();
  const deck = shuffled(DECK, random);
  for (const [seat, player] of game.players.entries()) {
    // Every seat gets a new record, taken or not; only the total lives on.
    game.players[seat] = newPlayer(player.total);
    if (table.players.includes(seat)) game.players[seat].hand = deck.splice(0, IN_HAND);
  }
  // The first card with a number is opened, so a round starts with a plain colour and no effect to
  // carry out.
  const open = deck.findIndex((card) => /\d/.test(valueOf(card)));
  game.pile = deck.splice(open, 1);
  Object.assign(game, {
    deck,
    color: game.pile[0]![0],
    direction: 1,
    plays: 0,
    last: null,
    stack: 0,
    owed: null,
    passes: 0,
    locked: false,
    roundWinner: null,
  });
  game.round++;
  table.phase = 'playing';
  giveTurnTo(table, first);
}

function giveTurnTo(table: RenkTable, seat: number): void {
  // A drawn card restricts its own turn only. It has to be cleared before passIfStuck, which takes
  // it as a possible move.
  table.game.drawn = null;
  table.turnTo(seat, TURN_SECONDS);
  passIfStuck(table);
}

/** What was played is drawn again when nothing else is left. */
function refill({ game, random }: RenkTable): void {
  // The top card stays, since the next play is measured against it. With only that card in the
  // pile the deck remains empty.
  if (!game.deck.length) game.deck = shuffled(game.pile.splice(0, game.pile.length - 1), random);
}

/** Draws cards, as long as there are any. Returns how many there were. */
function take(table: RenkTable, seat: number, n: number): number {
  const { game } = table;
  const player = game.players[seat]!;
  const before = player.hand.length;
  while (player.hand.length < before + n && game.deck.length) {
    player.hand.push(game.deck.pop()!);
    refill(table);
  }
  // Back at three or more cards, an earlier call no longer counts.
  if (player.hand.length > 2) player.called = false;
  if (player.hand.length > 1 && game.exposed === seat) endExposed(table);
  return player.hand.length - before;
}

function payOwed(table: RenkTable): void {
  const { owed } = table.game;
  // Cleared before drawing, so each debt is paid once, whether by the pause or by somebody being
  // caught.
  table.game.owed = null;
  if (owed) take(table, owed.seat, owed.n);
}

/** Who can neither play nor draw passes without being asked. */
function passIfStuck(table: RenkTable): void {
  // During a pause cards may still be owed, so the question waits; drawOwed asks it again
  // afterwards.
  if (!table.isPaused && isStuck(table)) table.pause(0.8, pass);
}

function isStuck({ game, turn }: RenkTable): boolean {
  const { hand } = game.players[turn!]!;
  return !game.deck.length && !game.drawn && hand.every((card) => refuse(game, turn!, card));
}

function pass(table: RenkTable): void {
  const { game, turn, players } = table;
  // A penalty may have changed it.
  if (!isStuck(table)) return;
  game.last = { kind: 'pass', seat: turn!, victim: null, n: 0 };
  game.passes++;
  // Playing or drawing sets the count back to zero. Among three players the third pass in a row
  // locks the round, as nobody's situation has changed since the first.
  if (game.passes < players.length) return giveTurnTo(table, neighbour(table, turn!));
  game.locked = true;
  endRound(table);
}

function draw(table: RenkTable, seat: number): void {
  const { game } = table;
  const n = game.stack || 1;
  // Has to be zero before refuse is asked below, or the drawn card would be judged as an answer to
  // the stack.
  game.stack = 0;
  game.passes = 0;
  take(table, seat, n);
  game.last = { kind: 'draw', seat, victim: null, n: 0 };
  const card = game.players[seat]!.hand.at(-1)!;
  // Only a single drawn card that fits keeps the turn open. Whoever takes a stack loses the turn,
  // even with a fitting card.
  if (n === 1 && !refuse(game, seat, card)) game.drawn = card;
  else giveTurnTo(table, neighbour(table, seat));
}

function play(table: RenkTable, seat: number, card: RenkCard, color: RenkColor): void {
  const { game, players } = table;
  const { hand, called } = game.players[seat]!;
  hand.splice(hand.indexOf(card), 1);
  game.pile.push(card);
  game.plays++;
  Object.assign(game, { color, drawn: null, passes: 0 });
  const value = valueOf(card);
  // Turned round before the next player is worked out, who then sits on the other side.
  if (value === 'R') {
    game.direction = game.direction === 1 ? -1 : 1;
    game.reverses++;
  }
  // After the card is on the pile, so with an empty deck the cards below it can be drawn again at
  // once.
  refill(table);
  game.last = { kind: 'play', seat, card, victim: null, n: 0 };
  const isOver = !hand.length;
  if (isOver) endExposed(table);
  else if (hand.length === 1 && !called) expose(table, seat);

  game.stack += value === 'D' ? 2 : card === 'W4' ? 4 : 0;
  const next = neighbour(table, seat);
  const canAnswer = game.stacking && !isOver && game.players[next]!.hand.some((own) => answers(game, own));
  // Among two players a reverse works like a skip: the same one plays again.
  const isSkipped = value === 'S' || (value === 'R' && players.length === 2);
  if (game.stack && !canAnswer) {
    // No more can be drawn than there is, leaving out the top card. A stack of 6 with 3 cards in
    // the deck and 2 in the pile gives 3 + 1 = 4.
    const n = Math.min(game.stack, game.deck.length + game.pile.length - 1);
    game.stack = 0;
    game.owed = { seat: next, n };
    if (n) Object.assign(game.last, { victim: next, n });
    // The pause begins before the turn moves on, so giveTurnTo doesn't judge anybody stuck while
    // cards are owed. After the last card the victim draws first, because those cards count for
    // the winner.
    table.pause(0.8, isOver ? drawAtEnd : drawOwed);
    if (!isOver) return giveTurnTo(table, neighbour(table, seat, 2));
  } else if (!isOver) return giveTurnTo(table, neighbour(table, seat, isSkipped ? 2 : 1));
  else table.pause(1, endRound);
  // The winner keeps the turn, without a time limit, until the round is scored.
  table.turnTo(seat);
}

function drawOwed(table: RenkTable): void {
  payOwed(table);
  passIfStuck(table);
}

function drawAtEnd(table: RenkTable): void {
  payOwed(table);
  table.pause(1, endRound);
}

function expose(table: RenkTable, seat: number): void {
  const { game, players, seats, random } = table;
  game.exposed = seat;
  // An easy computer notices it one time in three, anybody else is listed without a draw.
  game.catchers = players.filter(
    (place) => place !== seat && (seats[place]!.bot !== 'easy' || random(3) === 0),
  );
  table.after(CATCH_SECONDS, endExposed);
}

function endExposed(table: RenkTable): void {
  table.game.exposed = null;
  // The timer is stopped as well, or it could cut short the time of the next one who is exposed.
  table.stop(endExposed);
}

/**
 * A number counts its face, a coloured sign 20 and a wild card 50.
 */
const worthOf = (card: RenkCard): number =>
  isWildCard(card) ? 50 : /\d/.test(card[1]!) ? Number(card[1]) : 20;

function endRound(table: RenkTable): void {
  const { game, players } = table;
  endExposed(table);
  const pointsOf = (seat: number) => game.players[seat]!.hand.reduce((sum, card) => sum + worthOf(card), 0);
  const countOf = (seat: number) => game.players[seat]!.hand.length;
  // Fewest points win, then fewest cards, then the lowest seat. The second step matters when the
  // round was won while somebody else holds only a 0.
  const [winner] = players.toSorted((a, b) => pointsOf(a) - pointsOf(b) || countOf(a) - countOf(b) || a - b);
  let points = 0;
  for (const seat of players) {
    const player = game.players[seat]!;
    player.round = { hand: player.hand, hand_points: pointsOf(seat), points: 0 };
    if (seat !== winner) points += pointsOf(seat);
  }
  const best = game.players[winner!]!;
  best.round!.points = points;
  best.total += points;
  game.roundWinner = winner!;
  table.countHand([winner!]);
  const isLast = best.total >= game.target;
  // Only the winner gains points, so nobody else can reach the target in this round, and endGame
  // may take the round's winner as the game's.
  table.endHand('round_end', isLast ? endGame : startRound, { isLast });
}

function endGame(table: RenkTable): void {
  const { game } = table;
  game.winner = game.roundWinner;
  table.finish([game.winner!]);
}

function choose(table: RenkTable, seat: number, isGood: boolean): GameOp {
  const { game, random } = table;
  const { hand } = game.players[seat]!;
  const playable = hand.filter((card) => !refuse(game, seat, card));
  if (!playable.length) return { op: 'draw' };
  // The call comes before the card; asked again afterwards, canCall says no and a card is chosen.
  // Easy computers forget it one time in three.
  if (canCall(table, seat) && (isGood || random(3))) return { op: 'call_last' };
  const isNextClose = game.players[neighbour(table, seat)]!.hand.length <= 2;
  const numberOf = (color: string) => hand.filter((card) => !isWildCard(card) && card[0] === color).length;
  const worth = (card: RenkCard) => {
    const draws = isNextClose && (card === 'W4' || valueOf(card) === 'D');
    // Normally the colour held most often goes first and wild cards are saved. If the next player
    // has two cards or fewer, draw cards come to the front: a gD with three green cards in hand is
    // worth 203, a W4 100.
    return (draws ? 200 : 0) + (isWildCard(card) ? -100 : numberOf(card[0]!));
  };
  const card = isGood ? bestOf(playable, worth, random) : anyOf(playable, random);
  return { op: 'play', card, ...(isWildCard(card) && { color: mostOf(numberOf, random) }) };
}

const mostOf = (numberOf: (color: string) => number, random: Random): RenkColor =>
  bestOf(RENK_COLOR_ORDER, numberOf, random);
