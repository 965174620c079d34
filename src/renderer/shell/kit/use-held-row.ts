import { type MouseEvent, type PointerEvent, useState } from 'react';

/** A hand that clicks several times doesn't lie still. */
const STILL = 6;

interface Held<Row> {
  row: Row;
  /** Where the pointer is. */
  place: number;
  x: number;
  y: number;
}

/**
 * For rows with buttons that move them: after a click another row lies under the pointer. Until the pointer moves, its
 * buttons go on acting on the one that they have moved.
 */
export function useHeldRow<Row>() {
  const [held, setHeld] = useState<Held<Row>>();
  return {
    heldAt: (place: number): Row | undefined => (held?.place === place ? held.row : undefined),
    /** To be called with the click on a button at this place; the keyboard goes along with its row by itself. */
    hold: (row: Row, place: number, { detail, clientX: x, clientY: y }: MouseEvent) =>
      setHeld(detail ? { row, place, x, y } : undefined),
    /** Goes to the list around the rows. */
    whileHeld: held && {
      onPointerMove: ({ clientX, clientY }: PointerEvent) => {
        if (Math.hypot(clientX - held.x, clientY - held.y) > STILL) setHeld(undefined);
      },
      onPointerLeave: () => setHeld(undefined),
    },
  };
}
