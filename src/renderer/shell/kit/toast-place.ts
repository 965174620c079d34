import { useLayoutEffect, useState } from 'react';

/** Of a toast, and from the window's edge. In pixels. */
const WIDTH = 356;
/** Until one has been drawn. */
const HEIGHT = 76;
const EDGE = 20;
const GAP = 12;
/** Narrower windows have toasts as wide as they are. */
const NARROW = 600;

/** Watched all the time: toasts stand at its left where there is room. */
const BESIDE_TOASTS = '[data-beside-toasts]';
const CONTROLS = 'button, input, textarea, canvas, [tabindex]';
const UNDER_TOASTS = `[data-under-toasts] :is(${CONTROLS}), [data-under-toasts="whole"]`;
const LOOK_MS = 250;
const FRONT = '[data-sonner-toast][data-front="true"]';

/**
 * How far from the window's edges toasts stand: at the bottom right, or beside what has `data-beside-toasts`, but above
 * what is pressed there, which are the controls of everything that has `data-under-toasts`, or with "whole" all that is
 * read there too. They rise when something comes, and don't sink while one is shown.
 * Where controls fill the window they stand at its upper edge: what sends and saves lies at the lower one.
 */
export function useToastPlace(isShown: boolean): { bottom: number; right: number } {
  const [bottom, setBottom] = useState(EDGE);
  const [right, setRight] = useState(EDGE);
  useLayoutEffect(() => {
    if (!isShown) return;
    let highest = EDGE;
    const look = () => {
      const height = document.querySelector<HTMLElement>(FRONT)?.offsetHeight ?? HEIGHT;
      const side = freeSide();
      highest = Math.max(highest, freePlace(height, side));
      setRight(side);
      setBottom(Math.min(highest, window.innerHeight - EDGE - height));
    };
    look();
    const timer = setInterval(look, LOOK_MS);
    return () => clearInterval(timer);
  }, [isShown]);
  return { bottom, right };
}

/** From the window's right edge: there, or beside what is watched. */
function freeSide(): number {
  const watched = document.querySelector(BESIDE_TOASTS);
  if (!watched || window.innerWidth <= NARROW) return EDGE;
  const box = watched.getBoundingClientRect();
  const isThere = box.right > window.innerWidth - EDGE - WIDTH && isInFront(watched, box);
  return isThere && box.left >= WIDTH + GAP ? window.innerWidth - box.left + GAP : EDGE;
}

/** The lowest place where nothing is covered, though it may be above the window. */
function freePlace(height: number, right: number): number {
  const { innerWidth, innerHeight } = window;
  const left = innerWidth <= NARROW ? 0 : innerWidth - right - WIDTH;
  const controls = [...document.querySelectorAll(UNDER_TOASTS)]
    .map((control) => ({ control, box: control.getBoundingClientRect() }))
    .filter(({ box }) => box.width > 1 && box.right > left && box.left < innerWidth - right)
    .toSorted((a, b) => b.box.bottom - a.box.bottom);
  let place = EDGE;
  for (const { control, box } of controls) {
    const isFree = box.top >= innerHeight - place || box.bottom <= innerHeight - place - height;
    if (!isFree && isInFront(control, box)) place = innerHeight - box.top + GAP;
  }
  return place;
}

/** Settings and dialogs cover what lies behind them, and lists what they are scrolled past. */
function isInFront(control: Element, { left, top, width, height }: DOMRect): boolean {
  const hits = document.elementsFromPoint(left + width / 2, top + height / 2);
  const front = hits.find((hit) => !hit.closest('[data-sonner-toaster]'));
  const region = control.closest(`[data-under-toasts], ${BESIDE_TOASTS}`)!;
  return front !== undefined && region.contains(front);
}
