/*
 * Works the sign-in screen by its labels and button names, as a person would, and checks what
 * arrives in the store or in the calls to restApi. The first two tests need the test server,
 * because they sign up real accounts; the other three answer through spies on restApi. The spies
 * and the signed-in user are shared by the whole module, so they are cleared after each test.
 */
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { as, serverUrl, signUp } from '../../../../tests/pages.ts';
import { ApiError, apiConfig, restApi } from '../../core/api/index.ts';
import { ClientStore } from '../../core/store/index.ts';
import { uiStore } from '../../core/stores/index.ts';
import { AuthScreen } from './AuthScreen.tsx';

afterEach(() => {
  cleanup();
  vi.restoreAllMocks();
  ClientStore.getState().signOut();
});

/**
 * Waits until the field is there, so a step that changes the form needs no waiting of its own. A
 * string has to match the whole label, a pattern just a part.
 */
const field = (label: string | RegExp) => screen.findByLabelText<HTMLInputElement>(label);
/**
 * Puts the whole value in with one change event, replacing what was there, so no half-typed text
 * is ever seen by the form.
 */
const type = async (label: string | RegExp, value: string) =>
  fireEvent.change(await field(label), { target: { value } });
const button = (name: string) => screen.findByRole<HTMLButtonElement>('button', { name });
const click = async (name: string) => fireEvent.click(await button(name));

test('who forgot the password comes in with a recovery code', async () => {
  const { token, user } = await signUp('unutkan');
  const answer = await as(token, 'POST /api/me/recovery-codes', { password: 'uzun bir şifre' });
  const [code] = (answer as { codes: string[] }).codes;
  render(<AuthScreen />);
  // In capitals, so the reset can only find the account if the form lowers the name first.
  await type('Kullanıcı adı', user.username.toUpperCase());
  await click('Şifremi unuttum');
  await screen.findByText(/^KORVA e-posta kullanmaz/);
  apiConfig.baseUrl = serverUrl;

  // Without its hyphen and in small letters it is still the same ten characters, which the form
  // has to accept.
  await type('Kurtarma kodu', code!.replace('-', '').toLowerCase());
  await type('Yeni şifre', 'yepyeni bir şifre');
  // An error is added to the label's text, so a pattern for its beginning finds the field with and
  // without one.
  await type(/^Yeni şifre \(tekrar\)/, 'yepyeni');
  await screen.findByText(/aynı değil/);
  expect((await button('Şifreyi sıfırla')).disabled).toBe(true);
  await type(/^Yeni şifre \(tekrar\)/, 'yepyeni bir şifre');
  await click('Şifreyi sıfırla');
  await expect.poll(() => ClientStore.getState().me?.id).toBe(user.id);
});

test('who has registered without hearing of it comes in by trying again; a name of others stays taken', async () => {
  // Kept before the spy takes its place; calling restApi.register inside the mock would call the
  // mock again.
  const register = restApi.register;
  let isLost = true;
  vi.spyOn(restApi, 'register').mockImplementation(async (...account) => {
    apiConfig.baseUrl = serverUrl;
    const answer = await register(...account);
    // The account exists by now and just the answer is dropped, which is the case useLostSignIn is
    // made for.
    if (isLost) throw new ApiError('network', 'Sunucuya ulaşılamadı.', 0);
    return answer;
  });
  const taken = await signUp('alinmis');
  // The last twelve characters of a UUID are its last group, without a hyphen, so each run
  // registers a new name.
  const username = `yeni.${crypto.randomUUID().slice(-12)}`;
  render(<AuthScreen />);
  await click('Kaydol');
  await type('Kullanıcı adı', username);
  await type('Şifre', 'uzun bir şifre');
  await click('Devam et');
  await screen.findByText('Sunucuya ulaşılamadı.');
  isLost = false;
  // Same password, other name: this pair isn't the one whose answer was lost, so the refusal has
  // to be shown and no sign-in tried.
  await type('Kullanıcı adı', taken.user.username);
  await click('Devam et');
  // Back to the lost pair. The server refuses the name as taken, by the first attempt itself, and
  // this time the refusal must end in a sign-in.
  await type(/^Kullanıcı adı — Bu kullanıcı adı alınmış/, username);
  await click('Devam et');
  await expect.poll(() => ClientStore.getState().me?.username).toBe(username);
});

test('a refusal that comes after a change to the other form isn’t shown there', async () => {
  // A Promise runs its executor at once, so the real function is in place before the screen is
  // drawn.
  let refuse = () => {};
  vi.spyOn(restApi, 'login').mockReturnValue(
    new Promise((_, reject) => {
      refuse = () => reject(new ApiError('unauthorized', 'Kullanıcı adı ya da şifre yanlış.', 401));
    }),
  );
  render(<AuthScreen />);
  await type('Kullanıcı adı', 'ayse');
  await type('Şifre', 'yanlış şifre');
  await click('Giriş yap');
  // Leaves the form while its request is still open; the refusal comes after that.
  await click('Kaydol');
  refuse();
  expect((await button('Devam et')).disabled).toBe(false);
  // The refusal speaks of “şifre”, which fieldOfError assigns to the password. Had it been shown
  // here, the label would be longer and this exact text wouldn't match.
  expect(await field('Şifre')).toBeTruthy();
});

test('the address is proved first, then the second step asked for; the way back keeps only the name', async () => {
  const waiting = { verification_required: true, email: 'ay•••@ornek.com' } as const;
  // In order: the first sign-in, the first retry with the address still waiting, and the second
  // retry, which leads to the code.
  vi.spyOn(restApi, 'login')
    .mockResolvedValueOnce(waiting)
    .mockResolvedValueOnce(waiting)
    .mockResolvedValueOnce({ mfa_required: true, ticket: 'bilet' });
  // A refused code keeps the screen at the second step, from where the way back is tried.
  const proves = vi
    .spyOn(restApi, 'mfaLogin')
    .mockRejectedValue(new ApiError('forbidden', 'Kod yanlış.', 403));
  render(<AuthScreen />);
  await type('Kullanıcı adı', 'ayse');
  // The blanks at both ends belong to the password and must reach the server, unlike those in a
  // user name.
  await type('Şifre', ' uzun bir şifre ');
  await click('Giriş yap');
  await screen.findByText(/^ay•••@ornek.com adresine/);
  await click('Doğruladım, giriş yap');
  await screen.findByText(/^Adres henüz doğrulanmamış/);
  await click('Doğruladım, giriş yap');

  // Without the letter and the blank this is 1234567, and cut to six digits 123456, as expected of
  // the call below.
  await type('Doğrulama kodu', '12a34 567');
  await click('Giriş yap');
  await screen.findByText(/Kod yanlış/);
  expect(proves).toHaveBeenCalledExactlyOnceWith('bilet', '123456');
  await click('Girişe dön');
  // The name is still filled in, the password has to be typed anew.
  expect([(await field('Kullanıcı adı')).value, (await field('Şifre')).value]).toEqual(['ayse', '']);
  expect(restApi.login).toHaveBeenCalledWith('ayse', ' uzun bir şifre ');
});

test('of two reset links the later is shown, whichever is answered first', async () => {
  // Holds the resolver of each request by its token, so the test decides which is answered first.
  const answers: Record<string, (username: string) => void> = {};
  vi.spyOn(restApi, 'checkResetToken').mockImplementation(
    (token) =>
      new Promise((resolve) => {
        answers[token] = (username) => resolve({ valid: true, username, mfa: true });
      }),
  );
  const resets = vi.spyOn(restApi, 'resetWithEmail').mockResolvedValue({ username: 'yeni' });
  render(<AuthScreen />);
  act(() => uiStore.getState().openReset('eski'));
  act(() => uiStore.getState().openReset('yeni'));
  await act(async () => {
    // The later link is answered first. The answer for the earlier one comes after it and must not
    // replace the name shown.
    answers.yeni!('yeni');
    answers.eski!('eski');
  });
  await screen.findByText('@yeni hesabı için yeni bir şifre seç.');
  for (const label of ['Yeni şifre', /^Yeni şifre \(tekrar\)/]) await type(label, '👍'.repeat(8));
  // Both passwords agree, so what is still lacking is the code that mfa: true calls for.
  expect((await button('Şifreyi değiştir')).disabled).toBe(true);
  await type('Doğrulama kodu', '123456');
  await click('Şifreyi değiştir');
  expect((await field('Kullanıcı adı')).value).toBe('yeni');
  expect(resets).toHaveBeenCalledExactlyOnceWith('yeni', '👍'.repeat(8), '123456');
  expect(uiStore.getState().resetToken).toBeNull();
});
