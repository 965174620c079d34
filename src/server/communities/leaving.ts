/** How people leave servers, and how a server changes hands or ends. */
import type { ServerFrames } from '../../domain/frames.ts';
import type { Id, Server } from '../../domain/records.ts';
import { route, type Area } from '../area.ts';
import { someAtOnce } from '../core/clock.ts';
import { forbidden, invalid } from '../core/errors.ts';
import { now } from '../core/times.ts';
import type { Korva } from '../core/korva.ts';
import { stopReading } from '../messages/read-states.ts';
import { leaveVoice, peopleInServersVoice, refreshFriendsIn, voiceStateOf } from '../voice/voice-states.ts';
import { sendPlaces } from './categories.ts';
import { listCategoryIds, listChannelIds } from './channels.ts';
import { deleteServer } from './deleted-servers.ts';
import { changeInterest } from './events.ts';
import { getMember } from './members.ts';
import { acceptRules, findRules } from './rules.ts';
import { getServer, updateServer } from './servers.ts';
import { beforeServerRightsChange } from './sight.ts';

/** In so many events somebody's interest ends at once when they leave; in the others a moment later. */
const MOST_INTERESTS = 10;

/**
 * Ends memberships, hands servers on and deletes them. An owner can't simply leave, so a server
 * isn't left without one: they transfer it to another member or delete it. Leaving goes through
 * `removeMember`, which takes the reason from its caller and clears up what hangs on the
 * membership. Throughout, whatever is still needed is read or copied before the rows that hold it
 * are gone.
 */
export const leaving: Area = {
  name: 'leaving',
  routes: [
    route('POST /api/servers/:server/leave', ({ korva, user, params }) => {
      const { owner } = korva.rights.requireInServer(params.server, user.id);
      if (owner) throw forbidden('Kendi sunucundan ayrılamazsın. Önce sahipliği devret ya da sunucuyu sil.');
      removeMember(korva, params.server, user.id, 'left');
    }),
    route('POST /api/servers/:server/transfer', ({ korva, user, params, body }): Server => {
      const serverId = params.server;
      requireOwner(korva, serverId, user.id);
      // Throws for somebody who isn't in the server, so only a member can become its owner.
      const { user: next } = getMember(korva, serverId, body.id('user_id'));
      if (next.bot) throw invalid('Bir bot sunucunun sahibi olamaz.');
      // The owner sees every channel.
      beforeServerRightsChange(korva, serverId, [user.id, next.id]);
      // These were their own rules: nobody welcomes them with those.
      if (findRules(korva, serverId)) acceptRules(korva, serverId, user.id);
      return updateServer(korva, serverId, { owner_id: next.id });
    }),
    route('DELETE /api/servers/:server', ({ korva, user, params }) => {
      const serverId = params.server;
      requireOwner(korva, serverId, user.id);
      // Taken before the server is deleted, because the news goes out to them afterwards.
      const members = korva.rights.members(serverId);
      for (const userId of peopleInServersVoice(korva, serverId)) leaveVoice(korva, userId);
      deleteServer(korva, serverId);
      korva.hub.send(members, 'server_remove', { server_id: serverId, reason: 'deleted' });
    }),
  ],
};

/**
 * Goes by the `owner` flag alone: no permission, however high, stands in for it.
 */
function requireOwner({ rights }: Korva, serverId: Id, userId: Id): void {
  if (!rights.requireInServer(serverId, userId).owner)
    throw forbidden('Bunu yalnızca sunucunun sahibi yapabilir.');
}

/** Ends a membership: out of voice first, then the member's pages and those of the others are told. */
export function removeMember(
  korva: Korva,
  serverId: Id,
  userId: Id,
  reason: ServerFrames['server_remove']['reason'],
): void {
  const { db, hub, rights } = korva;
  getServer(korva, serverId);
  // Somebody may be in the voice of another server; that goes on.
  if (voiceStateOf(korva, userId)?.server_id === serverId) leaveVoice(korva, userId);
  // Has to run while the row in `members` still exists. Only a timeout that still runs or a set
  // flag is worth a row; for a null timeout the comparison doesn't hold. `joinServer` takes the
  // marks back up.
  db.run(
    `INSERT OR REPLACE INTO kept_marks SELECT server_id, user_id, timeout_until, server_muted, server_deafened
     FROM members WHERE server_id = ? AND user_id = ? AND (timeout_until > ? OR server_muted OR server_deafened)`,
    serverId,
    userId,
    now(),
  );
  // `member_roles` names no server, so it is found through the roles; those in other servers stay.
  db.run(
    'DELETE FROM member_roles WHERE user_id = ? AND role_id IN (SELECT id FROM roles WHERE server_id = ?)',
    userId,
    serverId,
  );
  const interests = db.all<{ id: Id }>(
    `SELECT event_id AS id FROM event_interests JOIN events ON events.id = event_id
     WHERE user_id = ? AND server_id = ? AND status IN ('scheduled', 'active')`,
    userId,
    serverId,
  );
  const loseInterest = ({ id }: { id: Id }) => void changeInterest(korva, id, userId, false);
  // With 25 interests, 10 end here and the other 15 after the membership is gone.
  someAtOnce('lost interests', korva, interests, loseInterest, MOST_INTERESTS);
  db.run('DELETE FROM members WHERE server_id = ? AND user_id = ?', serverId, userId);
  takeAllowedBack(korva, serverId, userId);
  stopReading(korva, userId, serverId);
  hub.send([userId], 'server_remove', { server_id: serverId, reason });
  refreshFriendsIn(korva, serverId, [userId]);
  hub.send(rights.members(serverId), 'member_leave', { server_id: serverId, user_id: userId });
}

/** What somebody alone was allowed goes with their membership; what they were denied stays, should they come back. */
function takeAllowedBack(korva: Korva, serverId: Id, userId: Id): void {
  const { db, rights } = korva;
  // Only overwrites for this person count, not those for roles, and only where something is
  // allowed. The places are collected now, since after the change nothing would tell which ones to
  // send.
  const places = [...listChannelIds(korva, serverId), ...listCategoryIds(korva, serverId)].filter((id) =>
    rights.overwritesOf(serverId, id).some(({ target_id, allow }) => target_id === userId && allow),
  );
  if (!places.length) return;
  // The ids go in as one JSON array, so one placeholder is enough for any number of places.
  const own = 'target_id = ? AND holder_id IN (SELECT value FROM json_each(?))';
  db.run(`UPDATE overwrites SET allow = 0 WHERE ${own}`, userId, JSON.stringify(places));
  // An overwrite that allows 4 and denies 8 keeps its 8. One that allows 4 and denies 0 would say
  // nothing any more, so its row goes.
  db.run(`DELETE FROM overwrites WHERE deny = 0 AND ${own}`, userId, JSON.stringify(places));
  sendPlaces(korva, serverId, places);
}
