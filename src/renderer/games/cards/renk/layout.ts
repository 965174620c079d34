/** Where everything lies on the table. */

export interface Place {
  /** Per cent of the room above the hand. */
  x: number;
  y: number;
  /** At least so many pixels from the top. */
  top: number;
}

const place = (x: number, y: number, top: number): Place => ({ x, y, top });

/** The places of so many opponents, in seat order after me: clockwise from the left. */
export const OPPONENT_LAYOUTS: Record<number, readonly Place[]> = {
  1: [place(50, 16, 56)],
  2: [place(25, 18, 60), place(75, 18, 60)],
  3: [place(12, 44, 132), place(50, 16, 56), place(88, 44, 132)],
  4: [place(11, 44, 136), place(32, 18, 60), place(68, 18, 60), place(89, 44, 136)],
  5: [place(10, 46, 140), place(27, 20, 66), place(50, 16, 56), place(73, 20, 66), place(90, 46, 140)],
};

/** A finger has to hit what is to be seen of it. */
const LEAST_CARD = 44;

/** As large as a table of this height has room for. */
export function cardWidths(height: number, wide: boolean): { hand: number; pile: number } {
  const hand = Math.max(LEAST_CARD, Math.min(0.15 * height, wide ? 84 : 60));
  return { hand, pile: 0.9 * hand };
}

/** How a card lies on the pile: each play has its own way. */
export const cardJitter = (play: number): { tilt: number; x: number; y: number } => ({
  tilt: ((play * 73) % 31) - 15,
  x: ((play * 37) % 9) - 4,
  y: (((play + 3) * 37) % 9) - 4,
});

const FAN_LIMITS = {
  /** Pixels above the cards, for one that is raised. */
  above: 24,
  /** Pixels free on each side. */
  side: 12,
  /** Cards closer together than this lie straighter, then the fan scrolls. */
  step: 22,
  scrollStep: 14,
  /** The point that cards turn around, in card heights below their upper edge. */
  pivot: 1.2,
};

export { FAN_LIMITS };

/** The left and the right end of a card turned by so many degrees, from where its left edge was. */
function rotatedCardSpan(degrees: number, width: number): [number, number] {
  const height = 1.5 * width;
  const angle = (degrees * Math.PI) / 180;
  const ends = [0, width].flatMap((x) =>
    [0, height].map(
      (y) =>
        width / 2 + (x - width / 2) * Math.cos(angle) - (y - FAN_LIMITS.pivot * height) * Math.sin(angle),
    ),
  );
  return [Math.min(...ends), Math.max(...ends)];
}

interface FanLayout {
  /** Pixels from card to card. */
  step: number;
  /** Degrees from card to card. */
  spread: number;
  total: number;
  /** Added to every card, so that the fan begins at 0. */
  offset: number;
  scroll: boolean;
}

export function handFanLayout(count: number, width: number, room: number): FanLayout {
  const gaps = count - 1;
  const extent = (spread: number, step: number) => {
    const [from] = rotatedCardSpan((-gaps / 2) * spread, width);
    const [, to] = rotatedCardSpan((gaps / 2) * spread, width);
    return { total: to + step * gaps - from, offset: -from };
  };
  const widest = Math.min(4, 36 / Math.max(1, count));
  for (const spread of [widest, widest / 2, 0]) {
    const step = gaps > 0 ? Math.min(0.62 * width, (room - extent(spread, 0).total) / gaps) : 0;
    if (gaps <= 0 || step >= FAN_LIMITS.step) {
      return { step, spread, ...extent(spread, step), scroll: false };
    }
  }
  const step = Math.max(FAN_LIMITS.scrollStep, (room - width) / gaps);
  const { total, offset } = extent(0, step);
  return { step, spread: 0, total, offset, scroll: total > room + 2 * FAN_LIMITS.side };
}

/** Pixels that a card lies lower than the middle of its fan. */
export const fanDrop = (fromMiddle: number, spread: number): number => (fromMiddle ** 2 * 0.35 * spread) / 4;
