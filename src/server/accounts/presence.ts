/** Who is there, as what they show themselves, and what they play and listen to. */
import { CUSTOM_STATUS_MAX } from '../../domain/limits.ts';
import type { Activity, CustomStatus, Id, Listening, Presence, Status } from '../../domain/records.ts';
import { route, type Area, type Call } from '../area.ts';
import { every } from '../core/clock.ts';
import { steadyClock } from '../core/steady-clock.ts';
import { now } from '../core/times.ts';
import { inMemory } from '../core/in-memory.ts';
import { Fields } from '../core/input.ts';
import type { Korva } from '../core/korva.ts';
import { readEmoji } from '../files/emojis.ts';
import { tellFriendsOfVoice } from '../voice/voice-states.ts';
import { readArtId } from './people.ts';

/** A page that lost its connection has this long to come back before anybody notices. */
const GRACE_MS = 10_000;
/** So many frames go out at once. With a thousand people around, that is the news of five. */
const PORTION = 5000;

export const presence: Area = {
  name: 'presence',
  migrations: [
    `CREATE INDEX ending_statuses ON users (json_extract(custom_status, '$.expires_at'))
       WHERE custom_status IS NOT NULL;`,
  ],
  routes: [route('PATCH /api/me/status', changeStatus)],
  frames: {
    idle: (korva, { userId, page }, data) =>
      report(korva, userId, page, { idle: new Fields(data).flag('idle') }),
    activity: (korva, { userId, page }, data) =>
      report(korva, userId, page, { activity: readActivity(new Fields(data)) }),
    listening: (korva, { userId, page }, data) =>
      report(korva, userId, page, { listening: data && readListening(new Fields(data)) }),
  },
  ready: (korva, user) => ({ presence: ownPresence(korva, user.id) }),
  connected: (korva, { userId, page }) => report(korva, userId, page, { lostAt: undefined }),
  disconnected(korva, { userId, page }) {
    const isBack = korva.hub.of(userId).some((connection) => connection.page === page);
    if (!isBack) report(korva, userId, page, { lostAt: steadyClock.now() });
  },
  start(korva) {
    const stops = [
      every(1, 'presence clock', korva, () => {
        forgetLostPages(korva);
        clearStatuses(korva);
        Object.assign(recent(korva), { people: new Set(), frames: 0 });
      }),
      every(0.1, 'presence news', korva, () => tellPortion(korva)),
    ];
    return () => stops.forEach((stop) => stop());
  },
};

/** What one page tells of its person. */
interface Page {
  /** Missing until the page has said so or otherwise: pages in a browser never do. */
  idle?: boolean;
  activity?: Activity | null;
  listening?: Listening | null;
  lostAt?: number;
}

interface Seen {
  online: boolean;
  presence: Presence;
  activity: Activity | null;
  listening: Listening | null;
}

interface Whereabouts {
  pages: Map<string, Page>;
  /** What the others know. */
  told: Seen;
}

const OFFLINE: Seen = {
  online: false,
  presence: { status: 'offline', custom_status: null },
  activity: null,
  listening: null,
};

/** Everybody who is there. */
const people = inMemory(() => new Map<Id, Whereabouts>());
const version = inMemory(() => ({ number: 0 }));
/** Those of whom there is news to tell, in the order in which it came. */
const inNews = inMemory(() => new Set<Id>());
/** What has been told within this second: of whom, and with how many frames. */
const recent = inMemory(() => ({ people: new Set<Id>(), frames: 0 }));

function report(korva: Korva, userId: Id, page: string, news: Page): void {
  const known = people(korva).get(userId) ?? { pages: new Map<string, Page>(), told: OFFLINE };
  people(korva).set(userId, known);
  known.pages.set(page, { ...known.pages.get(page), ...news });
  tellSoon(korva, userId);
}

/**
 * Tells news at once while little happens. Of who changes all the time only the newest state is told, once a second,
 * and when many come or go at once they take turns.
 */
function tellSoon(korva: Korva, userId: Id): void {
  const { people: told, frames } = recent(korva);
  if (frames >= PORTION || told.has(userId)) inNews(korva).add(userId);
  else tellContacts(korva, userId);
}

function tellPortion(korva: Korva): void {
  const news = recent(korva);
  const end = news.frames + PORTION;
  for (const userId of inNews(korva)) {
    if (news.frames >= end) return;
    if (news.people.has(userId)) continue;
    inNews(korva).delete(userId);
    tellContacts(korva, userId);
  }
}

function forgetLostPages(korva: Korva): void {
  for (const [userId, { pages }] of people(korva)) {
    for (const [page, { lostAt }] of pages) {
      if (!lostAt || steadyClock.now() - lostAt < GRACE_MS) continue;
      pages.delete(page);
      tellSoon(korva, userId);
    }
  }
}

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

/** What others have been told of somebody. */
export const seenPresence = (korva: Korva, userId: Id): Seen => people(korva).get(userId)?.told ?? OFFLINE;

/** Rises with all that the others are told. */
export const presenceVersion = (korva: Korva): number => version(korva).number;

/** What others are to see: "invisible" is offline for them. */
function presentState(korva: Korva, userId: Id): Seen {
  const pages = [...(people(korva).get(userId)?.pages.values() ?? [])];
  const own = pages.length ? ownPresence(korva, userId) : undefined;
  if (!own || own.status === 'invisible') return OFFLINE;
  const reporting = pages.filter((page) => page.idle !== undefined);
  const isIdle = own.status === 'online' && reporting.length > 0 && reporting.every((page) => page.idle);
  return {
    online: true,
    presence: isIdle ? { ...own, status: 'idle' } : own,
    activity: pages.findLast((page) => page.activity)?.activity ?? null,
    listening: pages.findLast((page) => page.listening)?.listening ?? null,
  };
}

/** Tells the people around someone what has changed in what they see. */
function tellContacts(korva: Korva, userId: Id): void {
  const known = people(korva).get(userId);
  if (!known) return;
  const { told } = known;
  const seen = presentState(korva, userId);
  if (!known.pages.size) people(korva).delete(userId);
  const isNews = (name: keyof Seen) => JSON.stringify(seen[name]) !== JSON.stringify(told[name]);
  const changed = (Object.keys(seen) as (keyof Seen)[]).filter(isNews);
  if (!changed.length) return;
  known.told = seen;
  version(korva).number++;
  const contacts = korva.rights.contacts(userId);
  recent(korva).people.add(userId);
  recent(korva).frames += contacts.length * changed.length;
  const { online, presence: shown, activity, listening } = seen;
  if (changed.includes('online') || changed.includes('presence')) {
    korva.hub.send(contacts, 'presence_update', { user_id: userId, online, ...shown });
  }
  if (changed.includes('online') && online) tellFriendsOfVoice(korva, userId);
  if (changed.includes('activity'))
    korva.hub.send(contacts, 'activity_update', { user_id: userId, activity });
  if (changed.includes('listening'))
    korva.hub.send(contacts, 'listening_update', { user_id: userId, listening });
}

function changeStatus({ korva, user, body }: Call<'PATCH /api/me/status'>): Presence {
  if (body.has('status')) {
    const status = body.oneOf('status', ['online', 'idle', 'dnd', 'invisible']);
    korva.db.update('users', user.id, { status });
  }
  if (body.has('custom_status')) {
    const custom =
      body.raw('custom_status') && readCustomStatus(korva, user.id, new Fields(body.raw('custom_status')));
    korva.db.update('users', user.id, { custom_status: custom ? JSON.stringify(custom) : null });
  }
  return tellPresence(korva, user.id);
}

/** Shows a changed status to the person's own pages and to the people around them. */
function tellPresence(korva: Korva, userId: Id): Presence {
  const own = ownPresence(korva, userId);
  korva.hub.send([userId], 'presence_self', own);
  tellSoon(korva, userId);
  return own;
}

function clearStatuses(korva: Korva): void {
  const over = korva.db.all<{ id: Id }>(
    `SELECT id FROM users WHERE custom_status IS NOT NULL AND json_extract(custom_status, '$.expires_at') <= ?`,
    now(),
  );
  for (const { id } of over) {
    korva.db.update('users', id, { custom_status: null });
    tellPresence(korva, id);
  }
}

function readCustomStatus(korva: Korva, userId: Id, fields: Fields): CustomStatus | null {
  const text = fields.textOrNull('text', {
    max: CUSTOM_STATUS_MAX,
    message: 'Özel durum en fazla 128 karakter olabilir.',
  });
  const emoji = readEmoji(korva, userId, fields, 'emoji');
  return text || emoji ? { text, emoji, expires_at: fields.timeOrNull('expires_at') } : null;
}

const readActivity = (fields: Fields): Activity | null =>
  fields.raw('name') === null
    ? null
    : {
        name: fields.text('name', { min: 1, max: 200 }),
        started_at: fields.time('started_at'),
        icon: readArtId(fields, 'icon'),
      };

const readListening = (fields: Fields): Listening => ({
  app: fields.text('app', { max: 200 }),
  title: fields.text('title', { max: 500 }),
  artist: fields.text('artist', { max: 500 }),
  album: fields.text('album', { max: 500 }),
  started_at: fields.time('started_at'),
  art: readArtId(fields, 'art'),
});
