/** Scheduled events: members say that they are interested, and hear when it starts. */
import { EVENT_DESCRIPTION_MAX, EVENT_LOCATION_MAX, EVENT_NAME_MAX } from '../../domain/limits.ts';
import { PERMISSIONS } from '../../domain/permissions.ts';
import type { Id, ScheduledEvent, User } from '../../domain/records.ts';
import { readArtId, toUser, userColumns, type UserRow } from '../accounts/people.ts';
import { route, type Area, type Call } from '../area.ts';
import { every } from '../core/clock.ts';
import { columnsOf, type Value } from '../core/database.ts';
import { conflict, invalid, notFound } from '../core/errors.ts';
import { newId } from '../core/ids.ts';
import { inSeconds, now } from '../core/times.ts';
import type { Fields } from '../core/input.ts';
import type { Korva } from '../core/korva.ts';
import { readName } from '../core/names.ts';

/** An event without an end is over after so long. */
const LONGEST_SECONDS = 12 * 3600;
/** Pages load them with their server. */
const MOST_EVENTS = 100;
/** Of those that begin or end at the same time; the others follow a second later. */
const MOST_AT_ONCE = 20;

/**
 * Events lose their channel when its row goes, but not their own row; interests go with the event
 * or the user. The index on status and starts_at serves the search for due events that runs again
 * and again.
 */
export const events: Area = {
  name: 'events',
  migrations: [
    `CREATE TABLE events (
       id TEXT PRIMARY KEY,
       server_id TEXT NOT NULL REFERENCES servers ON DELETE CASCADE,
       name TEXT NOT NULL,
       description TEXT NOT NULL,
       starts_at TEXT NOT NULL,
       ends_at TEXT,
       status TEXT NOT NULL DEFAULT 'scheduled',
       channel_id TEXT REFERENCES channels ON DELETE SET NULL,
       location TEXT,
       cover TEXT,
       creator_id TEXT NOT NULL
     );
     CREATE INDEX events_by_server ON events (server_id);
     CREATE INDEX events_by_status ON events (status, starts_at);
     CREATE TABLE event_interests (
       event_id TEXT NOT NULL REFERENCES events ON DELETE CASCADE,
       user_id TEXT NOT NULL REFERENCES users ON DELETE CASCADE,
       PRIMARY KEY (event_id, user_id)
     );`,
  ],
  routes: [
    route('GET /api/servers/:server/events', ({ korva, user, params }) => {
      korva.rights.requireInServer(params.server, user.id);
      return listEvents(korva, params.server, user.id);
    }),
    route('POST /api/servers/:server/events', ({ korva, user, params, body }) => {
      const serverId = params.server;
      korva.rights.requireInServer(serverId, user.id, PERMISSIONS.MANAGE_EVENTS);
      const event = readEvent(korva, serverId, user.id, body);
      // Asked here and not in readEvent, because an event that is going on may be edited though
      // its start has passed.
      requireFuture(event.starts_at as string);
      // Only scheduled and active events are listed, so finished and canceled ones don't use up
      // the limit.
      if (listEvents(korva, serverId, user.id).length >= MOST_EVENTS) {
        throw conflict('Bir sunucuda en çok 100 etkinlik planlanabilir.');
      }
      const id = newId();
      korva.db.insert('events', { id, server_id: serverId, creator_id: user.id, ...event });
      return sendEvent(korva, id, user.id, 'event_create');
    }),
    route('PATCH /api/events/:event', changeEvent),
    route('DELETE /api/events/:event', ({ korva, user, params }) => {
      const { id, server_id } = requireEvent(korva, params.event, user.id, PERMISSIONS.MANAGE_EVENTS);
      // The server's id was read beforehand, as the members to be told are found by it. The
      // interests go by cascade.
      korva.db.run('DELETE FROM events WHERE id = ?', id);
      korva.hub.send(korva.rights.members(server_id), 'event_delete', { server_id, id });
    }),
    route('PUT /api/events/:event/interested', (call) => setInterest(call, true)),
    route('DELETE /api/events/:event/interested', (call) => setInterest(call, false)),
    route('GET /api/events/:event/interested', ({ korva, user, params }): User[] => {
      const { id } = requireEvent(korva, params.event, user.id);
      // Ordered by rowid, so those who said it first come first.
      return korva.db
        .all<UserRow>(
          `SELECT ${userColumns()} FROM event_interests JOIN users ON users.id = user_id
           WHERE event_id = ? ORDER BY event_interests.rowid`,
          id,
        )
        .map(toUser);
    }),
  ],
  start: (korva) => every(1, 'events', korva, () => startAndEndEvents(korva)),
};

/**
 * SQLite has no booleans: EXISTS gives 1 or 0, which toEvent turns into true or false.
 */
type EventRow = Omit<ScheduledEvent, 'interested'> & { interested: number };

/**
 * The first placeholder stands in the column list, so the viewer's id has to be bound before the
 * values of any WHERE that is added.
 */
const selectEvent = `SELECT ${columnsOf<EventRow>({
  id: true,
  server_id: true,
  name: true,
  description: true,
  starts_at: true,
  ends_at: true,
  status: true,
  channel_id: true,
  location: true,
  cover: true,
  creator_id: true,
  interested: 'EXISTS (SELECT 1 FROM event_interests WHERE event_id = events.id AND user_id = ?)',
  interested_count: '(SELECT count(*) FROM event_interests WHERE event_id = events.id)',
})} FROM events`;

const toEvent = (row: EventRow): ScheduledEvent => ({ ...row, interested: row.interested === 1 });

/** What is to come and what is going on, as this person sees it. */
export const listEvents = ({ db }: Korva, serverId: Id, userId: Id): ScheduledEvent[] =>
  db
    .all<EventRow>(
      `${selectEvent} WHERE server_id = ? AND status IN ('scheduled', 'active') ORDER BY starts_at, id`,
      userId,
      serverId,
    )
    .map(toEvent);

/**
 * Finds finished and canceled events too, unlike listEvents.
 */
function getEvent({ db }: Korva, eventId: Id, userId: Id): ScheduledEvent {
  const row = db.get<EventRow>(`${selectEvent} WHERE id = ?`, userId, eventId);
  if (!row) throw notFound('Etkinlik bulunamadı.');
  return toEvent(row);
}

/**
 * The event is read first, since only it tells which server to ask about; an unknown id therefore
 * ends in "not found" before any rights are checked. A right of 0 asks for no particular
 * permission.
 */
function requireEvent(korva: Korva, eventId: Id, userId: Id, right = 0): ScheduledEvent {
  const event = getEvent(korva, eventId, userId);
  korva.rights.requireInServer(event.server_id, userId, right);
  return event;
}

/** Shows the members a new or changed event; gives it as the one who changed it sees it. */
function sendEvent(
  korva: Korva,
  eventId: Id,
  userId: Id,
  type: 'event_create' | 'event_update' = 'event_update',
): ScheduledEvent {
  // All members get the same copy, so it can't carry anybody's own interest and says false. Only
  // the returned record holds the answer for userId; the count is right in both.
  const event = getEvent(korva, eventId, userId);
  korva.hub.send(korva.rights.members(event.server_id), type, { ...event, interested: false });
  return event;
}

/**
 * Reads the whole set of fields for a new event as well as for an edit. A cover that is left out
 * becomes null, so an edit has to send again what should stay.
 */
function readEvent(
  { db, rights }: Korva,
  serverId: Id,
  userId: Id,
  body: Fields,
  storedChannel?: Id | null,
): Record<string, Value> {
  const starts_at = body.time('starts_at');
  const ends_at = body.timeOrNull('ends_at');
  // Compared as text, which follows time only while both are written in the same ISO form. An end
  // equal to the start is refused as well.
  if (ends_at && ends_at <= starts_at) throw invalid('Bitiş, başlangıçtan sonra olmalı.');
  const channel_id = body.idOrNull('channel_id');
  const sql = "SELECT 1 FROM channels WHERE id = ? AND server_id = ? AND kind = 'voice'";
  // One that they see, or that was chosen before by somebody who does.
  const isThere = (id: Id) =>
    id === storedChannel || (db.get(sql, id, serverId) && rights.canView(id, userId));
  if (channel_id && !isThere(channel_id)) throw invalid('Bu ses kanalı artık yok.');
  // A channel wins over a location: with one chosen, whatever the body says about the place is
  // dropped. Without one, a location is required.
  const location = channel_id
    ? null
    : readName(
        body,
        'location',
        EVENT_LOCATION_MAX,
        'Bir ses kanalı seç ya da yeri yaz (en fazla 100 karakter).',
      );
  return {
    name: readName(body, 'name', EVENT_NAME_MAX, 'Etkinlik adı 1–100 karakter olmalı.'),
    description: body.text('description', {
      max: EVENT_DESCRIPTION_MAX,
      message: 'Açıklama en fazla 1000 karakter olabilir.',
    }),
    starts_at,
    ends_at,
    channel_id,
    location,
    cover: body.has('cover') ? readArtId(body, 'cover') : null,
  };
}

/** From which state a manager may bring an event into which. */
const STEPS = { active: 'scheduled', canceled: 'scheduled', completed: 'active' } as const;

/**
 * Two kinds of request in one: without a status the fields are replaced, with a status only the
 * state moves and other fields are ignored.
 */
function changeEvent({ korva, user, params, body }: Call<'PATCH /api/events/:event'>): ScheduledEvent {
  const event = requireEvent(korva, params.event, user.id, PERMISSIONS.MANAGE_EVENTS);
  if (!body.has('status')) {
    if (event.status !== 'scheduled' && event.status !== 'active') throw conflict('Bu etkinlik bitti.');
    const patch = readEvent(korva, event.server_id, user.id, body, event.channel_id);
    // Only a changed start of a scheduled event has to lie ahead. Otherwise one that is overdue or
    // running couldn't even be renamed.
    if (event.status === 'scheduled' && patch.starts_at !== event.starts_at)
      requireFuture(patch.starts_at as string);
    korva.db.update('events', event.id, patch);
    return sendEvent(korva, event.id, user.id);
  }
  const status = body.oneOf('status', ['active', 'canceled', 'completed']);
  // If two managers start the same event, the second finds it active instead of scheduled and gets
  // the conflict. In the same way an event can be completed only while it is active.
  if (event.status !== STEPS[status]) throw conflict('Etkinliğin durumu bu arada değişti.');
  if (status === 'active') startEvent(korva, event);
  else korva.db.update('events', event.id, { status });
  // startEvent has told the members already, so the event is only read here; sending it would tell
  // them twice.
  return status === 'active' ? getEvent(korva, event.id, user.id) : sendEvent(korva, event.id, user.id);
}

/** What was to take place in a channel that goes has no place until somebody gives it one. */
export function leaveEventChannel(korva: Korva, channelId: Id): void {
  // Has to be read before the update, after which no event names the channel any more. Waiting for
  // the foreign key wouldn't do, since deleteChannels only marks the row, which goes later.
  const planned = korva.db.all<DueEvent>(
    "SELECT id, server_id, creator_id FROM events WHERE channel_id = ? AND status IN ('scheduled', 'active')",
    channelId,
  );
  // Finished events lose the channel too, but only the planned and running ones are announced.
  korva.db.run('UPDATE events SET channel_id = NULL WHERE channel_id = ?', channelId);
  for (const { id, creator_id } of planned) sendEvent(korva, id, creator_id);
}

function requireFuture(time: string): void {
  // Allows a minute of delay: a start 40 seconds ago passes, one 90 seconds ago doesn't.
  if (time < inSeconds(-60)) throw invalid('Başlangıç geçmişte olamaz.');
}

function setInterest(
  { korva, user, params }: Call<'PUT /api/events/:event/interested'>,
  interested: boolean,
): ScheduledEvent {
  const { id } = requireEvent(korva, params.event, user.id);
  return changeInterest(korva, id, user.id, interested);
}

/**
 * Checks no rights itself; setInterest does so before calling it. Saying the same thing twice
 * changes no row, so the members hear nothing the second time, and the caller still gets the
 * event.
 */
export function changeInterest(korva: Korva, id: Id, userId: Id, interested: boolean): ScheduledEvent {
  const changed = korva.db.run(
    interested
      ? 'INSERT OR IGNORE INTO event_interests VALUES (?, ?)'
      : 'DELETE FROM event_interests WHERE event_id = ? AND user_id = ?',
    id,
    userId,
  );
  // Read after the change, so that the count sent includes it: the fourth person to be interested
  // sends 4.
  const event = getEvent(korva, id, userId);
  if (changed) {
    const { server_id, interested_count } = event;
    const news = { server_id, event_id: id, user_id: userId, interested, interested_count };
    korva.hub.send(korva.rights.members(server_id), 'event_interest', news);
  }
  return event;
}

/** The interested members are told that it begins; the others see it in the list. */
function startEvent(korva: Korva, { id, server_id, creator_id }: DueEvent): void {
  // Comes before getEvent, so that the record sent already says active.
  korva.db.update('events', id, { status: 'active' });
  const interested = new Set(
    korva.db
      .all<{ user_id: Id }>('SELECT user_id FROM event_interests WHERE event_id = ?', id)
      .map((row) => row.user_id),
  );
  // The creator is only a stand-by viewer for the query; interested is set anew for each of the
  // two groups.
  const event = getEvent(korva, id, creator_id);
  const members = korva.rights.members(server_id);
  // Both groups are drawn from the present members, so an interest of somebody outside the server
  // reaches nobody.
  const [keen, others] = [
    members.filter((m) => interested.has(m)),
    members.filter((m) => !interested.has(m)),
  ];
  korva.hub.send(keen, 'event_start', { ...event, interested: true });
  korva.hub.send(others, 'event_update', { ...event, interested: false });
}

type DueEvent = Pick<ScheduledEvent, 'id' | 'server_id' | 'creator_id'>;

/**
 * An event without an end that began at 08:00 is over from 20:00. What the first step completes is
 * no longer scheduled, so the second doesn't start it.
 */
function startAndEndEvents(korva: Korva): void {
  // First the ends: what began and ended while the server was off is announced to nobody.
  const over = korva.db.all<DueEvent>(
    `SELECT id, server_id, creator_id FROM events WHERE status IN ('scheduled', 'active')
       AND (ends_at <= ? OR (ends_at IS NULL AND starts_at <= ?)) LIMIT ${MOST_AT_ONCE}`,
    now(),
    inSeconds(-LONGEST_SECONDS),
  );
  for (const { id, creator_id } of over) {
    korva.db.update('events', id, { status: 'completed' });
    sendEvent(korva, id, creator_id);
  }
  const due = korva.db.all<DueEvent>(
    `SELECT id, server_id, creator_id FROM events WHERE status = 'scheduled' AND starts_at <= ? LIMIT ${MOST_AT_ONCE}`,
    now(),
  );
  // Those beyond the limit stay scheduled and are found again on the next run.
  for (const event of due) startEvent(korva, event);
}
