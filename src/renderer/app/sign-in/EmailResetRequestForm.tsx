/*
 * Sends a name or an address to the server and then shows a notice to look for the mail. One
 * component draws both: `isSent` picks the notice or the form, and the typed text stays in its
 * state meanwhile. The two ways out, back to the sign-in and on to the recovery code, are left to
 * the parent.
 */
import { Mail, MailCheck } from 'lucide-react';
import { useState } from 'react';
import { restApi } from '../../core/api/index.ts';
import { translate } from '../../core/translate.ts';
import { Button, Field, TextInput, useSubmit } from '../../shell/kit/index.ts';
import { AuthHeader, BackToLoginButton, ErrorBox } from './parts.tsx';

interface Props {
  initialLogin: string;
  onBack: () => void;
  onUseCode: () => void;
}

/** Asks for a reset link by mail. The answer never tells whether there is such an account. */
export function EmailResetRequestForm({ initialLogin, onBack, onUseCode }: Props) {
  // Begins with the name from the main form but is a copy of its own: changes here don't reach
  // that form.
  const [login, setLogin] = useState(initialLogin);
  const [isSent, setIsSent] = useState(false);
  const [error, setError] = useState<string>();

  // The notice appears only once the request has gone through; a refusal skips that line and ends
  // up in `error`. Apart from being trimmed the text goes out as typed, since it may be either a
  // name or an address.
  const ask = async () => {
    await restApi.forgotPassword(login.trim());
    setIsSent(true);
  };
  const { isBusy, submit } = useSubmit(ask, translate('İstek gönderilemedi.'), setError);

  // Trying another address only turns `isSent` off. The form returns with the earlier text still
  // in its field, ready to be corrected.
  if (isSent) {
    return (
      <div className="sign-in">
        <AuthHeader
          icon={MailCheck}
          title={translate('E-postana bak')}
          body={translate(
            'Bu bilgilerle eşleşen ve doğrulanmış e-postası olan bir hesap varsa sıfırlama bağlantısını gönderdik. Bağlantı 30 dakika geçerli; gelmediyse spam klasörüne bak.',
          )}
        />
        <Button variant="secondary" className="submit" onClick={() => setIsSent(false)}>
          {translate('Başka bir adres dene')}
        </Button>
        <BackToLoginButton onBack={onBack} />
      </div>
    );
  }

  return (
    <form className="sign-in" onSubmit={submit}>
      <AuthHeader
        icon={Mail}
        title={translate('Şifreni sıfırla')}
        body={translate(
          'Kullanıcı adını ya da hesabına bağlı e-posta adresini yaz; sıfırlama bağlantısı göndereceğiz.',
        )}
      />
      <ErrorBox>{error}</ErrorBox>
      <Field label={translate('Kullanıcı adı ya da e-posta')}>
        {(id) => (
          <TextInput
            id={id}
            value={login}
            autoFocus
            autoComplete="username"
            onChange={(event) => setLogin(event.target.value)}
          />
        )}
      </Field>
      <Button
        type="submit"
        className="submit"
        disabled={!login.trim()}
        busy={isBusy && translate('Gönderiliyor…')}
      >
        {translate('Sıfırlama bağlantısı gönder')}
      </Button>
      <button type="button" className="sign-in-link mt-6" onClick={onUseCode}>
        {translate('Kurtarma kodum var')}
      </button>
      <BackToLoginButton onBack={onBack} />
    </form>
  );
}
