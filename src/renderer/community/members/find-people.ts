import { foldForSearch } from '../../../domain/fold.ts';
import type { Member, User } from '../../../domain/records.ts';
import { compareByDisplayName } from '../../core/store/index.ts';

const sorted = new WeakMap<readonly Member[], readonly Member[]>();

/** By name; once for each list of the store, as sorting thousands takes longer than drawing them. */
export function sortPeople(members: readonly Member[]): readonly Member[] {
  const known = sorted.get(members) ?? members.toSorted(compareByDisplayName);
  sorted.set(members, known);
  return known;
}

/** By what an account is called, also as "@name#0042". */
export function findPeople<Entry extends { user: User }>(
  people: readonly Entry[],
  query: string,
): readonly Entry[] {
  const words = foldForSearch(query.trim()).replace(/^@/, '');
  if (!words) return people;
  return people.filter(({ user: { display_name, username, tag } }) =>
    foldForSearch(`${display_name} ${username}#${tag}`).includes(words),
  );
}
