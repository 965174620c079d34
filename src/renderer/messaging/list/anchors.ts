/** Finds what stands in the view again after something above it has become higher, lower, or has gone. */

export interface Anchor {
  element: Element;
  /** Pixels below the start of all the content: scrolling doesn't change it. */
  place: number;
}

/** From top to bottom. The parts of a message, not the whole: its header goes when it joins a group. */
const BLOCKS = '.message-column > *, .message.joined, .blocked-bar';
const ENOUGH = 4;

/** The first blocks that begin in the view. When one of them goes, the next still tells the place. */
export function anchorsInView(list: HTMLElement): Anchor[] {
  const blocks = [...list.querySelectorAll(BLOCKS)];
  const view = list.getBoundingClientRect();
  const topOf = (place: number) => blocks[place]?.getBoundingClientRect().top ?? Number.POSITIVE_INFINITY;
  let first = 0;
  for (let end = blocks.length; first < end;) {
    const middle = (first + end) >> 1;
    if (topOf(middle) < view.top) first = middle + 1;
    else end = middle;
  }
  // A single block can be higher than the view.
  if (topOf(first) >= view.bottom) first = Math.max(0, first - 1);
  return blocks.slice(first, first + ENOUGH).map((element) => ({ element, place: placeOf(element, list) }));
}

/** How far the first anchor that is still there has moved within the content. */
export function shiftOf(anchors: readonly Anchor[], list: HTMLElement): number {
  const anchor = anchors.find(({ element }) => list.contains(element));
  return anchor ? placeOf(anchor.element, list) - anchor.place : 0;
}

/** How far an element's top is below the top of the list. */
export const offset = (element: Element, list: Element): number =>
  element.getBoundingClientRect().top - list.getBoundingClientRect().top;

const placeOf = (element: Element, list: HTMLElement): number => offset(element, list) + list.scrollTop;
