import { ChevronDown } from 'lucide-react';
import { joinClassNames } from '../../core/classes.ts';
import { useAnchor } from './anchor.ts';
import { Menu } from './Menu.tsx';

export interface SelectProps<Value extends string | number> {
  value: Value;
  options: readonly { value: Value; label: string }[];
  onChange(value: NoInfer<Value>): void;
  /** The accessible name, read before the chosen option. */
  label: string;
  disabled?: boolean;
  className?: string;
}

export function Select<Value extends string | number>({
  value,
  options,
  onChange,
  label,
  disabled,
  className,
}: SelectProps<Value>) {
  const { anchor, toggle, close } = useAnchor();
  const shown = options.find((option) => option.value === value)?.label ?? '';
  return (
    <>
      <button
        type="button"
        aria-label={`${label}: ${shown}`}
        aria-haspopup="menu"
        aria-expanded={anchor !== null}
        disabled={disabled}
        className={joinClassNames('kit-input kit-select', className)}
        onClick={toggle}
      >
        <span className="min-w-0 flex-1 truncate text-left">{shown}</span>
        <ChevronDown size={16} aria-hidden />
      </button>
      {anchor && (
        <Menu
          anchor={anchor}
          width="anchor"
          onClose={close}
          items={options.map((option) => ({
            label: option.label,
            selected: option.value === value,
            onSelect: () => onChange(option.value),
          }))}
        />
      )}
    </>
  );
}
