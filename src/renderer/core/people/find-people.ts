import { foldForSearch } from '../../../domain/fold.ts';
import type { User } from '../../../domain/records.ts';

/** Whether somebody is found by a part of their names; by nothing everybody is. */
export function peopleFinder(query: string): (user: Pick<User, 'display_name' | 'username'>) => boolean {
  const words = foldForSearch(query.trim());
  return ({ display_name, username }) =>
    foldForSearch(display_name).includes(words) || username.includes(words);
}
