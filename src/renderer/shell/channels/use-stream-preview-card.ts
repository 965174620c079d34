/*
 * Holds the open state of a card shown on hover, with a single timer for both opening and closing.
 * Each enter or leave cancels what was pending, so moving from row to card within 180 ms keeps it
 * open.
 */
import { useEffect, useMemo, useRef, useState } from 'react';

const OPEN_MS = 350;
const CLOSE_MS = 180;

export type StreamPreviewCard = ReturnType<typeof useStreamPreviewCard>;

/** Opens while the pointer rests on the row, and stays while it is on the card. */
export function useStreamPreviewCard(isAllowed: boolean) {
  const [isOpen, setOpen] = useState(false);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);
  const controls = useMemo(() => {
    const wait = (open: boolean, ms: number) => {
      clearTimeout(timer.current);
      timer.current = setTimeout(() => setOpen(open), ms);
    };
    return {
      close() {
        clearTimeout(timer.current);
        setOpen(false);
      },
      pointer: {
        onPointerEnter: () => wait(true, OPEN_MS),
        onPointerLeave: () => wait(false, CLOSE_MS),
      },
    };
  }, []);
  // Closes the state as well as the result; otherwise the card would reappear by itself once it is
  // allowed again.
  if (isOpen && !isAllowed) setOpen(false);
  return { ...controls, isOpen: isOpen && isAllowed };
}
