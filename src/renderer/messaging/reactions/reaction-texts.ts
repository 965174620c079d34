/** Who reacted, in a few words. */
import type { Id, Reaction, Reactor } from '../../../domain/records.ts';
import { isBlocked } from '../../core/people/index.ts';
import { translate } from '../../core/translate.ts';

/**
 * Up to three people are all named. From four on only two are, so with nobody blocked 4 people
 * give two names and “2 more”, not three names and “1 more”.
 */
const MOST_NAMES = 3;

/** As long as the names aren't known. */
export function reactionSummaryText({ count, me }: Pick<Reaction, 'count' | 'me'>): string {
  if (!me) return translate('{n} kişi tepki verdi', { n: count });
  return count <= 1
    ? translate('Sen tepki verdin')
    : translate('Sen ve {n} kişi daha tepki verdiniz', { n: count - 1 });
}

/** People whom I blocked are counted, not named. */
export function reactorNamesText(reactors: readonly Reactor[], count: number, myId: Id | undefined): string {
  const me = reactors.some(({ user }) => user.id === myId);
  const others = reactors
    .filter(({ user }) => user.id !== myId && !isBlocked(user.id))
    .map(({ user, nick }) => nick || user.display_name);
  const all = me ? [translate('Sen'), ...others] : others;
  // The list and the count can be out of step. The larger one is taken, so `n` can't fall below 0.
  const total = Math.max(count, reactors.length);
  const shown = all.slice(0, total <= MOST_NAMES ? MOST_NAMES : MOST_NAMES - 1);
  const n = total - shown.length;
  const last = shown.at(-1);
  // Nobody can be named: the list is empty or holds only blocked people.
  if (!last) return translate('{n} kişi tepki verdi', { n: total });
  // Blocked people are in `total` but not in `all`, so they end up here: me and two blocked make
  // one name and n = 2.
  if (n > 0) {
    const names = shown.join(', ');
    return me
      ? translate('{names} ve {n} kişi daha tepki verdiniz', { names, n })
      : translate('{names} ve {n} kişi daha tepki verdi', { names, n });
  }
  if (shown.length === 1) {
    return me ? translate('Sen tepki verdin') : translate('{name} tepki verdi', { name: last });
  }
  const names = shown.slice(0, -1).join(', ');
  return me
    ? translate('{names} ve {last} tepki verdiniz', { names, last })
    : translate('{names} ve {last} tepki verdi', { names, last });
}
