/** What there is to earn, and how the server sees how far someone is. */
import type { AchievementItem, Id } from '../../domain/records.ts';
import { inSeconds } from '../core/times.ts';
import type { Korva } from '../core/korva.ts';

/**
 * One measurement serves all tiers of a family, which is why measure sits here and not on the
 * tier.
 */
export interface Family extends Pick<AchievementItem, 'family' | 'category' | 'unit' | 'name'> {
  /** From the first tier to the last. */
  tiers: readonly Pick<AchievementItem, 'target' | 'points' | 'description'>[];
  /**
   * Gives a number on the same scale as the targets, and 0 where there is nothing yet. A tier is
   * reached when this number is equal to its target or above it.
   */
  measure: (korva: Korva, userId: Id) => number;
}

/**
 * Voice time is stored and compared in seconds although the unit says hours: the first voice
 * target is 10 * 3600 = 36000.
 */
const HOUR = 3600;

/**
 * An achievement's id is the family name and the tier's position counted from 1, so chatter_2 is
 * the tier with target 1000. Those ids are stored with the people who earned them: renaming a
 * family, or putting a tier before existing ones, would change what the stored ids mean.
 */
export const families: readonly Family[] = [
  {
    family: 'chatter',
    category: 'social',
    unit: 'count',
    name: 'Sohbet kuşu',
    tiers: [
      { target: 100, points: 10, description: '100 mesaj yaz.' },
      { target: 1000, points: 25, description: '1.000 mesaj yaz.' },
      { target: 10_000, points: 50, description: '10.000 mesaj yaz.' },
    ],
    // The inner LIMIT stops the counting at 10000, the highest target, so prolific writers cost no
    // more than that. A higher tier would need a higher limit, or it could never be reached.
    measure: ({ db }, userId) =>
      count(
        db.get(
          `SELECT count(*) AS n FROM (SELECT 1 FROM messages WHERE author_id = ? AND kind = 'default' LIMIT 10000)`,
          userId,
        ),
      ),
  },
  {
    family: 'voice',
    category: 'social',
    unit: 'hours',
    name: 'Radyo sesi',
    tiers: [
      { target: 10 * HOUR, points: 10, description: 'Ses kanallarında 10 saat geçir.' },
      { target: 100 * HOUR, points: 25, description: 'Ses kanallarında 100 saat geçir.' },
      { target: 500 * HOUR, points: 50, description: 'Ses kanallarında 500 saat geçir.' },
    ],
    // Someone without an attendance row yields no row here, which count turns into 0.
    measure: ({ db }, userId) =>
      count(db.get('SELECT voice_seconds AS n FROM attendance WHERE user_id = ?', userId)),
  },
  {
    family: 'butterfly',
    category: 'social',
    unit: 'count',
    name: 'Sosyal kelebek',
    tiers: [
      { target: 3, points: 10, description: '3 arkadaş edin.' },
      { target: 10, points: 25, description: '10 arkadaş edin.' },
      { target: 30, points: 50, description: '30 arkadaş edin.' },
    ],
    // A row counts once its status is 'friend'; friendships in another state don't.
    measure: ({ db }, userId) =>
      count(db.get("SELECT count(*) AS n FROM friendships WHERE user_id = ? AND status = 'friend'", userId)),
  },
  {
    family: 'host',
    category: 'social',
    unit: 'count',
    name: 'Ev sahibi',
    tiers: [{ target: 5, points: 15, description: 'Sunucunda 5 kişiyi bir araya getir.' }],
    // The fullest server decides, not the sum: owning one with 3 people and one with 4 gives 4.
    // Bots are left out by the join. Without a server max gives NULL, which becomes 0.
    measure: ({ db }, userId) =>
      count(
        db.get(
          `SELECT max(people) AS n FROM (SELECT count(*) AS people FROM servers
             JOIN members ON server_id = servers.id JOIN users ON users.id = user_id AND bot = 0
             WHERE owner_id = ? GROUP BY servers.id)`,
          userId,
        ),
      ),
  },
  {
    family: 'gamer',
    category: 'game',
    unit: 'count',
    name: 'Oyun kurdu',
    tiers: [
      { target: 10, points: 10, description: 'Masalarda 10 oyun oyna.' },
      { target: 100, points: 25, description: 'Masalarda 100 oyun oyna.' },
      { target: 500, points: 50, description: 'Masalarda 500 oyun oyna.' },
    ],
    // Kinds ending in _el hold hands and would inflate the number of games. GLOB takes the
    // underscore literally, whereas LIKE would let it stand for any character. The sum over no
    // rows is NULL and becomes 0.
    measure: ({ db }, userId) =>
      count(
        db.get(`SELECT sum(played) AS n FROM game_scores WHERE user_id = ? AND kind NOT GLOB '*_el'`, userId),
      ),
  },
  {
    family: 'versatile',
    category: 'game',
    unit: 'count',
    name: 'Her masada var',
    tiers: [
      { target: 3, points: 10, description: '3 farklı oyun oyna.' },
      { target: 8, points: 25, description: '8 farklı oyun oyna.' },
      { target: 17, points: 50, description: '17 farklı oyun oyna.' },
    ],
    // Hands count under their game's name and "_el".
    measure: ({ db }, userId) =>
      count(
        db.get(
          `SELECT count(DISTINCT replace(kind || '.', '_el.', '.')) AS n FROM game_scores WHERE user_id = ?`,
          userId,
        ),
      ),
  },
  {
    family: 'loyal',
    category: 'loyalty',
    unit: 'days',
    name: 'Müdavim',
    tiers: [
      { target: 7, points: 10, description: '7 ayrı günde uğra.' },
      { target: 100, points: 25, description: '100 ayrı günde uğra.' },
      { target: 365, points: 50, description: '365 ayrı günde uğra.' },
    ],
    // Days are added up by attend in achievements.ts, and a gap between them does not reset the
    // number.
    measure: ({ db }, userId) => count(db.get('SELECT days AS n FROM attendance WHERE user_id = ?', userId)),
  },
  {
    family: 'night_owl',
    category: 'secret',
    unit: 'count',
    name: 'Gece kuşu',
    tiers: [{ target: 1, points: 15, description: 'Gece üç ile beş arasında mesaj yaz.' }],
    measure: wroteBetween('%H:%M', '03:00', '04:59'),
  },
  {
    family: 'new_year',
    category: 'secret',
    unit: 'count',
    name: 'Yılın ilk sözü',
    tiers: [{ target: 1, points: 15, description: 'Yeni yılın ilk on dakikasında mesaj yaz.' }],
    measure: wroteBetween('%m-%d %H:%M', '01-01 00:00', '01-01 00:09'),
  },
];

/** Whoever writes is there to be asked about soon after, so only the last hours are looked at. */
function wroteBetween(format: string, from: string, to: string): Family['measure'] {
  // The format becomes part of the SQL text, so it must stay a constant from this file; the bounds
  // are bound as parameters. Times are shifted by three hours first: 00:30 becomes 03:30 and
  // counts for the night. Both ends are included, and as the formats have no seconds, '04:59'
  // covers that whole minute. Six hours after the message the result falls back to 0, so the badge
  // has to be written down before that.
  return ({ db }, userId) =>
    count(
      db.get(
        `SELECT count(*) AS n FROM messages WHERE author_id = ? AND created_at > ? AND kind = 'default'
         AND strftime('${format}', created_at, '+3 hours') BETWEEN ? AND ?`,
        userId,
        inSeconds(-6 * HOUR),
        from,
        to,
      ),
    );
}

/**
 * Covers both ways of finding nothing: no row at all, and a row whose n is NULL because sum or max
 * had nothing to work on.
 */
const count = (row: unknown): number => (row as { n: number | null } | undefined)?.n ?? 0;
