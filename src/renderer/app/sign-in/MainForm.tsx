/*
 * Draws the fields for signing in or registering and reports every change upwards; the values, the
 * request and the errors belong to the parent. `isRegistering` and `asksForEmail` decide which
 * fields show and what the button waits for. An error appears at its field or, when it has none on
 * the screen, in the box above the fields. Two effects move the focus: one to a field that was
 * refused, one to the first field when the form changes its kind. The time of the last submit,
 * kept in a ref, ties the first of them to what the user did since.
 */
import { type SyntheticEvent, useEffect, useRef } from 'react';
import { PASSWORD_MAX, USERNAME_MAX } from '../../../domain/limits.ts';
import { isPasswordSizeValid } from '../../core/password.ts';
import { hasTypedSince } from '../../core/hands.ts';
import { isStorageRefused } from '../../core/stores/local-data.ts';
import { translate } from '../../core/translate.ts';
import { AppLogo, Button, Field, TextInput } from '../../shell/kit/index.ts';
import { ErrorBox } from './parts.tsx';
import { type FormError, type FormField, normalizeUsername } from './sign-in-rules.ts';

/**
 * The name arrives normalized with each key; the other values are passed on exactly as typed,
 * spaces included.
 */
export interface MainFormValues {
  username: string;
  email: string;
  displayName: string;
  password: string;
}

interface Props {
  isRegistering: boolean;
  /** Registration asks for an address where the server sends mails. */
  asksForEmail: boolean;
  values: MainFormValues;
  isBusy: boolean;
  error: FormError | undefined;
  /**
   * Gets only the field that changed; the parent merges it into the rest.
   */
  onChange: (change: Partial<MainFormValues>) => void;
  onSubmit: (event: SyntheticEvent) => void;
  onSwitch: () => void;
  onForgot: () => void;
}

/** Signing in and signing up: one form, so that what was typed stays when one turns out to be the other. */
export function MainForm({ isRegistering, asksForEmail, values, isBusy, error, ...on }: Props) {
  const { username, email, displayName, password } = values;
  // Registering alone isn't enough: where the server has no e-mail the field is missing and
  // mustn't hold up the button either.
  const showsEmail = isRegistering && asksForEmail;
  // The size of a password is checked only for a new one. At a sign-in anything but an empty one
  // may be tried, and the server decides. An address of spaces counts as missing.
  const isReady =
    username !== '' &&
    (isRegistering ? isPasswordSizeValid(password) : password !== '') &&
    (!showsEmail || email.trim() !== '');
  // Null for every field but the one the error names, so at most one field is marked.
  const errorOf = (field: FormField) => (error?.field === field ? error.message : null);
  // An address is asked for only while the field shows: otherwise its error must not vanish.
  const isLoose = error && (error.field === null || (error.field === 'email' && !showsEmail));

  const form = useRef<HTMLFormElement>(null);
  // On the clock of `performance.now()`, which `hasTypedSince` gets to compare with. It is a ref
  // because noting the time needs no new render.
  const sentAt = useRef(0);
  // Runs for each new error object, so the same refusal twice in a row moves the focus twice. An
  // error without a field marks no input; the query then finds nothing and the focus stays where
  // it is.
  useEffect(() => {
    // Not under who has gone on: a password would be seen in another field.
    if (error && !hasTypedSince(sentAt.current))
      form.current?.querySelector<HTMLElement>('.has-error input')?.focus();
  }, [error]);

  // Another form begins at its first field again. It is the same element: of a new one that comes with the focus
  // screen readers say nothing.
  const shown = useRef(isRegistering);
  // On the first run both values are equal and it returns, leaving the start to `autoFocus`. After
  // a switch from false to true they differ once: the ref catches up and the name field gets the
  // focus. The focus moves on no other render, so typing isn't interrupted.
  useEffect(() => {
    if (shown.current === isRegistering) return;
    shown.current = isRegistering;
    form.current!.querySelector('input')!.focus();
  }, [isRegistering]);

  // The time is taken before the request starts. Whatever is typed while the answer is on its way
  // then counts as later and keeps the focus from being moved.
  const submit: typeof on.onSubmit = (event) => {
    sentAt.current = performance.now();
    on.onSubmit(event);
  };

  return (
    <form ref={form} className="sign-in" onSubmit={submit}>
      <AppLogo size={44} className="mb-6 -ml-1 text-ember" />
      <h1 className="text-title font-bold tracking-[-0.01em]">
        {isRegistering ? translate('Hesap oluştur') : translate('Tekrar hoş geldin')}
      </h1>
      <p className="mt-1 mb-7 text-muted">
        {isRegistering ? translate('Bir dakikada hazırsın.') : translate('Arkadaşların seni bekliyor.')}
      </p>
      <ErrorBox>{isLoose && error.message}</ErrorBox>
      {isStorageRefused() && (
        <p className="kit-hint mb-5">
          {translate(
            'Tarayıcın KORVA’nın bir şey saklamasına izin vermiyor: sayfa yenilenince çıkış yapılır ve ayarların kaybolur. Site ayarlarından çerezlere izin ver.',
          )}
        </p>
      )}
      <Field
        label={translate('Kullanıcı adı')}
        hint={isRegistering && translate('Küçük harf, rakam, nokta ve alt çizgi. 2–32 karakter.')}
        error={errorOf('username')}
      >
        {(id) => (
          <TextInput
            id={id}
            value={username}
            autoFocus
            autoComplete="username"
            autoCapitalize="none"
            spellCheck={false}
            onChange={(event) => on.onChange({ username: normalizeUsername(event.target.value) })}
          />
        )}
      </Field>
      {showsEmail && (
        <Field
          label={translate('E-posta')}
          hint={translate(
            'Doğrulama bağlantısı göndereceğiz; doğrulamadan giriş yapamazsın. Şifreni unutursan hesabını bununla kurtarırsın. Adresin kimseye gösterilmez.',
          )}
          error={errorOf('email')}
        >
          {(id) => (
            <TextInput
              id={id}
              type="email"
              value={email}
              autoComplete="email"
              onChange={(event) => on.onChange({ email: event.target.value })}
            />
          )}
        </Field>
      )}
      {isRegistering && (
        <Field
          label={translate('Görünen ad')}
          hint={translate('Arkadaşlarının göreceği ad. Boş bırakırsan kullanıcı adın kullanılır.')}
        >
          {(id) => (
            <TextInput
              id={id}
              value={displayName}
              maxLength={USERNAME_MAX}
              autoComplete="nickname"
              onChange={(event) => on.onChange({ displayName: event.target.value })}
            />
          )}
        </Field>
      )}
      <div className="relative">
        <Field
          label={translate('Şifre')}
          hint={isRegistering && translate('En az 8 karakter.')}
          error={errorOf('password')}
        >
          {(id) => (
            <TextInput
              id={id}
              type="password"
              value={password}
              maxLength={isRegistering ? PASSWORD_MAX : undefined}
              autoComplete={isRegistering ? 'new-password' : 'current-password'}
              onChange={(event) => on.onChange({ password: event.target.value })}
            />
          )}
        </Field>
        {!isRegistering && (
          <button type="button" className="sign-in-link absolute top-0 right-0" onClick={on.onForgot}>
            {translate('Şifremi unuttum')}
          </button>
        )}
      </div>
      <Button type="submit" className="submit" disabled={!isReady} busy={isBusy}>
        {isRegistering ? translate('Devam et') : translate('Giriş yap')}
      </Button>
      <footer className="mt-6 text-muted">
        {isRegistering ? translate('Zaten hesabın var mı?') : translate('Hesabın yok mu?')}{' '}
        <button type="button" className="font-semibold text-link" onClick={on.onSwitch}>
          {isRegistering ? translate('Giriş yap') : translate('Kaydol')}
        </button>
      </footer>
    </form>
  );
}
