import type { Member } from '../../../domain/records.ts';
import { compareByDisplayName } from '../../core/store/index.ts';

export const sortPeople = (members: readonly Member[]): Member[] => members.toSorted(compareByDisplayName);

/** By what an account is called, also as "@name#0042". */
export function findPeople(members: readonly Member[], query: string): readonly Member[] {
  const words = lowerCase(query.trim()).replace(/^@/, '');
  if (!words) return members;
  return members.filter(({ user: { display_name, username, tag } }) =>
    lowerCase(`${display_name} ${username}#${tag}`).includes(words),
  );
}

/** Names are people's own words, whatever the language of the page. */
const lowerCase = (text: string): string => text.toLocaleLowerCase('tr');
