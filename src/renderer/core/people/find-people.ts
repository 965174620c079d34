import type { User } from '../../../domain/records.ts';

/** Whether somebody is found by a part of their names; by nothing everybody is. */
export function peopleFinder(query: string): (user: Pick<User, 'display_name' | 'username'>) => boolean {
  const words = query.trim().toLocaleLowerCase('tr');
  return ({ display_name, username }) =>
    display_name.toLocaleLowerCase('tr').includes(words) || username.toLowerCase().includes(words);
}
