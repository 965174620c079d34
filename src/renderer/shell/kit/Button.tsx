import type { ComponentProps } from 'react';
import { joinClassNames } from '../../core/classes.ts';
import { translate } from '../../core/translate.ts';
import { Spinner } from './placeholders.tsx';

export interface ButtonProps extends ComponentProps<'button'> {
  variant?: 'primary' | 'secondary' | 'danger' | 'ghost' | 'quiet-danger';
  size?: 'md' | 'sm';
  /** What it does is under way. Better than `true` is the verb that says so: "Kaydediliyor…". */
  busy?: string | boolean;
}

/** One primary button in a view. A form's own button needs `type="submit"`. */
export function Button({
  variant = 'primary',
  size = 'md',
  busy,
  disabled,
  className,
  children,
  ...rest
}: ButtonProps) {
  return (
    <button
      type="button"
      {...rest}
      disabled={disabled || Boolean(busy)}
      aria-busy={Boolean(busy) || undefined}
      className={joinClassNames('kit-button', variant, size === 'sm' && 'small', className)}
    >
      {busy ? (
        <>
          <Spinner />
          {busy === true ? translate('Bekle…') : busy}
        </>
      ) : (
        children
      )}
    </button>
  );
}
