/*
 * Turns the ticket of a first step into a session. `restApi.mfaLogin` takes the ticket with a code
 * and returns the token and user that the store signs in with. One `code` state serves both kinds
 * of code, and `useRecovery` switches the field, its check and the texts together. Errors appear
 * at the field and not in a box above it.
 */
import { ShieldCheck } from 'lucide-react';
import { useState } from 'react';
import { restApi } from '../../core/api/index.ts';
import { ClientStore } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import { Button, Field, TextInput, useSubmit } from '../../shell/kit/index.ts';
import { AuthHeader, BackToLoginButton, RecoveryCodeInput } from './parts.tsx';
import { isRecoveryCode } from './sign-in-rules.ts';

/** The second step of a sign-in: a code of the authenticator application, or a recovery code. */
export function TwoStepForm({ ticket, onBack }: { ticket: string; onBack: () => void }) {
  const [useRecovery, setUseRecovery] = useState(false);
  const [code, setCode] = useState('');
  const [error, setError] = useState<string>();
  // Exactly six digits: '012345' passes, '12345' doesn't. The code stays a string, as a number
  // would lose the leading zero.
  const isValid = useRecovery ? isRecoveryCode(code) : /^\d{6}$/.test(code);

  // The store's sign-in is awaited as well, so its failure is shown like that of a wrong code.
  const signIn = async () => {
    const { token, user } = await restApi.mfaLogin(ticket, code);
    await ClientStore.getState().signIn(token, user);
  };
  const { isBusy, submit } = useSubmit(signIn, translate('Kod doğrulanamadı.'), setError);

  return (
    <form className="sign-in" onSubmit={submit}>
      <AuthHeader
        icon={ShieldCheck}
        title={translate('İki adımlı doğrulama')}
        body={
          useRecovery
            ? translate('Kaydettiğin kurtarma kodlarından birini gir. Her kod bir kez kullanılır.')
            : translate('Doğrulama uygulamandaki 6 haneli kodu gir.')
        }
      />
      <Field label={useRecovery ? translate('Kurtarma kodu') : translate('Doğrulama kodu')} error={error}>
        {(id) =>
          useRecovery ? (
            <RecoveryCodeInput key="recovery" id={id} value={code} autoFocus onChange={setCode} />
          ) : (
            <TextInput
              key="app"
              id={id}
              value={code}
              autoFocus
              inputMode="numeric"
              autoComplete="one-time-code"
              placeholder="000000"
              onChange={(event) => setCode(event.target.value.replace(/\D/g, '').slice(0, 6))}
            />
          )
        }
      </Field>
      <Button
        type="submit"
        className="submit"
        disabled={!isValid}
        busy={isBusy && translate('Doğrulanıyor…')}
      >
        {translate('Giriş yap')}
      </Button>
      <button
        type="button"
        className="sign-in-link mt-6"
        onClick={() => {
          // What was typed and the error belong to the other kind of code, so both go. The two
          // inputs have different keys, which makes React build a new one, and `autoFocus` works
          // again after each switch.
          setUseRecovery(!useRecovery);
          setCode('');
          setError(undefined);
        }}
      >
        {useRecovery ? translate('Uygulama kodunu kullan') : translate('Kurtarma kodu kullan')}
      </button>
      <BackToLoginButton onBack={onBack} />
    </form>
  );
}
