import { Check } from 'lucide-react';
import type { ReactNode } from 'react';
import { radioGroupKeys } from './radio-group-keys.ts';

interface ChoiceRowProps {
  /** Radio rows stand in an element with the role "radiogroup". */
  kind: 'radio' | 'checkbox';
  checked: boolean;
  /** Runs on a click; the caller knows the new value. */
  onSelect(): void;
  label: ReactNode;
  hint?: ReactNode;
  disabled?: boolean;
}

/** A choice as wide as its column, the whole row its target. */
export const ChoiceRow = ({ kind, checked, onSelect, label, hint, disabled }: ChoiceRowProps) => (
  <button
    type="button"
    role={kind}
    aria-checked={checked}
    disabled={disabled}
    className="kit-choice"
    onClick={onSelect}
    onKeyDown={kind === 'radio' ? radioGroupKeys : undefined}
  >
    <span className={kind === 'radio' ? 'kit-radio' : 'kit-check'}>
      {kind === 'checkbox' && <Check size={13} aria-hidden />}
    </span>
    <span className="min-w-0">
      <strong>{label}</strong>
      {hint && <span className="kit-hint">{hint}</span>}
    </span>
  </button>
);
