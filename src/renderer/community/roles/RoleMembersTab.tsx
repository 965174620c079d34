/*
 * Shows who holds a role, and lets a viewer who may do so take it from them or give it to others.
 * Members and roles are read from the store, and each edit goes through `editMemberRoles` as a
 * function from the old role ids to the new ones. There are two searches: `query` narrows the
 * holders on the page, `wanted` the people in the menu. The menu keeps the ids that it had when it
 * opened, but looks the members up again on each render.
 */
import { X } from 'lucide-react';
import { useMemo, useState } from 'react';
import { hasPermission, outranks, PERMISSIONS } from '../../../domain/permissions.ts';
import type { Id, Member, Role } from '../../../domain/records.ts';
import { ClientStore } from '../../core/store/index.ts';
import { findMember } from '../../core/store/indexes.ts';
import { translate } from '../../core/translate.ts';
import {
  AddFromMenu,
  Avatar,
  BotTag,
  type MenuItemRecord,
  SearchInput,
  Tooltip,
  UserHandle,
} from '../../shell/kit/index.ts';
import { VirtualRows } from '../../shell/members/index.ts';
import { editMemberRoles, mayActOn } from '../../shell/menus/member-roles.ts';
import { findPeople, sortPeople } from '../members/find-people.ts';
import type { ServerPageProps } from '../server-settings/server-page-props.ts';

/**
 * One shared array for details that aren't there: a fresh `[]` from the selector would be another
 * reference each time, which looks like a change and defeats the `useMemo` below.
 */
const NOBODY: Member[] = [];
const NO_ROLES: Role[] = [];
/**
 * The virtual list takes this as the height of each row, so it goes together with the styling of
 * the rows.
 */
const ROW_HEIGHT = 44;
/**
 * Limits what the menu shows, not what is searched: the cut comes after `findPeople`, so a
 * narrower search reaches the others.
 */
const MOST_CANDIDATES = 60;

/** Who has a role. */
export function RoleMembersTab({ role, server, access }: ServerPageProps & { role: Role }) {
  const members = ClientStore(({ details }) => details[server.id]?.members ?? NOBODY);
  const roles = ClientStore(({ details }) => details[server.id]?.roles ?? NO_ROLES);
  const meId = ClientStore(({ me }) => me?.id ?? '');
  const [query, setQuery] = useState('');
  /** Whom the menu offers. It stays open, and those who get the role stay in it: nobody else comes under the pointer. */
  const [offered, setOffered] = useState<readonly Id[]>([]);
  const [wanted, setWanted] = useState('');
  // Each key typed in either search renders again; the order depends on the members alone.
  const sorted = useMemo(() => sortPeople(members), [members]);

  const mayManage = outranks(access, role.position) && hasPermission(access, PERMISSIONS.MANAGE_ROLES);
  // Managing the role isn't enough: `mayActOn` is asked about each member as well.
  const mayChange = (member: Member) => mayManage && mayActOn(server, access, roles, member, meId);
  const isHolder = (member: Member) => member.roles.includes(role.id);
  const holders = findPeople(sorted.filter(isHolder), query);
  // Taken from all members whatever `query` says, since it fills the menu and not the page. When
  // it is empty, the menu can't be opened.
  const candidates = sorted.filter((member) => !isHolder(member) && mayChange(member));

  const edit = (userId: Id, update: (ids: readonly Id[]) => Id[]) =>
    editMemberRoles(server.id, userId, update, translate('Rol değiştirilemedi.'));
  const take = ({ user }: Member) => edit(user.id, (ids) => ids.filter((id) => id !== role.id));
  // The id is taken out before it is added, so it can't stand there twice: [a, r] and [a] both
  // become [a, r].
  const give = ({ user }: Member) => edit(user.id, (ids) => [...ids.filter((id) => id !== role.id), role.id]);

  const items = (): MenuItemRecord[] => {
    // Somebody who has left the server since the menu opened isn't found and drops out through the
    // empty array.
    const found = findPeople(
      offered.flatMap((id) => findMember(members, id) ?? []),
      wanted,
    );
    const search = () => (
      <form
        className="find"
        onSubmit={(event) => {
          // Otherwise the browser would submit the form and load the page anew.
          event.preventDefault();
          // Without a search text, Enter would give the role to whoever happens to come first.
          if (!wanted.trim() || !found[0]) return;
          // Enter gives and doesn't take: for somebody who has the role already, the set of ids
          // stays the same. A click on the entry switches it either way.
          give(found[0]);
          setWanted('');
        }}
      >
        <SearchInput size="sm" label={translate('Üye ara')} value={wanted} onChange={setWanted} />
      </form>
    );
    const people = found.slice(0, MOST_CANDIDATES).map((member) => ({
      label: member.user.display_name,
      lead: <Avatar user={member.user} size={20} />,
      checked: isHolder(member),
      keepOpen: true,
      onSelect: () => (isHolder(member) ? take(member) : give(member)),
    }));
    const nobody = { kind: 'label', label: translate('Eşleşen üye yok.') } as const;
    return [{ kind: 'custom', render: search }, ...(found.length ? people : [nobody])];
  };

  return (
    <>
      <div className="filter">
        <SearchInput size="sm" label={translate('Üye ara')} value={query} onChange={setQuery} />
        {mayManage && (
          <AddFromMenu
            align="end"
            disabled={!candidates.length}
            onOpen={() => {
              setOffered(candidates.map(userIdOf));
              setWanted('');
            }}
            items={items}
          >
            {translate('Üye ekle')}
          </AddFromMenu>
        )}
      </div>
      {holders.length ? (
        <VirtualRows
          within=".settings-page"
          className="mt-3"
          items={holders}
          keyOf={userIdOf}
          heightOf={() => ROW_HEIGHT}
        >
          {(member) => (
            <div className="role-holder">
              <Avatar user={member.user} size={28} />
              <strong>{member.user.display_name}</strong>
              {member.user.bot && <BotTag />}
              <UserHandle user={member.user} className="handle" />
              {mayChange(member) && (
                <Tooltip label={translate('Rolü al')}>
                  <button
                    type="button"
                    aria-label={translate('{name}: rolü al', { name: member.user.display_name })}
                    className="kit-icon-button"
                    onClick={({ currentTarget }) => {
                      // The row goes; the keys go on from the top of the tab.
                      currentTarget.closest<HTMLElement>('[role="tabpanel"]')?.focus();
                      take(member);
                    }}
                  >
                    <X size={18} aria-hidden />
                  </button>
                </Tooltip>
              )}
            </div>
          )}
        </VirtualRows>
      ) : (
        <p className="mt-5 text-muted">
          {query.trim() ? translate('Eşleşen üye yok.') : translate('Bu rolde henüz kimse yok.')}
        </p>
      )}
    </>
  );
}

/**
 * Defined below its users, which works because it is read only when the component renders, after
 * the module has run.
 */
const userIdOf = ({ user }: Member): Id => user.id;
