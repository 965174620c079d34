/*
 * Draws one member with the roles they hold and the controls for changing them. The row itself
 * shows the person and their moderation menu, while MemberRoles works out which roles the viewer
 * may give or take; both open their menus through MenuButton. What is allowed comes from the
 * helpers in shell/menus, and a control with nothing to offer isn't drawn. Role changes leave as
 * functions on a list of ids, by way of editMemberRoles.
 */
import { Clock, EllipsisVertical, Plus, X } from 'lucide-react';
import { memo, type ReactNode } from 'react';
import { isTimedOut, memberRolesByPosition, type ServerPermissions } from '../../../domain/permissions.ts';
import type { Id, Member, Role, Server } from '../../../domain/records.ts';
import { serverNow } from '../../core/server-time.ts';
import { useMemberOnline } from '../../core/store/index.ts';
import { translate, translateWithContext } from '../../core/translate.ts';
import {
  Avatar,
  BotTag,
  IconButton,
  Menu,
  type MenuItemRecord,
  Tooltip,
  useAnchor,
  UserHandle,
} from '../../shell/kit/index.ts';
import { RoleDot, timeoutEndsText } from '../../shell/members/index.ts';
import { assignableRoles, editMemberRoles, mayActOn } from '../../shell/menus/member-roles.ts';
import { moderationMenuItems } from '../../shell/menus/moderation-items.tsx';

interface Props {
  member: Member;
  server: Server;
  roles: readonly Role[];
  access: ServerPermissions;
  meId: Id;
}

/** A member, with their roles and what may be done with them. */
export const MemberManageRow = memo(function MemberManageRow({ member, server, roles, access, meId }: Props) {
  // `timeout_until` may be unset; the `!` further down holds because it is read only after
  // isTimedOut has said yes.
  const { user, timeout_until } = member;
  const isOnline = useMemberOnline(member);
  // An empty list means that nothing may be done to this member, and the menu button is then left
  // out.
  const moderation = moderationMenuItems(server, access, roles, member, meId);
  return (
    <div className="member-manage-row">
      <Avatar user={user} size={36} status={isOnline ? 'online' : 'offline'} statusRing="var(--color-main)" />
      <span className="who">
        <span className="name">
          <strong>{user.display_name}</strong>
          {user.bot && <BotTag />}
          {user.id === server.owner_id && <span className="owner">{translate('Sahip')}</span>}
          {isTimedOut(member, serverNow()) && (
            <Tooltip label={timeoutEndsText(timeout_until!)}>
              <span className="kit-tag text-warn">
                <Clock size={12} aria-hidden />
                {translateWithContext('üye durumu', 'Zaman aşımı')}
              </span>
            </Tooltip>
          )}
        </span>
        <UserHandle user={user} className="handle" />
      </span>
      <MemberRoles member={member} server={server} roles={roles} access={access} meId={meId} />
      {moderation.length > 0 && (
        <MenuButton label={translate('Moderasyon')} items={moderation} align="end">
          <EllipsisVertical size={18} aria-hidden />
        </MenuButton>
      )}
    </div>
  );
});

/**
 * Sorts the roles into three kinds. If A and B are held and B and C are assignable, A is only a
 * name, B gets a button to take it away, and C is offered in the menu.
 */
function MemberRoles({ member, server, roles, access, meId }: Props) {
  const held = memberRolesByPosition(roles, member);
  // Whoever may not act on this member gets an empty list, which removes the buttons and the menu
  // in one go.
  const assignable = mayActOn(server, access, roles, member, meId) ? assignableRoles(access, roles) : [];
  // `includes` compares objects, not ids. It counts on both helpers handing back the very entries
  // of `roles`; copies would make held roles look missing.
  const missing = assignable.filter((role) => !held.includes(role));
  // Takes a function instead of a finished list, so a click says what to change and not what the
  // row last showed. With finished lists, a second quick click could bring back the role that the
  // first one took.
  const edit = (update: (ids: readonly Id[]) => Id[]) =>
    editMemberRoles(server.id, member.user.id, update, translate('Rol değiştirilemedi.'));
  // The negative tabIndex lets a script focus the list without making it a stop for the Tab key;
  // the buttons below rely on that.
  return (
    <ul aria-label={translate('Roller')} tabIndex={-1} className="roles">
      {held.map((role) => (
        <li key={role.id} className="kit-role">
          <RoleDot role={role} />
          <span className="truncate">{role.name}</span>
          {assignable.includes(role) && (
            <button
              type="button"
              aria-label={translate('{name} rolünü al', { name: role.name })}
              onClick={({ currentTarget }) => {
                // The button goes with the role; the keys go on from here.
                currentTarget.closest('ul')?.focus();
                edit((ids) => ids.filter((id) => id !== role.id));
              }}
            >
              <X size={14} aria-hidden />
            </button>
          )}
        </li>
      ))}
      {missing.length > 0 && (
        <li>
          <MenuButton
            label={translate('Rol ver')}
            className="give"
            items={missing.map((role) => ({
              label: role.name,
              lead: <RoleDot role={role} />,
              // Filtering first keeps an id from standing there twice, should the role have been
              // given in the meantime: giving r to [a, r] still ends as [a, r].
              onSelect: () => edit((ids) => [...ids.filter((id) => id !== role.id), role.id]),
            }))}
          >
            <Plus size={16} aria-hidden />
          </MenuButton>
        </li>
      )}
    </ul>
  );
}

interface MenuButtonProps {
  label: string;
  items: readonly MenuItemRecord[];
  align?: 'end';
  className?: string;
  children: ReactNode;
}

/**
 * `anchor` is also the open state: null means closed, anything else is what the menu is placed by.
 */
function MenuButton({ label, items, align, className, children }: MenuButtonProps) {
  const { anchor, toggle, close } = useAnchor();
  return (
    <>
      <IconButton
        label={label}
        aria-haspopup="menu"
        aria-expanded={anchor !== null}
        className={className}
        onClick={toggle}
      >
        {children}
      </IconButton>
      {anchor && <Menu anchor={anchor} items={items} align={align} onClose={close} />}
    </>
  );
}
