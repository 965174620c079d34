import type { ReactNode } from 'react';
import { foldForSearch } from '../../../domain/fold.ts';

export interface SettingsNavItem {
  /** Of its page. */
  id: string;
  label: string;
  /** 18 px. */
  icon?: ReactNode;
  /** Words that the search finds it by, besides its label. */
  keywords?: string;
  danger?: boolean;
  /** Makes it an action instead of a page. */
  onSelect?(): void;
}

export interface SettingsNavGroup {
  title?: string;
  items: readonly SettingsNavItem[];
}

/** The entries that a search finds, in their groups. The title of a group finds all of it. */
export function searchSections(groups: readonly SettingsNavGroup[], query: string): SettingsNavGroup[] {
  const wanted = foldForSearch(query.trim());
  return groups
    .map(({ title = '', items }) => ({
      title,
      items: items.filter(({ label, keywords = '' }) =>
        foldForSearch(`${label} ${keywords} ${title}`).includes(wanted),
      ),
    }))
    .filter(({ items }) => items.length);
}
