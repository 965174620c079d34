/*
 * Two dialogs change the account's e-mail address: one sets or replaces it, the other removes it.
 * Both collect the password, and a second-step code where the account has one, through useProof,
 * and send them along with the request. The status the server answers with goes into emailStore,
 * so the store changes only after a success. Error text comes back through FormDialog: when
 * setting an address placeOf sorts it to a field, when removing one it stands under the password.
 */
import { useState } from 'react';
import { restApi } from '../../../core/api/index.ts';
import { emailStore, useMfaEnabled } from '../../../core/email/index.ts';
import { translate } from '../../../core/translate.ts';
import { Field, FormDialog, TextInput, toast } from '../../../shell/kit/index.ts';
import { CodeField, PasswordField } from './fields.tsx';

interface Props {
  open: boolean;
  onClose(): void;
}

/**
 * The field under which an error is shown. 'code' may only be used while the code field is
 * rendered, which is what placeOf's second argument ensures.
 */
type Place = 'email' | 'password' | 'code';

/** Adds an address, or puts another one in its place. */
export function SetEmailDialog({ isChange, ...dialog }: Props & { isChange: boolean }) {
  const [email, setEmail] = useState('');
  const proof = useProof();
  // Text and place are kept as one value, so a new failure replaces the last one even if that
  // stood under another field.
  const [error, setError] = useState<{ place: Place; text: string }>();
  const errorAt = (place: Place) => (error?.place === place ? error.text : undefined);
  // The same trimmed value decides whether the button is enabled and is sent to the server, so an
  // entry of spaces alone counts as empty.
  const address = email.trim();
  return (
    <FormDialog
      {...dialog}
      title={isChange ? translate('E-posta adresini değiştir') : translate('E-posta adresi ekle')}
      description={
        isChange
          ? translate(
              'Yeni adrese bir doğrulama bağlantısı göndereceğiz. Doğrulayana kadar şu anki adresin geçerli kalır; ona da bir bilgi e-postası gider.',
            )
          : translate(
              'Bu adrese bir doğrulama bağlantısı göndereceğiz. Şifreni unutursan buradan sıfırlayabilirsin; güvenlik uyarıları da buraya gelir.',
            )
      }
      action={translate('Doğrulama bağlantısı gönder')}
      underWay={translate('Gönderiliyor…')}
      disabled={!address || !proof.isWhole}
      run={async () => {
        // If the request rejects, the two steps after it are skipped: the store keeps its old
        // status and no success toast appears.
        const status = await restApi.setEmail(address, proof.password, proof.code);
        emailStore.getState().set(status);
        // The toast names the address that the server reports as pending, and falls back to the
        // typed one if the status has none.
        toast.success(translate('Doğrulama bağlantısı gönderildi'), {
          description: translate('{email} adresine gelen bağlantıya tıkla.', {
            email: status.pending ?? address,
          }),
        });
      }}
      errorText={translate('Kaydedilemedi.')}
      onError={(text) => setError(text ? { text, place: placeOf(text, proof.hasSecondStep) } : undefined)}
    >
      <Field label={translate('E-posta adresi')} error={errorAt('email')}>
        {(id) => (
          <TextInput
            id={id}
            type="email"
            data-autofocus
            autoComplete="email"
            spellCheck={false}
            placeholder={translate('ad@ornek.com')}
            value={email}
            onChange={(event) => setEmail(event.target.value)}
          />
        )}
      </Field>
      <PasswordField
        label={translate('Şifren')}
        value={proof.password}
        onChange={proof.setPassword}
        error={errorAt('password')}
      />
      {proof.hasSecondStep && (
        <CodeField
          value={proof.typedCode}
          onChange={proof.setCode}
          error={errorAt('code')}
          hint={translate('Doğrulama uygulamandaki 6 haneli kod ya da bir kurtarma kodu.')}
        />
      )}
    </FormDialog>
  );
}

export function RemoveEmailDialog(dialog: Props) {
  const proof = useProof();
  // A plain string is enough here: with no address to type, any failure, even one about the code,
  // is shown under the password. The code field gets no error of its own.
  const [error, setError] = useState<string>();
  return (
    <FormDialog
      {...dialog}
      title={translate('E-posta adresini kaldır')}
      description={translate(
        'Şifreni unutursan yalnızca kurtarma kodlarınla girebilirsin; bildirim e-postaları da durur. Eski adrese bir bilgi e-postası gider.',
      )}
      action={translate('Adresi kaldır')}
      underWay={translate('Kaldırılıyor…')}
      danger
      disabled={!proof.isWhole}
      run={async () => {
        emailStore.getState().set(await restApi.removeEmail(proof.password, proof.code));
        toast(translate('E-posta adresin kaldırıldı'));
      }}
      errorText={translate('Kaldırılamadı.')}
      onError={setError}
    >
      <PasswordField
        label={translate('Şifren')}
        value={proof.password}
        onChange={proof.setPassword}
        error={error}
        autoFocus
      />
      {proof.hasSecondStep && <CodeField value={proof.typedCode} onChange={proof.setCode} />}
    </FormDialog>
  );
}

/** What the server wants to know before it touches the address. */
function useProof() {
  const [password, setPassword] = useState('');
  const [typedCode, setCode] = useState('');
  // Anything but true counts as no second step. The code field is then not rendered, and no code
  // is demanded or sent.
  const hasSecondStep = useMfaEnabled(true) === true;
  // Here undefined means that no code is needed, and '' that one is still missing; isWhole relies
  // on the difference. With a second step, '  ' becomes '' and keeps the button disabled, while '
  // 123456 ' is sent as '123456'. The password is not trimmed, since spaces may belong to it.
  const code = hasSecondStep ? typedCode.trim() : undefined;
  return {
    password,
    setPassword,
    typedCode,
    setCode,
    hasSecondStep,
    code,
    isWhole: password !== '' && code !== '',
  };
}

/** The server doesn't name the field, but its words do. A field that isn't there can't show anything. */
function placeOf(text: string, hasCode: boolean): Place {
  // The password is tested first, so a text that names both, such as 'password or code is wrong',
  // lands under the password.
  if (/şifre|password/i.test(text)) return 'password';
  return hasCode && /kod|code|attempt|deneme/i.test(text) ? 'code' : 'email';
}
