/*
 * Lists a server's roles, lets one be chosen, starts new ones from templates and moves roles a
 * step up or down. Choosing and making are handed to the parent; a move is sent to the REST API
 * from here, and the new order comes back through the `roles` prop. After a click on an arrow,
 * that place in the list holds on to the role that was moved, so the next click on the same spot
 * moves the same role.
 */
import { ArrowDown, ArrowUp, Plus } from 'lucide-react';
import type { MouseEvent } from 'react';
import { outranks, type ServerPermissions } from '../../../domain/permissions.ts';
import type { Id, Role } from '../../../domain/records.ts';
import { apiErrorText, restApi, type RoleFields } from '../../core/api/index.ts';
import { translate } from '../../core/translate.ts';
import { Button, IconButton, Menu, toast, Tooltip, useAnchor, useHeldRow } from '../../shell/kit/index.ts';
import { EmojiGlyph, RoleDot } from '../../shell/members/index.ts';
import { useSettingsGuard } from '../../shell/settings-frame/index.ts';
import { ROLE_TEMPLATES } from './role-draft.ts';

interface Props {
  serverId: Id;
  /** The highest first. */
  roles: readonly Role[];
  /**
   * Holders by role id. A role that nobody has may be missing here and is shown with 0.
   */
  counts: ReadonlyMap<Id, number>;
  access: ServerPermissions;
  chosen: Id | undefined;
  isMaking: boolean;
  onChoose(id: Id): void;
  onMake(source: RoleFields): void;
}

export function RoleList({ serverId, roles, counts, access, chosen, isMaking, onChoose, onMake }: Props) {
  const { anchor, toggle, close } = useAnchor();
  // Unsaved changes stop the menu from opening at all, before a template can be picked.
  const guard = useSettingsGuard();
  const { heldAt, hold, whileHeld } = useHeldRow<Id>();
  return (
    <div className="role-list">
      <Button
        variant="secondary"
        size="sm"
        aria-haspopup="menu"
        aria-expanded={anchor !== null}
        // Not `disabled`: it would lose the focus, which comes back here from the menu.
        aria-disabled={isMaking}
        onClick={(event) => isMaking || guard(() => toggle(event))}
      >
        <Plus size={16} aria-hidden />
        {translate('Rol oluştur')}
      </Button>
      {anchor && (
        <Menu
          anchor={anchor}
          width={260}
          onClose={close}
          items={[
            { kind: 'label', label: translate('Şablondan başla') },
            ...ROLE_TEMPLATES.map((template) => ({
              label: template.label,
              description: template.description,
              // The template goes on whole, with its `label` and `description`; `newRoleFields`
              // later picks out what belongs to a role.
              onSelect: () => onMake(template),
            })),
          ]}
        />
      )}
      <ul aria-label={translate('Roller')} {...whileHeld}>
        {roles.map((role, place) => {
          const isEveryone = role.id === serverId;
          // A held role that has left the list isn't found, and the row goes back to its own role.
          const held = roles.find(({ id }) => id === heldAt(place));
          // The row shows `role`, but its arrows act on `moved`. With the order A, B, C a click
          // raises B to B, A, C: place 1 now shows A, while its arrows still move B.
          const moved = held ?? role;
          const rank = roles.indexOf(moved);
          return (
            <li key={role.id} data-held={held && true}>
              <Tooltip label={role.name} whereCut=".truncate">
                <button
                  type="button"
                  className="side-row"
                  aria-current={role.id === chosen || undefined}
                  onClick={() => role.id !== chosen && onChoose(role.id)}
                >
                  <RoleDot role={role} />
                  <span className="min-w-0 truncate">{role.name}</span>
                  {role.icon && <EmojiGlyph value={role.icon} size={14} />}
                  {!isEveryone && <span className="end">{counts.get(role.id) ?? 0}</span>}
                </button>
              </Tooltip>
              {!isEveryone && outranks(access, role.position) && (
                <MoveButtons
                  role={moved}
                  canRise={rank > 0 && outranks(access, roles[rank - 1]!.position)}
                  canSink={rank + 1 < roles.length && roles[rank + 1]!.id !== serverId}
                  onMove={(id, event) => hold(id, place, event)}
                />
              )}
            </li>
          );
        })}
      </ul>
    </div>
  );
}

interface MoveProps {
  role: Role;
  canRise: boolean;
  canSink: boolean;
  onMove(id: Id, event: MouseEvent): void;
}

function MoveButtons({ role, canRise, canSink, onMove }: MoveProps) {
  // The role is held before the request goes out, so its place is fixed by the time the new order
  // arrives. The order isn't changed here in advance, so a failed move needs only the toast and no
  // way back.
  const move = async (direction: 'up' | 'down', event: MouseEvent) => {
    onMove(role.id, event);
    try {
      // The connection tells of it: answers to quick clicks may come in another order.
      await restApi.moveRole(role.id, direction);
    } catch (error) {
      toast.error(apiErrorText(error, translate('Rol taşınamadı.')));
    }
  };
  const { name } = role;
  // Not `disabled`: at its last step the role would take the focus away from who moves it by the keyboard.
  return (
    <span className="side-tools">
      <IconButton
        label={translate('{name} rolünü yükselt', { name })}
        aria-disabled={!canRise}
        onClick={(event) => canRise && void move('up', event)}
      >
        <ArrowUp size={16} aria-hidden />
      </IconButton>
      <IconButton
        label={translate('{name} rolünü indir', { name })}
        aria-disabled={!canSink}
        onClick={(event) => canSink && void move('down', event)}
      >
        <ArrowDown size={16} aria-hidden />
      </IconButton>
    </span>
  );
}
