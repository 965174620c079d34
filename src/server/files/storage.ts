/** The files that a server's messages carry: how much they take, and how long they are kept. */
import { PERMISSIONS } from '../../domain/permissions.ts';
import type { Id, StorageOverview, StorageFile } from '../../domain/records.ts';
import { getUser } from '../accounts/people.ts';
import { route, slowRoute, type Area, type Call } from '../area.ts';
import { audit } from '../communities/audit-log.ts';
import { seenIds } from '../communities/channels.ts';
import { everyPiece } from '../core/clock.ts';
import { notFound } from '../core/errors.ts';
import { inSeconds } from '../core/times.ts';
import type { Korva } from '../core/korva.ts';
import { deleteMessages } from '../messages/deleting.ts';
import { requireMessage } from '../messages/message-places.ts';
import { getMessage, sendMessageUpdate } from '../messages/messages.ts';
import { indexMessage } from '../messages/search-index.ts';
import { attachmentsOf } from './attachments.ts';

/**
 * 0 keeps files for good: `withOldFiles` asks only for servers with more than 0 days.
 */
const RETENTION_CHOICES = [0, 90, 180, 365] as const;
const MOST_LISTED = 50;

export const storage: Area = {
  name: 'storage',
  routes: [
    slowRoute('GET /api/servers/:server/storage', async ({ korva, user, params }) => {
      korva.rights.requireInServer(params.server, user.id, PERMISSIONS.MANAGE_SERVER);
      return overviewFor(korva, params.server, user.id);
    }),
    route('PATCH /api/servers/:server/storage', ({ korva, user, params, body }) => {
      const serverId = params.server;
      korva.rights.requireInServer(serverId, user.id, PERMISSIONS.MANAGE_SERVER);
      const retention_days = body.oneOf('retention_days', RETENTION_CHOICES);
      // The old value has to be read before the update below, so that the log gets both, as in
      // `[0, 90]`.
      const details = { retention_days: [retentionOf(korva, serverId), retention_days] };
      korva.db.update('servers', serverId, { retention_days });
      audit(korva, serverId, user.id, 'storage_retention_update', { details });
      return { retention_days };
    }),
    route('DELETE /api/servers/:server/storage/attachments/:attachment', removeFile),
  ],
  start: (korva) =>
    everyPiece(
      3600,
      'retention',
      korva,
      () => withOldFiles(korva),
      (messageId) => expireFiles(korva, messageId),
    ),
};

/**
 * The server must exist, as there is no fallback for a missing row; both callers come here after
 * `requireInServer`.
 */
const retentionOf = ({ db }: Korva, serverId: Id): number =>
  db.get<{ retention_days: number }>('SELECT retention_days FROM servers WHERE id = ?', serverId)!
    .retention_days;

/** Begins with the files: they are few beside the messages. */
const OF_SERVER = `FROM attachments CROSS JOIN messages ON messages.id = message_id
  CROSS JOIN channels ON channels.id = messages.channel_id WHERE server_id = ? AND expired = 0`;

/**
 * `removeFile` selects neither `channel_id` nor `created_at`, and takes the channel from
 * `requireMessage` instead.
 */
interface FileRow {
  id: Id;
  message_id: Id;
  uploader_id: Id;
  channel_id: Id;
  channel_name: string;
  created_at: string;
}

/**
 * The sums cover the whole server, but the list holds only files from channels that this user
 * sees, and at most 50 of them. So `used` can be more than the listed sizes add up to.
 */
async function overviewFor(korva: Korva, serverId: Id, userId: Id): Promise<StorageOverview> {
  const { db } = korva;
  // A channel inside another one goes by its parent's id as its `place`, any other by its own.
  const channels = db.all<{ id: Id; place: Id }>(
    'SELECT id, coalesce(parent_id, id) AS place FROM channels WHERE server_id = ?',
    serverId,
  );
  const places = seenIds(korva, userId, channels);
  // A file that was sent several times lies on the disk once.
  const [sums] = await db.read<{ used: number; file_count: number }>(
    userId,
    `SELECT coalesce(sum(size), 0) AS used, count(*) AS file_count
     FROM (SELECT max(size) AS size ${OF_SERVER} GROUP BY file)`,
    serverId,
  );
  // The channel ids travel as one JSON array, so the statement stays the same however many there
  // are. Files of equal size are ordered by id, which keeps the list steady between calls.
  const rows = await db.read<FileRow>(
    userId,
    `SELECT attachments.id, message_id, uploader_id, messages.channel_id, channels.name AS channel_name,
       messages.created_at ${OF_SERVER} AND messages.channel_id IN (SELECT value FROM json_each(?))
     ORDER BY size DESC, attachments.id LIMIT ${MOST_LISTED}`,
    serverId,
    JSON.stringify(places),
  );
  // Rows whose file went away while the queries ran drop out here, since `flatMap` turns an empty
  // array into nothing.
  return {
    ...sums!,
    quota: 0,
    retention_days: retentionOf(korva, serverId),
    retention_choices: [...RETENTION_CHOICES],
    files: rows.flatMap((row) => storedFile(korva, row) ?? []),
  };
}

/** Nothing for a file that has been deleted meanwhile. */
function storedFile(korva: Korva, { uploader_id, ...place }: FileRow): StorageFile | undefined {
  // The row only tells where the file is; its name, size and the rest come from the message's
  // present attachments.
  const file = attachmentsOf(korva, place.message_id).find((one) => one.id === place.id);
  if (!file) return undefined;
  const { expired: _, width: __, height: ___, ...shown } = file;
  return { ...shown, ...place, uploader: getUser(korva.db, uploader_id) };
}

/**
 * Takes one file out of its message, then either shows the message anew or deletes it. A message
 * with no text, no poll and just this file goes with it; one with a second file stays.
 */
function removeFile({
  korva,
  user,
  params,
}: Call<'DELETE /api/servers/:server/storage/attachments/:attachment'>): void {
  const { db, rights } = korva;
  const serverId = params.server;
  rights.requireInServer(serverId, user.id, PERMISSIONS.MANAGE_SERVER);
  // The server id is part of the search, so a file of another server is not found even if its id
  // is right. Neither is one that has expired.
  const row = db.get<FileRow & { filename: string }>(
    `SELECT attachments.id, filename, message_id, uploader_id, channels.name AS channel_name ${OF_SERVER}
       AND attachments.id = ?`,
    serverId,
    params.attachment,
  );
  if (!row) throw notFound('Dosya bulunamadı.');
  // Looked up before anything is deleted, because the log entry at the end needs the channel even
  // when the message is gone by then.
  const { channel_id, parent_id } = requireMessage(korva, row.message_id, user.id);
  db.run('DELETE FROM attachments WHERE id = ?', row.id);
  indexMessage(korva, row.message_id);
  // Read after the delete, so `attachments` holds just what is left.
  const { content, attachments, poll } = getMessage(korva, row.message_id, null);
  if (content || attachments.length || poll) sendMessageUpdate(korva, row.message_id);
  else deleteMessages(korva, [row.message_id]);
  const details = { channel_name: row.channel_name, filename: row.filename };
  audit(korva, serverId, user.id, 'attachment_delete', {
    target: getUser(db, row.uploader_id).display_name,
    channelId: parent_id ?? channel_id,
    details,
  });
}

/** The messages whose files are older than their server keeps them; those that somebody pinned keep theirs. */
async function withOldFiles({ db }: Korva): Promise<Id[]> {
  const servers = db.all<{ id: Id; retention_days: number }>(
    'SELECT id, retention_days FROM servers WHERE retention_days > 0',
  );
  // Each server has its own limit and so its own query: with 90 days, messages from more than
  // 7,776,000 seconds ago are found. `DISTINCT` names a message with several files once, and files
  // already expired are left out by `OF_SERVER`, so no message comes up again every time.
  const found = await Promise.all(
    servers.map(({ id, retention_days }) =>
      db.read<{ message_id: Id }>(
        'retention',
        `SELECT DISTINCT message_id ${OF_SERVER} AND pinned_at IS NULL AND messages.created_at < ?`,
        id,
        inSeconds(-retention_days * 86_400),
      ),
    ),
  );
  return found.flat().map((row) => row.message_id);
}

/** The message stays and says that its files are gone. */
function expireFiles(korva: Korva, messageId: Id): void {
  // Takes all files of the message at once, since age and pin belong to the message and not to a
  // single file.
  const expired = korva.db.run('UPDATE attachments SET expired = 1 WHERE message_id = ?', messageId);
  // It may have been deleted meanwhile.
  if (expired) sendMessageUpdate(korva, messageId);
}
