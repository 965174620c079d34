/** Who plays for which chips. */

/** What one player has bet in a hand. */
export interface Stake {
  seat: number;
  amount: number;
  /** Has not folded. */
  isIn: boolean;
}

export interface Pot {
  amount: number;
  /** Who can win it. */
  seats: number[];
}

/** The part of the highest stake that nobody has matched: it goes back. */
export function unmatched(stakes: readonly Stake[]): { seat: number; amount: number } | null {
  const [first, second] = stakes.toSorted((a, b) => b.amount - a.amount);
  const amount = (first?.amount ?? 0) - (second?.amount ?? 0);
  return first?.isIn && amount > 0 ? { seat: first.seat, amount } : null;
}

/** The main pot first, then one more for each all-in that others have gone over. Folded chips stay in. */
export function potsOf(stakes: readonly Stake[]): Pot[] {
  const back = unmatched(stakes);
  const matched = stakes.map((stake) =>
    stake.seat === back?.seat ? { ...stake, amount: stake.amount - back.amount } : stake,
  );
  const players = matched.filter(({ isIn }) => isIn);
  const levels = [...new Set(players.map(({ amount }) => amount))].toSorted((a, b) => a - b);
  return levels
    .map((level, place) => {
      const from = levels[place - 1] ?? 0;
      const to = place === levels.length - 1 ? Infinity : level;
      const parts = matched.map(({ amount }) => Math.min(amount, to) - Math.min(amount, from));
      return {
        amount: parts.reduce((sum, part) => sum + part, 0),
        seats: players.filter(({ amount }) => amount >= level).map(({ seat }) => seat),
      };
    })
    .filter(({ amount }) => amount > 0);
}
