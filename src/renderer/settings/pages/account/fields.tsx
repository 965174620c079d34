/** Fields with which people prove who they are. */
import { translate } from '../../../core/translate.ts';
import { Field, TextInput, upperCaseAsTyped } from '../../../shell/kit/index.ts';

interface Props {
  value: string;
  onChange(value: string): void;
  error?: string;
}

interface PasswordFieldProps extends Props {
  label?: string;
  /** For a new password: how long it may be. */
  maxLength?: number;
  autoFocus?: boolean;
}

export const PasswordField = ({
  label = translate('Şifre'),
  value,
  onChange,
  error,
  maxLength,
  autoFocus,
}: PasswordFieldProps) => (
  <Field label={label} error={error}>
    {(id) => (
      <TextInput
        id={id}
        type="password"
        autoComplete={maxLength ? 'new-password' : 'current-password'}
        maxLength={maxLength}
        data-autofocus={autoFocus || undefined}
        value={value}
        onChange={(event) => onChange(event.target.value)}
      />
    )}
  </Field>
);

/** As long as a recovery code. */
export const CODE_MAX = 11;

/** Of the authenticator application, or a recovery code. */
export const CodeField = ({ value, onChange, error, hint }: Props & { hint?: string }) => (
  <Field label={translate('Doğrulama kodu')} error={error} hint={hint}>
    {(id) => (
      <TextInput
        id={id}
        autoComplete="one-time-code"
        spellCheck={false}
        maxLength={CODE_MAX}
        placeholder="000000"
        className="font-mono"
        value={value}
        {...upperCaseAsTyped(onChange)}
      />
    )}
  </Field>
);
