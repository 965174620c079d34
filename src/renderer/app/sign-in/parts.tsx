/** What the sign-in forms share. */
import { ArrowLeft, type LucideIcon } from 'lucide-react';
import type { ComponentProps, ReactNode } from 'react';
import { PASSWORD_MAX } from '../../../domain/limits.ts';
import { translate } from '../../core/translate.ts';
import { Field, TextInput, upperCaseAsTyped } from '../../shell/kit/index.ts';

interface AuthHeaderProps {
  icon: LucideIcon;
  title: string;
  /**
   * Left out, the header has no paragraph at all.
   */
  body?: ReactNode;
}

/**
 * Renamed to a capital because JSX takes a lower-case tag for an HTML element.
 */
export const AuthHeader = ({ icon: Icon, title, body }: AuthHeaderProps) => (
  <header className="mb-7">
    <span className="mb-5 grid size-11 place-items-center rounded-full bg-ember-soft text-ember">
      <Icon size={20} aria-hidden />
    </span>
    <h1 className="text-title font-bold tracking-[-0.01em]">{title}</h1>
    {body && <p className="mt-1 text-muted">{body}</p>}
  </header>
);

/**
 * It stands inside forms, where a button without type="button" would submit. The default text
 * steps in for a missing label, not for an empty one.
 */
export const BackToLoginButton = ({ onBack, label }: { onBack: () => void; label?: string }) => (
  <button type="button" className="sign-in-link mt-6 flex items-center gap-2" onClick={onBack}>
    <ArrowLeft size={16} aria-hidden />
    {label ?? translate('Girişe dön')}
  </button>
);

/**
 * Draws nothing without content, so a form can pass its error state as it is, undefined included.
 * The alert role has screen readers speak the message when it appears.
 */
export const ErrorBox = ({ children }: { children: ReactNode }) =>
  children ? (
    <p role="alert" className="mb-5 rounded-md bg-danger-soft px-3 py-2 text-small text-danger-text">
      {children}
    </p>
  ) : null;

/**
 * Swaps the input's event handler for one that gets the text. In RecoveryCodeInput the caller's
 * props may replace the defaults before them, but not the capitals, which are spread last. The
 * length of 11 is five characters, a hyphen and five more, which isRecoveryCode counts as ten.
 */
type CodeInputProps = Omit<ComponentProps<typeof TextInput>, 'onChange'> & {
  onChange: (code: string) => void;
};

/** Recovery codes are shown and typed in capitals. */
export const RecoveryCodeInput = ({ onChange, ...rest }: CodeInputProps) => (
  <TextInput
    placeholder="XXXXX-XXXXX"
    maxLength={11}
    autoComplete="off"
    spellCheck={false}
    {...rest}
    {...upperCaseAsTyped(onChange)}
  />
);

/**
 * The caller owns both texts and has to hold back its own submit while they differ, as the fields
 * merely show it.
 */
interface NewPasswordProps {
  password: string;
  repeat: string;
  onPassword: (password: string) => void;
  onRepeat: (password: string) => void;
  autoFocus?: boolean;
}

/**
 * An empty repeat shows no error, so nobody is told off before typing there. With “yepyeni bir
 * şifre” above and “yepyeni” below, the second label gets the message.
 */
export const NewPasswordFields = ({
  password,
  repeat,
  onPassword,
  onRepeat,
  autoFocus,
}: NewPasswordProps) => (
  <>
    <Field label={translate('Yeni şifre')} hint={translate('En az 8 karakter.')}>
      {(id) => (
        <TextInput
          id={id}
          type="password"
          value={password}
          maxLength={PASSWORD_MAX}
          autoComplete="new-password"
          autoFocus={autoFocus}
          onChange={(event) => onPassword(event.target.value)}
        />
      )}
    </Field>
    <Field
      label={translate('Yeni şifre (tekrar)')}
      error={repeat && repeat !== password ? translate('aynı değil') : null}
    >
      {(id) => (
        <TextInput
          id={id}
          type="password"
          value={repeat}
          maxLength={PASSWORD_MAX}
          autoComplete="new-password"
          onChange={(event) => onRepeat(event.target.value)}
        />
      )}
    </Field>
  </>
);
