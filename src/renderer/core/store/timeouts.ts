/** No frame tells the end of a member's timeout: the page ends it by itself. */
import type { Id, Time } from '../../../domain/records.ts';
import { serverNow } from '../server-time.ts';
import { emptyOnSignOut } from '../stores/sign-out.ts';
import { ClientStore } from './client-store.ts';
import { changeMember } from './events/members.ts';

/** Timers can't run longer. */
const LONGEST_WAIT_MS = 2 ** 31 - 1;
/** The news of what the server's clock shows takes a moment. */
const GRACE_MS = 250;

const timeoutExpiryTimers = new Map<string, ReturnType<typeof setTimeout>>();

export function scheduleTimeoutExpiry(serverId: Id, userId: Id, end: Time | null | undefined): void {
  const key = `${serverId}|${userId}`;
  clearTimeout(timeoutExpiryTimers.get(key));
  timeoutExpiryTimers.delete(key);
  const left = end ? Date.parse(end) - serverNow() : 0;
  if (left <= 0) return;
  const expire = () => {
    timeoutExpiryTimers.delete(key);
    if (Date.parse(end!) > serverNow()) return scheduleTimeoutExpiry(serverId, userId, end);
    ClientStore.setState(
      (state) =>
        changeMember(state, serverId, userId, (member) =>
          member.timeout_until === end ? { ...member, timeout_until: null } : member,
        ) ?? state,
    );
  };
  timeoutExpiryTimers.set(key, setTimeout(expire, Math.min(left + GRACE_MS, LONGEST_WAIT_MS)));
}

emptyOnSignOut(() => {
  for (const timer of timeoutExpiryTimers.values()) clearTimeout(timer);
  timeoutExpiryTimers.clear();
});
