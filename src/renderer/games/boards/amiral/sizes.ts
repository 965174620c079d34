/** How large the seas are drawn in the room that there is. All in pixels. */
import { SEA_SIZE } from '../../../../domain/games/amiral.ts';
import type { Size } from '../../kit/index.ts';

/** Of the letters and numbers, the caption, and who sits there. */
const GUTTER = 18;
const CAPTION = 22;
const STRIP = 40;
const GAP = 20;
/** Free on both sides together. */
const MARGIN = 24;
/** What stands beside or under the seas. */
const PANEL = { width: 170, height: 165 };
/** Smaller ones can't be met by a finger. */
const LEAST_TARGET = 19;
/** A lower room, as on a phone held sideways, has nothing but the seas and what is pressed. */
const LOW = 260;

/** Within these bounds, and whole. */
const clampFloor = (value: number, min: number, max: number): number =>
  Math.floor(Math.min(max, Math.max(min, value)));

/** `null` before the room is measured. */
export function placementLayout(size: Size | null, wide: boolean): { row: boolean; cell: number } {
  if (!size) return { row: wide, cell: wide ? 42 : 34 };
  const [width, height] = [size.width - MARGIN, size.height - MARGIN];
  const [beside, under, buttons] = [240, 330, 40];
  const caption = size.height < LOW ? 0 : CAPTION;
  const inRow = Math.min((width - GUTTER - GAP - beside) / SEA_SIZE, (height - GUTTER - caption) / SEA_SIZE);
  const inColumn = Math.min(
    (width - GUTTER) / SEA_SIZE,
    (height - GUTTER - CAPTION - GAP - under) / SEA_SIZE,
  );
  const row = size.height < LOW || (wide ? inRow >= 26 : inRow >= 24 && inRow > 1.25 * inColumn);
  // Where neither fits, what stands under the buttons is scrolled to.
  const alone = Math.min(24, (height - GUTTER - CAPTION - GAP - buttons) / SEA_SIZE);
  return { row, cell: clampFloor(row ? inRow : Math.max(inColumn, alone), LEAST_TARGET, 50) };
}

/** In the corner above the other sea: as high as who sits there and the caption. */
const CORNER_CELL = 6;

interface SeaSizes {
  row: boolean;
  /** The own sea stands above the other one's corner. */
  corner?: boolean;
  /** A cell of the sea that is fired at, and of the other one. */
  big: number;
  small: number;
}

export function seaLayoutSizes(size: Size | null, wide: boolean, isSpectator: boolean): SeaSizes {
  if (!size) {
    if (isSpectator) return { row: true, big: wide ? 34 : 17, small: wide ? 34 : 17 };
    return wide ? { row: true, big: 40, small: 26 } : { row: false, big: 34, small: 17 };
  }
  const [width, height] = [size.width - MARGIN, size.height - MARGIN];
  const above = size.height < LOW ? 0 : STRIP + CAPTION;
  const inRow = (seas: number) =>
    Math.min((width - 2 * GUTTER - GAP) / seas, (height - above - GUTTER) / SEA_SIZE);
  if (isSpectator) {
    const row = inRow(2 * SEA_SIZE);
    const column = Math.min(
      (width - GUTTER) / SEA_SIZE,
      (height - 2 * (STRIP + GUTTER + CAPTION) - GAP) / (2 * SEA_SIZE),
    );
    const cell = clampFloor(Math.max(row, column), 12, 48);
    return { row: row >= column, big: cell, small: cell };
  }

  // The small sea has 0.65 of the width of the big one, and stands above the panel.
  const row = inRow(16.5);
  const column = inColumn(width, height);
  if (wide ? row >= 22 : row > 1.25 * column.big) {
    const small = Math.min(0.65 * row, (height - GUTTER - CAPTION - 12 - PANEL.height) / SEA_SIZE);
    if (row >= LEAST_TARGET) {
      return { row: true, big: clampFloor(row, 16, 56), small: clampFloor(small, 11, 40) };
    }
  }
  if (column.big < LEAST_TARGET) {
    // In very little room the sea takes all of it, and the fleets are scrolled to.
    const alone = Math.min(width - GUTTER, height - STRIP - GUTTER - CAPTION) / SEA_SIZE;
    const corner = size.height >= LOW;
    return {
      row: false,
      corner,
      big: clampFloor(alone, LEAST_TARGET, 56),
      small: corner ? CORNER_CELL : column.small,
    };
  }
  return { row: false, big: clampFloor(column.big, 16, 56), small: clampFloor(column.small, 10, 30) };
}

/** The largest small sea that leaves the big one more than twice its size. */
function inColumn(width: number, height: number): { big: number; small: number } {
  const bigWith = (small: number) => {
    const under = Math.max(SEA_SIZE * small + GUTTER + CAPTION, PANEL.height);
    return Math.min(
      (width - GUTTER) / SEA_SIZE,
      (height - STRIP - GUTTER - CAPTION - GAP - under) / SEA_SIZE,
    );
  };
  let small = Math.floor(Math.min(22, (width - GUTTER - 12 - PANEL.width) / SEA_SIZE));
  while (small > 10 && bigWith(small) < 2.2 * small) small--;
  small = Math.max(10, small);
  return { big: bigWith(small), small };
}
