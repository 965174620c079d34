/*
 * Tests the account page in a browser against a running server. Every test signs up a fresh
 * account and puts its token and user where the page looks for them, and makeTrouble replaces or
 * drops chosen answers to produce failures. The checks cover tags, the two-step section, a
 * password change whose answer is lost, message privacy, and where refusals appear in the mail
 * dialog. Because the server is real, a changed setting can also be tested through what another
 * account may then do.
 */
import { cleanup, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { as, makeTrouble, serverUrl, signUp } from '../../../../../tests/pages.ts';
import type { EmailStatus, SecurityState, Session } from '../../../../domain/records.ts';
import { apiConfig } from '../../../core/api/index.ts';
import { emailStore } from '../../../core/email/index.ts';
import { ClientStore } from '../../../core/store/index.ts';
import { ToastHost } from '../../../shell/kit/index.ts';
import '../../../shell/theme/theme.css';
import { AccountPage } from './AccountPage.tsx';
import { randomTag } from './ChangeTagDialog.tsx';

// Set once for the module, since the server stays the same; only the token changes from test to
// test.
apiConfig.baseUrl = serverUrl;

/**
 * Filled anew before each test, so no test sees the tag, password or privacy another has changed.
 */
let me: Session;

// The token has to be in place before anything renders, because the sections ask the server as
// soon as they mount. The user goes into the store because the page shows nothing without one.
beforeEach(async () => {
  me = await signUp('hesap');
  apiConfig.token = me.token;
  ClientStore.setState({ me: me.user });
});

// Unmounts first, so the page is gone before signing out clears the state it reads.
afterEach(() => {
  cleanup();
  ClientStore.getState().signOut();
});

/**
 * The toasts are part of what is tested, so their host is rendered beside the page.
 */
const show = () =>
  render(
    <>
      <AccountPage />
      <ToastHost />
    </>,
  );
/**
 * Finds the button at once and throws if it isn't there; press waits for it to appear. This one is
 * for reading the state of a button that is already on screen.
 */
const button = (name: string) => screen.getByRole<HTMLButtonElement>('button', { name });
const press = async (name: string) => userEvent.click(await screen.findByRole('button', { name }));
/**
 * Takes a pattern because a radio's accessible name also holds its hint, so the tests match only
 * its beginning.
 */
const choice = (name: RegExp) => screen.findByRole('radio', { name });

test('a tag has four digits and shows everywhere at once; the present one is no change', async () => {
  show();
  // Any PATCH would now fail and leave the dialog open. That it closes after saving the present
  // tag shows that no request was sent.
  const refused = await makeTrouble(me, { on: 'PATCH /api/me', status: 500 });
  await press('Etiketi değiştir');
  await press('Kaydet');
  await vi.waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  await refused.end();

  await press('Etiketi değiştir');
  const field = await screen.findByLabelText<HTMLInputElement>('Etiket');
  await userEvent.fill(field, '0000');
  expect(button('Kaydet').disabled).toBe(true);
  // The account's own tag is random and might already be 0042, in which case saving it would be no
  // change and prove nothing.
  const tag = me.user.tag === '0042' ? '0043' : '0042';
  // One letter and one digit too many: “a00427” has to come out as “0042”.
  await userEvent.fill(field, `a${tag}7`);
  await press('Kaydet');
  await vi.waitFor(() => expect(ClientStore.getState().me?.tag).toBe(tag));
  // Looks at the whole document, because the new tag must reach the card through the store and not
  // just stand in the dialog.
  expect(document.body.textContent).toContain(`@${me.user.username}#${tag}`);

  // The first value gives 41, thus “0041”, the present tag, and forces a second draw. The second
  // value, 0, gives the lowest tag, “0001”.
  vi.spyOn(Math, 'random').mockReturnValueOnce(0.0041).mockReturnValueOnce(0);
  expect(randomTag('0041')).toBe('0001');
});

test('a server without two-step sign-in shows none of it; after a failure one can try again', async () => {
  const missing = await makeTrouble(me, { on: 'GET /api/me/security', status: 404 });
  const { unmount } = show();
  // Waiting for the privacy choices and for the refused request comes before the check for
  // absence. Otherwise the text would also be missing merely because nothing had loaded yet.
  await choice(/^Herkes/);
  await missing.met();
  expect(screen.queryByText('İki adımlı doğrulama')).toBeNull();
  await missing.end();
  unmount();

  // The same request with 500 instead of 404 must bring the failure row. The trouble ends before
  // the retry, so the second request gets the server's own answer.
  const failing = await makeTrouble(me, { on: 'GET /api/me/security', status: 500 });
  show();
  await screen.findByText('Güvenlik ayarları alınamadı');
  await failing.end();
  await press('Tekrar dene');
  await screen.findByRole('button', { name: 'Etkinleştir' });
});

test('a password whose change was lost may be the new one; sent again, it is for sure', async () => {
  show();
  // Drops the connection for one request only, so the second attempt gets through with the same
  // fields.
  await makeTrouble(me, { on: 'POST /api/me/password', drop: true, times: 1 });
  await press('Şifreyi değiştir');
  await userEvent.fill(await screen.findByLabelText('Mevcut şifre'), 'uzun bir şifre');
  await userEvent.fill(screen.getByLabelText('Yeni şifre'), 'yepyeni bir şifre');
  await userEvent.fill(screen.getByLabelText('Yeni şifre (tekrar)'), 'yepyeni bir şifre');
  await userEvent.keyboard('{Enter}');
  await screen.findByText(/Değişiklik yapılmış olabilir/);
  // With the answer lost the client keeps its old token. The second Enter sends the change again,
  // and the answer to that one brings a new token.
  expect(apiConfig.token).toBe(me.token);
  await userEvent.keyboard('{Enter}');
  await screen.findByText('Şifren değişti');
  expect(apiConfig.token).not.toBe(me.token);
});

test('strangers can write to me until I say otherwise; a refused choice goes back', async () => {
  const stranger = await signUp('yabanci');
  const write = () => as(stranger.token, 'POST /api/dms', { user_ids: [me.user.id] });
  // Must succeed before the setting is changed; otherwise the later 403 could have some other
  // cause.
  await write();
  show();
  await userEvent.click(await choice(/^Yalnızca arkadaşlar/));
  await screen.findByText('Özel mesaj ayarı kaydedildi');
  // A second stranger is needed, since the first already has a conversation with me and wouldn't
  // be starting a new one.
  const another = await signUp('yabanci');
  await expect(as(another.token, 'POST /api/dms', { user_ids: [me.user.id] })).rejects.toThrow('403');

  await makeTrouble(me, { on: 'PATCH /api/me', status: 500 });
  await userEvent.click(await choice(/^Herkes/));
  await screen.findByText('Beklenmeyen bir hata oluştu.');
  // The choice saved earlier must be selected again, not the refused one that was shown while the
  // request was under way.
  expect((await choice(/^Yalnızca arkadaşlar/)).getAttribute('aria-checked')).toBe('true');
});

/**
 * Neither confirmed nor pending, which is the state in which the section offers the add button.
 */
const NO_ADDRESS = { email: null, pending: null, verified: false, prompt: true } as EmailStatus;

/**
 * Each row is the server's message, whether two-step sign-in is on, and the label of the field
 * that has to carry the message. The same words about the code appear twice, with different fields
 * expected.
 */
const refusals: [message: string, hasSecondStep: boolean, field: string][] = [
  ['Şifre yanlış.', true, 'Şifren'],
  ['Kod yanlış ya da süresi dolmuş.', true, 'Doğrulama kodu'],
  // There is no field for it
  ['Kod yanlış ya da süresi dolmuş.', false, 'E-posta adresi'],
  ['Bu e-posta adresi başka bir hesapta kullanılıyor.', true, 'E-posta adresi'],
];

test.each(refusals)(
  '“%s” (second step: %s) stands at the field “%s”',
  async (message, mfa_enabled, field) => {
    // Only mfa_enabled varies; it decides whether the dialog asks for a code. The recovery fields
    // just complete the type.
    const security: SecurityState = {
      mfa_enabled,
      recovery_codes_remaining: 0,
      recovery_codes_created_at: null,
    };
    // Both answers are canned, so each refusal can be produced without bringing the account into
    // the state that would cause it.
    await makeTrouble(me, { on: 'GET /api/me/security', status: 200, answer: security });
    await makeTrouble(me, { on: 'PUT /api/me/email', status: 403, answer: { error: 'forbidden', message } });
    emailStore.setState({ enabled: true, status: NO_ADDRESS });
    show();
    await press('E-posta ekle');
    await userEvent.fill(await screen.findByLabelText('E-posta adresi'), 'ben@ornek.com');
    await userEvent.fill(screen.getByLabelText('Şifren'), 'uzun bir şifre');
    // The code field exists only with the second step on, and the button must stay locked until it
    // is filled.
    if (mfa_enabled) {
      const code = await screen.findByLabelText('Doğrulama kodu');
      expect(button('Doğrulama bağlantısı gönder').disabled).toBe(true);
      await userEvent.fill(code, '123456');
    }
    await press('Doğrulama bağlantısı gönder');
    // The message becomes part of the field's label, so finding “Şifren — Şifre yanlış.” proves
    // both the words and the place.
    await screen.findByLabelText(`${field} — ${message}`);
    // A refusal must not empty the form. The name is matched by its beginning, because the label
    // may have the message attached.
    expect(screen.getByRole<HTMLInputElement>('textbox', { name: /^E-posta adresi/ }).value).toBe(
      'ben@ornek.com',
    );
  },
);
