/*
 * Drives registering, signing in, two-step codes, recovery codes, passwords and e-mail addresses
 * through the server's own operations, and reads refusals as text such as "401 unauthorized: Kod".
 * Two servers are started once and serve the whole run, so what one test leaves behind is still
 * there for the next; tests that need an account therefore register usernames of their own.
 * Assigning `token` by hand plays a client that received the answer, while keeping the old one can
 * stand for an answer that got lost. The tests with e-mail share `outbox`, so the order in which
 * mail is sent matters to them.
 */
import { expect, test } from 'vitest';
import type { MfaChallenge, Session } from '../../domain/records.ts';
import { PASSWORD, startServer } from '../testing.ts';
import type { Mail } from '../core/mail.ts';
import { codeAt, stepAt } from './totp.ts';

const korva = await startServer();
const outbox: Mail[] = [];
/**
 * This server's mail lands in the array, where tests read the links. `korva` is started without
 * one and so has no e-mail operations, which a test below relies on.
 */
const mailing = await startServer({ outbox });

// Every row spoils one field of an otherwise good account, and the refusal has to begin with that
// field's name. An emoji here takes two UTF-16 units, so seven of them have a `length` of 14: the
// refusal shows that the password isn't measured by `length`.
test.each([
  ['a short name', { username: 'a' }, 'Kullanıcı adı'],
  ['capitals', { username: 'Ayse' }, 'Kullanıcı adı'],
  ['a password of seven characters', { password: '🙂🙂🙂🙂🙂🙂🙂' }, 'Şifre'],
  ['a long display name', { display_name: 'x'.repeat(33) }, 'Görünen ad'],
])('registering with %s is refused by name', async (_, wrong, field) => {
  // `wrong` is spread last so that it replaces the good value. The refused rows leave the name
  // free, so they can share it.
  const account = { username: 'yeni', password: PASSWORD, ...wrong };
  await expect(korva.ask('POST /api/auth/register', account)).rejects.toThrow(`400 invalid: ${field}`);
});

test('a name is taken once; a password of eight emoji is long enough', async () => {
  // The blank display name is not refused: the username takes its place.
  const account = { username: 'mert', password: '🙂🙂🙂🙂🙂🙂🙂🙂', display_name: ' ' };
  const { user } = await korva.ask<Session>('POST /api/auth/register', account);
  expect(user).toMatchObject({ display_name: 'mert', tag: expect.stringMatching(/^\d{4}$/) as string });
  await expect(korva.ask('POST /api/auth/register', account)).rejects.toThrow(
    '409 conflict: Bu kullanıcı adı',
  );
  expect(await korva.ask('POST /api/auth/login', account)).toMatchObject({ user });
});

test('two-step sign-in: from setting up to recovery codes', async () => {
  const ayse = await korva.person('ayse');
  // A second session of the same person, there to be ended when two-step sign-in is switched on.
  const other = await korva.ask<Session>('POST /api/auth/login', { username: 'ayse', password: PASSWORD });
  const line = await ayse.connect();
  await expect(ayse.ask('POST /api/me/mfa/setup', { password: 'başka bir şifre' })).rejects.toThrow('403');
  const { secret } = await ayse.ask<{ secret: string }>('POST /api/me/mfa/setup', { password: PASSWORD });
  // The step is fixed once, so the same code can be used for switching on, for the first sign-in
  // and for the attempt to use it twice. `stepOf` accepts a neighbouring step, so it doesn't
  // matter if the clock moves on to the next one meanwhile.
  const step = stepAt(Date.now());
  await expect(ayse.ask('POST /api/me/mfa/enable', { code: '000000' })).rejects.toThrow('403 forbidden: Kod');
  const enabled = await ayse.ask<{ token: string; codes: string[] }>('POST /api/me/mfa/enable', {
    code: codeAt(secret, step),
  });

  // The old token lasts a moment for requests under way, the open connection stays, other sessions end.
  expect(await ayse.status('GET /api/me')).toBe(200);
  ayse.token = enabled.token;
  expect(await line.events()).toEqual([]);
  await expect(korva.as(`Bearer ${other.token}`)('GET /api/me')).rejects.toThrow('401');
  expect(enabled.codes).toHaveLength(10);
  expect(enabled.codes[0]).toMatch(/^[A-Z0-9]{5}-[A-Z0-9]{5}$/);

  const challenge = () =>
    korva.ask<MfaChallenge>('POST /api/auth/login', { username: 'ayse', password: PASSWORD });
  // Takes a fresh ticket for each code, so a refusal here can't come from a ticket that was
  // answered before.
  const answer = async (code: string) =>
    korva.ask<Session>('POST /api/auth/mfa', { ticket: (await challenge()).ticket, code });
  expect(await challenge()).toEqual({ mfa_required: true, ticket: expect.any(String) as string });
  // Switching on did not spend this code, so it still works for one sign-in. That sign-in stores
  // its step, and the next line is refused because the step is no longer greater than the stored
  // one.
  expect(await answer(codeAt(secret, step))).toHaveProperty('token');
  await expect(answer(codeAt(secret, step))).rejects.toThrow('401 unauthorized: Kod');
  // Typed as a person might: small letters, and a space for the dash.
  const recovery = enabled.codes[3]!.toLowerCase().replace('-', ' ');
  // The answer may get lost: the code isn't, but no other one is good for the same ticket.
  const { ticket } = await challenge();
  const prove = (code: string) => korva.ask<Session>('POST /api/auth/mfa', { ticket, code });
  // Both calls must bring the same session: the second finds the answer kept with the ticket and
  // spends nothing.
  expect(await prove(recovery)).toEqual(await prove(recovery));
  // Refused before the code is looked at, so the fifth code stays unspent. That is why 9 of 10
  // remain below, not 8.
  await expect(prove(enabled.codes[4]!)).rejects.toThrow('401');
  await expect(answer(recovery)).rejects.toThrow('401');
  expect(await ayse.ask('GET /api/me/security')).toMatchObject({
    mfa_enabled: true,
    recovery_codes_remaining: 9,
  });

  // A recovery code serves as the second factor here too. Afterwards the password alone brings a
  // session again instead of a ticket.
  const { token } = await ayse.ask<Session>('POST /api/me/mfa/disable', {
    password: PASSWORD,
    code: enabled.codes[0],
  });
  ayse.token = token;
  expect(await challenge()).toHaveProperty('token');
});

// Two counters run at once. The first two tickets let five guesses through each, which makes ten
// for the account, and their sixth is stopped by the ticket. On the third ticket guesses 11 to 15
// meet the account's limit, and its sixth is stopped by the ticket again, before the limit is
// asked.
test('guessing codes ends: a ticket takes five, an account ten', async () => {
  const can = await korva.person('can');
  const { secret } = await can.ask<{ secret: string }>('POST /api/me/mfa/setup', { password: PASSWORD });
  await can.ask('POST /api/me/mfa/enable', { code: codeAt(secret, stepAt(Date.now())) });
  const login = { username: 'can', password: PASSWORD };
  const answers: string[] = [];
  for (let round = 0; round < 3; round++) {
    const { ticket } = await korva.ask<MfaChallenge>('POST /api/auth/login', login);
    for (let guess = 0; guess < 6; guess++) {
      // Five digits never equal a six-digit code, so no guess can be right by chance. The refusal
      // is turned into a string and cut down to its status, its name and the first word of its
      // message.
      const refusal = korva.ask('POST /api/auth/mfa', { ticket, code: '12345' }).catch(String);
      answers.push(/\d{3} \w+: \S+/.exec((await refusal) as string)![0]);
    }
  }
  const wrong = Array<string>(5).fill('401 unauthorized: Kod');
  const over = '401 unauthorized: Bu';
  expect(answers).toEqual([
    ...wrong,
    over,
    ...wrong,
    over,
    ...Array<string>(5).fill('429 rate_limited: Çok'),
    over,
  ]);
});

// The account has no two-step sign-in: recovery codes can be made and used without it.
test('a recovery code resets a forgotten password and signs everybody else out', async () => {
  const derya = await korva.person('derya');
  const { codes } = await derya.ask<{ codes: string[] }>('POST /api/me/recovery-codes', {
    password: PASSWORD,
  });
  const line = await derya.connect();
  const reset = { username: 'derya', code: codes[0], password: 'yepyeni bir şifre' };
  const refusal = '401 unauthorized: Kullanıcı adı ya da kurtarma kodu yanlış.';
  // A wrong code and an unknown username must get the very same sentence, or the answer would tell
  // which names exist.
  await expect(korva.ask('POST /api/auth/reset', { ...reset, code: 'AAAAA-AAAAA' })).rejects.toThrow(refusal);
  await expect(korva.ask('POST /api/auth/reset', { ...reset, username: 'hiçkimse' })).rejects.toThrow(
    refusal,
  );
  const session = await korva.ask<Session>('POST /api/auth/reset', reset);
  // Unlike switching on two-step sign-in, a reset closes the open connection and ends the session
  // that asked for the codes. What remains is the session that the reset itself brings.
  expect(await line.ended).toBe(4001);
  expect(await derya.status('GET /api/me')).toBe(401);
  expect(await korva.as(`Bearer ${session.token}`)('GET /api/me')).toBeTruthy();
});

test('a changed password brings a new token and leaves other sessions alone', async () => {
  const ece = await korva.person('ece');
  // A session on another device, which has to outlive the change of password.
  const phone = await korva.ask<Session>('POST /api/auth/login', { username: 'ece', password: PASSWORD });
  const change = { current: PASSWORD, new: 'yepyeni bir şifre' };
  await expect(ece.ask('POST /api/me/password', { ...change, current: 'yanlış şifre' })).rejects.toThrow(
    '403 forbidden: Şifre',
  );
  ece.token = (await ece.ask<Session>('POST /api/me/password', change)).token;
  expect(await ece.status('GET /api/me')).toBe(200);
  expect(await korva.as(`Bearer ${phone.token}`)('GET /api/me')).toBeTruthy();
  await expect(korva.ask('POST /api/auth/login', { username: 'ece', password: PASSWORD })).rejects.toThrow(
    '401',
  );

  // Of two changes at once the second one no longer knows the password.
  const both = [PASSWORD, 'bambaşka bir şifre'].map((next) =>
    ece.status('POST /api/me/password', { current: change.new, new: next }),
  );
  // Either may win, so the two answers are sorted before they are compared. Two times 200 would
  // mean that both were checked against the same old password.
  expect((await Promise.all(both)).toSorted()).toEqual([200, 403]);
});

test('a lost answer signs nobody out; the one that arrives ends every older token', async () => {
  const fatma = await korva.person('fatma');
  const change = { current: PASSWORD, new: 'yepyeni bir şifre' };
  // The new token is put aside unused, as if it had never arrived. As long as nobody uses it, the
  // old one has no end, even much later.
  const lost = await fatma.ask<Session>('POST /api/me/password', change);
  korva.later(3600);
  expect(await fatma.status('GET /api/me')).toBe(200);

  // The password did change, so the old one no longer counts as proof for a different new
  // password.
  await expect(fatma.ask('POST /api/me/password', { ...change, new: 'başka bir şifre' })).rejects.toThrow(
    '403 forbidden: Şifre',
  );
  // The same change sent again goes through although `current` is out of date, because `new` is
  // already the password. Otherwise a person whose answer got lost would be refused for a change
  // that had worked.
  const { token } = await fatma.ask<Session>('POST /api/me/password', change);
  const renewed = korva.as(`Bearer ${token}`);
  // The first use of the new token is what sets an end to the older ones. They still work right
  // after it, for requests under way, and are refused after `later(61)`.
  await renewed('GET /api/me');
  expect(await fatma.status('GET /api/me')).toBe(200);
  korva.later(61);
  expect(await fatma.status('GET /api/me')).toBe(401);
  // The token that never arrived ends as well, though it was never used.
  await expect(korva.as(`Bearer ${lost.token}`)('GET /api/me')).rejects.toThrow('401');
  await renewed('GET /api/me');
});

test('recovery codes end when the next ones have arrived; O is as good as 0', async () => {
  const gizem = await korva.person('gizem');
  const make = () =>
    gizem.ask<{ codes: string[]; token: string }>('POST /api/me/recovery-codes', { password: PASSWORD });
  const reset = (code: string | undefined) =>
    korva.ask<Session>('POST /api/auth/reset', { username: 'gizem', code, password: PASSWORD });
  const first = await make();
  gizem.token = first.token;
  // Using the token that came with the codes shows that the answer arrived.
  await gizem.ask('GET /api/me');
  const second = await make();
  gizem.token = second.token;
  // Reads the state to compare with later, and by using the second token also makes the second
  // codes count, which ends the first ones.
  const state = await gizem.ask('GET /api/me/security');
  await expect(reset(first.codes[0])).rejects.toThrow('401');

  // Nobody has seen these, also when the answer to something else arrives.
  await make();
  // The new password equals the old one, so `make` and `reset` can go on using `PASSWORD`. The
  // token from this change is used next, and that must not make the unseen codes count or end the
  // second ones.
  const change = { current: PASSWORD, new: PASSWORD };
  gizem.token = (await gizem.ask<Session>('POST /api/me/password', change)).token;
  expect(await gizem.ask('GET /api/me/security')).toEqual(state);
  // Small o stands in for 0 and the Turkish dotless ı for 1, which are easily confused when
  // copying by hand.
  expect(await reset(second.codes[0]!.replaceAll('0', 'o').replaceAll('1', 'ı'))).toHaveProperty('token');
});

test('two-step sign-in can be switched again when the answer was lost, and its codes are told', async () => {
  const hakan = await korva.person('hakan');
  const { secret } = await hakan.ask<{ secret: string }>('POST /api/me/mfa/setup', { password: PASSWORD });
  const proof = { code: codeAt(secret, stepAt(Date.now())) };
  // The answer is dropped, so its codes have been made but don't count yet: two-step sign-in is on
  // with 0 codes remaining.
  await hakan.ask('POST /api/me/mfa/enable', proof);
  expect(await hakan.ask('GET /api/me/security')).toMatchObject({
    mfa_enabled: true,
    recovery_codes_remaining: 0,
  });
  // Once it is on, the code alone isn't enough, because the answer would hold new recovery codes.
  await expect(hakan.ask('POST /api/me/mfa/enable', proof)).rejects.toThrow('403 forbidden: Şifre');
  const { codes } = await hakan.ask<{ codes: string[] }>('POST /api/me/mfa/enable', {
    ...proof,
    password: PASSWORD,
  });
  const disable = { password: PASSWORD, code: codes[0] };
  await hakan.ask('POST /api/me/mfa/disable', disable);
  // The recovery code was spent by the line before, yet the repeat succeeds, since there is no
  // second factor left to ask for.
  await hakan.ask('POST /api/me/mfa/disable', disable);
  expect(await hakan.ask('GET /api/me/security')).toMatchObject({ mfa_enabled: false });
});

test('without e-mail its operations are missing, not refused', async () => {
  const efe = await korva.person('efe');
  expect(await korva.ask('GET /api/health')).toEqual({ features: { email: false } });
  // The status is that of a route that doesn't exist, so a client can't take it for a missing
  // permission.
  await expect(efe.ask('GET /api/me/email')).rejects.toThrow('404 unknown_route');
  await expect(korva.ask('POST /api/auth/forgot', { login: 'efe' })).rejects.toThrow('404 unknown_route');
});

test('with e-mail an account waits for its address, and a link resets its password', async () => {
  const account = { username: 'gaye', password: PASSWORD, email: 'gaye@ornek.com' };
  const login = () => mailing.ask<Session>('POST /api/auth/login', account);
  // Emptied so that the places in the array count from here: 0 is the link that proves the
  // address, 1 the link for the password.
  outbox.length = 0;
  const waiting = { verification_required: true, email: 'ga•••@ornek.com' };
  const open = (mail: Mail | undefined) => fetch(mailing.url + mail?.path);
  await expect(mailing.ask('POST /api/auth/register', { ...account, email: 'gaye' })).rejects.toThrow(
    '400 invalid: E-posta',
  );
  expect(await mailing.ask('POST /api/auth/register', account)).toEqual(waiting);
  // The right password doesn't let anyone in before the address is proved, and asking again sends
  // no second mail, as the count below shows.
  expect(await login()).toEqual(waiting);
  expect((await open(outbox[0])).status).toBe(200);
  // The link is good once.
  expect((await open(outbox[0])).status).toBe(404);
  const { token } = await login();

  // Whether or not there is such an account, the answer is the same.
  const forgot = (login: string) => mailing.ask('POST /api/auth/forgot', { login });
  expect([await forgot('kimse@ornek.com'), await forgot('GAYE@ornek.com')]).toEqual([null, null]);
  // One mail for the address and one for the password: the unknown address got none, and GAYE in
  // capitals found its account.
  expect(outbox).toHaveLength(2);
  const reset = { token: outbox[1]!.path!.slice('/sifre/'.length), password: 'yepyeni bir şifre' };
  // Looking at a link doesn't use it up; the reset after it still works, and a second reset is
  // refused.
  expect(await mailing.ask('POST /api/auth/reset-email/check', reset)).toEqual({
    valid: true,
    username: 'gaye',
    mfa: false,
  });
  expect(await mailing.ask('POST /api/auth/reset-email', reset)).toEqual({ username: 'gaye' });
  await expect(mailing.ask('POST /api/auth/reset-email', reset)).rejects.toThrow('400');
  await expect(mailing.as(`Bearer ${token}`)('GET /api/me')).rejects.toThrow('401');
});

test('an address changes only once the new one is proved', async () => {
  // Opens the newest link for an address, also when mail of another kind came after it.
  const verify = () => fetch(mailing.url + outbox.findLast((mail) => mail.kind === 'verify')!.path);
  const register = async (username: string) => {
    const account = { username, password: PASSWORD, email: `${username}@ornek.com` };
    await mailing.ask('POST /api/auth/register', account);
    await verify();
    return mailing.as(`Bearer ${(await mailing.ask<Session>('POST /api/auth/login', account)).token}`);
  };
  const hale = await register('hale');
  await register('ilker');
  const change = { email: 'yeni@ornek.com', password: PASSWORD };
  // The address belongs to another account, and that is refused at once, before any mail goes out
  // to prove it.
  await expect(hale('PUT /api/me/email', { ...change, email: 'ilker@ornek.com' })).rejects.toThrow('409');
  await expect(hale('PUT /api/me/email', { ...change, password: 'yanlış' })).rejects.toThrow(
    '403 forbidden: Şifre',
  );
  const prefs = { digest: false, digest_previews: false, reminders: false, events: false };
  const status = { email: 'hale@ornek.com', pending: 'yeni@ornek.com', verified: true, prompt: false, prefs };
  expect(await hale('PUT /api/me/email', change)).toEqual(status);
  // Whoever is let in proves more than the password before an address takes another's place.
  const hers = { username: 'hale', password: PASSWORD };
  await expect(mailing.ask('POST /api/auth/verify-resend', { ...hers, email: 'x@x.com' })).rejects.toThrow(
    '409',
  );
  // Asks for a password link while the old address still holds. Proving the new one must end that
  // link, since it was sent to an address that is no longer the account's.
  await mailing.ask('POST /api/auth/forgot', { login: 'hale' });
  const token = outbox.at(-1)!.path!.slice('/sifre/'.length);
  await verify();
  expect(await mailing.ask('POST /api/auth/reset-email/check', { token })).toEqual({ valid: false });
  const changed = { ...status, email: 'yeni@ornek.com', pending: null };
  expect(await hale('GET /api/me/email')).toEqual(changed);
  // The old address is told, so its owner learns of the change.
  expect(outbox.at(-1)).toEqual({ to: 'hale@ornek.com', kind: 'address_changed' });
  expect(await hale('PATCH /api/me/email/prefs', { digest: true })).toMatchObject({
    prefs: { digest: true },
  });
  const removed = await hale('POST /api/me/email/remove', { password: PASSWORD });
  // The settings are back at their defaults too: `digest` was switched on a moment ago and is
  // false here.
  expect(removed).toEqual({ ...status, email: null, pending: null, verified: false, prompt: true });
  await expect(hale('PATCH /api/me/email/prefs', { digest: true })).rejects.toThrow('403');
  expect(await hale('POST /api/me/email/prompt/snooze')).toMatchObject({ prompt: false });

  // One that was added later, and mistyped, keeps nobody out; with the password ends what was asked for with it.
  await hale('PUT /api/me/email', change);
  expect(await mailing.ask('POST /api/auth/login', hers)).toHaveProperty('token');
  // The change of password drops the pending address, so the link already sent leads nowhere.
  await hale('POST /api/me/password', { current: PASSWORD, new: 'yepyeni bir şifre' });
  expect((await verify()).status).toBe(404);
  expect(await hale('GET /api/me/email')).toMatchObject({ email: null, pending: null });
});
