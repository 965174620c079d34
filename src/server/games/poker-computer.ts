/** How computers play poker: by their chance against cards that they don't see. */
import { DECK } from '../../domain/games/cards.ts';
import type { BotLevel } from '../../domain/games/common.ts';
import type { GameOp } from '../../domain/records.ts';
import type { Random } from './engine.ts';
import { canRaise, isIn, leastRaise, mostRaise, type Poker, toCall } from './poker-betting.ts';
import { worthOf } from './poker-hands.ts';

/** Deals tried for each decision; how much better than its price a call has to be; bluffs, one in so many turns. */
const LEVELS = {
  easy: { deals: 30, care: 0.5, bluff: 0 },
  normal: { deals: 200, care: 1.5, bluff: 20 },
};

/** The chance to win that is worth all chips. */
const SURE = 0.9;

export function chooseMove(game: Poker, seat: number, level: BotLevel, random: Random): GameOp {
  const { deals, care, bluff } = LEVELS[level];
  const price = toCall(game, seat);
  const pot = game.players.reduce((sum, { staked }) => sum + staked, 0);
  const rivals = game.players.filter((player, place) => place !== seat && isIn(player));
  const chance = chanceOf(game, seat, rivals.length, deals, random);
  // Half a pot, and up to a whole one.
  const share = level === 'normal' ? 0.5 + random(51) / 100 : 0.5;
  const { small } = game.blinds;
  const wanted = small * Math.round((game.currentBet + (pot + price) * share) / small);
  const to = Math.min(mostRaise(game, seat), Math.max(leastRaise(game, seat), wanted));
  // The more of one's chips it takes, the surer one has to be.
  const { staked, stack, bet } = game.players[seat]!;
  const fairShare = 1 / (rivals.length + 1);
  const risk = (staked - bet + to) / (staked + stack);
  const isStrong = chance > 1.5 * fairShare + Math.max(0, SURE - 1.5 * fairShare) * risk;
  const isBluff = bluff > 0 && risk < 0.5 && random(bluff) === 0;
  if ((isStrong || isBluff) && canRaise(game, seat)) return { op: 'raise', to };
  if (!price) return { op: 'check' };
  return { op: chance < (care * price) / (pot + price) ? 'fold' : 'call' };
}

/** How often these cards win when the rest is dealt by chance; a shared pot counts in part. */
function chanceOf(game: Poker, seat: number, rivals: number, deals: number, random: Random): number {
  const own = game.players[seat]!.cards;
  const known = new Set([...own, ...game.board]);
  const rest = DECK.filter((card) => !known.has(card));
  const open = 5 - game.board.length;
  let won = 0;
  for (let deal = 0; deal < deals; deal++) {
    for (let place = 0; place < open + 2 * rivals; place++) {
      const other = place + random(rest.length - place);
      [rest[place], rest[other]] = [rest[other]!, rest[place]!];
    }
    const board = [...game.board, ...rest.slice(0, open)];
    const mine = worthOf([...own, ...board]);
    let equal = 1;
    for (let rival = 0; rival < rivals && equal; rival++) {
      const from = open + 2 * rival;
      const theirs = worthOf([rest[from]!, rest[from + 1]!, ...board]);
      if (theirs > mine) equal = 0;
      else if (theirs === mine) equal++;
    }
    if (equal) won += 1 / equal;
  }
  return won / deals;
}
