/*
 * Keeps the state of everything before a sign-in and decides which of the forms is drawn. What was
 * typed, the MFA ticket, the address awaiting verification and the mode live in `AuthForms`; the
 * reset token comes from `uiStore`. Answers of the main form and of the recovery reset both go
 * through `enter`, which either opens a further step or signs in to the store. The sub-screens are
 * tested in a fixed order before the main form, and `goBack` clears every condition that could
 * keep one of them open.
 */
import { useEffect, useState } from 'react';
import type { SignInAnswer } from '../../../domain/records.ts';
import {
  apiConfig,
  DEFAULT_SERVER_URL,
  isMfaChallenge,
  isVerificationPending,
  probeServerHealth,
  restApi,
} from '../../core/api/index.ts';
import { ClientStore } from '../../core/store/index.ts';
import { uiStore } from '../../core/stores/index.ts';
import { changeLanguage, currentLanguage, LANGUAGES, translate } from '../../core/translate.ts';
import { Button, useSubmit } from '../../shell/kit/index.ts';
import { EmailResetForm } from './EmailResetForm.tsx';
import { EmailResetRequestForm } from './EmailResetRequestForm.tsx';
import { useLostSignIn } from './lost-sign-in.ts';
import { MainForm, type MainFormValues } from './MainForm.tsx';
import { RecoveryResetForm } from './RecoveryResetForm.tsx';
import { fieldOfError, type FormError } from './sign-in-rules.ts';
import './sign-in.css';
import { TwoStepForm } from './TwoStepForm.tsx';
import { VerifyEmailPending } from './VerifyEmailPending.tsx';

/**
 * 'reset' doesn't name one form: it shows the mail request where the server has e-mail and the
 * recovery form elsewhere. 'reset-code' is the recovery form in either case.
 */
type Mode = 'login' | 'register' | 'reset' | 'reset-code';

const emptyForm: MainFormValues = { username: '', email: '', displayName: '', password: '' };

/** Shown while nobody is signed in: the form, or the one sub-screen that comes first. */
export function AuthScreen() {
  return (
    <main className="welcome">
      <AuthForms />
      <Hearth />
      <LanguageSwitch />
    </main>
  );
}

/** Browsers translate nothing here. */
const LanguageSwitch = () => {
  // The first language that isn't the current one. The `!` holds only while `LANGUAGES` has a
  // second entry, and of three languages one would never be offered from here.
  const other = LANGUAGES.find(({ id }) => id !== currentLanguage)!;
  return (
    <Button
      variant="ghost"
      size="sm"
      lang={other.id}
      className="fixed top-10 right-4"
      onClick={() => changeLanguage(other.id)}
    >
      {other.label}
    </Button>
  );
};

function AuthForms() {
  const [mode, setMode] = useState<Mode>('login');
  // Kept here and not in `MainForm`, so that the typed values outlive a visit to a sub-screen.
  const [values, setValues] = useState(emptyForm);
  // A refusal that comes after a change to the other form isn't about that one.
  const [error, setError] = useState<FormError & { mode: Mode }>();
  const [mfaTicket, setMfaTicket] = useState<string | null>(null);
  const [pendingVerification, setPendingVerification] = useState<string | null>(null);
  const emailEnabled = useEmailSupport();
  const resetToken = uiStore((state) => state.resetToken);
  const username = values.username.trim();

  // The way out of every sub-screen. Setting the mode alone wouldn't do, since the other
  // conditions are tested before it. Name, address and display name stay; the password is emptied.
  const goBack = () => {
    setPendingVerification(null);
    setMfaTicket(null);
    uiStore.getState().openReset(null);
    setMode('login');
    setValues((typed) => ({ ...typed, password: '' }));
    setError(undefined);
  };

  // Only an answer that is neither a challenge nor a pending verification is read as one with a
  // token and a user.
  const enter = async (answer: SignInAnswer) => {
    if (isMfaChallenge(answer)) setMfaTicket(answer.ticket);
    else if (isVerificationPending(answer)) setPendingVerification(answer.email);
    else await ClientStore.getState().signIn(answer.token, answer.user);
  };
  const orSignIn = useLostSignIn();
  const signIn = async () => {
    const email = values.email.trim();
    if (mode === 'register' && emailEnabled && !email) {
      const message = translate('E-posta adresi gerekli: şifreni unutursan hesabını bununla kurtarırsın.');
      return setError({ mode, field: 'email', message });
    }
    apiConfig.baseUrl = DEFAULT_SERVER_URL;
    const { password, displayName } = values;
    // Handed to `orSignIn` as a function, so the request isn't sent yet at this point. Blank
    // optional fields become `undefined`: a display name of two spaces is trimmed to '' and then
    // left out.
    const register = () =>
      restApi.register(username, password, displayName.trim() || undefined, email || undefined);
    await enter(
      await (mode === 'register'
        ? orSignIn(username, password, register)
        : restApi.login(username, password)),
    );
  };
  const { isBusy, submit } = useSubmit(signIn, translate('Bir şeyler ters gitti.'), (message, failure) =>
    setError(message ? { mode, field: fieldOfError(failure, message), message } : undefined),
  );

  // From here the order counts: pending verification, then the ticket, then a reset token, then
  // the mode. The first that applies hides those after it.
  if (pendingVerification !== null) {
    return (
      <VerifyEmailPending
        username={username}
        password={values.password}
        maskedEmail={pendingVerification}
        onBack={goBack}
        onChallenge={(ticket) => {
          // Has to be cleared along with setting the ticket, because a pending verification would
          // go on hiding the two-step form.
          setPendingVerification(null);
          setMfaTicket(ticket);
        }}
      />
    );
  }
  if (mfaTicket !== null) return <TwoStepForm ticket={mfaTicket} onBack={goBack} />;
  if (resetToken !== null) {
    // `goBack` comes first and the name is put on top. Both change the values through functions,
    // so the second builds on the first: the login form has the account's name and an empty
    // password.
    const finish = (name: string) => {
      goBack();
      setValues((typed) => ({ ...typed, username: name }));
    };
    return <EmailResetForm token={resetToken} onDone={finish} onBack={goBack} />;
  }
  // If the server's answer about e-mail arrives while the mode is 'reset', the recovery form gives
  // way to this one. In 'reset-code' it stays.
  if (mode === 'reset' && emailEnabled) {
    return (
      <EmailResetRequestForm
        initialLogin={username}
        onBack={goBack}
        onUseCode={() => setMode('reset-code')}
      />
    );
  }
  if (mode === 'reset' || mode === 'reset-code') {
    return (
      <RecoveryResetForm
        initialUsername={username}
        onBack={goBack}
        onUseEmail={emailEnabled ? () => setMode('reset') : undefined}
        onAnswer={enter}
      />
    );
  }
  return (
    <MainForm
      isRegistering={mode === 'register'}
      asksForEmail={emailEnabled}
      values={values}
      isBusy={isBusy}
      error={error?.mode === mode ? error : undefined}
      onChange={(change) => setValues((typed) => ({ ...typed, ...change }))}
      onSubmit={submit}
      onSwitch={() => {
        setMode(mode === 'register' ? 'login' : 'register');
        setError(undefined);
      }}
      onForgot={() => {
        // The reset forms call the API without passing through `signIn`, which sets this address
        // for the main form.
        apiConfig.baseUrl = DEFAULT_SERVER_URL;
        setMode('reset');
        setError(undefined);
      }}
    />
  );
}

/** Whether the server sends mails; it is asked a moment after the screen came up. */
function useEmailSupport(): boolean {
  // False until the server has answered, so the forms start out without anything about e-mail.
  const [isEnabled, setIsEnabled] = useState(false);
  useEffect(() => {
    let isShown = true;
    const timer = setTimeout(() => {
      void probeServerHealth(DEFAULT_SERVER_URL).then(({ email }) => isShown && setIsEnabled(email));
    }, 300);
    // Two things to stop: the timer if the question wasn't asked yet, and the flag for an answer
    // that is still on its way.
    return () => {
      isShown = false;
      clearTimeout(timer);
    };
  }, []);
  return isEnabled;
}

/** The mark, large and unlit, with its ember glowing. */
const Hearth = () => (
  <svg className="hearth" viewBox="0 0 24 24" aria-hidden="true">
    <defs>
      <radialGradient id="korva-hearth-glow">
        <stop stopColor="var(--color-ember)" stopOpacity=".3" />
        <stop offset=".32" stopColor="var(--color-ember)" stopOpacity=".13" />
        <stop offset="1" stopColor="var(--color-ember)" stopOpacity="0" />
      </radialGradient>
    </defs>
    <path
      d="M11.6 2.6c.2 4.2-7.1 6-7.1 11.7a7.5 7.5 0 0 0 15 0c0-2.7-1.3-4.8-3.1-6.7"
      fill="none"
      stroke="var(--color-side)"
      strokeWidth="3"
      strokeLinecap="round"
    />
    <circle cx="12" cy="14.3" r="10" fill="url(#korva-hearth-glow)" />
  </svg>
);
