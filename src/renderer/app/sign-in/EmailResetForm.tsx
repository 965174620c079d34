/*
 * Checks a reset token with the server and then lets its owner choose a new password.
 * `useLinkCheck` yields nothing while the question is open, and after that either the account's
 * name and whether it needs a code, or a refusal. `NewPasswordForm` is drawn only for a valid
 * token, sends it along with the password, and hands the account's name to `onDone`. It doesn't
 * sign in by itself.
 */
import { KeyRound, Unlink } from 'lucide-react';
import { useEffect, useState } from 'react';
import { apiErrorText, restApi } from '../../core/api/index.ts';
import { isPasswordSizeValid } from '../../core/password.ts';
import { translate } from '../../core/translate.ts';
import { Button, Field, toast, useSubmit } from '../../shell/kit/index.ts';
import { AuthHeader, BackToLoginButton, ErrorBox, NewPasswordFields, RecoveryCodeInput } from './parts.tsx';

interface Props {
  token: string;
  onDone: (username: string) => void;
  onBack: () => void;
}

/**
 * `valid` tells the two apart: name and `mfa` exist only for a good token. `reason` is set only
 * when the check itself failed; without it the screen says that the link has expired or was used.
 */
type Check = { valid: true; username: string; mfa: boolean } | { valid: false; reason?: string };

/** The form behind the link of a reset mail. */
export function EmailResetForm({ token, onDone, onBack }: Props) {
  const check = useLinkCheck(token);
  if (!check) {
    return (
      <p className="sign-in text-muted" role="status">
        {translate('Bağlantı denetleniyor…')}
      </p>
    );
  }
  if (check.valid) return <NewPasswordForm token={token} {...check} onDone={onDone} onBack={onBack} />;
  return (
    <div className="sign-in">
      <AuthHeader
        icon={Unlink}
        title={translate('Bağlantı geçersiz')}
        body={
          check.reason ??
          translate(
            'Bu bağlantının süresi dolmuş ya da zaten kullanılmış. Bağlantılar 30 dakika geçerli ve tek kullanımlık; yenisini isteyebilirsin.',
          )
        }
      />
      <BackToLoginButton onBack={onBack} />
    </div>
  );
}

/** Nothing until the answer for this very token is there. */
function useLinkCheck(token: string): Check | undefined {
  // The token is stored beside its result. When the prop changes from A to B, the result for A no
  // longer matches and the check counts as open in that same render, before the effect has run.
  const [known, setKnown] = useState<{ token: string; check: Check }>();
  useEffect(() => {
    let isCurrent = true;
    // An answer that comes after the token changed or the form went away is dropped.
    const take = (check: Check) => isCurrent && setKnown({ token, check });
    // A failed request becomes an invalid check with a reason, so the screen doesn't wait forever.
    // The defaults stand in for a name or `mfa` that the answer leaves out.
    restApi.checkResetToken(token).then(
      ({ valid, username = '', mfa = false }) => take(valid ? { valid, username, mfa } : { valid: false }),
      (error: unknown) =>
        take({ valid: false, reason: apiErrorText(error, translate('Bağlantı denetlenemedi.')) }),
    );
    // `void` keeps the value of the assignment from being returned; React expects nothing back
    // from a cleanup.
    return () => void (isCurrent = false);
  }, [token]);
  return known?.token === token ? known.check : undefined;
}

function NewPasswordForm({
  token,
  username,
  mfa,
  onDone,
  onBack,
}: Props & { username: string; mfa: boolean }) {
  const [password, setPassword] = useState('');
  const [repeat, setRepeat] = useState('');
  const [code, setCode] = useState('');
  const [error, setError] = useState<string>();
  // The code is only tested for being there, because an authenticator code and a recovery code
  // look different.
  const isReady = isPasswordSizeValid(password) && password === repeat && (!mfa || code.trim() !== '');

  const reset = async () => {
    if (password !== repeat) return setError(translate('Yeni şifreler aynı değil.'));
    const answer = await restApi.resetWithEmail(token, password, mfa ? code.trim() : undefined);
    // A toast, because `onDone` takes this form off the screen and a message inside it would go
    // too.
    toast.success(translate('Şifren değişti'), {
      description: translate('Bütün cihazlardaki oturumların kapatıldı. Yeni şifrenle giriş yap.'),
    });
    onDone(answer.username);
  };
  const { isBusy, submit } = useSubmit(reset, translate('Şifre sıfırlanamadı.'), setError);

  return (
    <form className="sign-in" onSubmit={submit}>
      <AuthHeader
        icon={KeyRound}
        title={translate('Yeni şifre belirle')}
        body={translate('@{u} hesabı için yeni bir şifre seç.', { u: username })}
      />
      <ErrorBox>{error}</ErrorBox>
      <NewPasswordFields
        password={password}
        repeat={repeat}
        onPassword={setPassword}
        onRepeat={setRepeat}
        autoFocus
      />
      {mfa && (
        <Field
          label={translate('Doğrulama kodu')}
          hint={translate('Doğrulama uygulamandaki 6 haneli kod ya da bir kurtarma kodu.')}
        >
          {(id) => <RecoveryCodeInput id={id} value={code} placeholder="000000" onChange={setCode} />}
        </Field>
      )}
      <Button type="submit" className="submit" disabled={!isReady} busy={isBusy}>
        {translate('Şifreyi değiştir')}
      </Button>
      <BackToLoginButton onBack={onBack} />
    </form>
  );
}
