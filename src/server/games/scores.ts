/** What people have won at the tables of a server, and the chips that they own everywhere. */
import type { Id, LeaderboardRow } from '../../domain/records.ts';
import type { Korva } from '../core/korva.ts';
import { Bank, type Purse, START_CHIPS } from './bank.ts';

export const scoreTables = `
  CREATE TABLE purses (
    user_id TEXT PRIMARY KEY REFERENCES users ON DELETE CASCADE,
    chips INTEGER NOT NULL,
    bonus_day TEXT NOT NULL
  );
  CREATE TABLE game_scores (
    user_id TEXT NOT NULL REFERENCES users ON DELETE CASCADE,
    server_id TEXT NOT NULL REFERENCES servers ON DELETE CASCADE,
    kind TEXT NOT NULL,
    played INTEGER NOT NULL,
    won INTEGER NOT NULL,
    PRIMARY KEY (server_id, user_id, kind)
  );
  CREATE INDEX game_scores_by_user ON game_scores (user_id);`;

export const makeBank = ({ db }: Korva): Bank =>
  new Bank({
    read: (userId) =>
      db.get<Purse>('SELECT chips, bonus_day FROM purses WHERE user_id = ?', userId) ?? {
        chips: START_CHIPS,
        bonus_day: '',
      },
    write: (userId, { chips, bonus_day }) =>
      db.run('INSERT OR REPLACE INTO purses VALUES (?, ?, ?)', userId, chips, bonus_day),
  });

/** Nothing is counted for a server that has just been deleted: its tables are still played out. */
export function countGame(
  { db }: Korva,
  serverId: Id,
  kind: string,
  played: readonly Id[],
  won: readonly Id[],
): void {
  for (const userId of played) {
    db.run(
      `INSERT INTO game_scores SELECT ?, id, ?, 1, ? FROM servers WHERE id = ?
       ON CONFLICT DO UPDATE SET played = played + 1, won = won + excluded.won`,
      userId,
      kind,
      Number(won.includes(userId)),
      serverId,
    );
  }
}

/** Everybody who has played here and is still a member, for this person: most chips first, then most games won. */
export async function listScores(
  { db }: Korva,
  bank: Bank,
  serverId: Id,
  userId: Id,
): Promise<LeaderboardRow[]> {
  const rows = await db.read<{ user_id: Id; chips: number; stats: string }>(
    userId,
    `SELECT user_id, coalesce(chips, ?2) AS chips,
       json_group_object(kind, json_object('played', played, 'won', won)) AS stats
     FROM game_scores JOIN members USING (server_id, user_id) LEFT JOIN purses USING (user_id)
     WHERE server_id = ?1 GROUP BY user_id
     ORDER BY coalesce(chips, ?2) DESC, sum(won) FILTER (WHERE substr(kind, -3) <> '_el') DESC`,
    serverId,
    START_CHIPS,
  );
  return rows
    .map((row) => ({
      ...row,
      chips: row.chips - bank.unseen(row.user_id),
      stats: JSON.parse(row.stats) as LeaderboardRow['stats'],
    }))
    .toSorted((a, b) => b.chips - a.chips);
}
