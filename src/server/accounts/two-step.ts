/** The second step of signing in: codes of an authenticator application, and recovery codes for when it's lost. */
import { PASSWORD_MAX } from '../../domain/limits.ts';
import type { Id, MfaChallenge, SecurityState, Session, User } from '../../domain/records.ts';
import { openRoute, route, slowRoute, type Area, type Call, type OpenCall } from '../area.ts';
import { steadyClock } from '../core/steady-clock.ts';
import { conflict, forbidden, unauthorized } from '../core/errors.ts';
import { inMemory } from '../core/in-memory.ts';
import type { Korva } from '../core/korva.ts';
import { newToken, seal, unseal } from '../core/secrets.ts';
import { requirePassword, storedPassword } from './passwords.ts';
import { getUser } from './people.ts';
import { countRecoveryCodes, makeRecoveryCodes, spendRecoveryCode } from './recovery-codes.ts';
import { deviceOf, endSessions, renewToken, startSession } from './sessions.ts';
import { newSecret, secretAddress, stepOf } from './totp.ts';

const TICKET_MS = 600_000;
/**
 * Per ticket. A new ticket starts again from none, so `limitCodes` counts per account as well.
 */
const MOST_TRIES = 5;
const OVER = 'Bu girişin süresi doldu. Baştan giriş yap.';
const WRONG_CODE = 'Kod yanlış ya da süresi dolmuş.';

export const twoStep: Area = {
  name: 'two-step',
  migrations: [
    `CREATE TABLE two_step (
       user_id TEXT PRIMARY KEY REFERENCES users ON DELETE CASCADE,
       secret TEXT NOT NULL,
       enabled INTEGER NOT NULL DEFAULT 0,
       last_step INTEGER NOT NULL DEFAULT 0
     );
     CREATE TABLE recovery_codes (
       user_id TEXT NOT NULL REFERENCES users ON DELETE CASCADE,
       hash TEXT NOT NULL,
       created_at TEXT NOT NULL,
       PRIMARY KEY (user_id, hash)
     );`,
    `ALTER TABLE recovery_codes ADD COLUMN awaited_by TEXT;`,
  ],
  routes: [
    openRoute('POST /api/auth/mfa', answerChallenge),
    route('GET /api/me/security', ({ korva, user }) => securityOf(korva, user.id)),
    slowRoute('POST /api/me/recovery-codes', async ({ korva, user, sessionId, body }) => {
      await requirePassword(korva, user.id, body.text('password', { max: PASSWORD_MAX }));
      // The codes are stored with this new token, so that they can wait for its first use; until
      // then the earlier codes stay good.
      const token = renewToken(korva, sessionId);
      return { codes: await makeRecoveryCodes(korva, user.id, token), token };
    }),
    slowRoute('POST /api/me/mfa/setup', async ({ korva, user, body }) => {
      await requirePassword(korva, user.id, body.text('password', { max: PASSWORD_MAX }));
      // Asked after the wait for the password, with no other wait before the INSERT, so a secret
      // that is switched on in between can't be replaced.
      if (hasTwoStep(korva, user.id)) throw conflict('İki adımlı doğrulama zaten açık.');
      const secret = newSecret();
      // REPLACE drops a secret from an earlier attempt, and the new row starts with `enabled` and
      // `last_step` at 0. Nothing changes for signing in until `enable` has seen a code made from
      // it.
      korva.db.run(
        'INSERT OR REPLACE INTO two_step (user_id, secret) VALUES (?, ?)',
        user.id,
        seal(korva.key, secret),
      );
      return { secret, uri: secretAddress(secret, user.username) };
    }),
    slowRoute('POST /api/me/mfa/enable', enable),
    slowRoute('POST /api/me/mfa/disable', async ({ korva, user, sessionId, body }) => {
      await requirePassword(korva, user.id, body.text('password', { max: PASSWORD_MAX }));
      // Sent again because the answer was lost, it is off already, and no code is asked for.
      await requireCode(korva, user.id, body.text('code', { max: 64 }));
      // One change for all three, so two-step sign-in can't be off while the other sessions live
      // on. The recovery codes have a table of their own and stay.
      return korva.change(() => {
        korva.db.run('DELETE FROM two_step WHERE user_id = ?', user.id);
        endSessions(korva, user.id, sessionId);
        return { token: renewToken(korva, sessionId) };
      });
    }),
  ],
};

export const hasTwoStep = ({ db }: Korva, userId: Id): boolean =>
  db.get('SELECT 1 FROM two_step WHERE user_id = ? AND enabled = 1', userId) !== undefined;

interface Challenge {
  userId: Id;
  /** As it was proved: with a new one, the sign-in begins anew. */
  password: string | null;
  /**
   * In the time of `steadyClock`, and to be compared with that clock only.
   */
  until: number;
  tries: number;
  /**
   * Set once the ticket has brought a session, which is then the one thing this ticket can still
   * give.
   */
  passed?: { code: string; session: Session };
}

const challenges = inMemory(() => new Map<string, Challenge>());

/** Lets in who has proved their password: with a session, or with a ticket for the second step. */
export function admit(korva: Korva, user: User, device: string | null): Session | MfaChallenge {
  if (!hasTwoStep(korva, user.id)) return startSession(korva, user, device);
  const own = challenges(korva);
  // Tickets that nobody answers are cleared away here, at the next sign-in with a second step. An
  // expired one can therefore still be in the map, which is why `answerChallenge` looks at `until`
  // itself.
  for (const [ticket, { until }] of own) if (until < steadyClock.now()) own.delete(ticket);
  const ticket = newToken();
  const password = storedPassword(korva, user.id);
  own.set(ticket, { userId: user.id, password, until: steadyClock.now() + TICKET_MS, tries: 0 });
  return { mfa_required: true, ticket };
}

async function answerChallenge({ korva, body }: OpenCall<'POST /api/auth/mfa'>): Promise<Session> {
  const ticket = body.text('ticket', { max: 64 });
  const code = body.text('code', { max: 64 });
  const challenge = challenges(korva).get(ticket);
  // The try is counted before the code is checked, and only for a ticket that is still good. The
  // fifth try makes `tries` 5 and passes; the sixth makes it 6 and never reaches `spendCode`.
  // Repeats of a right answer count too.
  if (!challenge || challenge.until < steadyClock.now() || ++challenge.tries > MOST_TRIES) {
    throw unauthorized(OVER);
  }
  const { passed } = challenge;
  // Sent again because the answer was lost: the code is spent, but this is what it was spent on.
  if (passed?.code === code) return passed.session;
  if (passed) throw unauthorized(OVER);
  if (!(await spendCode(korva, challenge.userId, code))) throw unauthorized(WRONG_CODE);
  // Compared after the wait in `spendCode`, so a password changed meanwhile is noticed. The code
  // is spent even when the sign-in is refused here.
  if (challenge.password !== storedPassword(korva, challenge.userId)) throw unauthorized(OVER);
  const session = startSession(korva, getUser(korva.db, challenge.userId), deviceOf(body.raw('device')));
  challenge.passed = { code, session };
  return session;
}

async function enable({
  korva,
  user,
  sessionId,
  body,
}: Call<'POST /api/me/mfa/enable'>): Promise<{ token: string; codes?: string[] }> {
  const code = body.text('code', { max: 64 });
  // Also chooses the secret below: the one waiting from setup, or the one already in use. Without
  // a setup there is none, and the code is refused as wrong.
  const isOn = hasTwoStep(korva, user.id);
  // Sent again because the answer was lost. As always, recovery codes cost the password then.
  if (isOn) await requirePassword(korva, user.id, body.optionalText('password', { max: PASSWORD_MAX }) ?? '');
  limitCodes(korva, user.id);
  // Checks the code without storing its step, so the same code works when the request is repeated
  // and for a first sign-in. Recovery codes are not accepted here.
  if (stepOf(secretOf(korva, user.id, isOn), code) === undefined) throw forbidden(WRONG_CODE);
  korva.limits.forget(`code ${user.id}`);
  const token = korva.change(() => {
    korva.db.run('UPDATE two_step SET enabled = 1 WHERE user_id = ?', user.id);
    endSessions(korva, user.id, sessionId);
    return renewToken(korva, sessionId);
  });
  // Codes whose answer never arrived aren't counted, so a repeat makes new ones. Someone who
  // already holds codes keeps them and gets just the token.
  const { recovery_codes_remaining: codes } = countRecoveryCodes(korva, user.id);
  return codes ? { token } : { token, codes: await makeRecoveryCodes(korva, user.id, token) };
}

const securityOf = (korva: Korva, userId: Id): SecurityState => ({
  mfa_enabled: hasTwoStep(korva, userId),
  ...countRecoveryCodes(korva, userId),
});

/** Asks for a code of the person's second factor, when they have one. */
export async function requireCode(
  korva: Korva,
  userId: Id,
  code: string,
  refusal = forbidden,
): Promise<void> {
  if (hasTwoStep(korva, userId) && !(await spendCode(korva, userId, code))) throw refusal(WRONG_CODE);
}

/** True for a right code of either kind; each is good once. */
async function spendCode(korva: Korva, userId: Id, code: string): Promise<boolean> {
  // Taken before the code is checked, so past the limit a right code is refused as well.
  limitCodes(korva, userId);
  const step = stepOf(secretOf(korva, userId, true), code.trim());
  // The UPDATE checks and spends in one statement, so two requests with the same code can't both
  // succeed. With `last_step` at 100, step 100 changes no row and is refused, while 101 changes
  // one and passes; after that, a code of step 100 is too old. What matches no step is tried as a
  // recovery code.
  const isRight = step
    ? korva.db.run('UPDATE two_step SET last_step = ?1 WHERE user_id = ?2 AND last_step < ?1', step, userId) >
      0
    : await spendRecoveryCode(korva, userId, code);
  if (isRight) korva.limits.forget(`code ${userId}`);
  return isRight;
}

/**
 * One count per account, shared by signing in, `enable` and `requireCode`. A right code clears it,
 * so the ten are wrong tries in a row.
 */
const limitCodes = (korva: Korva, userId: Id): void =>
  korva.limits.take(`code ${userId}`, 10, 600, 'Çok fazla deneme yaptın. Kodu biraz sonra gir.');

/**
 * `enabled` must match the row, so a secret that is only set up can't be used to sign in.
 */
function secretOf({ db, key }: Korva, userId: Id, enabled: boolean): string | undefined {
  const row = db.get<{ secret: string }>(
    'SELECT secret FROM two_step WHERE user_id = ? AND enabled = ?',
    userId,
    Number(enabled),
  );
  return row && unseal(key, row.secret);
}
