/*
 * Draws three radio buttons in a row, each inside a tooltip that shows its name. The choice is
 * held by the caller: a click only reports through `onChange`, and the mark moves once `value`
 * comes back changed.
 */
import { Check, Slash, X } from 'lucide-react';
import { translate, translateWithContext } from '../../core/translate.ts';
import { radioGroupKeys } from './radio-group-keys.ts';
import { Tooltip } from './Tooltip.tsx';

export type PermissionChoice = 'deny' | 'inherit' | 'allow';

interface PermissionToggleProps {
  value: PermissionChoice;
  onChange(value: PermissionChoice): void;
  /** The accessible name of the group. */
  label: string;
  disabled?: boolean;
}

/**
 * The order here is the order on screen. The names are translated once, when the module loads.
 */
const CHOICES = [
  { value: 'deny', name: translateWithContext('izin', 'Yasakla'), Glyph: X },
  { value: 'inherit', name: translate('Varsayılan'), Glyph: Slash },
  { value: 'allow', name: translate('İzin ver'), Glyph: Check },
] as const;

/**
 * Only the checked button has `tabIndex` 0, so Tab stops once in the group and `radioGroupKeys`
 * handles keys within it.
 */
export function PermissionToggle({ value, onChange, label, disabled }: PermissionToggleProps) {
  return (
    <span role="radiogroup" aria-label={label} aria-disabled={disabled} className="kit-permission">
      {CHOICES.map((choice) => (
        <Tooltip key={choice.value} label={choice.name}>
          <button
            type="button"
            role="radio"
            aria-checked={choice.value === value}
            aria-label={choice.name}
            tabIndex={choice.value === value ? 0 : -1}
            disabled={disabled}
            className={choice.value}
            onClick={() => onChange(choice.value)}
            onKeyDown={radioGroupKeys}
          >
            <choice.Glyph size={16} aria-hidden />
          </button>
        </Tooltip>
      ))}
    </span>
  );
}
