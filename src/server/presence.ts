/** Who is there, and as what they show themselves. */
import type { CustomStatus, Id, Presence, Status } from '../domain/records.ts';
import type { Area } from './area.ts';
import type { Korva } from './korva.ts';

export const presence: Area = {
  name: 'presence',
  ready: (korva, user) => ({ presence: ownPresence(korva, user.id) }),
};

/** The status that the user chose, as they see it themselves. */
export function ownPresence({ db }: Korva, userId: Id): Presence {
  const row = db.get<{ status: Status; custom_status: string | null }>(
    'SELECT status, custom_status FROM users WHERE id = ?',
    userId,
  )!;
  return {
    status: row.status,
    custom_status: JSON.parse(row.custom_status ?? 'null') as CustomStatus | null,
  };
}

/** What others see: "invisible" is offline for them. */
export function seenPresence(korva: Korva, userId: Id): { online: boolean; presence: Presence } {
  const own = ownPresence(korva, userId);
  const online = korva.hub.isConnected(userId) && own.status !== 'invisible';
  return { online, presence: { ...own, status: online ? own.status : 'offline' } };
}
