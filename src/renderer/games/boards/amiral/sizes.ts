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

/** Within these bounds, and whole. */
const clampFloor = (value: number, min: number, max: number): number =>
  Math.floor(Math.min(max, Math.max(min, value)));

interface RowCell {
  cell: number;
  /** Nothing but the seas and what is pressed. */
  bare: boolean;
}

/** The cell of a row below what stands `above` it, which goes where a finger needs the room. */
function inRowBelow(above: number, broadest: number, height: number): RowCell {
  const below = (taken: number) => Math.min(broadest, (height - GUTTER - taken) / SEA_SIZE);
  const bare = below(above) < LEAST_TARGET && below(0) > below(above);
  return { cell: below(bare ? 0 : above), bare };
}

interface PlacementLayout {
  row: boolean;
  bare?: boolean;
  cell: number;
}

/** `null` before the room is measured. */
export function placementLayout(size: Size | null, wide: boolean): PlacementLayout {
  if (!size) return { row: wide, cell: wide ? 42 : 34 };
  const [width, height] = [size.width - MARGIN, size.height - MARGIN];
  const [beside, under, buttons] = [240, 330, 40];
  const row = inRowBelow(CAPTION, (width - GUTTER - GAP - beside) / SEA_SIZE, height);
  const inColumn = Math.min(
    (width - GUTTER) / SEA_SIZE,
    (height - GUTTER - CAPTION - GAP - under) / SEA_SIZE,
  );
  // Where neither fits, what stands under the buttons is scrolled to.
  const alone = Math.min(24, (height - GUTTER - CAPTION - GAP - buttons) / SEA_SIZE);
  const isRow = wide ? row.cell >= 26 : row.cell > Math.max(alone, 1.25 * inColumn);
  return isRow
    ? { row: true, bare: row.bare, cell: clampFloor(row.cell, LEAST_TARGET, 50) }
    : { row: false, cell: clampFloor(Math.max(inColumn, alone), LEAST_TARGET, 50) };
}

/** In the corner above the other sea: as high as who sits there and the caption. */
const CORNER_CELL = 6;

interface SeaSizes {
  row: boolean;
  bare?: boolean;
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
  const inRow = (cells: number) => inRowBelow(STRIP + CAPTION, (width - 2 * GUTTER - GAP) / cells, height);
  if (isSpectator) {
    const { cell: row, bare } = inRow(2 * SEA_SIZE);
    const column = Math.min(
      (width - GUTTER) / SEA_SIZE,
      (height - 2 * (STRIP + GUTTER + CAPTION) - GAP) / (2 * SEA_SIZE),
    );
    const cell = clampFloor(Math.max(row, column), 12, 48);
    return { row: row >= column, bare: bare && row >= column, big: cell, small: cell };
  }

  // The small sea has 0.65 of the width of the big one, and stands above the panel.
  const { cell: row, bare } = inRow(16.5);
  const column = inColumn(width, height);
  if (row >= LEAST_TARGET && (wide ? row >= 22 : row > 1.25 * column.big)) {
    const above = bare ? 0 : CAPTION + 12 + PANEL.height;
    const small = Math.min(0.65 * row, (height - GUTTER - above) / SEA_SIZE);
    return { row: true, bare, big: clampFloor(row, 16, 56), small: clampFloor(small, 11, 40) };
  }
  if (column.big < LEAST_TARGET) {
    // In very little room the sea takes all of it, and the fleets are scrolled to.
    const alone = Math.min(width - GUTTER, height - STRIP - GUTTER - CAPTION) / SEA_SIZE;
    return { row: false, corner: true, big: clampFloor(alone, LEAST_TARGET, 56), small: CORNER_CELL };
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
