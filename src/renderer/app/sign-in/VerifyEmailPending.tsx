/*
 * Holds a sign-in back until the email address is proved, with two ways on: trying the same name
 * and password again, or having the link sent once more, to a corrected address if one is typed.
 * Both requests run through useSubmit and write to the same error state, so the one ErrorBox
 * serves them both, and while one runs the button of the other is disabled. A renewed sign-in ends
 * in a second step handed to onChallenge, in a message that the address still waits, or in a
 * session opened by ClientStore.
 */
import { MailCheck } from 'lucide-react';
import { useState } from 'react';
import { isMfaChallenge, isVerificationPending, restApi } from '../../core/api/index.ts';
import { ClientStore } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import { Button, Field, TextInput, toast, useSubmit } from '../../shell/kit/index.ts';
import { AuthHeader, BackToLoginButton, ErrorBox } from './parts.tsx';

interface Props {
  username: string;
  /**
   * Sent again with the name by both requests, so it has to be kept for as long as this form is
   * shown.
   */
  password: string;
  maskedEmail: string;
  onBack: () => void;
  onChallenge: (ticket: string) => void;
}

/** Waits for the person to open the link in their mail; a mistyped address can be put right here. */
export function VerifyEmailPending({ username, password, maskedEmail, onBack, onChallenge }: Props) {
  // The prop gives just the first value; after a resend the address in the server's answer takes
  // its place. An empty one picks the text that names no address.
  const [shownEmail, setShownEmail] = useState(maskedEmail);
  const [isEditing, setIsEditing] = useState(false);
  const [correctedEmail, setCorrectedEmail] = useState('');
  const [error, setError] = useState<string>();

  // The two special answers have to be ruled out before token and user are read, for they carry
  // neither. A waiting address is a regular answer and no exception, so its message is set by
  // hand.
  const signIn = async () => {
    const answer = await restApi.login(username, password);
    if (isMfaChallenge(answer)) onChallenge(answer.ticket);
    else if (isVerificationPending(answer)) {
      setError(translate('Adres henüz doğrulanmamış. Gelen bağlantıya tıkladıktan sonra tekrar dene.'));
    } else await ClientStore.getState().signIn(answer.token, answer.user);
  };
  const signingIn = useSubmit(signIn, translate('Bir şeyler ters gitti.'), setError);

  const resend = async () => {
    // What was typed counts only while the field is open. Whoever cancels keeps the text in state,
    // but the resend then passes undefined and names no new address.
    const address = isEditing ? correctedEmail.trim() : undefined;
    const { email } = await restApi.verifyResend(username, password, address);
    // If the request fails, nothing from here on runs: the field stays open with the typed
    // address, ready for another try.
    setShownEmail(email);
    setIsEditing(false);
    setCorrectedEmail('');
    toast.success(translate('Doğrulama bağlantısı gönderildi'), {
      description: translate('{email} adresine gelen bağlantıya tıkla.', { email }),
    });
  };
  // This is what the form submits; signing in hangs on the click of its own button.
  const resending = useSubmit(resend, translate('İstek gönderilemedi.'), setError);

  return (
    <form className="sign-in" onSubmit={resending.submit}>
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
      <Button
        className="submit mt-0!"
        disabled={resending.isBusy}
        busy={signingIn.isBusy}
        onClick={signingIn.submit}
      >
        {translate('Doğruladım, giriş yap')}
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
        disabled={signingIn.isBusy || (isEditing && !correctedEmail.trim())}
        busy={resending.isBusy && translate('Gönderiliyor…')}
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
