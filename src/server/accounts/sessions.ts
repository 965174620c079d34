/** Who is signed in where: sessions of people and the tokens of bots, which are sessions too. */
import { CLOSE_UNAUTHORIZED } from '../../domain/frames.ts';
import type { Id, Session, User } from '../../domain/records.ts';
import type { Area } from '../area.ts';
import { newId } from '../core/ids.ts';
import { inSeconds, now } from '../core/times.ts';
import type { Korva } from '../core/korva.ts';
import { hashToken, newToken } from '../core/secrets.ts';
import { findUser } from './people.ts';
import { endOldRecoveryCodes } from './recovery-codes.ts';

const BOT_TOKEN_PREFIX = 'krv_';

export const sessions: Area = {
  name: 'sessions',
  migrations: [
    `CREATE TABLE sessions (
       id TEXT PRIMARY KEY,
       user_id TEXT NOT NULL REFERENCES users ON DELETE CASCADE,
       token_hash TEXT NOT NULL UNIQUE,
       old_token_hash TEXT,
       old_token_until TEXT,
       device TEXT,
       created_at TEXT NOT NULL
     );
     CREATE INDEX sessions_by_user ON sessions (user_id);
     CREATE INDEX sessions_by_old_token ON sessions (old_token_hash);`,
  ],
};

/** Makes a session; its token is known to nobody but the one who signs in. */
export function startSession(korva: Korva, user: User, device: string | null): Session {
  const token = user.bot ? BOT_TOKEN_PREFIX + newToken() : newToken();
  korva.db.insert('sessions', {
    id: newId(),
    user_id: user.id,
    token_hash: hashToken(token),
    device,
    created_at: now(),
  });
  return { token, user };
}

/**
 * Gives a session another token. The old one is good until the new one has arrived, which its first use shows, and for
 * another minute, for requests under way: otherwise a lost answer would sign its page out.
 */
export function renewToken(korva: Korva, sessionId: Id): string {
  const token = newToken();
  korva.db.run(
    // One that never arrived is no old token: the page still has the one before.
    `UPDATE sessions SET token_hash = ?, old_token_until = NULL, old_token_hash =
       CASE WHEN old_token_until IS NULL THEN ifnull(old_token_hash, token_hash) ELSE token_hash END
     WHERE id = ?`,
    hashToken(token),
    sessionId,
  );
  return token;
}

/** Ends the user's sessions but the one to keep: their tokens are refused and their pages sign out. */
export function endSessions(korva: Korva, userId: Id, keep?: Id): void {
  korva.db.run('DELETE FROM sessions WHERE user_id = ? AND id IS NOT ?', userId, keep ?? null);
  korva.hub.close((c) => c.userId === userId && c.sessionId !== keep, CLOSE_UNAUTHORIZED);
}

/** The session behind "Bearer TOKEN", or "Bot TOKEN" for bots. */
export function findSession(korva: Korva, authorization = ''): { id: Id; user: User } | undefined {
  const [, scheme, token = ''] = /^(Bearer|Bot) (.+)$/.exec(authorization) ?? [];
  const row = korva.db.get<{ id: Id; user_id: Id; has_arrived: number }>(
    `SELECT id, user_id,
       token_hash = ?1 AND old_token_hash IS NOT NULL AND old_token_until IS NULL AS has_arrived
     FROM sessions WHERE token_hash = ?1
       OR (old_token_hash = ?1 AND (old_token_until IS NULL OR old_token_until > ?2))`,
    hashToken(token),
    now(),
  );
  if (row?.has_arrived) endOldSecrets(korva, row.id, token);
  const user = row && findUser(korva.db, row.user_id);
  return user && user.bot === (scheme === 'Bot') ? { id: row!.id, user } : undefined;
}

/** The answer with the new token has arrived, and so has what else was in it. */
const endOldSecrets = (korva: Korva, sessionId: Id, token: string): void =>
  korva.change(() => {
    korva.db.run('UPDATE sessions SET old_token_until = ? WHERE id = ?', inSeconds(60), sessionId);
    endOldRecoveryCodes(korva, hashToken(token));
  });

/** The installation that signs in, when it names itself properly. */
export const deviceOf = (value: unknown): string | null =>
  typeof value === 'string' && /^[a-zA-Z0-9-]{8,64}$/.test(value) ? value : null;
