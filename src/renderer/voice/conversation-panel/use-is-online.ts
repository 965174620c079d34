import type { Id } from '../../../domain/records.ts';
import { ClientStore, type ClientState, valuesOf } from '../../core/store/index.ts';
import { findMember, isMemberOnline } from '../../core/stores/index.ts';

/** Somebody who is neither a friend nor in a loaded server counts as offline. */
export const useIsOnline = (userId: Id): boolean => ClientStore((state) => isOnline(state, userId));

function isOnline({ me, friends, details, presence }: ClientState, userId: Id): boolean {
  if (me?.id === userId) return true;
  const friend = friends[userId];
  // Of people who only asked to be friends the server tells nothing.
  if (friend?.status === 'friend') return friend.online;
  for (const { members } of valuesOf(details)) {
    const member = findMember(members, userId);
    if (member) return isMemberOnline(presence, member);
  }
  return false;
}
