/** What a reload would take away: the page starts itself anew only when there is none. */
import { TEXT_FIELD } from './hands.ts';

const holders = new Set<() => boolean>();

/** For whoever holds work that isn't kept. Returns what ends it. */
export function holdWork(isUnfinished: () => boolean): () => void {
  holders.add(isUnfinished);
  return () => holders.delete(isUnfinished);
}

export const isAnythingUnfinished = (): boolean =>
  hasTypedText(document) || [...holders].some((holds) => holds());

const typedIn = new WeakSet<EventTarget>();
window.addEventListener('input', ({ target }) => void (target && typedIn.add(target)), true);

/** Somebody has written something that still stands in its field. What is searched for is written again at once. */
export const hasTypedText = (place: ParentNode): boolean =>
  [...place.querySelectorAll<HTMLInputElement>(TEXT_FIELD)].some(
    (field) => typedIn.has(field) && field.type !== 'search' && field.value,
  );
