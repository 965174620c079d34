/*
 * Draws a button with the switch role whose glyph follows `checked`. It keeps no state: a click
 * reports the opposite value, and the caller has to pass it back.
 */
import { Check, X } from 'lucide-react';

interface SwitchProps {
  checked: boolean;
  onChange(next: boolean): void;
  /** The accessible name. */
  label: string;
  disabled?: boolean;
}

export function Switch({ checked, onChange, label, disabled }: SwitchProps) {
  const Mark = checked ? Check : X;
  return (
    <button
      type="button"
      role="switch"
      aria-checked={checked}
      aria-label={label}
      disabled={disabled}
      className="kit-switch"
      onClick={() => onChange(!checked)}
    >
      <span className="knob">
        <Mark size={12} aria-hidden />
      </span>
    </button>
  );
}
