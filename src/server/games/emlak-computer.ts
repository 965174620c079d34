/** Emlak Kralı: how computers play. They know what a person in their seat sees. */
import {
  EMLAK_BOARD,
  groupSquares,
  JAIL_FINE,
  squarePrice,
  unmortgageCost,
} from '../../domain/games/emlak-board.ts';
import type { EmlakCan, EmlakDeal, EmlakManageEntry } from '../../domain/games/emlak.ts';
import type { GameOp } from '../../domain/records.ts';
import { type Emlak, holdsGroup, housePrice, leastNeeded, rentOf, squaresOf } from './emlak-estate.ts';
import type { Table } from './table.ts';

interface Mind {
  isGood: boolean;
  /** Offers swaps and accepts them. */
  canTrade: boolean;
  can: EmlakCan;
  manage: readonly EmlakManageEntry[];
}

/** So much stays in the purse after a purchase; of who plays easily more. */
const KEPT = 150;
const KEPT_EASILY = 400;
const KEPT_AFTER_BUILDING = 200;
/** For the last square of a group, in prices. */
const FOR_A_GROUP = 2.5;
/** Laps until a refused offer may come again. */
const OFFER_AGAIN = 5;

/**
 * Gives one operation per call and keeps no plan between calls. An open offer or auction is
 * answered first, because it lies over whatever step the turn is in.
 */
export function chooseMove({ game }: Table<Emlak>, seat: number, mind: Mind): GameOp {
  const { isGood, canTrade, can, manage } = mind;
  const player = game.players[seat]!;
  // This can be below zero, and then nothing is bought, travelled to or paid as a fine.
  const spare = player.cash - (isGood ? KEPT : KEPT_EASILY);
  if (game.trade) {
    const { give, get, give_cash, get_cash, from } = game.trade;
    // The offer is written from the sender's side. Here it is turned round, so that `give` is what
    // this seat would lose.
    const deal = { give: get, get: give, give_cash: get_cash, get_cash: give_cash };
    return { op: canTrade && isFair(game, seat, from, deal) ? 'trade_accept' : 'trade_reject' };
  }
  if (game.auction) return bidOrFold(game, seat, isGood);
  switch (game.step) {
    case 'buy':
      return { op: can.buy && squarePrice(player.pos) <= spare ? 'buy' : 'decline' };
    case 'festival': {
      const cities = squaresOf(game, seat).filter((sq) => isCity(sq) && !game.cells[sq]!.m);
      // Each city is priced as if the festival were already there, so the doubling is part of the
      // comparison.
      const sq = highest(cities, (city) => rentOf({ ...game, festival: city }, city));
      return sq === undefined ? { op: 'skip_festival' } : { op: 'festival', sq };
    }
    case 'travel': {
      // Squares that nobody can own have a null cell, whose `o` reads as undefined and not null,
      // so they drop out too.
      const free = game.cells.flatMap((cell, sq) => (cell?.o === null && squarePrice(sq) <= spare ? sq : []));
      const sq = highest(free, (square) => worthTo(game, seat, square));
      return sq === undefined ? { op: 'stay' } : { op: 'travel', sq };
    }
    case 'debt': {
      if (can.pay_debt) return { op: 'pay_debt' };
      // One sale or mortgage at a time: the step stays a debt until the cash is enough, and
      // bankruptcy comes only when nothing is left to sell or mortgage.
      const next = leastNeeded(game, seat);
      return next ? { op: next.deed, sq: next.sq } : { op: 'bankrupt' };
    }
    case 'roll':
      // Getting out early pays only while there are squares left to buy. After that the seat just
      // rolls, and a card is used before money.
      if (player.jail !== null && game.cells.some((cell) => cell?.o === null)) {
        if (can.jail_card) return { op: 'jail_card' };
        if (can.fine && JAIL_FINE <= spare) return { op: 'fine' };
      }
      return { op: 'roll' };
    default: {
      const better = improve(game, player.cash, manage, isGood);
      if (better) return better;
      const wish = isGood && canTrade && can.trade && wishFor(game, seat);
      return wish || { op: can.roll ? 'roll' : 'end' };
    }
  }
}

/**
 * Undefined for an empty list. Among equals the first square wins, as the sort is stable.
 */
const highest = (squares: readonly number[], worth: (sq: number) => number): number | undefined =>
  squares.toSorted((a, b) => worth(b) - worth(a))[0];

const groupOf = (sq: number): number => EMLAK_BOARD[sq]!.group!;
const isCity = (sq: number): boolean => EMLAK_BOARD[sq]!.kind === 'city';

/** Nothing but this square is missing in a colour. */
const completes = (game: Emlak, seat: number, sq: number): boolean =>
  isCity(sq) && groupSquares(groupOf(sq)).every((other) => other === sq || game.cells[other]!.o === seat);

const worthTo = (game: Emlak, seat: number, sq: number): number =>
  squarePrice(sq) * (completes(game, seat, sq) ? 2 : 1);

function bidOrFold(game: Emlak, seat: number, isGood: boolean): GameOp {
  const { sq, bid } = game.auction!;
  const { cash } = game.players[seat]!;
  const limit = isGood
    ? Math.min(cash, worthTo(game, seat, sq))
    : Math.min(cash - KEPT_EASILY, squarePrice(sq));
  // A raise is at least 10, so it folds when not even that fits under the limit.
  if (bid + 10 > limit) return { op: 'fold' };
  // In larger steps while it is far below the price.
  const step = Math.max(10, 10 * Math.floor((limit - bid) / 50));
  return { op: 'bid', amount: Math.min(bid + step, limit) };
}

/** A house, or a mortgage paid back; up to three houses first, where they bring most. */
function improve(
  game: Emlak,
  cash: number,
  manage: readonly EmlakManageEntry[],
  isGood: boolean,
): GameOp | undefined {
  const least = isGood ? KEPT_AFTER_BUILDING : KEPT_EASILY;
  const levelAt = (sq: number) => game.cells[sq]!.l;
  const open = manage.filter(({ sq, build }) => build && cash - housePrice(sq) >= least);
  const few = open.filter(({ sq }) => levelAt(sq) < 3);
  // The rise in rent for each unit of money spent on the house. The next level exists, because
  // `build` is only true below a hotel.
  const gain = (sq: number) => {
    const { rent } = EMLAK_BOARD[sq]!;
    return (rent![levelAt(sq) + 1]! - rent![levelAt(sq)]!) / housePrice(sq);
  };
  const site = highest(
    (few.length ? few : open).map(({ sq }) => sq),
    gain,
  );
  if (site !== undefined) return { op: 'build', sq: site };
  // Reached only when there is nothing to build. Twice the usual reserve must remain: 400 for a
  // good player, 800 for an easy one.
  const pledged = manage.find(({ sq, unmortgage }) => unmortgage && cash - unmortgageCost(sq) >= 2 * least);
  return pledged && { op: 'unmortgage', sq: pledged.sq };
}

/** An offer for the last square of a group: for one that does the same for its owner, else for money. */
function wishFor(game: Emlak, seat: number): GameOp | undefined {
  const { cash } = game.players[seat]!;
  for (const [sq, cell] of game.cells.entries()) {
    // A square without an owner, or that can't have one, counts as this seat's own, so the next
    // line skips it.
    const to = cell?.o ?? seat;
    if (to === seat || !completes(game, seat, sq)) continue;
    // Never asked counts as five laps before the start, which lets the first offer through. After
    // an offer in lap 3 the next may come in lap 8.
    if (game.lap - (game.asked[`${seat} ${to} ${sq}`] ?? -OFFER_AGAIN) < OFFER_AGAIN) continue;
    // Squares of the wanted colour are no gifts: handing one over would break the very group this
    // is for.
    const gifts = squaresOf(game, seat).filter(
      (own) => groupOf(own) !== groupOf(sq) && completes(game, to, own),
    );
    const gift = highest(gifts, (own) => -Math.abs(squarePrice(own) - squarePrice(sq)));
    const difference = squarePrice(sq) - (gift === undefined ? 0 : squarePrice(gift));
    // For a square of 200 and a gift of 260 the difference is -60: no money is given and 60 asked,
    // or less if the owner has less. Without a gift the offer is 2.5 × 200 = 500.
    const deal: EmlakDeal = {
      give: gift === undefined ? [] : [gift],
      get: [sq],
      give_cash: gift === undefined ? Math.ceil(FOR_A_GROUP * squarePrice(sq)) : Math.max(0, difference),
      get_cash: gift === undefined ? 0 : Math.min(Math.max(0, -difference), game.players[to]!.cash),
    };
    if (deal.give_cash === 0 || cash - deal.give_cash >= KEPT) return { op: 'trade', to, ...deal };
  }
  return undefined;
}

/** A group for both at about the same prices; else the last square of somebody's group is worth more than its price. */
function isFair(game: Emlak, seat: number, partner: number, deal: EmlakDeal): boolean {
  const { give, get, give_cash, get_cash } = deal;
  if (give_cash && game.players[seat]!.cash - give_cash < KEPT) return false;
  const sum = (squares: readonly number[], worth: (sq: number) => number) =>
    squares.reduce((total, sq) => total + worth(sq), 0);
  // A mortgaged square is worth less by what it costs to free it.
  const price = (sq: number) => squarePrice(sq) - (game.cells[sq]!.m ? unmortgageCost(sq) : 0);
  const isForBoth =
    get.some((sq) => completes(game, seat, sq)) && give.some((sq) => completes(game, partner, sq));
  if (isForBoth) return sum(get, price) + get_cash >= sum(give, price) + give_cash;
  const wanted = (who: number) => (sq: number) => price(sq) * (completes(game, who, sq) ? FOR_A_GROUP : 1);
  // Breaking up an own group costs 2.5 prices, and so does completing the partner's. A last square
  // of 200 thus goes for 500, just what `wishFor` offers in money.
  const lost = (sq: number) =>
    isCity(sq) && holdsGroup(game, seat, groupOf(sq)) ? FOR_A_GROUP * price(sq) : wanted(partner)(sq);
  return sum(get, wanted(seat)) + get_cash >= sum(give, lost) + give_cash;
}
