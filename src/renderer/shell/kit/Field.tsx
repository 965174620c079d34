import { type ReactNode, useEffect, useId, useRef } from 'react';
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
  const hintId = `${id}-hint`;
  // Here rather than in each control, which only takes the id.
  useEffect(() => document.getElementById(id)?.setAttribute('aria-describedby', hintId));
  return (
    <div className={joinClassNames('kit-field', error && 'has-error')}>
      <label htmlFor={id}>
        {label}
        {error && <FieldError error={error} />}
      </label>
      {children(id)}
      {hint && (
        <p id={hintId} className="kit-hint">
          {hint}
        </p>
      )}
    </div>
  );
}

/** In a low window the button that was pressed may be far below. */
function FieldError({ error }: { error: ReactNode }) {
  const text = useRef<HTMLSpanElement>(null);
  useEffect(() => void text.current!.scrollIntoView({ block: 'nearest' }), [error]);
  return (
    <span ref={text} role="alert" className="scroll-my-4 font-normal">
      {' — '}
      {error}
    </span>
  );
}
