/*
 * Asks for the current password and the new one twice, then sends the change. The fields live in
 * local state, and FormDialog runs the request, reports its failure and closes on success. A
 * failure goes through showFailure into the error that stands at the first field.
 */
import { useState } from 'react';
import { PASSWORD_MAX } from '../../../../domain/limits.ts';
import { restApi } from '../../../core/api/index.ts';
import { isPasswordSizeValid } from '../../../core/password.ts';
import { translate } from '../../../core/translate.ts';
import { FormDialog, toast } from '../../../shell/kit/index.ts';
import { PasswordField } from './fields.tsx';
import { showFailure } from './lost-change.ts';

/** The session goes on here and elsewhere. */
export function ChangePasswordDialog(dialog: { open: boolean; onClose(): void }) {
  // All three values stay in the form after a failure, so the same change can be sent again by
  // pressing Enter.
  const [current, setCurrent] = useState('');
  const [next, setNext] = useState('');
  const [repeat, setRepeat] = useState('');
  const [error, setError] = useState<string>();
  // The button waits for a current password, a new one of valid size and an equal repetition. An
  // empty repetition blocks it silently; “aynı değil” appears only once something different has
  // been typed there.
  return (
    <FormDialog
      {...dialog}
      title={translate('Şifreni değiştir')}
      description={translate('Mevcut şifreni ve yeni şifreni gir. Yeni şifre en az 8 karakter olmalı.')}
      action={translate('Şifreyi değiştir')}
      underWay={translate('Kaydediliyor…')}
      disabled={!current || !isPasswordSizeValid(next) || next !== repeat}
      run={async () => {
        // The message must wait for the answer. A rejected request skips it and ends in onError.
        await restApi.changePassword(current, next);
        toast.success(translate('Şifren değişti'));
      }}
      errorText={translate('Şifre değiştirilemedi.')}
      onError={showFailure(setError)}
    >
      <PasswordField
        label={translate('Mevcut şifre')}
        value={current}
        onChange={setCurrent}
        error={error}
        autoFocus
      />
      <PasswordField
        label={translate('Yeni şifre')}
        value={next}
        onChange={setNext}
        maxLength={PASSWORD_MAX}
      />
      <PasswordField
        label={translate('Yeni şifre (tekrar)')}
        value={repeat}
        onChange={setRepeat}
        maxLength={PASSWORD_MAX}
        error={repeat && repeat !== next ? translate('aynı değil') : undefined}
      />
    </FormDialog>
  );
}
