import { type ReactNode, useId } from 'react';
import { joinClassNames } from '../../core/classes.ts';

interface FieldProps {
  label: ReactNode;
  hint?: ReactNode;
  /** Stands beside the label; the control's edge turns red with it. */
  error?: ReactNode;
  /** Draws the control, which takes the id. */
  children(id: string): ReactNode;
}

export function Field({ label, hint, error, children }: FieldProps) {
  const id = useId();
  return (
    <div className={joinClassNames('kit-field', error && 'has-error')}>
      <label htmlFor={id}>
        {label}
        {error && (
          <span role="alert" className="font-normal">
            {' — '}
            {error}
          </span>
        )}
      </label>
      {children(id)}
      {hint && <p className="kit-hint">{hint}</p>}
    </div>
  );
}
