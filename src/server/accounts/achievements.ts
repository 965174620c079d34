/** Achievements: what people have earned, and what they show of it. */
import { MAX_SHOWN_ACHIEVEMENTS } from '../../domain/limits.ts';
import type { AchievementItem, AchievementList, Id } from '../../domain/records.ts';
import { route, type Area, type Call } from '../area.ts';
import { every } from '../core/clock.ts';
import { invalid } from '../core/errors.ts';
import { now, turkishDay } from '../core/times.ts';
import type { Korva } from '../core/korva.ts';
import { families, type Family } from './achievement-list.ts';
import { getUser } from './people.ts';

/**
 * In seconds. It is both the timer's interval and the voice time credited at each tick, so the two
 * can't drift apart.
 */
const MINUTE = 60;

/**
 * A row in earned is not taken back when the measure falls later, for example when friends leave.
 * seen stays 0 until the badge is acknowledged, and place is NULL unless it is on show.
 */
export const achievements: Area = {
  name: 'achievements',
  migrations: [
    `CREATE TABLE attendance (
       user_id TEXT PRIMARY KEY REFERENCES users ON DELETE CASCADE,
       days INTEGER NOT NULL DEFAULT 0,
       last_day TEXT NOT NULL DEFAULT '',
       voice_seconds INTEGER NOT NULL DEFAULT 0
     );
     CREATE TABLE earned (
       user_id TEXT NOT NULL REFERENCES users ON DELETE CASCADE,
       achievement_id TEXT NOT NULL,
       unlocked_at TEXT NOT NULL,
       seen INTEGER NOT NULL DEFAULT 0,
       place INTEGER,
       PRIMARY KEY (user_id, achievement_id)
     );`,
  ],
  routes: [
    route('GET /api/users/:user/achievements', ({ korva, user, params }) =>
      listFor(korva, getUser(korva.db, params.user).id, user.id),
    ),
    route('PUT /api/me/achievements/showcase', showcase),
    route('GET /api/me/achievements/pending', ({ korva, user }) => {
      // Every open page asks this all the time, and there is hardly ever anything new.
      const unseen = new Set(settle(korva, user.id).flatMap((row) => (row.seen ? [] : row.achievement_id)));
      // The full list is built only when something is unseen. Unseen badges are earned ones, so
      // their ids are the real ones even for secrets and match the set.
      return unseen.size ? listFor(korva, user.id, user.id).items.filter((item) => unseen.has(item.id)) : [];
    }),
    route('POST /api/me/achievements/ack', ({ korva, user, body }) => {
      // An id that the person has not earned matches no row and is passed over silently.
      for (const id of body.ids('ids')) {
        korva.db.run('UPDATE earned SET seen = 1 WHERE user_id = ? AND achievement_id = ?', user.id, id);
      }
    }),
  ],
  // Counts the day at once, so that a visit shorter than a minute is not missed by the timer.
  connected: (korva, { userId }) => attend(korva, userId),
  start: (korva) =>
    every(MINUTE, 'attendance', korva, () => {
      // Whoever stays connected past midnight gets the new day here without reconnecting. The loop
      // also goes first because the UPDATE after it creates no rows: it adds time to those that
      // attend has made.
      for (const userId of korva.hub.connectedUsers()) attend(korva, userId);
      // Being away is no company.
      korva.db.run(
        `UPDATE attendance SET voice_seconds = voice_seconds + ? WHERE user_id IN
           (SELECT user_id FROM voice_states WHERE channel_id NOT IN
             (SELECT afk_channel_id FROM servers WHERE afk_channel_id IS NOT NULL))`,
        MINUTE,
      );
    }),
};

/**
 * The first visit inserts a row with one day. Later calls add a day only if the stored day is
 * earlier than today, so with 4 days the first call on a new day gives 5 and further calls that
 * day change nothing.
 */
function attend({ db }: Korva, userId: Id): void {
  db.run(
    `INSERT INTO attendance (user_id, days, last_day) VALUES (?, 1, ?)
     ON CONFLICT DO UPDATE SET days = days + 1, last_day = excluded.last_day WHERE last_day < excluded.last_day`,
    userId,
    turkishDay(),
  );
}

interface EarnedRow {
  achievement_id: Id;
  /**
   * The moment when settle noticed it, which may be later than when the target was reached.
   */
  unlocked_at: string;
  seen: number;
  /**
   * Position in the showcase counted from 0, or null when not shown.
   */
  place: number | null;
}

/**
 * The index counts from 0 and the id from 1, so the first tier of voice is voice_1.
 */
const idOf = ({ family }: Family, index: number): Id => `${family}_${index + 1}`;

/** Writes down what has been earned since the last time; gives everything earned. */
function settle(korva: Korva, userId: Id): EarnedRow[] {
  const { db } = korva;
  const read = () => db.all<EarnedRow>('SELECT * FROM earned WHERE user_id = ?', userId);
  const known = new Set(read().map((row) => row.achievement_id));
  const isBot = getUser(db, userId).bot;
  const news = (isBot ? [] : families).flatMap((family) => {
    // Tiers that are already earned drop out. A family with none left is not measured at all,
    // which spares its query.
    const open = family.tiers.flatMap((tier, index) =>
      known.has(idOf(family, index)) ? [] : { id: idOf(family, index), target: tier.target },
    );
    const reached = open.length ? family.measure(korva, userId) : 0;
    // Several tiers may be reached at once. With 12 friends and butterfly_1 known, the targets 10
    // and 30 are open, and only butterfly_2 is new.
    return open.filter(({ target }) => reached >= target);
  });
  for (const { id } of news) {
    // Nothing is awaited between reading the known ids and inserting, so two requests to this
    // process can't both add the same key.
    db.insert('earned', { user_id: userId, achievement_id: id, unlocked_at: now() });
  }
  // One event covers all new badges. It goes to the person who earned them, even if somebody
  // else's visit to the list led to the discovery.
  if (news.length) korva.hub.send([userId], 'achievement_update', { user_id: userId });
  return read();
}

/** Somebody's collection. How far they are with the rest is their own business. */
function listFor(korva: Korva, userId: Id, viewerId: Id): AchievementList {
  // Settling comes first, so a visitor also sees what was earned since the owner last looked.
  const earned = new Map(settle(korva, userId).map((row) => [row.achievement_id, row]));
  const isBot = getUser(korva.db, userId).bot;
  const items = (isBot ? [] : families).flatMap((family) => {
    const isOpen = family.tiers.some((_, index) => !earned.has(idOf(family, index)));
    // For other viewers this stays 0, which keeps unfinished progress out of their answer.
    const reached = isOpen && userId === viewerId ? family.measure(korva, userId) : 0;
    return family.tiers.map((tier, index) => {
      const { unlocked_at = null } = earned.get(idOf(family, index)) ?? {};
      // An earned tier shows its full target even if the measure has dropped since. Others are
      // capped: 3 friends give 3 for the target 10, and 40 would give 10.
      return toItem(family, index, unlocked_at, unlocked_at ? tier.target : Math.min(reached, tier.target));
    });
  });
  const unlocked = items.filter((item) => item.unlocked_at);
  // Place 0 is the first position, so shown badges are found by comparing with null; a test for
  // truth would lose the first one.
  return {
    items,
    showcase: [...earned.values()]
      .filter((row) => row.place !== null)
      .toSorted((a, b) => a.place! - b.place!)
      .map((row) => row.achievement_id),
    points: unlocked.reduce((sum, item) => sum + item.points, 0),
    unlocked: unlocked.length,
    total: items.length,
  };
}

function toItem(family: Family, index: number, unlockedAt: string | null, progress: number): AchievementItem {
  // The function and the array of tiers are taken out, so what remains is plain data; tiers then
  // becomes the number of tiers.
  const { measure: _, tiers, ...facts } = family;
  const hidden = family.category === 'secret';
  const item = {
    ...facts,
    ...tiers[index]!,
    id: idOf(family, index),
    tier: index + 1,
    tiers: tiers.length,
    hidden,
    unlocked_at: unlockedAt,
    progress,
  };
  // Applies to the owner as well. The replacement id uses the position in families, so night_owl
  // appears as secret_7; target and points stay visible.
  if (!hidden || unlockedAt) return item;
  // A secret is one for the page too.
  return {
    ...item,
    id: `secret_${families.indexOf(family)}`,
    family: 'mystery',
    name: 'Gizli başarım',
    description: 'Nasıl kazanıldığı bir sır.',
    progress: 0,
  };
}

function showcase({ korva, user, body }: Call<'PUT /api/me/achievements/showcase'>): void {
  const ids = body.ids('ids', MAX_SHOWN_ACHIEVEMENTS);
  // Places are cleared first, so badges missing from the new choice disappear from the showcase.
  // An empty choice just clears it.
  korva.db.run('UPDATE earned SET place = NULL WHERE user_id = ?', user.id);
  // The position in the request becomes the place. An update that changes no row means that the
  // badge isn't earned, and the shorter result then leads to the refusal.
  const shown = ids.filter(
    (id, place) =>
      korva.db.run(
        'UPDATE earned SET place = ? WHERE user_id = ? AND achievement_id = ?',
        place,
        user.id,
        id,
      ) > 0,
  );
  if (shown.length < ids.length) throw invalid('Yalnızca kazandığın rozetleri seçebilirsin.');
  korva.hub.send([user.id], 'achievement_update', { user_id: user.id });
}
