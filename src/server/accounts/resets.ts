/** A forgotten password: reset with a recovery code, or by a link in a mail. */
import type { Id, MfaChallenge, Session, User } from '../../domain/records.ts';
import { openRoute, type Area, type OpenCall } from '../area.ts';
import { invalid, unauthorized } from '../core/errors.ts';
import type { Korva } from '../core/korva.ts';
import { hashPassword } from '../core/secrets.ts';
import { dropLink, dropRequests, findLink, makeLink, requireFeature } from './email.ts';
import { PASSWORD_RULES } from './passwords.ts';
import { getUser } from './people.ts';
import { spendRecoveryCode } from './recovery-codes.ts';
import { deviceOf, endSessions } from './sessions.ts';
import { admit, hasTwoStep, requireCode } from './two-step.ts';

/**
 * Sets a new password for somebody who can't sign in, on the strength of a recovery code or of a
 * mailed link. The link's path has three steps: forgot makes and mails it, the check tells the
 * page whose it is without using it up, and resetWithLink spends it. Both ways end in setPassword,
 * which also ends the sessions. Only the way by code goes on to admit and so may sign the person
 * in.
 */
export const resets: Area = {
  name: 'resets',
  routes: [
    openRoute('POST /api/auth/reset', resetWithCode),
    openRoute('POST /api/auth/forgot', forgot),
    openRoute('POST /api/auth/reset-email/check', ({ korva, body }) => {
      const user = linkedUser(korva, body.text('token', { max: 64 }));
      return user
        ? { valid: true, username: user.username, mfa: hasTwoStep(korva, user.id) }
        : { valid: false };
    }),
    openRoute('POST /api/auth/reset-email', resetWithLink),
  ],
};

async function resetWithCode({
  korva,
  body,
  address,
}: OpenCall<'POST /api/auth/reset'>): Promise<Session | MfaChallenge> {
  const username = body.text('username', { max: 64 }).toLowerCase();
  const code = body.text('code', { max: 64 });
  const password = body.text('password', PASSWORD_RULES);
  // Both limits are taken before any hashing, which is slow: one for the address as a whole, one
  // for this name from that address.
  korva.limits.take(`reset from ${address}`, 50, 600);
  korva.limits.take(`reset ${username} ${address}`, 10, 600);
  const row = korva.db.get<{ id: Id }>('SELECT id FROM users WHERE username = ? AND bot = 0', username);
  // Hashed before the code is spent, so a failure here doesn't cost the person a code that is good
  // once.
  const hash = await hashPassword(password);
  // Unknown names take as long as wrong codes.
  if (!(await spendRecoveryCode(korva, row?.id ?? 'nobody', code)) || !row) {
    throw unauthorized('Kullanıcı adı ya da kurtarma kodu yanlış.');
  }
  return korva.change(() => {
    // Has to come before admit: setPassword ends all of the user's sessions, and would end a new
    // one too.
    setPassword(korva, row.id, hash);
    return admit(korva, getUser(korva.db, row.id), deviceOf(body.raw('device')));
  });
}

/** Says the same whether or not there is such an account. */
function forgot({ korva, body, address }: OpenCall<'POST /api/auth/forgot'>): void {
  requireFeature(korva);
  const login = body.text('login', { min: 1, max: 254 }).trim();
  korva.limits.take(`forgot from ${address}`, 50, 3600);
  korva.limits.take(`forgot ${login.toLowerCase()}`, 5, 3600);
  // The user name is compared in lower case, the mail address as it was typed, apart from spaces
  // around it.
  const row = korva.db.get<{ id: Id; email: string }>(
    `SELECT id, email FROM users JOIN emails ON user_id = id
     WHERE email IS NOT NULL AND (username = ?1 OR email = ?2)`,
    login.toLowerCase(),
    login,
  );
  // Ends without an error, so the answer gives nothing away about the account.
  if (!row) return;
  const token = korva.change(() => makeLink(korva, row.id, 'reset', row.email, 1800));
  korva.outbox!.push({ to: row.email, kind: 'reset', path: `/sifre/${token}` });
}

async function resetWithLink({
  korva,
  body,
}: OpenCall<'POST /api/auth/reset-email'>): Promise<{ username: string }> {
  const token = body.text('token', { max: 64 });
  const password = body.text('password', PASSWORD_RULES);
  const expired = invalid('Bu bağlantının süresi dolmuş ya da zaten kullanılmış.');
  const user = linkedUser(korva, token);
  // This early look spares the hashing for a dead link; it doesn't yet claim the link.
  if (!user) throw expired;
  const hash = await hashPassword(password);
  await requireCode(korva, user.id, body.optionalText('code', { max: 64 }) ?? '', unauthorized);
  return korva.change(() => {
    // Another request may have used the same link during the awaits above. Dropping it and setting
    // the password happen in one synchronous change, so a link that is gone by now changes
    // nothing.
    if (!dropLink(korva, token)) throw expired;
    setPassword(korva, user.id, hash);
    return { username: user.username };
  });
}

function linkedUser(korva: Korva, token: string): User | undefined {
  requireFeature(korva);
  const link = findLink(korva, token, 'reset');
  return link && getUser(korva.db, link.user_id);
}

/** Whoever knew the old password is out. */
function setPassword(korva: Korva, userId: Id, hash: string): void {
  korva.db.update('users', userId, { password: hash });
  dropRequests(korva, userId);
  // No session is named to keep, so every device has to sign in again.
  endSessions(korva, userId);
}
