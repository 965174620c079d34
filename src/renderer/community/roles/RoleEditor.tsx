/*
 * Edits a role in tabs that share one draft. `useRoleDraft` holds it, the display and permission
 * tabs write to it through `change`, and the preview takes its permissions from there, unsaved
 * ones included. The bar at the bottom saves or resets the draft as a whole, whichever tab is
 * open. When the editor goes away, its cleanup looks in the store whether the role still exists
 * and tells the parent if it doesn't.
 */
import { Tabs } from '@base-ui/react/tabs';
import { Copy, Lock, Trash2 } from 'lucide-react';
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { hasPermission, outranks, PERMISSIONS } from '../../../domain/permissions.ts';
import type { Role } from '../../../domain/records.ts';
import { restApi } from '../../core/api/index.ts';
import { ClientStore } from '../../core/store/index.ts';
import { uiStore } from '../../core/stores/index.ts';
import { translate, translateRich, translateWithContext } from '../../core/translate.ts';
import { IconButton, useSubmit } from '../../shell/kit/index.ts';
import { roleDisplayColor } from '../../shell/members/index.ts';
import { UnsavedBar } from '../../shell/settings-frame/index.ts';
import type { ServerPageProps } from '../server-settings/server-page-props.ts';
import type { RoleDraft } from './role-draft.ts';
import { RoleDisplayTab } from './RoleDisplayTab.tsx';
import { RoleMembersTab } from './RoleMembersTab.tsx';
import { RolePermissionPreview } from './RolePermissionPreview.tsx';
import { RolePermissionsTab } from './RolePermissionsTab.tsx';
import { useRoleDraft } from './use-role-draft.ts';

interface Props extends ServerPageProps {
  role: Role;
  /**
   * Zero also counts: the question before deleting then leaves out the sentence about members
   * losing the role.
   */
  memberCount: number;
  /** It is gone, and if somebody else has deleted it, so is what wasn't saved here. */
  onLost(unsaved: RoleDraft | undefined): void;
  /**
   * Gets the draft as it stands, with changes that haven't been saved.
   */
  onDuplicate(draft: RoleDraft): void;
}

type Tab = 'display' | 'permissions' | 'members' | 'preview';

/** One role: how it looks, what it allows, who has it. All that is changed is saved together. */
export function RoleEditor({ role, server, access, memberCount, onLost, onDuplicate }: Props) {
  // The role for everyone has the server's own id. It has no display or members tab here, can't be
  // copied or deleted, and is the one role that may be saved while its name is blank.
  const isEveryone = role.id === server.id;
  // Without this the tabs can still be read, but their controls are locked and the button for
  // deleting is missing.
  const isEditable = outranks(access, role.position);
  const { draft, isDirty, change, reset, save } = useRoleDraft(role, isEveryone);
  const { isBusy, submit } = useSubmit(save, translate('Rol kaydedilemedi.'));
  // The first tab of the list in either case, as the role for everyone has no display tab.
  const [tab, setTab] = useState<Tab>(isEveryone ? 'permissions' : 'display');
  // Kept here because a tab's content is unmounted when another is opened, which would lose the
  // search.
  const [search, setSearch] = useState('');
  const tabs: [Tab, string][] = [
    ['permissions', translate('İzinler')],
    ['preview', translate('Önizleme')],
  ];
  // The order matters: with the display tab put first, index 2 lies between permissions and
  // preview. The result is display, permissions, members, preview.
  if (!isEveryone) {
    tabs.unshift(['display', translateWithContext('rol', 'Görünüm')]);
    tabs.splice(2, 0, ['members', translate('Üyeler ({n})', { n: memberCount })]);
  }

  // A ref, since it has to be readable during the unmount and changes nothing on screen.
  const isDeletedHere = useRef(false);
  // An effect event sees the latest draft and `isDirty`. A plain function in an effect that runs
  // once would still have those of the first render.
  const tellLoss = useEffectEvent(() => {
    const roles = ClientStore.getState().details[server.id]?.roles;
    // Undefined when the server's details are gone as well, and then nothing is reported. The same
    // goes for an editor that closes while its role is still in the list.
    const isGone = roles?.every(({ id }) => id !== role.id);
    if (isGone) onLost(isDirty && !isDeletedHere.current ? draft : undefined);
  });
  // The effect does nothing on mount and only returns the cleanup.
  useEffect(() => () => tellLoss(), []);

  const askToDelete = () =>
    uiStore.getState().ask({
      title: translate('“{name}” rolü silinsin mi?', { name: role.name }),
      body: memberCount
        ? translate('{n} üyeden bu rol kaldırılır. Bu geri alınamaz.', { n: memberCount })
        : translate('Bu geri alınamaz.'),
      action: translate('Rolü sil'),
      underWay: translate('Siliniyor…'),
      danger: true,
      async run() {
        // Set before the request, as the role may leave the store and unmount the editor before
        // the answer is in. The parent is then told of the loss without a draft.
        isDeletedHere.current = true;
        await restApi.deleteRole(role.id);
      },
    });

  // The heading takes name and colour from the draft, so changes show there before they are saved.
  return (
    <Tabs.Root value={tab} onValueChange={setTab} className="role-editor">
      <header>
        <h3>
          {translateRich('Rolü düzenle — {role}', {
            role: (
              <span style={{ color: draft.color ? roleDisplayColor(draft.color) : undefined }}>
                {isEveryone ? '@everyone' : draft.name || translate('rol')}
              </span>
            ),
          })}
        </h3>
        {!isEveryone && hasPermission(access, PERMISSIONS.MANAGE_ROLES) && (
          <IconButton label={translate('Rolü kopyala')} onClick={() => onDuplicate(draft)}>
            <Copy size={18} aria-hidden />
          </IconButton>
        )}
        {!isEveryone && isEditable && (
          <IconButton danger label={translate('Rolü sil')} onClick={askToDelete}>
            <Trash2 size={18} aria-hidden />
          </IconButton>
        )}
      </header>
      <Tabs.List activateOnFocus aria-label={translate('Rol bölümleri')} className="kit-tabs">
        {tabs.map(([id, label]) => (
          <Tabs.Tab key={id} value={id}>
            {label}
          </Tabs.Tab>
        ))}
      </Tabs.List>
      {!isEditable && (
        <p className="mt-4 flex items-center gap-2 text-small text-warn">
          <Lock size={16} className="flex-none" aria-hidden />
          {translate('Bu rol senin en üst rolünle aynı ya da daha üstte; düzenleyemezsin.')}
        </p>
      )}
      <Tabs.Panel key={tab} value={tab} className="panel">
        {tab === 'display' && <RoleDisplayTab draft={draft} onChange={change} disabled={!isEditable} />}
        {tab === 'permissions' && (
          <RolePermissionsTab
            permissions={draft.permissions}
            onChange={(permissions) => change({ permissions })}
            isEveryone={isEveryone}
            isEditable={isEditable}
            access={access}
            search={search}
            onSearch={setSearch}
          />
        )}
        {tab === 'members' && <RoleMembersTab role={role} server={server} access={access} />}
        {tab === 'preview' && (
          <RolePermissionPreview role={role} permissions={draft.permissions} server={server} />
        )}
      </Tabs.Panel>
      <UnsavedBar
        dirty={isDirty}
        busy={isBusy}
        disabled={!isEveryone && !draft.name.trim()}
        onReset={reset}
        onSave={submit}
      />
    </Tabs.Root>
  );
}
