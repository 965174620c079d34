/** Deleting servers. Nobody finds them from then on; what belonged to them goes little by little. */
import type { Id } from '../../domain/records.ts';
import type { Area } from '../area.ts';
import { every } from '../core/clock.ts';
import type { Korva } from '../core/korva.ts';
import { listChannelIds } from './channels.ts';
import { deleteChannels } from './deleted-channels.ts';

const PORTION_MS = 10;
/** What a large server has thousands of. The rest goes with the server itself. */
const LARGE = [
  'members',
  'kept_marks',
  'accepted_rules',
  'game_scores',
  'audit_entries',
  'bans',
  'sounds',
  'emojis',
  'events',
  'invites',
];

export const deletedServers: Area = {
  name: 'deleted-servers',
  start: (korva) => every(0.1, 'deleted servers', korva, () => forgetPortion(korva)),
};

export function deleteServer(korva: Korva, serverId: Id): void {
  deleteChannels(korva, listChannelIds(korva, serverId));
  // Overwrites belong to channels or to categories, so no table takes them along.
  korva.db.run(
    'DELETE FROM overwrites WHERE holder_id IN (SELECT id FROM categories WHERE server_id = ?)',
    serverId,
  );
  korva.db.update('servers', serverId, { deleted: 1 });
}

function forgetPortion({ db }: Korva): void {
  const server = db.get<{ id: Id }>('SELECT id FROM servers WHERE deleted = 1 LIMIT 1');
  if (!server) return;
  const end = performance.now() + PORTION_MS;
  const forgetSome = (table: string, where: string) =>
    db.run(
      `DELETE FROM ${table} WHERE rowid IN (SELECT rowid FROM ${table} WHERE ${where} LIMIT 50)`,
      server.id,
    ) > 0;
  let left = true;
  while (left && performance.now() < end) {
    left =
      forgetSome('member_roles', 'role_id IN (SELECT id FROM roles WHERE server_id = ?)') ||
      LARGE.some((table) => forgetSome(table, 'server_id = ?'));
  }
  if (!left) db.run('DELETE FROM servers WHERE id = ?', server.id);
}
