/*
 * Sets a new password with a recovery code and goes straight on to signing in. The fields are this
 * form's own state, starting from the name typed earlier. `reset` sends them through `orSignIn`
 * and gives the answer to the parent's `onAnswer`, which may still ask for a second step. Whether
 * `onUseEmail` is there decides both the introduction and the link to the mail form.
 */
import { KeyRound } from 'lucide-react';
import { useState } from 'react';
import type { SignInAnswer } from '../../../domain/records.ts';
import { restApi } from '../../core/api/index.ts';
import { isPasswordSizeValid } from '../../core/password.ts';
import { translate } from '../../core/translate.ts';
import { Button, Field, TextInput, useSubmit } from '../../shell/kit/index.ts';
import { useLostSignIn } from './lost-sign-in.ts';
import { AuthHeader, BackToLoginButton, ErrorBox, NewPasswordFields, RecoveryCodeInput } from './parts.tsx';
import { isRecoveryCode, normalizeUsername } from './sign-in-rules.ts';

interface Props {
  initialUsername: string;
  onBack: () => void;
  /**
   * Returns a promise that `reset` awaits, so a sign-in that fails after the reset is reported in
   * this form too.
   */
  onAnswer: (answer: SignInAnswer) => Promise<void>;
  /** Missing where the server has no e-mail. */
  onUseEmail?: () => void;
}

/** A new password for who kept their recovery codes. */
export function RecoveryResetForm({ initialUsername, onBack, onAnswer, onUseEmail }: Props) {
  // An empty start value also steers the focus: it begins in the name field then, and otherwise in
  // the field for the code.
  const [username, setUsername] = useState(initialUsername);
  const [code, setCode] = useState('');
  const [password, setPassword] = useState('');
  const [repeat, setRepeat] = useState('');
  const [error, setError] = useState<string>();
  // Says nothing about the repeated password; the button compares the two itself, and `reset` does
  // so again before sending.
  const isReady = username.trim() !== '' && isRecoveryCode(code) && isPasswordSizeValid(password);

  const orSignIn = useLostSignIn();
  const reset = async () => {
    if (password !== repeat) return setError(translate('Yeni şifreler aynı değil.'));
    // Trimmed once for both uses: `orSignIn` has to get the same name and the same new password as
    // the request that it wraps.
    const name = username.trim();
    await onAnswer(await orSignIn(name, password, () => restApi.resetPassword(name, code.trim(), password)));
  };
  const { isBusy, submit } = useSubmit(reset, translate('Şifre sıfırlanamadı.'), setError);

  return (
    <form className="sign-in" onSubmit={submit}>
      <AuthHeader
        icon={KeyRound}
        title={translate('Şifreni sıfırla')}
        body={
          onUseEmail
            ? translate('Hesabını, daha önce kaydettiğin kurtarma kodlarından biriyle geri al.')
            : translate(
                'KORVA e-posta kullanmaz. Hesabını, daha önce kaydettiğin kurtarma kodlarından biriyle geri alırsın.',
              )
        }
      />
      <ErrorBox>{error}</ErrorBox>
      <Field label={translate('Kullanıcı adı')}>
        {(id) => (
          <TextInput
            id={id}
            value={username}
            autoComplete="username"
            autoFocus={!initialUsername}
            onChange={(event) => setUsername(normalizeUsername(event.target.value))}
          />
        )}
      </Field>
      <Field
        label={translate('Kurtarma kodu')}
        hint={translate("Ayarlar → Hesabım'da oluşturduğun 10 koddan biri, ör. R4T8W‑2HCN6.")}
      >
        {(id) => <RecoveryCodeInput id={id} value={code} autoFocus={!!initialUsername} onChange={setCode} />}
      </Field>
      <NewPasswordFields password={password} repeat={repeat} onPassword={setPassword} onRepeat={setRepeat} />
      <p className="mt-5 text-small text-muted">
        {translate(
          'Sıfırlayınca açık bütün oturumların kapanır; kullandığın kurtarma kodu da geçersiz olur.',
        )}
      </p>
      <Button type="submit" className="submit" disabled={!isReady || password !== repeat} busy={isBusy}>
        {translate('Şifreyi sıfırla')}
      </Button>
      {onUseEmail && (
        <button type="button" className="sign-in-link mt-6" onClick={onUseEmail}>
          {translate('E-postayla sıfırla')}
        </button>
      )}
      <BackToLoginButton onBack={onBack} />
    </form>
  );
}
