/** Pişti: the rules. */
import { type Card, DECK, rankOf } from '../../domain/games/cards.ts';
import { type PistiPlay, type PistiRound, type PistiState, PISTI_TURN_MS } from '../../domain/games/pisti.ts';
import { invalid } from '../core/errors.ts';
import { anyOf, bestOf, type Engine, move, type Random, shuffled } from './engine.ts';
import type { Table } from './table.ts';

const TARGET = 101;
const TURN_SECONDS = PISTI_TURN_MS / 1000;
const IN_HAND = 4;

/** What lies before one seat. */
interface Player {
  total: number;
  hand: Card[];
  taken: Card[];
  /** Counts; one with jacks counts twice. */
  pisti: number;
  round?: PistiRound;
}

interface Pisti {
  players: Player[];
  deck: Card[];
  hidden: Card[];
  open: Card[];
  last: PistiPlay | null;
  /** All cards of the round that have lain open. */
  seen: Card[];
  /** Who gets what is left on the table. */
  lastTaker: number | null;
  round: number;
  winner: number | null;
}

type PistiTable = Table<Pisti>;

const newPlayer = (total = 0): Player => ({ total, hand: [], taken: [], pisti: 0 });
const newPlayers = () => Array.from({ length: 4 }, () => newPlayer());

export const pisti: Engine<Pisti, PistiState> = {
  seats: 4,
  players: 2,
  leaving: 'end',
  letsWait: true,

  create: () => ({
    players: newPlayers(),
    deck: [],
    hidden: [],
    open: [],
    last: null,
    seen: [],
    lastTaker: null,
    round: 0,
    winner: null,
  }),

  start(table) {
    Object.assign(table.game, { players: newPlayers(), round: 0, winner: null });
    startRound(table);
  },

  moves: {
    play: move({
      read: (fields) => fields.oneOf('card', DECK),
      phases: ['playing'],
      onTurn: true,
      make(table: PistiTable, seat, card) {
        if (!table.game.players[seat]!.hand.includes(card)) throw invalid('Bu kart elinde yok.');
        play(table, seat, card);
      },
    }),
  },

  view: ({ game, phase, isPaused }, { seat }) => ({
    deck: game.deck.length,
    pile: { hidden: game.hidden.length, open: game.open, count: pileSize(game) },
    last: game.last,
    paused: isPaused,
    round: game.round,
    target: TARGET,
    winner: game.winner,
    seats(index) {
      const { total, hand, taken, pisti: count, round } = game.players[index]!;
      const isDone = phase === 'round_end' || phase === 'game_end';
      return {
        total,
        hand: hand.length,
        captured: taken.length,
        pisti: count * 10,
        ...(isDone && { round }),
      };
    },
    ...(seat !== null && { me: { hand: game.players[seat]!.hand } }),
  }),

  play: ({ game, random }, seat, level) => ({
    op: 'play',
    card: chooseCard(game, seat, level === 'normal', random),
  }),

  // Whoever comes later has no more than anybody else.
  joined({ game, players }, seat) {
    game.players[seat] = newPlayer(Math.min(...players.map((place) => game.players[place]!.total)));
  },
};

const pileSize = ({ hidden, open }: Pisti): number => hidden.length + open.length;

function startRound(table: PistiTable): void {
  const { game, random } = table;
  const first = table.newHand();
  for (const player of game.players) Object.assign(player, newPlayer(player.total), { round: undefined });
  const deck = shuffled(DECK, random);
  game.hidden = deck.splice(0, 3);
  // A jack would be taken by nothing but a jack.
  const turned = deck.findIndex((card) => rankOf(card) !== 'J');
  game.open = deck.splice(turned, 1);
  game.deck = shuffled(deck, random);
  game.last = null;
  game.seen = [...game.open];
  game.lastTaker = null;
  game.round++;
  table.phase = 'playing';
  dealHands(table);
  table.turnTo(first, TURN_SECONDS);
}

function dealHands({ game, players }: PistiTable): void {
  for (const seat of players) game.players[seat]!.hand = game.deck.splice(0, IN_HAND);
}

function play(table: PistiTable, seat: number, card: Card): void {
  const { game } = table;
  const player = game.players[seat]!;
  const top = game.open.at(-1);
  const isSame = top !== undefined && rankOf(top) === rankOf(card);
  const isAlone = pileSize(game) === 1;
  player.hand = player.hand.filter((own) => own !== card);
  game.seen.push(card);
  let captured = 0;
  let count = 0;
  if (top && (isSame || rankOf(card) === 'J')) {
    const taken = [...game.hidden, ...game.open, card];
    captured = taken.length;
    count = isSame && isAlone ? (rankOf(card) === 'J' ? 2 : 1) : 0;
    player.taken.push(...taken);
    player.pisti += count;
    game.hidden = [];
    game.open = [];
    game.lastTaker = seat;
  } else game.open = [...game.open, card];
  game.last = { seat, card, captured, pisti: count * 10 };

  const isDealt = table.players.every((place) => !game.players[place]!.hand.length);
  if (isDealt && !game.deck.length) {
    table.turnTo(seat);
    return table.pause(count ? 1.5 : 1, endRound);
  }
  table.turnTo(table.next(seat), TURN_SECONDS);
  if (captured || isDealt) table.pause(count ? 1.5 : 0.8, isDealt ? dealAgain : goOn);
}

/** A pişti is celebrated with every state that still shows it. */
function goOn({ game }: PistiTable): void {
  if (game.last?.pisti) game.last = null;
}

function dealAgain(table: PistiTable): void {
  table.game.last = null;
  dealHands(table);
}

function endRound(table: PistiTable): void {
  const { game, players } = table;
  if (game.lastTaker !== null) game.players[game.lastTaker]!.taken.push(...game.hidden, ...game.open);
  Object.assign(game, { hidden: [], open: [], last: null });
  const most = Math.max(...players.map((seat) => game.players[seat]!.taken.length));
  const isTied = players.filter((seat) => game.players[seat]!.taken.length === most).length > 1;
  for (const seat of players) {
    const player = game.players[seat]!;
    player.round = scoreOf(player, !isTied && player.taken.length === most);
    player.total += player.round.sum;
  }
  const sums = players.map((seat) => game.players[seat]!.round!.sum);
  table.countHand(players.filter((_, place) => sums[place] === Math.max(...sums)));
  const leader = soleLeader(table);
  table.endHand('round_end', leader === null ? startRound : endGame, { isLast: leader !== null });
}

function scoreOf({ taken, pisti: count }: Player, majority: boolean): PistiRound {
  const numberOf = (code: string) => taken.filter((card) => card.startsWith(code)).length;
  const round = {
    cards: taken.length,
    majority,
    aces: numberOf('A'),
    jacks: numberOf('J'),
    two_clubs: 2 * numberOf('2c'),
    ten_diamonds: 3 * numberOf('Td'),
    pisti: count,
  };
  const { aces, jacks, two_clubs, ten_diamonds } = round;
  return { ...round, sum: aces + jacks + two_clubs + ten_diamonds + (majority ? 3 : 0) + 10 * count };
}

/** Who has reached the target with more than everybody else. Equal ones play on. */
function soleLeader({ game, players }: PistiTable): number | null {
  const highest = Math.max(...players.map((seat) => game.players[seat]!.total));
  const leaders = players.filter((seat) => game.players[seat]!.total === highest);
  return highest >= TARGET && leaders.length === 1 ? leaders[0]! : null;
}

function endGame(table: PistiTable): void {
  const winner = soleLeader(table)!;
  table.game.winner = winner;
  table.finish([winner]);
}

const worthOf = (card: Card): number =>
  card === 'Td' ? 3 : card === '2c' ? 2 : 'AJ'.includes(rankOf(card)) ? 1 : 0;

/** Takes a pişti, a pile by its rank, or with a jack one that is worth it; else throws what others can hardly match. */
function chooseCard(game: Pisti, seat: number, isGood: boolean, random: Random): Card {
  const { hand } = game.players[seat]!;
  const top = game.open.at(-1);
  const same = hand.find((card) => top && rankOf(card) === rankOf(top));
  if (same) return same;
  if (!isGood) return anyOf(hand, random);
  const jack = hand.find((card) => rankOf(card) === 'J');
  const isWorthIt = pileSize(game) >= 4 || game.open.some(worthOf);
  if (jack && top && isWorthIt) return jack;
  const gone = [...hand, ...game.seen];
  const numberGone = (card: Card) => gone.filter((other) => rankOf(other) === rankOf(card)).length;
  return bestOf(hand, (card) => numberGone(card) - (rankOf(card) === 'J' ? 100 : 10 * worthOf(card)), random);
}
