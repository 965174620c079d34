/*
 * Offers roles and members in a menu whose first item is a search field. Each keystroke filters
 * both lists anew, roles before members, and a pick hands the target to the caller. Only the
 * search text is kept here: who is offered, and what a pick leads to, is up to the caller.
 */
import { useState } from 'react';
import { foldForSearch } from '../../../domain/fold.ts';
import type { Member, Role } from '../../../domain/records.ts';
import { translate } from '../../core/translate.ts';
import { Menu, type MenuItemRecord, SearchInput } from '../../shell/kit/index.ts';
import { findPeople } from '../members/find-people.ts';
import {
  memberTarget,
  type OverwriteTarget,
  OverwriteTargetMarker,
  overwriteTargetName,
  roleTarget,
} from './overwrite-targets.tsx';

interface Props {
  anchor: HTMLElement;
  roles: readonly Role[];
  members: readonly Member[];
  onClose(): void;
  onPick(target: OverwriteTarget): void;
}

/**
 * Applied after the search, so whoever is cut off can still be found by typing more.
 */
const MOST_MEMBERS = 30;

/** Roles and members that can be given rights of their own. */
export function OverwriteTargetPicker({ anchor, roles, members, onClose, onPick }: Props) {
  const [query, setQuery] = useState('');
  const words = foldForSearch(query.trim()).replace(/^@/, '');
  const foundRoles = roles.filter(({ name }) => foldForSearch(name).includes(words)).map(roleTarget);
  const foundMembers = findPeople(members, query).slice(0, MOST_MEMBERS).map(memberTarget);
  const found = [...foundRoles, ...foundMembers];

  const itemOf = (target: OverwriteTarget): MenuItemRecord => ({
    label: overwriteTargetName(target),
    lead: <OverwriteTargetMarker target={target} small />,
    onSelect: () => onPick(target),
  });
  const search = () => (
    <form
      className="find"
      onSubmit={(event) => {
        event.preventDefault();
        // Enter in an untouched field would otherwise pick the first role in the list.
        if (!query.trim() || !found[0]) return;
        // Submitting the form isn't the selection of a menu item, so the menu is closed here.
        onClose();
        onPick(found[0]);
      }}
    >
      <SearchInput size="sm" label={translate('Rol ya da üye ara')} value={query} onChange={setQuery} />
    </form>
  );

  const items: MenuItemRecord[] = [{ kind: 'custom', render: search }];
  if (foundRoles.length) items.push({ kind: 'label', label: translate('Roller') }, ...foundRoles.map(itemOf));
  if (foundMembers.length)
    items.push({ kind: 'label', label: translate('Üyeler') }, ...foundMembers.map(itemOf));
  if (!found.length) items.push({ kind: 'label', label: translate('Eşleşen rol ya da üye yok') });
  return <Menu anchor={anchor} align="end" width={260} onClose={onClose} items={items} />;
}
