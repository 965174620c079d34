/*
 * Finds members by one folded text in their names or roles; the fitting roles are collected first,
 * so each role name is folded once and not for each member.
 */
import { foldForSearch } from '../../../domain/fold.ts';
import type { Member, Role } from '../../../domain/records.ts';

/** Those whose name, user name or role contains the words. */
export function findMembers(members: readonly Member[], roles: readonly Role[], query: string): Member[] {
  const words = foldForSearch(query.trim());
  // A copy, so the caller's own list isn't handed out.
  if (!words) return [...members];
  const fitting = new Set(
    roles.filter(({ name }) => foldForSearch(name).includes(words)).map(({ id }) => id),
  );
  return members.filter(
    ({ user, nick, roles: held }) =>
      foldForSearch(user.display_name).includes(words) ||
      foldForSearch(nick ?? '').includes(words) ||
      user.username.includes(words) ||
      held.some((id) => fitting.has(id)),
  );
}
