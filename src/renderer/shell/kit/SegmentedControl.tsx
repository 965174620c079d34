/*
 * Draws a radio group from a list of options and leaves the chosen value to its caller: a click
 * reports the option's value, and `value` decides which cell is checked.
 */
import type { ReactNode } from 'react';
import { radioGroupKeys } from './radio-group-keys.ts';

interface SegmentedControlProps<Value extends string | number> {
  value: Value;
  onChange(value: NoInfer<Value>): void;
  options: readonly { value: Value; label: ReactNode; hint?: ReactNode }[];
  /** The accessible name of the group. */
  label: string;
}

/** Two to four short choices that exclude each other, in cells of equal width. */
export function SegmentedControl<Value extends string | number>({
  value,
  onChange,
  options,
  label,
}: SegmentedControlProps<Value>) {
  // A value that is not among the options checks no cell. The first cell then takes `tabIndex` 0,
  // or Tab could not reach the group at all.
  const isKnown = options.some((option) => option.value === value);
  return (
    <div role="radiogroup" aria-label={label} className="kit-segmented">
      {options.map((option, place) => (
        <button
          key={option.value}
          type="button"
          role="radio"
          aria-checked={option.value === value}
          tabIndex={option.value === value || (!isKnown && place === 0) ? 0 : -1}
          onClick={() => onChange(option.value)}
          onKeyDown={radioGroupKeys}
        >
          {option.label}
          {option.hint && <small>{option.hint}</small>}
        </button>
      ))}
    </div>
  );
}
