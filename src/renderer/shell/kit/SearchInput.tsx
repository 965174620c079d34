import { Search, X } from 'lucide-react';
import type { KeyboardEvent } from 'react';
import { joinClassNames } from '../../core/classes.ts';
import { translate } from '../../core/translate.ts';

interface SearchInputProps {
  value: string;
  onChange(text: string): void;
  /** The accessible name. */
  label: string;
  /** Stands in the empty field; the label, if nothing else is given. */
  placeholder?: string;
  className?: string;
  size?: 'md' | 'sm';
  autoFocus?: boolean;
}

export function SearchInput({
  value,
  onChange,
  label,
  placeholder = label,
  className,
  size = 'md',
  autoFocus,
}: SearchInputProps) {
  const clearOnEscape = (event: KeyboardEvent) => {
    if (event.key !== 'Escape' || !value) return;
    // The first Escape belongs to the text, the next one to whatever holds the box.
    event.stopPropagation();
    event.preventDefault();
    onChange('');
  };

  return (
    <div className={joinClassNames('kit-input', size === 'sm' && 'small', className)}>
      <input
        type="search"
        value={value}
        placeholder={placeholder}
        aria-label={label}
        spellCheck={false}
        autoComplete="off"
        autoFocus={autoFocus}
        onChange={(event) => onChange(event.currentTarget.value)}
        onKeyDown={clearOnEscape}
      />
      {value ? (
        <button type="button" aria-label={translate('Aramayı temizle')} onClick={() => onChange('')}>
          <X size={16} aria-hidden />
        </button>
      ) : (
        <Search size={16} aria-hidden />
      )}
    </div>
  );
}
