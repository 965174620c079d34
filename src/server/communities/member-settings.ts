/** What members are called and look like in a server, and which roles they have. */
import { NICKNAME_MAX } from '../../domain/limits.ts';
import { PERMISSIONS, outranks } from '../../domain/permissions.ts';
import type { Id, Member } from '../../domain/records.ts';
import { BIO_RULES, readArtId } from '../accounts/people.ts';
import { route, type Area, type Call } from '../area.ts';
import type { Value } from '../core/database.ts';
import { forbidden } from '../core/errors.ts';
import type { Korva } from '../core/korva.ts';
import { cleanName } from '../core/names.ts';
import { audit } from './audit-log.ts';
import { recountFor } from '../messages/unread-counts.ts';
import { getMember, sendMemberUpdate } from './members.ts';
import { listRoles } from './roles.ts';
import { beforeRolesChange } from './sight.ts';

/**
 * Changes a member's profile, nickname and roles within one server. Each route checks the rights,
 * writes, and ends in `sendMemberUpdate`, which reads the member anew and shows the others what is
 * stored. Profile and nickname are columns of the membership and share `updateMember`; roles are
 * rows of their own and are compared with the stored ones first.
 */
export const memberSettings: Area = {
  name: 'member-settings',
  routes: [
    route('PATCH /api/servers/:server/members/@me/profile', ({ korva, user, params, body }) => {
      korva.rights.requireInServer(params.server, user.id);
      const patch: Record<string, Value> = {};
      if (body.has('avatar')) {
        patch.avatar = readArtId(body, 'avatar');
        // A new picture without a moving version clears the old one, which would otherwise go on
        // showing the picture before. Sent without `avatar`, a moving version is ignored.
        patch.avatar_animated = body.has('avatar_animated') ? readArtId(body, 'avatar_animated') : null;
      }
      if (body.has('bio')) {
        patch.bio = body.textOrNull('bio', BIO_RULES);
      }
      updateMember(korva, params.server, user.id, patch);
      sendMemberUpdate(korva, params.server, user.id, ['avatar', 'avatar_animated', 'bio']);
    }),
    route('PATCH /api/servers/:server/members/:user', changeNick),
    route('PUT /api/servers/:server/members/:user/roles', changeRoles),
  ],
};

/**
 * The keys become part of the SQL text, so they must be column names written in the code and never
 * come from a request; the values are bound. An empty patch writes nothing.
 */
export function updateMember({ db }: Korva, serverId: Id, userId: Id, patch: Record<string, Value>): void {
  for (const [column, value] of Object.entries(patch)) {
    db.run(`UPDATE members SET ${column} = ? WHERE server_id = ? AND user_id = ?`, value, serverId, userId);
  }
}

function changeNick({ korva, user, params, body }: Call<'PATCH /api/servers/:server/members/:user'>): {
  nick: string | null;
} {
  const serverId = params.server;
  const userId = params.user === '@me' ? user.id : params.user;
  korva.rights.requireInServer(serverId, user.id);
  // Called for its error: for somebody outside the server the update would match no row and say
  // nothing.
  getMember(korva, serverId, userId);
  if (userId !== user.id) {
    korva.rights.requireInServer(serverId, user.id, PERMISSIONS.MANAGE_NICKNAMES);
    korva.rights.requireRank(serverId, user.id, userId);
  }
  const nick = body.textOrNull('nick', {
    max: NICKNAME_MAX,
    message: 'Takma ad en fazla 32 karakter olabilir.',
  });
  // Null, or a name of which `cleanName` leaves nothing, takes the nickname away.
  updateMember(korva, serverId, userId, { nick: cleanName(nick ?? '') || null });
  return { nick: sendMemberUpdate(korva, serverId, userId, ['nick']).nick };
}

/**
 * Pages send the whole list. Only its difference to the stored one is judged, so that an old list can't give back
 * a role that somebody higher has taken away.
 */
function changeRoles({
  korva,
  user,
  params,
  body,
}: Call<'PUT /api/servers/:server/members/:user/roles'>): Member {
  const serverId = params.server;
  const userId = params.user;
  const held = korva.rights.requireInServer(serverId, user.id, PERMISSIONS.MANAGE_ROLES);
  const { roles: stored, user: member } = getMember(korva, serverId, userId);
  // Nobody outranks themselves, so their own roles skip this check; the one on each changed role
  // still holds.
  if (userId !== user.id) korva.rights.requireRank(serverId, user.id, userId);

  const wanted = body.ids('roles');
  const changed = listRoles(korva, serverId).filter(
    ({ id }) => id !== serverId && stored.includes(id) !== wanted.includes(id),
  );
  // One role too high refuses the whole request before anything is written.
  if (changed.some((role) => !outranks(held, role.position))) {
    throw forbidden('Yalnızca kendi en üst rolünün altındaki rolleri verip alabilirsin.');
  }
  if (changed.length) {
    // Called while the old roles are still stored; the writes have to stay below it.
    beforeRolesChange(korva, serverId, userId);
    const added = changed.filter(({ id }) => wanted.includes(id));
    const removed = changed.filter(({ id }) => stored.includes(id));
    for (const { id } of added) korva.db.insert('member_roles', { user_id: userId, role_id: id });
    for (const { id } of removed) {
      korva.db.run('DELETE FROM member_roles WHERE user_id = ? AND role_id = ?', userId, id);
    }
    recountFor(korva, userId, changed);
    const details = { added: added.map((role) => role.name), removed: removed.map((role) => role.name) };
    audit(korva, serverId, user.id, 'member_roles', { target: member.display_name, details });
  }
  // No field needs naming, as the roles are part of every update. It is sent even if nothing
  // changed, which sets right a page with an old list.
  return sendMemberUpdate(korva, serverId, userId, []);
}
