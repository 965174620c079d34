/*
 * Leads through turning on two-step sign-in inside a single dialog. The password fetches a secret
 * and its QR code, a code from the application then confirms it, and the recovery codes from that
 * answer are shown last. The stage isn't stored by name but follows from which of setup and codes
 * is filled. A run function returns false to keep the dialog open for the next stage; a plain
 * return lets it close.
 */
import { toDataURL } from 'qrcode';
import { useState } from 'react';
import { restApi } from '../../../core/api/index.ts';
import { translate } from '../../../core/translate.ts';
import { Field, FormDialog, TextInput, toast } from '../../../shell/kit/index.ts';
import { PasswordField } from './fields.tsx';
import { showFailure } from './lost-change.ts';
import { RecoveryCodesView, type SecurityDialogProps, useCodesGuard } from './recovery-codes.tsx';

/** Password, then the code of an authenticator application, then the recovery codes. */
export function TwoStepSetupDialog({ open, onClose, onChanged }: SecurityDialogProps) {
  // Needed beyond the first stage: enable sends it again together with the code.
  const [password, setPassword] = useState('');
  // Secret and picture are set as one value, so the second stage never appears with only one of
  // them.
  const [setup, setSetup] = useState<{ secret: string; picture: string }>();
  const [code, setCode] = useState('');
  const [codes, setCodes] = useState<string[]>();
  const [error, setError] = useState<string>();
  // Armed once codes exist. From then on closing goes through the guard and no longer straight to
  // onClose.
  const guard = useCodesGuard(codes !== undefined, onClose);
  // Shared by both forms below. The step value is undefined at first, then the setup object, then
  // the list of codes, so it differs at each stage and tells FormDialog that the content has
  // changed.
  const dialog = { open, ...guard, title: translate('İki adımlı doğrulamayı aç'), step: codes ?? setup };

  const begin = async () => {
    const { secret, uri } = await restApi.mfaSetup(password);
    // The picture is drawn before the state is set. If drawing fails, setup stays empty and the
    // user remains at the password with the error shown.
    setSetup({ secret, picture: await drawQrCode(uri) });
    return false;
  };
  // Sign-in is already protected when the request resolves, before the codes are read. That is why
  // the section is told at once and not when the dialog closes.
  const enable = async () => {
    const answer = await restApi.mfaEnable(code, password);
    onChanged();
    toast(translate('İki adımlı doğrulama açıldı'));
    // Without codes there is nothing left to show, and the plain return closes the dialog.
    if (!answer?.codes?.length) return;
    setCodes(answer.codes);
    return false;
  };

  // The password stage has its own form; from here on setup is known to be filled, which the
  // second form relies on when it spreads it into ScanSteps.
  if (!setup) {
    return (
      <FormDialog
        {...dialog}
        description={translate('Devam etmek için şifreni gir.')}
        action={translate('Devam')}
        disabled={!password}
        run={begin}
        errorText={translate('Kurulum başlatılamadı.')}
        onError={setError}
      >
        <PasswordField value={password} onChange={setPassword} error={error} autoFocus />
      </FormDialog>
    );
  }
  // Covers both the code and the recovery codes, choosing by whether codes is filled. The input
  // keeps digits only and at most six, so a pasted “123 456” becomes “123456” and unlocks the
  // button.
  return (
    <FormDialog
      {...dialog}
      width={codes ? undefined : 520}
      action={translate('Etkinleştir')}
      underWay={translate('Doğrulanıyor…')}
      disabled={code.length < 6}
      run={enable}
      errorText={translate('Kod doğrulanamadı.')}
      onError={showFailure(setError, onChanged)}
    >
      {codes ? (
        <RecoveryCodesView codes={codes} />
      ) : (
        <>
          <ScanSteps {...setup} />
          <Field label={translate('Doğrulama kodu')} error={error}>
            {(id) => (
              <TextInput
                id={id}
                autoFocus
                inputMode="numeric"
                autoComplete="one-time-code"
                placeholder="000000"
                className="w-42 font-mono text-lg tracking-[0.2em]"
                value={code}
                onChange={(event) => setCode(event.target.value.replace(/[^0-9]/g, '').slice(0, 6))}
              />
            )}
          </Field>
        </>
      )}
    </FormDialog>
  );
}

/**
 * Shows the secret in groups of four for typing by hand: “ABCDEFGHIJ” reads “ABCD EFGH IJ”. The
 * last group may be shorter, which is why the pattern takes one to four characters. match gives
 * null when nothing fits, hence the optional call.
 */
const ScanSteps = ({ secret, picture }: { secret: string; picture: string }) => (
  <div className="two-step-scan">
    <img src={picture} alt={translate('Doğrulama uygulaması için QR kodu')} />
    <ol>
      <li>
        {translate('Telefonunda bir doğrulama uygulaması aç (Google Authenticator, 2FAS, 1Password…).')}
      </li>
      <li>
        {translate('QR kodu tara. Tarayamıyorsan anahtarı elle gir:')}
        <code>{secret.match(/.{1,4}/g)?.join(' ')}</code>
      </li>
      <li>{translate('Uygulamanın gösterdiği 6 haneli kodu aşağıya yaz.')}</li>
    </ol>
  </div>
);

/** Here in the page: the address holds the secret. */
const drawQrCode = (address: string): Promise<string> =>
  toDataURL(address, { margin: 1, width: 360, color: { dark: '#0e0f12', light: '#ffffff' } });
