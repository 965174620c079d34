/*
 * Lists a server's members with a search field above them. Members and roles come from
 * ClientStore; the members pass through sortPeople, then findPeople, and end up in VirtualRows,
 * which draws a MemberManageRow for each. The heading counts the members before the search, so it
 * doesn't change with typing.
 */
import { useMemo, useState } from 'react';
import type { Id, Member, Role } from '../../../domain/records.ts';
import { ClientStore } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import { SearchInput } from '../../shell/kit/index.ts';
import { VirtualRows } from '../../shell/members/index.ts';
import { SettingsHeader } from '../../shell/settings-frame/index.ts';
import type { ServerPageProps } from '../server-settings/server-page-props.ts';
import { findPeople, sortPeople } from './find-people.ts';
import { MemberManageRow } from './MemberManageRow.tsx';
import './members-page.css';

/**
 * Shared, so that a server without details gives the same array each time. A literal in the
 * selector would be a new value at each call, and the memos below would run again for nothing.
 */
const NOBODY: Member[] = [];
const NO_ROLES: Role[] = [];
const ROW_HEIGHT = 60;

/** Everybody in a server, for those who give roles and keep the peace. */
export function MembersPage({ server, access }: ServerPageProps) {
  const members = ClientStore(({ details }) => details[server.id]?.members ?? NOBODY);
  const roles = ClientStore(({ details }) => details[server.id]?.roles ?? NO_ROLES);
  const meId = ClientStore(({ me }) => me?.id ?? '');
  const [query, setQuery] = useState('');
  // Two steps, so that a new query filters the sorted list without touching the sorting.
  const sorted = useMemo(() => sortPeople(members), [members]);
  const found = useMemo(() => findPeople(sorted, query), [sorted, query]);

  return (
    <>
      <SettingsHeader
        hint={translate(
          'Rol vermek için “+”, almak için rolün üzerindeki “×”; zaman aşımı, atma ve yasak “⋮” menüsünde. Yalnızca kendi en üst rolünün altındaki roller ve üyeler yönetilebilir.',
        )}
      >
        {translate('Üyeler ({n})', { n: members.length })}
      </SettingsHeader>
      <SearchInput
        size="sm"
        className="mt-5 mb-2"
        label={translate('Üye ara')}
        placeholder={translate('Ad ya da kullanıcı adı ara')}
        value={query}
        onChange={setQuery}
      />
      {found.length ? (
        <VirtualRows
          within=".settings-page"
          items={found}
          keyOf={userIdOf}
          heightOf={() => ROW_HEIGHT}
          measured
        >
          {(member) => (
            <MemberManageRow member={member} server={server} roles={roles} access={access} meId={meId} />
          )}
        </VirtualRows>
      ) : (
        <p className="py-4 text-muted">{translate('Eşleşen üye yok.')}</p>
      )}
    </>
  );
}

/**
 * May stand below its use, as the component first runs when the whole module has loaded.
 */
const userIdOf = ({ user }: Member): Id => user.id;
