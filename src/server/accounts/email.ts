/**
 * E-mail addresses: proving them and being reached by them. The feature is off unless the server was started
 * with an outbox; a local server sends no mail.
 */
import { PASSWORD_MAX } from '../../domain/limits.ts';
import type { EmailPrefs, EmailStatus, Id, VerificationPending } from '../../domain/records.ts';
import { openRoute, route, slowRoute, type Area, type Call } from '../area.ts';
import { Refusal, conflict, forbidden } from '../core/errors.ts';
import { inSeconds, now } from '../core/times.ts';
import type { Fields } from '../core/input.ts';
import type { Korva } from '../core/korva.ts';
import { hashToken, newToken } from '../core/secrets.ts';
import { requirePassword } from './passwords.ts';
import { requireCode } from './two-step.ts';

/**
 * Stored settings are laid over these, so a row with '{}' or without one of the names reads as
 * false there. The keys also determine which names the PATCH route accepts.
 */
const NO_PREFS: EmailPrefs = { digest: false, digest_previews: false, reminders: false, events: false };
/**
 * In seconds, as inSeconds and makeLink expect.
 */
const DAY = 86_400;

/**
 * In emails, email holds a proven address and pending one that still waits; both can be filled
 * during a change. Only proven addresses are unique, regardless of ASCII case, so several accounts
 * may wait for the same one until somebody proves it. Either may be NULL, since a row can exist
 * just to remember a snooze.
 */
export const email: Area = {
  name: 'email',
  migrations: [
    `CREATE TABLE emails (
       user_id TEXT PRIMARY KEY REFERENCES users ON DELETE CASCADE,
       email TEXT COLLATE NOCASE UNIQUE,
       pending TEXT COLLATE NOCASE,
       prefs TEXT NOT NULL DEFAULT '{}',
       snoozed_until TEXT
     );
     CREATE TABLE email_links (
       token_hash TEXT PRIMARY KEY,
       user_id TEXT NOT NULL REFERENCES users ON DELETE CASCADE,
       purpose TEXT NOT NULL,
       email TEXT NOT NULL COLLATE NOCASE,
       expires_at TEXT NOT NULL
     );`,
    `ALTER TABLE emails ADD COLUMN required INTEGER NOT NULL DEFAULT 0;`,
  ],
  routes: [
    openRoute('GET /api/health', ({ korva }) => ({ features: { email: korva.outbox !== undefined } })),
    openRoute('GET /api/auth/verify/:token', ({ korva, params, reply }) => {
      // The link is opened in a browser without a session, hence the open route and the plain
      // text. The 404 covers an expired or used link as well as an address that another account
      // has proved first.
      const isVerified = korva.change(() => verify(korva, params.token));
      return reply
        .status(isVerified ? 200 : 404)
        .type('text/plain; charset=utf-8')
        .send(
          isVerified
            ? 'E-posta adresin doğrulandı. Korva’ya dönebilirsin.'
            : 'Bu bağlantının süresi dolmuş ya da zaten kullanılmış.',
        );
    }),
    route('GET /api/me/email', ({ korva, user }) => statusOf(korva, user.id)),
    slowRoute('PUT /api/me/email', async ({ korva, user, body }) => {
      // The cheap refusals come before the password and the code are checked, and nothing is
      // written until confirm has passed.
      requireFeature(korva);
      const address = readAddress(body);
      await confirm({ korva, user, body });
      return korva.change(() => {
        // The proven address stays in use while the new one waits; verify replaces it when the
        // link is opened.
        askToVerify(korva, user.id, address);
        return tell(korva, user.id);
      });
    }),
    route('POST /api/me/email/resend', ({ korva, user }) => {
      // resendLink reads the status first, which also refuses on a server without an outbox, so no
      // separate check is needed.
      resendLink(korva, user.id);
      return statusOf(korva, user.id);
    }),
    slowRoute('POST /api/me/email/remove', async ({ korva, user, body }) => {
      requireFeature(korva);
      await confirm({ korva, user, body });
      return korva.change(() => {
        // Read before the row goes, as the earlier address still has to be told about the change.
        const { email: old } = statusOf(korva, user.id);
        korva.db.run('DELETE FROM emails WHERE user_id = ?', user.id);
        // Links belong to the user and not to the deleted row, so they need their own removal, or
        // a link sent to the old address would outlive it.
        dropLinks(korva, user.id);
        if (old) korva.outbox?.push({ to: old, kind: 'address_changed' });
        return tell(korva, user.id);
      });
    }),
    route('PATCH /api/me/email/prefs', ({ korva, user, body }) => {
      const { verified, prefs } = statusOf(korva, user.id);
      if (!verified) throw forbidden('Önce bir e-posta adresi doğrula.');
      // The loop goes over the known names, not over the body, so unknown fields are ignored and
      // those not sent keep their value.
      const names = Object.keys(prefs) as (keyof EmailPrefs)[];
      for (const name of names) if (body.has(name)) prefs[name] = body.flag(name);
      korva.db.run('UPDATE emails SET prefs = ? WHERE user_id = ?', JSON.stringify(prefs), user.id);
      return tell(korva, user.id);
    }),
    route('POST /api/me/email/prompt/snooze', ({ korva, user }) => {
      requireFeature(korva);
      // The row may not exist yet, so one with neither address is created if needed. On conflict
      // only the snooze changes, which leaves addresses and settings alone.
      korva.db.run(
        `INSERT INTO emails (user_id, snoozed_until) VALUES (?, ?)
         ON CONFLICT DO UPDATE SET snoozed_until = excluded.snoozed_until`,
        user.id,
        inSeconds(14 * DAY),
      );
      return statusOf(korva, user.id);
    }),
  ],
  ready: (korva) => ({ features: { email: korva.outbox !== undefined, gifs: false, gif_provider: null } }),
};

/** Refuses as a server without the operation would, so that the page hides what needs it. */
export function requireFeature(korva: Korva): void {
  if (!korva.outbox) throw new Refusal(404, 'unknown_route', 'Bu sunucu bu özelliği sunmuyor.');
}

/**
 * Spaces around the address are let through by the pattern and trimmed afterwards; inside it they
 * are refused. The part behind the @ needs a dot.
 */
export const readAddress = (body: Fields): string =>
  body
    .text('email', {
      max: 254,
      pattern: /^\s*[^\s@]+@[^\s@]+\.[^\s@]+\s*$/,
      message: 'E-posta adresi geçersiz.',
    })
    .trim();

/** What keeps an account from signing in: the address that it was made with was never verified. */
export function pendingVerification(korva: Korva, userId: Id): VerificationPending | undefined {
  // Without an outbox no link could be sent, so an account marked as required is not held back
  // there.
  if (!korva.outbox) return undefined;
  const row = korva.db.get<{ pending: string }>(
    'SELECT pending FROM emails WHERE user_id = ? AND required = 1',
    userId,
  );
  // No row gives undefined, which lets the callers go on to a session with ??. The address is
  // masked in the answer.
  return row && { verification_required: true, email: masked(row.pending) };
}

/** Sends a link to the address; until it's opened the address waits, and with a required one the whole account. */
export function askToVerify(korva: Korva, userId: Id, address: string, isRequired = false): void {
  // Both limits are taken before the lookup, so asking about addresses that turn out to be in use
  // is counted too. The second key is lower-cased because the table ignores case as well.
  korva.limits.take(`mail ${userId}`, 10, 3600);
  // New accounts are free, but nobody's letter box is to be filled with them.
  korva.limits.take(`mail to ${address.toLowerCase()}`, 10, 3600);
  // Only an address that another account has proved stands in the way; one merely waiting
  // elsewhere does not.
  if (korva.db.get('SELECT 1 FROM emails WHERE email = ? AND user_id <> ?', address, userId)) {
    throw conflict('Bu e-posta adresi başka bir hesapta kullanılıyor.');
  }
  // On conflict required keeps its value. A resend passes false, and writing that would release an
  // account that has not verified its first address.
  korva.db.run(
    `INSERT INTO emails (user_id, pending, required) VALUES (?, ?, ?)
     ON CONFLICT DO UPDATE SET pending = excluded.pending`,
    userId,
    address,
    Number(isRequired),
  );
  // makeLink removes the previous link for verifying, so after a correction the one sent to the
  // mistyped address no longer works.
  const token = makeLink(korva, userId, 'verify', address, DAY);
  // The outbox is taken for granted: registering passes an address only if there is one, and the
  // other ways here go through requireFeature.
  korva.outbox!.push({ to: address, kind: 'verify', path: `/api/auth/verify/${token}` });
}

/** Sends another link to the address that waits, or to the one that takes its place. */
export function resendLink(korva: Korva, userId: Id, corrected?: string): { email: string } {
  const { pending } = statusOf(korva, userId);
  if (!pending) throw conflict('Doğrulama bekleyen bir adresin yok.');
  askToVerify(korva, userId, corrected ?? pending);
  return { email: masked(corrected ?? pending) };
}

/**
 * Both kinds share one table. The purpose is part of the lookup, so a token for one can't be used
 * for the other.
 */
type Purpose = 'verify' | 'reset';

/** A token that is good once; a new one for the same purpose ends the earlier ones. */
export function makeLink(
  { db }: Korva,
  userId: Id,
  purpose: Purpose,
  address: string,
  seconds: number,
): string {
  // The table gets the hash alone; the token itself exists just in the return value, so it can't
  // be read back later to send it again.
  const token = newToken();
  // Besides this user's links for the purpose, it sweeps out expired links of all users, so the
  // table needs no timer for that.
  db.run(
    'DELETE FROM email_links WHERE (user_id = ? AND purpose = ?) OR expires_at < ?',
    userId,
    purpose,
    now(),
  );
  db.insert('email_links', {
    token_hash: hashToken(token),
    user_id: userId,
    purpose,
    email: address,
    expires_at: inSeconds(seconds),
  });
  return token;
}

/**
 * Looking up does not use the link up; whoever acts on it has to call dropLink. A link counts as
 * gone from the very moment in expires_at.
 */
export const findLink = (
  { db }: Korva,
  token: string,
  purpose: Purpose,
): { user_id: Id; email: string } | undefined =>
  db.get(
    'SELECT user_id, email FROM email_links WHERE token_hash = ? AND purpose = ? AND expires_at > ?',
    hashToken(token),
    purpose,
    now(),
  );

/**
 * True if there was a link to remove, so a second call with the same token gives false.
 */
export const dropLink = ({ db }: Korva, token: string): boolean =>
  db.run('DELETE FROM email_links WHERE token_hash = ?', hashToken(token)) > 0;

/**
 * Takes the links of both purposes, unlike makeLink, which replaces those of one.
 */
const dropLinks = ({ db }: Korva, userId: Id): number =>
  db.run('DELETE FROM email_links WHERE user_id = ?', userId);

/** With another password ends what was asked for with the old one, or whoever knew that could still get in by mail. */
export function dropRequests(korva: Korva, userId: Id): void {
  dropLinks(korva, userId);
  const waited = korva.db.run(
    'UPDATE emails SET pending = NULL WHERE user_id = ? AND pending IS NOT NULL',
    userId,
  );
  // Open pages are told only if an address was really waiting. The outbox is tested because tell
  // refuses without one, and that would make a change of password fail on a server without mail.
  if (waited && korva.outbox) tell(korva, userId);
}

function verify(korva: Korva, token: string): boolean {
  const link = findLink(korva, token, 'verify');
  if (!link) return false;
  // Used up before the check that follows, so a link that fails there can't be tried again.
  dropLink(korva, token);
  // Somebody else may have proved the same address meanwhile.
  if (korva.db.get('SELECT 1 FROM emails WHERE email = ? AND user_id <> ?', link.email, link.user_id))
    return false;
  // Has to be read before the UPDATE overwrites it, for the notice to the earlier address.
  const { email: old } = statusOf(korva, link.user_id);
  // The address comes from the link, as that is the one the mail reached. Setting required to 0 is
  // what lets a newly registered account sign in.
  korva.db.run(
    'UPDATE emails SET email = ?, pending = NULL, required = 0 WHERE user_id = ?',
    link.email,
    link.user_id,
  );
  // Whoever has the earlier address must not reset the password with a link that went there.
  dropLinks(korva, link.user_id);
  if (old) korva.outbox?.push({ to: old, kind: 'address_changed' });
  tell(korva, link.user_id);
  return true;
}

async function confirm({
  korva,
  user,
  body,
}: Pick<Call<'POST /api/me/email/remove'>, 'korva' | 'user' | 'body'>): Promise<void> {
  // The password comes first, so the code is not looked at when it is wrong. A missing code goes
  // on as '', which leaves it to requireCode to decide.
  await requirePassword(korva, user.id, body.text('password', { max: PASSWORD_MAX }));
  await requireCode(korva, user.id, body.optionalText('code', { max: 64 }) ?? '');
}

/**
 * Reads the status anew, so callers must have written their changes before. The same status goes
 * to the person's connections and back to the caller.
 */
function tell(korva: Korva, userId: Id): EmailStatus {
  const status = statusOf(korva, userId);
  korva.hub.send([userId], 'email_update', status);
  return status;
}

function statusOf(korva: Korva, userId: Id): EmailStatus {
  // Everything that reads the status inherits this refusal, which is why several routes don't
  // repeat it.
  requireFeature(korva);
  const row = korva.db.get<{
    email: string | null;
    pending: string | null;
    prefs: string;
    snoozed_until: string | null;
  }>('SELECT email, pending, prefs, snoozed_until FROM emails WHERE user_id = ?', userId);
  // The defaults stand in for a missing row. They replace undefined and not null, so an empty
  // column stays null.
  const { email: address = null, pending = null, prefs = '{}', snoozed_until = null } = row ?? {};
  // An address that is only waiting does not stop the prompt; a proven one does, and so does a
  // snooze that has not run out.
  return {
    email: address,
    pending,
    verified: address !== null,
    prompt: !address && !(snoozed_until && snoozed_until > now()),
    prefs: { ...NO_PREFS, ...(JSON.parse(prefs) as EmailPrefs) },
  };
}

/** "ay•••@ornek.com" */
const masked = (address: string): string => address.replace(/^(.{1,2})[^@]*/, '$1•••');
