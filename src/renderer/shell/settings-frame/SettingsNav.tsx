/*
 * Draws the sections of a settings screen as a list of buttons, narrowed by the search text if
 * there is a search. It keeps no state of its own: the query, the current page and the visibility
 * come from the caller, and each click goes back through `onChoose`.
 */
import { ChevronRight } from 'lucide-react';
import type { ReactNode } from 'react';
import { joinClassNames } from '../../core/classes.ts';
import { translate } from '../../core/translate.ts';
import { SearchInput, useNarrowLayout } from '../kit/index.ts';
import { searchSections, type SettingsNavGroup, type SettingsNavItem } from './sections.ts';

interface Props {
  hidden: boolean;
  label: string;
  groups: readonly SettingsNavGroup[];
  current: string;
  /**
   * Gets the whole item, so the caller can tell one with its own `onSelect` from one that leads to
   * a page.
   */
  onChoose(item: SettingsNavItem): void;
  header: ReactNode;
  footer: ReactNode;
  /**
   * Without it there is no search field and the groups are shown unfiltered.
   */
  search?: { query: string; onSearch(text: string): void };
}

/** The sections of a settings screen. */
export function SettingsNav({ hidden, label, groups, current, onChoose, header, footer, search }: Props) {
  const isNarrow = useNarrowLayout();
  // An item with `onSelect` is an action: it's never marked as the current page and gets no arrow
  // in a narrow window. A group without a title takes its first item's id as key.
  const found = search ? searchSections(groups, search.query) : groups;
  return (
    <nav aria-label={label} hidden={hidden} className="settings-nav">
      {header}
      {search && (
        <SearchInput
          size="sm"
          label={translate('Ayarlarda ara')}
          placeholder={translate('Ara')}
          value={search.query}
          onChange={search.onSearch}
          className="mb-4 shrink-0"
        />
      )}
      {found.map(({ title, items }) => (
        <section key={title || items[0]?.id}>
          {title && <h2 className="settings-caps">{title}</h2>}
          {items.map((item) => (
            <button
              key={item.id}
              type="button"
              aria-current={!item.onSelect && item.id === current ? 'page' : undefined}
              className={joinClassNames('side-row', item.danger && 'danger')}
              onClick={() => onChoose(item)}
            >
              {item.icon}
              <span className="min-w-0 truncate">{item.label}</span>
              {isNarrow && !item.onSelect && <ChevronRight size={16} aria-hidden className="ml-auto" />}
            </button>
          ))}
        </section>
      ))}
      {search && !found.length && (
        <p className="px-2.5 break-words text-muted">
          {translate('“{q}” için sonuç yok.', { q: search.query.trim() })}
        </p>
      )}
      {footer && <footer>{footer}</footer>}
    </nav>
  );
}
