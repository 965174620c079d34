import type { ComponentProps } from 'react';
import { joinClassNames } from '../../core/classes.ts';

export interface ButtonProps extends ComponentProps<'button'> {
  variant?: 'primary' | 'secondary' | 'danger' | 'ghost' | 'quiet-danger';
  size?: 'md' | 'sm';
}

/** One primary button in a view. A form's own button needs `type="submit"`. */
export function Button({ variant = 'primary', size = 'md', className, ...rest }: ButtonProps) {
  return (
    <button
      type="button"
      {...rest}
      className={joinClassNames('kit-button', variant, size === 'sm' && 'small', className)}
    />
  );
}
