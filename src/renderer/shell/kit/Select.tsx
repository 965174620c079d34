/*
 * Draws a button with the chosen label that opens a menu of options under it. The button and the
 * menu share the anchor from `useAnchor`, and the choice itself stays with the caller. A long list
 * gets a search field as its first row, and what is typed there narrows the rows below.
 */
import { ChevronDown } from 'lucide-react';
import { useMemo, useState } from 'react';
import { foldForSearch } from '../../../domain/fold.ts';
import { joinClassNames } from '../../core/classes.ts';
import { translate } from '../../core/translate.ts';
import { useAnchor } from './anchor.ts';
import type { MenuItemRecord } from './menu-items.ts';
import { Menu } from './Menu.tsx';
import { SearchInput } from './SearchInput.tsx';

interface SelectProps<Value extends string | number> {
  value: Value;
  /** Of many, those that are looked for are shown. */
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
  // The anchor is also the open state: `Options` is mounted only while there is one, so each
  // opening starts with an empty query.
  const { anchor, toggle, close } = useAnchor();
  // A value without an option leaves the button's text empty.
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
      {anchor && <Options anchor={anchor} onClose={close} {...{ value, options, onChange }} />}
    </>
  );
}

/** Rows of a menu: more take long to draw, and nobody reads them. */
const MOST_ROWS = 60;

type OptionsProps<Value extends string | number> = Pick<
  SelectProps<Value>,
  'value' | 'options' | 'onChange'
> & {
  anchor: HTMLElement;
  onClose(): void;
};

function Options<Value extends string | number>({
  value,
  options,
  onChange,
  anchor,
  onClose,
}: OptionsProps<Value>) {
  const [query, setQuery] = useState('');
  // Query and labels are folded the same way before they are compared. A query of spaces alone
  // counts as none and keeps the whole list.
  const found = useMemo(() => {
    const words = foldForSearch(query.trim());
    return words ? options.filter(({ label }) => foldForSearch(label).includes(words)) : options;
  }, [options, query]);
  // Enter in the search field selects no menu row, so the menu has to be closed here.
  const choose = (chosen: Value) => {
    onClose();
    onChange(chosen);
  };

  // The cut comes after the search, so an option beyond the first 60 shows up once the query
  // narrows the list enough.
  const rows: MenuItemRecord[] = found.slice(0, MOST_ROWS).map((option) => ({
    label: option.label,
    selected: option.value === value,
    onSelect: () => onChange(option.value),
  }));
  // This goes by all options, not by those found; otherwise the field would vanish as soon as a
  // query left 60 or fewer.
  if (options.length > MOST_ROWS) {
    rows.unshift({
      kind: 'custom',
      render: () => (
        <form
          className="find"
          onSubmit={(event) => {
            // Without this the browser would submit the form and load a page.
            event.preventDefault();
            // Enter takes the first match, but does nothing while the query is blank or finds
            // nothing.
            if (query.trim() && found[0]) choose(found[0].value);
          }}
        >
          <SearchInput size="sm" label={translate('Ara')} value={query} onChange={setQuery} />
        </form>
      ),
    });
    // Of 200 options without a query, 140 are announced as left out; with 3 matches the number is
    // negative and no such row appears.
    const more = found.length - MOST_ROWS;
    if (!found.length) rows.push({ kind: 'label', label: translate('Sonuç yok') });
    if (more > 0) rows.push({ kind: 'label', label: translate('{n} seçenek daha: adını yaz', { n: more }) });
  }
  return <Menu anchor={anchor} width="anchor" onClose={onClose} items={rows} />;
}
