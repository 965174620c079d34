/*
 * Keeps track of which role is chosen and joins the list of roles to the editor of one. Roles and
 * members come from the store; the list and the editor report back through callbacks. Choosing
 * another role, copying one and going over to a new one pass through the settings guard, so that
 * unsaved changes aren't dropped unasked.
 */
import { useMemo, useState } from 'react';
import type { Id, Member, Role } from '../../../domain/records.ts';
import { apiErrorText, restApi, type RoleFields } from '../../core/api/index.ts';
import { ClientStore } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import { toast } from '../../shell/kit/index.ts';
import { SettingsHeader, useChosenInView, useSettingsGuard } from '../../shell/settings-frame/index.ts';
import type { ServerPageProps } from '../server-settings/server-page-props.ts';
import { newRoleFields } from './role-draft.ts';
import { RoleEditor } from './RoleEditor.tsx';
import { RoleList } from './RoleList.tsx';
import './roles.css';

/**
 * Shared empties, so that the memos below aren't worked out anew while the details are missing.
 */
const NO_ROLES: Role[] = [];
const NOBODY: Member[] = [];

/** The roles of a server by rank, and the editor of one. */
export function RolesPage({ server, access }: ServerPageProps) {
  const stored = ClientStore(({ details }) => details[server.id]?.roles ?? NO_ROLES);
  const members = ClientStore(({ details }) => details[server.id]?.members ?? NOBODY);
  // A sorted copy, as the store's own array must not be reordered. `RoleList` relies on the
  // highest coming first when it reads ranks from the index.
  const roles = useMemo(() => stored.toSorted((a, b) => b.position - a.position), [stored]);
  const counts = useMemo(() => countHolders(members), [members]);
  // Undefined until there is a role to show, and again when the chosen one is lost. The first role
  // is then set during the render, which happens once because `chosen` is no longer empty.
  const [chosen, setChosen] = useState<Id>();
  const [isMaking, setIsMaking] = useState(false);
  const guard = useSettingsGuard();
  // @everyone is the last, so it comes first only when there is no other.
  const role = roles.find(({ id }) => id === chosen) ?? roles[0];
  // Another one may become the first while this one is edited.
  if (role && !chosen) setChosen(role.id);
  const frame = useChosenInView(chosen);

  const make = async (source: RoleFields) => {
    setIsMaking(true);
    try {
      // A copy or a template may hold more rights than its maker; `newRoleFields` leaves only
      // those that the maker has.
      const made = await restApi.createRole(server.id, newRoleFields(source, access));
      // Somebody may have begun to change the other one meanwhile.
      guard(() => setChosen(made.id));
    } catch (error) {
      toast.error(apiErrorText(error, translate('Rol oluşturulamadı.')));
    }
    // Reached after a failure too, because the error ends in the catch. Otherwise the button for
    // new roles would stay blocked.
    setIsMaking(false);
  };

  return (
    <>
      <SettingsHeader
        hint={translate(
          'Roller üstten alta sıralanır: üstteki rol alttakileri yönetebilir. Üyenin adı, renkli en üst rolünün renginde görünür. Yeni roller en alta eklenir; ok tuşlarıyla yükselt.',
        )}
      >
        {translate('Roller')}
      </SettingsHeader>
      <div ref={frame} className="roles-page">
        <RoleList
          serverId={server.id}
          roles={roles}
          counts={counts}
          access={access}
          chosen={role?.id}
          isMaking={isMaking}
          onChoose={(id) => guard(() => setChosen(id))}
          onMake={(source) => void make(source)}
        />
        {role && (
          <RoleEditor
            key={role.id}
            role={role}
            server={server}
            access={access}
            memberCount={counts.get(role.id) ?? 0}
            onLost={(unsaved) => {
              // With nothing chosen, the next render takes the first role of the list.
              setChosen(undefined);
              // Only lost changes are worth a warning; its button makes a new role of them.
              if (!unsaved) return;
              toast.warning(translate('“{name}” rolü silindi', { name: role.name }), {
                description: translate('Değişikliklerin kaydedilmemişti.'),
                action: { label: translate('Rol oluştur'), onClick: () => void make(unsaved) },
              });
            }}
            onDuplicate={(draft) =>
              guard(() => {
                // Not a word of the interface: it becomes part of a name.
                if (!isMaking) void make({ ...draft, name: `${role.name} kopya` });
              })
            }
          />
        )}
      </div>
    </>
  );
}

/**
 * One pass over the members serves all roles. Members with [a, b] and [b] give a 1 and b 2; a role
 * that nobody lists gets no entry, so readers fall back to 0.
 */
function countHolders(members: readonly Member[]): ReadonlyMap<Id, number> {
  const counts = new Map<Id, number>();
  for (const { roles } of members) for (const id of roles) counts.set(id, (counts.get(id) ?? 0) + 1);
  return counts;
}
