import { useDeferredValue, useState } from 'react';
import type { Id, Message } from '../../../domain/records.ts';
import type { ListEntry } from './entries.ts';

/** The lowest that a message can be, in pixels. */
const LEAST_ROW_PX = 26;

/**
 * Which rows are in the picture that is painted now. All of them at once would take long, and the reader would feel it
 * as the channel opens and as older messages come. So some are drawn a moment later, always above the others, while
 * `ReadingPlace.hold` keeps in place what is read:
 * - A channel opens with as many of its newest rows as fill the window.
 * - Of a page of older messages the nearer half comes first. Not for a reader at the bottom, though: there another
 *   picture could take back the first step of who is about to leave it.
 * - Who is led further up at once, to the first new message or to the focused one, finds the rows there from the start.
 */
export function useDrawnRows(
  { items, count, isAtBottom }: { items: readonly Message[]; count: number; isAtBottom: boolean },
  focus: Id | undefined,
): {
  /** False in the first picture of a channel with more than fills the window. */
  isOpened: boolean;
  /** The message at which the rows begin for now, while a page of older ones is half drawn. */
  nearerHalf: Id | undefined;
  drawnOf(entries: readonly ListEntry[]): readonly ListEntry[];
} {
  const [firstRows] = useState(() => Math.ceil(window.innerHeight / LEAST_ROW_PX));
  const isOpened = useDeferredValue(true, count <= firstRows);
  const half = useNearerHalf(items);
  const nearerHalf = isAtBottom ? undefined : half;
  // The focus is forgotten as soon as its message is centred, which has to stay drawn.
  const [focused, setFocused] = useState(focus);
  if (focus && focus !== focused) setFocused(focus);

  return {
    isOpened,
    nearerHalf,
    drawnOf(entries) {
      const first = isOpened
        ? entries.findIndex(({ key }) => key === nearerHalf)
        : entries.length - firstRows;
      const goal = entries.findIndex(({ kind, key }) => kind === 'new' || key === focused);
      // With enough above the goal to fill the window.
      return entries.slice(Math.max(0, goal < 0 ? first : Math.min(first, goal - firstRows)));
    },
  };
}

/** Of a page of the history that has just come, the message at which its nearer half begins. */
function useNearerHalf(items: readonly Message[]): Id | undefined {
  const [oldest, setOldest] = useState(items[0]);
  // What a long list loses at its start is no news.
  const isOlder = items[0] && (!oldest || items[0].created_at < oldest.created_at);
  if (isOlder) setOldest(items[0]);
  const drawn = useDeferredValue(oldest);
  const added = items.findIndex(({ id }) => id === drawn?.id);
  return added > 0 ? items[added >> 1]!.id : undefined;
}
