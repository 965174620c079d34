import { type MouseEvent, type PointerEvent, useState } from 'react';

/** A hand that clicks several times doesn't lie still, and a finger comes down beside where it was. */
const STILL = { hand: 6, finger: 20 };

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
  const follow = ({ pointerType, clientX, clientY }: PointerEvent) => {
    const still = pointerType === 'touch' ? STILL.finger : STILL.hand;
    if (held && Math.hypot(clientX - held.x, clientY - held.y) > still) setHeld(undefined);
  };
  return {
    heldAt: (place: number): Row | undefined => (held?.place === place ? held.row : undefined),
    /** To be called with the click on a button at this place; the keyboard goes along with its row by itself. */
    hold: (row: Row, place: number, { detail, clientX: x, clientY: y }: MouseEvent) =>
      setHeld(detail ? { row, place, x, y } : undefined),
    /** Goes to the list around the rows. */
    whileHeld: {
      'data-own-moves': true,
      ...(held && {
        onPointerMove: follow,
        onPointerDown: follow,
        // A finger leaves with every touch.
        onPointerLeave: ({ pointerType }: PointerEvent) => pointerType !== 'touch' && setHeld(undefined),
      }),
    },
  };
}
