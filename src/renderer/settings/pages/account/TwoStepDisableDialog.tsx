/*
 * Turns two-step sign-in off after asking for the password and a code. Both are kept locally and
 * sent together; on success the caller is told through onChanged, so that it loads the security
 * state again. A failure stands above both fields, since it may concern either of them.
 */
import { useState } from 'react';
import { restApi } from '../../../core/api/index.ts';
import { translate, translateWithContext } from '../../../core/translate.ts';
import { Field, FormDialog, TextInput, toast } from '../../../shell/kit/index.ts';
import { CODE_MAX, PasswordField } from './fields.tsx';
import { showFailure } from './lost-change.ts';
import type { SecurityDialogProps } from './recovery-codes.tsx';

/**
 * onChanged is taken out because it belongs to the caller's data; the remaining props go to
 * FormDialog unchanged.
 */
export function TwoStepDisableDialog({ onChanged, ...dialog }: SecurityDialogProps) {
  const [password, setPassword] = useState('');
  // Not reduced to digits, unlike the field in the setup dialog, because a recovery code is
  // accepted here as well.
  const [code, setCode] = useState('');
  const [error, setError] = useState<string>();
  // Spaces at the ends don't count towards the six characters: “12345 ” trims to five and keeps
  // the button locked.
  return (
    <FormDialog
      {...dialog}
      title={translate('İki adımlı doğrulamayı kapat')}
      description={translate(
        'Hesabın yalnızca şifreyle korunur. Onaylamak için şifreni ve uygulamadaki kodu (ya da bir kurtarma kodunu) gir.',
      )}
      action={translateWithContext('iki adımlı doğrulama', 'Kapat')}
      danger
      disabled={!password || code.trim().length < 6}
      run={async () => {
        await restApi.mfaDisable(password, code);
        // Comes after the awaited request, so the section reloads only once the server has made
        // the change. onChanged is also given to showFailure, for failures after which the state
        // has to be looked up again.
        onChanged();
        toast(translate('İki adımlı doğrulama kapatıldı'));
      }}
      errorText={translate('Kapatılamadı.')}
      onError={showFailure(setError, onChanged)}
    >
      {error && (
        <p role="alert" className="rounded-md bg-danger-soft px-3 py-2 text-small text-danger-text">
          {error}
        </p>
      )}
      <PasswordField value={password} onChange={setPassword} autoFocus />
      <Field label={translate('Doğrulama ya da kurtarma kodu')}>
        {(id) => (
          <TextInput
            id={id}
            autoComplete="one-time-code"
            spellCheck={false}
            maxLength={CODE_MAX}
            className="font-mono"
            value={code}
            onChange={(event) => setCode(event.target.value)}
          />
        )}
      </Field>
    </FormDialog>
  );
}
