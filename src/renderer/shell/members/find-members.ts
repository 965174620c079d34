import type { Member, Role } from '../../../domain/records.ts';
import { lowerCase } from '../../core/text.ts';

/** Those whose name, user name or role contains the words. */
export function findMembers(members: readonly Member[], roles: readonly Role[], query: string): Member[] {
  const words = lowerCase(query.trim());
  if (!words) return [...members];
  const fitting = new Set(roles.filter(({ name }) => lowerCase(name).includes(words)).map(({ id }) => id));
  return members.filter(
    ({ user, nick, roles: held }) =>
      lowerCase(user.display_name).includes(words) ||
      lowerCase(nick ?? '').includes(words) ||
      user.username.toLowerCase().includes(words) ||
      held.some((id) => fitting.has(id)),
  );
}
