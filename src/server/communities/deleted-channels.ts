/**
 * Deleting channels. Nobody sees them from then on; their messages go little by little, since deleting a large
 * history at once would keep everybody waiting.
 */
import type { Id } from '../../domain/records.ts';
import type { Area } from '../area.ts';
import { every } from '../core/clock.ts';
import type { Korva } from '../core/korva.ts';

const PORTION_MS = 10;

export const deletedChannels: Area = {
  name: 'deleted-channels',
  start: (korva) => every(0.1, 'deleted channels', korva, () => forgetPortion(korva)),
};

/** Takes channels away, forums with their posts. Without a server and without people nobody has rights in them. */
export function deleteChannels({ db }: Korva, ids: readonly Id[]): void {
  db.run(
    `UPDATE channels SET kind = 'deleted', server_id = NULL, category_id = NULL, parent_id = NULL
     WHERE id IN (SELECT value FROM json_each(?1)) OR parent_id IN (SELECT value FROM json_each(?1))`,
    JSON.stringify(ids),
  );
  db.run('DELETE FROM overwrites WHERE holder_id IN (SELECT value FROM json_each(?))', JSON.stringify(ids));
}

function forgetPortion({ db }: Korva): void {
  const channel = db.get<{ id: Id }>(
    "SELECT id FROM channels WHERE server_id IS NULL AND kind = 'deleted' LIMIT 1",
  );
  if (!channel) return;
  const end = performance.now() + PORTION_MS;
  let left = true;
  while (left && performance.now() < end) {
    const messages = 'SELECT id FROM messages WHERE channel_id = ? LIMIT 20';
    const readers = 'SELECT user_id FROM read_states WHERE channel_id = ?1 LIMIT 200';
    left =
      db.run(`DELETE FROM messages WHERE id IN (${messages})`, channel.id) > 0 ||
      db.run(`DELETE FROM read_states WHERE channel_id = ?1 AND user_id IN (${readers})`, channel.id) > 0;
  }
  if (!left) db.run('DELETE FROM channels WHERE id = ?', channel.id);
}
