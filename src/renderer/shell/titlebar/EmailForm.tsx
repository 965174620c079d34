/*
 * Asks for an e-mail address, the password and, for accounts with a second step, a code. What is
 * typed belongs to the caller: each change hands a whole new entry to onChange, and it returns as
 * a prop. Submitting passes on a tidied copy instead, and the form itself keeps just the error
 * text.
 */
import { type ChangeEvent, useState } from 'react';
import { useMfaEnabled } from '../../core/email/index.ts';
import { translate } from '../../core/translate.ts';
import { Button, TextInput, upperCaseAsTyped, useSubmit } from '../kit/index.ts';

/**
 * The fields as typed, spaces included; onSend gets them tidied.
 */
export interface EmailEntry {
  email: string;
  password: string;
  /** Of the second step of signing in, if the account has one. */
  code: string;
}

interface Props {
  entry: EmailEntry;
  onChange(entry: EmailEntry): void;
  /** Gets only what counts. */
  onSend(entry: EmailEntry): Promise<void>;
  onCancel(): void;
}

const CODE_MAX = 11;

export function EmailForm({ entry, onChange, onSend, onCancel }: Props) {
  const [error, setError] = useState<string>();
  // Nothing but a definite true brings up the code field. With any other answer the form can be
  // sent without a code.
  const hasSecondStep = useMfaEnabled(true) === true;
  // The password isn't trimmed, since spaces can be part of it. The code is emptied when there is
  // no second step, so that one typed earlier doesn't go along unseen.
  const ready: EmailEntry = {
    email: entry.email.trim(),
    password: entry.password,
    code: hasSecondStep ? entry.code.trim() : '',
  };
  // Tests the tidied values: an address of mere spaces has become empty and keeps the button
  // disabled. The code is required just when its field is shown.
  const isComplete = ready.email && ready.password && (ready.code || !hasSecondStep);
  // Sends `ready`, not `entry`; a failure ends up in setError and is shown under the buttons.
  const { isBusy, submit } = useSubmit(() => onSend(ready), translate('Gönderilemedi.'), setError);
  // Makes the handler for one field. The other fields are copied from the entry of this render, as
  // onChange replaces the whole. The code field has its own handler, which also turns letters into
  // capitals.
  const change = (field: keyof EmailEntry) => (event: ChangeEvent<HTMLInputElement>) =>
    onChange({ ...entry, [field]: event.target.value });

  return (
    <form className="email-form" onSubmit={submit}>
      <TextInput
        type="email"
        autoFocus
        autoComplete="email"
        spellCheck={false}
        aria-label={translate('E-posta adresi')}
        placeholder={translate('E-posta adresi')}
        value={entry.email}
        onChange={change('email')}
      />
      <TextInput
        type="password"
        autoComplete="current-password"
        aria-label={translate('Şifren')}
        placeholder={translate('Şifren')}
        value={entry.password}
        onChange={change('password')}
      />
      {hasSecondStep && (
        <TextInput
          autoComplete="one-time-code"
          spellCheck={false}
          maxLength={CODE_MAX}
          className="code"
          aria-label={translate('Doğrulama kodu')}
          placeholder={translate('2FA kodu')}
          value={entry.code}
          {...upperCaseAsTyped((code) => onChange({ ...entry, code }))}
        />
      )}
      <Button type="submit" size="sm" disabled={!isComplete} busy={isBusy && translate('Gönderiliyor…')}>
        {translate('Bağlantı gönder')}
      </Button>
      <Button variant="ghost" size="sm" onClick={onCancel}>
        {translate('Vazgeç')}
      </Button>
      {error && (
        <p role="alert" className="error">
          {error}
        </p>
      )}
    </form>
  );
}
