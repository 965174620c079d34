/*
 * Shows the roles of a member as chips and lets them be taken or given in place. What can change
 * is decided by `assignable` from the editor: a held role in it gets a button to remove it, one
 * that isn't held goes into the menu behind the plus. The component keeps no roles of its own;
 * clicks go to the editor's `add` and `remove`, and the chips follow its `roles`.
 */
import { Plus, X } from 'lucide-react';
import type { Role } from '../../../domain/records.ts';
import { joinClassNames } from '../../core/classes.ts';
import { translate } from '../../core/translate.ts';
import { Menu, type MenuItemRecord, Tooltip, useAnchor } from '../kit/index.ts';
import { EmojiGlyph } from '../members/EmojiGlyph.tsx';
import { roleDisplayColor } from '../members/name-style.ts';
import { RoleDot } from '../members/RoleDot.tsx';
import './profile.css';
import type { RoleEditor } from './use-role-editor.ts';

/** A member's roles; those that I may take or give change with a click. */
export function RoleChips({ editor, className }: { editor: RoleEditor; className?: string }) {
  const { roles, assignable, add, remove } = editor;
  const { anchor, toggle, close } = useAnchor();
  // Compares ids, so the two lists needn't share the same role objects.
  const isHeld = ({ id }: Role) => roles.some((role) => role.id === id);
  // With A and B held and B and C assignable, C is offered in the menu, B can be taken, and A is
  // only shown with its dot.
  const missing = assignable.filter((role) => !isHeld(role));
  const items: MenuItemRecord[] = [
    { kind: 'label', label: translate('Rol ver') },
    ...missing.map((role) => ({
      label: role.name,
      lead: <RoleDot role={role} />,
      // Bound to the role of this entry, so the menu needn't know about roles.
      onSelect: () => add(role),
    })),
  ];

  return (
    <ul aria-label={translate('Roller')} className={joinClassNames('profile-roles', className)}>
      {!roles.length && <li className="none">{translate('Rolü yok')}</li>}
      {roles.map((role) => (
        <li key={role.id} className="kit-role">
          {assignable.some(({ id }) => id === role.id) ? (
            <TakeButton role={role} onClick={() => remove(role)} />
          ) : (
            <RoleDot role={role} />
          )}
          {role.icon && <EmojiGlyph value={role.icon} size={14} />}
          <span className="truncate">{role.name}</span>
        </li>
      ))}
      {missing.length > 0 && (
        <li>
          <Tooltip label={translate('Rol ver')}>
            <button
              type="button"
              aria-label={translate('Rol ver')}
              aria-haspopup="menu"
              aria-expanded={anchor !== null}
              className="kit-role"
              onClick={toggle}
            >
              <Plus size={14} aria-hidden />
            </button>
          </Tooltip>
          {anchor && <Menu anchor={anchor} items={items} onClose={close} />}
        </li>
      )}
    </ul>
  );
}

/**
 * Stands where the dot would be and carries the role's colour itself. A role without a colour sets
 * no inline background, which leaves it to the stylesheet.
 */
function TakeButton({ role, onClick }: { role: Role; onClick(): void }) {
  const label = translate('{name} rolünü kaldır', { name: role.name });
  return (
    <Tooltip label={label}>
      <button
        type="button"
        aria-label={label}
        className="take"
        style={{ background: role.color ? roleDisplayColor(role.color) : undefined }}
        onClick={onClick}
      >
        <X size={10} strokeWidth={4} aria-hidden />
      </button>
    </Tooltip>
  );
}
