/** Messages that people keep for themselves, and reminders of them. */
import type { Id, SavedEntry, Time } from '../../domain/records.ts';
import { requirePerson } from '../accounts/people.ts';
import { route, type Area } from '../area.ts';
import { columnsOf } from '../core/database.ts';
import { every } from '../core/clock.ts';
import { conflict, invalid } from '../core/errors.ts';
import { inSeconds, now } from '../core/times.ts';
import type { Korva } from '../core/korva.ts';
import { requireMessage } from './message-places.ts';
import { getMessage } from './messages.ts';

/**
 * In seconds, like CLOCK_GRACE: 365 * 86,400 = 31,536,000, a year without a leap day.
 */
const YEAR = 365 * 86_400;
/** The clocks of pages may be a little ahead. */
const CLOCK_GRACE = 300;
/** Pages load all of them. */
const MOST_SAVED = 2000;

export const saved: Area = {
  name: 'saved',
  migrations: [
    `CREATE TABLE saved_messages (
       user_id TEXT NOT NULL REFERENCES users ON DELETE CASCADE,
       message_id TEXT NOT NULL REFERENCES messages ON DELETE CASCADE,
       saved_at TEXT,
       remind_at TEXT,
       reminded_at TEXT,
       PRIMARY KEY (user_id, message_id)
     );
     CREATE INDEX savers ON saved_messages (message_id);
     CREATE INDEX reminders ON saved_messages (remind_at) WHERE remind_at IS NOT NULL AND reminded_at IS NULL;`,
    // Those of people who are away cost nothing.
    `DROP INDEX reminders;
     CREATE INDEX reminders ON saved_messages (user_id, remind_at)
     WHERE remind_at IS NOT NULL AND reminded_at IS NULL;`,
  ],
  routes: [
    route('GET /api/users/@me/saved', ({ korva, user }) => {
      // An entry with only a reminder has no saved_at, so it takes its place in the list by
      // remind_at instead.
      requirePerson(user);
      const rows = korva.db.all<SavedRow>(
        `${selectSaved} WHERE user_id = ? ORDER BY coalesce(saved_at, remind_at) DESC`,
        user.id,
      );
      // A channel may have been hidden from the person since.
      const visible = rows.filter((row) => korva.rights.canView(row.channel_id, user.id));
      // The message is built anew for this person on each request; the table holds only its id and
      // the three times.
      return { items: visible.map((row) => toEntry(korva, row)) };
    }),
    route('PUT /api/users/@me/saved/:message', ({ korva, user, params }) => {
      requirePerson(user);
      // Saving a message again sets a new saved_at, which moves it up the list. A reminder on it
      // stays, because keep writes only the marks it is given.
      return keep(korva, user.id, params.message, { saved_at: now() });
    }),
    route('DELETE /api/users/@me/saved/:message', ({ korva, user, params }) =>
      drop(korva, user.id, params.message, { saved_at: null }),
    ),
    route('PUT /api/users/@me/reminders/:message', ({ korva, user, params, body }) => {
      requirePerson(user);
      const remind_at = body.time('remind_at');
      // A time equal to now is refused too.
      if (remind_at <= now()) throw invalid('Gelecekte bir zaman seç.');
      // The latest time accepted is 31,536,000 + 300 seconds from now, so a page that runs up to
      // five minutes ahead can still offer the full year.
      if (remind_at > inSeconds(YEAR + CLOCK_GRACE)) throw invalid('En geç bir yıl sonrası seçilebilir.');
      // Clearing reminded_at arms the entry again: remind skips rows that have it, so a second
      // reminder for the same message would otherwise never come due.
      return keep(korva, user.id, params.message, { remind_at, reminded_at: null });
    }),
    route('DELETE /api/users/@me/reminders/:message', ({ korva, user, params }) =>
      drop(korva, user.id, params.message, { remind_at: null, reminded_at: null }),
    ),
  ],
  // What came due while nobody was there arrives with the next connection.
  connected: (korva, { userId }) => remind(korva, userId),
  start: (korva) => every(1, 'reminders', korva, () => remind(korva)),
};

/**
 * A row of saved_messages joined with its message, which gives channel_id, and that message's
 * channel, which gives server_id. Either saved_at or remind_at may be null; drop removes the row
 * once both are.
 */
interface SavedRow {
  user_id: Id;
  message_id: Id;
  channel_id: Id;
  server_id: Id | null;
  saved_at: Time | null;
  remind_at: Time | null;
  reminded_at: Time | null;
}

const selectSaved = `SELECT ${columnsOf<SavedRow>({
  user_id: true,
  message_id: true,
  channel_id: true,
  server_id: true,
  saved_at: true,
  remind_at: true,
  reminded_at: true,
})} FROM saved_messages JOIN messages ON messages.id = message_id JOIN channels ON channels.id = channel_id`;

/**
 * The message is fetched as row.user_id sees it, so an entry must go to no one but the person
 * whose row it is.
 */
const toEntry = (korva: Korva, row: SavedRow): SavedEntry => ({
  message: getMessage(korva, row.message_id, row.user_id),
  server_id: row.server_id,
  saved: row.saved_at !== null,
  saved_at: row.saved_at,
  remind_at: row.remind_at,
  reminded_at: row.reminded_at,
});

const find = ({ db }: Korva, userId: Id, messageId: Id): SavedRow | undefined =>
  db.get<SavedRow>(`${selectSaved} WHERE user_id = ? AND message_id = ?`, userId, messageId);

/**
 * A column left out stays as it is, while one given as null is cleared.
 */
type Marks = Partial<Pick<SavedRow, 'saved_at' | 'remind_at' | 'reminded_at'>>;

/**
 * Column names go into the SQL as text and only the values are bound, so the keys must come from
 * code, never from a request. Keys and values are listed in the same order: { remind_at,
 * reminded_at: null } becomes "remind_at = ?, reminded_at = ?". At least one mark is needed, or
 * the statement isn't valid SQL. Where there is no row, nothing happens.
 */
function mark({ db }: Korva, userId: Id, messageId: Id, marks: Marks): void {
  const columns = Object.keys(marks).map((column) => `${column} = ?`);
  db.run(
    `UPDATE saved_messages SET ${columns.join(', ')} WHERE user_id = ? AND message_id = ?`,
    ...Object.values(marks),
    userId,
    messageId,
  );
}

/**
 * Saving and reminding share one row per person and message: it is made if needed, marked, read
 * back and sent to the person's pages.
 */
function keep(korva: Korva, userId: Id, messageId: Id, marks: Marks): SavedEntry {
  // Stands before any write, so that nothing is stored when it throws.
  requireMessage(korva, messageId, userId);
  // This message itself isn't counted, so a person at the limit can still change what they keep:
  // with 2000 entries, others is 1999 for one of them and passes, but 2000 for a new message and
  // is refused.
  const { others } = korva.db.get<{ others: number }>(
    'SELECT count(*) AS others FROM saved_messages WHERE user_id = ? AND message_id <> ?',
    userId,
    messageId,
  )!;
  if (others >= MOST_SAVED) throw conflict('En çok 2000 mesaj saklayabilirsin. Önce birini kaldır.');
  // An existing row is left alone with its other marks. A new one starts with all three times null
  // until the next line.
  korva.db.run('INSERT OR IGNORE INTO saved_messages (user_id, message_id) VALUES (?, ?)', userId, messageId);
  mark(korva, userId, messageId, marks);
  // Read back rather than put together from marks, since the row may also hold marks from an
  // earlier call.
  const entry = toEntry(korva, find(korva, userId, messageId)!);
  korva.hub.send([userId], 'saved_update', entry);
  return entry;
}

/** The entry goes when it is neither saved nor reminds of anything, and from sight with its channel. */
function drop(korva: Korva, userId: Id, messageId: Id, marks: Marks): void {
  // Needs no check of the message first: the WHERE clauses reach only this person's own row, and a
  // missing one changes nothing.
  mark(korva, userId, messageId, marks);
  korva.db.run(
    `DELETE FROM saved_messages WHERE user_id = ? AND message_id = ? AND saved_at IS NULL AND remind_at IS NULL`,
    userId,
    messageId,
  );
  // A row is still there if the other mark holds it. Taking the save from an entry with a reminder
  // leaves remind_at, even when that reminder has already been given.
  const row = find(korva, userId, messageId);
  if (row && korva.rights.canView(row.channel_id, userId)) {
    korva.hub.send([userId], 'saved_update', toEntry(korva, row));
  } else {
    // Also sent when there was no entry to begin with, so a page that still shows one lets go of
    // it.
    korva.hub.send([userId], 'saved_delete', { message_id: messageId });
  }
}

/** Reminds those who are there, or one of them, of what has come due. */
function remind(korva: Korva, onlyUserId?: Id): void {
  // Rows without a reminder drop out by themselves, as NULL <= ? is never true. People who aren't
  // connected are left out and keep their reminders until connected asks for them.
  const due = korva.db.all<SavedRow>(
    `${selectSaved} WHERE reminded_at IS NULL AND remind_at <= ?
       AND user_id IN (SELECT value FROM json_each(?)) ORDER BY remind_at`,
    now(),
    JSON.stringify(onlyUserId ? [onlyUserId] : [...korva.hub.connectedUsers()]),
  );
  for (const row of due) {
    const reminded_at = now();
    // Marked before the check of rights, so that a reminder in a hidden channel is used up
    // silently instead of being found again on each run.
    mark(korva, row.user_id, row.message_id, { reminded_at });
    if (!korva.rights.canView(row.channel_id, row.user_id)) continue;
    // The row was read before it was marked, so the new time is laid over it.
    korva.hub.send([row.user_id], 'reminder_due', toEntry(korva, { ...row, reminded_at }));
  }
}
