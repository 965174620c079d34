import { MailCheck } from 'lucide-react';
import { useState } from 'react';
import { isMfaChallenge, isVerificationPending, restApi } from '../../core/api/index.ts';
import { ClientStore } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import { Button, Field, TextInput, toast } from '../../shell/kit/index.ts';
import { AuthHeader, BackToLoginButton, ErrorBox, onSubmit, useAttempt } from './parts.tsx';

interface Props {
  username: string;
  password: string;
  maskedEmail: string;
  onBack: () => void;
  onChallenge: (ticket: string) => void;
}

/** Waits for the person to open the link in their mail; a mistyped address can be put right here. */
export function VerifyEmailPending({ username, password, maskedEmail, onBack, onChallenge }: Props) {
  const [shownEmail, setShownEmail] = useState(maskedEmail);
  const [isEditing, setIsEditing] = useState(false);
  const [correctedEmail, setCorrectedEmail] = useState('');
  const { busy, error, setError, attempt } = useAttempt();

  const signIn = () =>
    attempt(translate('Bir şeyler ters gitti.'), async () => {
      const answer = await restApi.login(username, password);
      if (isMfaChallenge(answer)) onChallenge(answer.ticket);
      else if (isVerificationPending(answer)) {
        setError(translate('Adres henüz doğrulanmamış. Gelen bağlantıya tıkladıktan sonra tekrar dene.'));
      } else await ClientStore.getState().signIn(answer.token, answer.user);
    });

  const resend = () => {
    const address = correctedEmail.trim();
    if (isEditing && !address) return;
    void attempt(translate('İstek gönderilemedi.'), async () => {
      const { email } = await restApi.verifyResend(username, password, isEditing ? address : undefined);
      setShownEmail(email);
      setIsEditing(false);
      setCorrectedEmail('');
      toast.success(translate('Doğrulama bağlantısı gönderildi'), {
        description: translate('{email} adresine gelen bağlantıya tıkla.', { email }),
      });
    });
  };

  return (
    <form className="sign-in" onSubmit={onSubmit(resend)}>
      <AuthHeader
        icon={MailCheck}
        title={translate('E-postanı doğrula')}
        body={
          shownEmail
            ? translate(
                '{email} adresine bir doğrulama bağlantısı gönderdik. Bağlantı 24 saat geçerli; gelmediyse spam klasörüne bak. Doğrulamadan giriş yapamazsın.',
                { email: shownEmail },
              )
            : translate(
                'Hesabına bağlı adrese bir doğrulama bağlantısı gönderdik. Doğrulamadan giriş yapamazsın.',
              )
        }
      />
      <ErrorBox>{error}</ErrorBox>
      <Button className="submit mt-0!" disabled={busy} onClick={() => void signIn()}>
        {busy ? translate('Bekle…') : translate('Doğruladım, giriş yap')}
      </Button>
      {isEditing && (
        <Field label={translate('Doğru e-posta adresi')}>
          {(id) => (
            <TextInput
              id={id}
              type="email"
              autoFocus
              value={correctedEmail}
              onChange={(event) => setCorrectedEmail(event.target.value)}
            />
          )}
        </Field>
      )}
      <Button
        type="submit"
        variant="secondary"
        className="submit mt-3!"
        disabled={busy || (isEditing && !correctedEmail.trim())}
      >
        {isEditing ? translate('Adresi değiştir ve gönder') : translate('Bağlantıyı yeniden gönder')}
      </Button>
      <button type="button" className="sign-in-link mt-6" onClick={() => setIsEditing(!isEditing)}>
        {isEditing ? translate('Vazgeç') : translate('Adresi yanlış yazdım')}
      </button>
      <BackToLoginButton onBack={onBack} />
    </form>
  );
}
