import { Plus, X } from 'lucide-react';
import { useMemo, useState } from 'react';
import {
  channelPermissions,
  hasPermission,
  isPrivateChannel,
  outranks,
  PERMISSIONS,
} from '../../../domain/permissions.ts';
import type { Category, Channel, Id, Member, PermissionOverwrite, Role } from '../../../domain/records.ts';
import type { OverwriteRights } from '../../core/api/index.ts';
import { ClientStore } from '../../core/store/index.ts';
import { findMember } from '../../core/store/indexes.ts';
import { translate } from '../../core/translate.ts';
import { Button, IconButton, toast, useAnchor, useSubmit } from '../../shell/kit/index.ts';
import {
  SettingsGroup,
  SettingsHeader,
  SwitchRow,
  UnsavedBar,
  useChosenInView,
} from '../../shell/settings-frame/index.ts';
import { sortPeople } from '../members/find-people.ts';
import type { ServerPageProps } from '../server-settings/server-page-props.ts';
import './channel-settings.css';
import { OverwriteBitCount } from './OverwriteBitCount.tsx';
import { useOverwriteEdits } from './overwrite-edits.ts';
import {
  memberTarget,
  type OverwriteTarget,
  OverwriteTargetMarker,
  overwriteTargetName,
  roleTarget,
} from './overwrite-targets.tsx';
import { OverwriteTargetPicker } from './OverwriteTargetPicker.tsx';
import { isChannel } from './places.ts';
import { TargetRights } from './TargetRights.tsx';

const { VIEW_CHANNEL } = PERMISSIONS;
/**
 * Constants, because a selector that made a new [] would return a different value at each read,
 * which means needless renders and a new sort of the roles.
 */
const NO_ROLES: Role[] = [];
const NOBODY: Member[] = [];

interface Props extends ServerPageProps {
  place: Channel | Category;
}

/** Who sees a channel or a category, and what roles and members may do there. */
export function PermissionOverwriteEditor({ place, server, access }: Props) {
  const roles = ClientStore(({ details }) => details[server.id]?.roles ?? NO_ROLES);
  const members = ClientStore(({ details }) => details[server.id]?.members ?? NOBODY);
  const myId = ClientStore(({ me }) => me!.id);
  // The second argument tells whether a target still exists, as a role can be deleted or a member
  // can leave while the edits are open.
  const { overwrites, isDirty, change, reset, save } = useOverwriteEdits(
    place,
    (targetId) => roles.some(({ id }) => id === targetId) || findMember(members, targetId) !== undefined,
  );
  const [chosen, setChosen] = useState<Id>(server.id);
  const frame = useChosenInView(chosen);
  // Both buttons for adding share this anchor. The picker opens at the one that was clicked, and
  // null means that it is closed.
  const { anchor, toggle, close } = useAnchor();

  // Highest role first. toSorted makes a copy, as the array belongs to the store.
  const ranked = useMemo(() => roles.toSorted((a, b) => b.position - a.position), [roles]);
  const targets: OverwriteTarget[] = [
    // @everyone is the lowest, and always there.
    ...ranked.filter(({ id }) => id === server.id || overwrites.has(id)).map(roleTarget),
    ...[...overwrites.values()].flatMap(({ kind, target_id }) => {
      // An overwrite whose member isn't found gets no row, but it stays among the overwrites.
      const member = kind === 'member' && findMember(members, target_id);
      return member ? [memberTarget(member)] : [];
    }),
  ];
  const target = targets.find(({ id }) => id === chosen) ?? targets.find(({ id }) => id === server.id);

  const texts = textsOf(place);
  // The toast comes after save() has succeeded; if it fails, the text for failure is shown
  // instead.
  const { isBusy, submit } = useSubmit(async () => {
    await save();
    toast.success(texts.saved);
  }, translate('İzinler kaydedilemedi.'));

  // Users can give and take only what they hold themselves. Without VIEW_CHANNEL the switch is
  // disabled, nobody can be removed from the access list, and added targets don't get the right.
  const mayShow = hasPermission(access, VIEW_CHANNEL);
  const mayEdit = (one: OverwriteTarget) =>
    one.kind === 'member' || one.id === server.id || outranks(access, one.role.position);
  // No overwrite means the same as one with neither bit set: everything is inherited.
  const rightsOf = (id: Id) => overwrites.get(id) ?? { allow: 0, deny: 0 };
  const isAllowed = ({ id }: OverwriteTarget) => (rightsOf(id).allow & VIEW_CHANNEL) !== 0;
  const isPrivate = (rightsOf(server.id).deny & VIEW_CHANNEL) !== 0;

  /** Whoever would hide the place from themselves too goes on seeing it: nobody else might be able to let them in. */
  const changeForEveryone = (rights: OverwriteRights) => {
    // The checks below take overwrites as it was before this change, so they can compare both
    // states.
    change(server.id, rights);
    const member = findMember(members, myId);
    // Works out the user's own rights under a given set of overwrites, with their roles and their
    // own overwrite taken into account.
    const seesIt = (all: PermissionOverwrite[]) =>
      (channelPermissions(access, server.id, member, myId, all) & VIEW_CHANNEL) !== 0;
    const others = [...overwrites.values()].filter(({ target_id }) => target_id !== server.id);
    // Nothing more is needed if the user didn't see the place before, or still does, for instance
    // through a role that is allowed in. Only the step from seeing to not seeing gives them an
    // overwrite.
    if (!seesIt([...overwrites.values()]) || seesIt([...others, { ...rights, target_id: server.id }])) return;
    const { allow, deny } = rightsOf(myId);
    // One bit is added; whatever else their overwrite allows or denies stays.
    change(myId, { kind: 'member', allow: allow | VIEW_CHANNEL, deny });
  };
  // Moves VIEW_CHANNEL and leaves the other bits alone. If viewing and writing are allowed,
  // switching on leaves writing allowed and viewing denied. Switching off then clears the denial
  // but doesn't bring back the allowance, so viewing is inherited.
  const setPrivate = (hidden: boolean) => {
    const { allow, deny } = rightsOf(server.id);
    changeForEveryone({
      kind: 'role',
      allow: hidden ? allow & ~VIEW_CHANNEL : allow,
      deny: hidden ? deny | VIEW_CHANNEL : deny & ~VIEW_CHANNEL,
    });
  };
  const add = ({ kind, id }: OverwriteTarget) => {
    // In a private place, whoever is added should get in at once. The place counts as private if
    // it is so in the unsaved edits or as it was passed in.
    const isShown = mayShow && (isPrivate || isPrivateChannel(place));
    // Even with both masks at 0 the entry matters, as it puts the target in the list. One that
    // already has an overwrite is merely chosen and keeps its rights.
    if (!overwrites.has(id)) change(id, { kind, allow: isShown ? VIEW_CHANNEL : 0, deny: 0 });
    setChosen(id);
  };

  return (
    <>
      <SettingsHeader hint={texts.hint}>{texts.title}</SettingsHeader>
      <section className="settings-card channel-privacy">
        <SwitchRow
          title={texts.private}
          hint={texts.privateHint}
          checked={isPrivate}
          disabled={!mayShow}
          onChange={setPrivate}
        />
        {isPrivate && (
          <AccessList
            targets={targets.filter((one) => one.id !== server.id && isAllowed(one))}
            mayRemove={(one) => mayShow && mayEdit(one)}
            onRemove={({ kind, id }) => {
              const { allow, deny } = rightsOf(id);
              change(id, { kind, allow: allow & ~VIEW_CHANNEL, deny });
            }}
            isAdding={anchor !== null}
            onAdd={toggle}
          />
        )}
      </section>
      <SettingsGroup title={translate('Gelişmiş izinler')} className="mt-7">
        <div ref={frame} className="overwrites">
          <section aria-label={translate('İzin hedefleri')}>
            <header>
              <h4>{translate('Roller ve üyeler')}</h4>
              <IconButton
                label={translate('Rol ya da üye ekle')}
                aria-haspopup="menu"
                aria-expanded={anchor !== null}
                onClick={toggle}
              >
                <Plus size={18} aria-hidden />
              </IconButton>
            </header>
            <ul>
              {targets.map((one) => (
                <li key={one.id}>
                  <button
                    type="button"
                    className="side-row"
                    aria-current={one === target || undefined}
                    onClick={() => setChosen(one.id)}
                  >
                    <OverwriteTargetMarker target={one} />
                    <span className="min-w-0 truncate">{overwriteTargetName(one)}</span>
                    <OverwriteBitCount {...rightsOf(one.id)} />
                  </button>
                </li>
              ))}
            </ul>
          </section>
          {target && (
            <TargetRights
              target={target}
              isEveryone={target.id === server.id}
              isEditable={mayEdit(target)}
              access={access}
              place={isChannel(place) ? place.kind : 'category'}
              {...rightsOf(target.id)}
              onChange={(rights) =>
                target.id === server.id
                  ? changeForEveryone({ kind: 'role', ...rights })
                  : change(target.id, { kind: target.kind, ...rights })
              }
            />
          )}
        </div>
      </SettingsGroup>
      {anchor && (
        <OverwriteTargetPicker
          anchor={anchor}
          roles={ranked.filter(
            ({ id, position }) => id !== server.id && !overwrites.has(id) && outranks(access, position),
          )}
          members={sortPeople(members).filter(({ user }) => !overwrites.has(user.id))}
          onClose={close}
          onPick={add}
        />
      )}
      <UnsavedBar dirty={isDirty} busy={isBusy} onReset={reset} onSave={submit} />
    </>
  );
}

interface AccessListProps {
  targets: readonly OverwriteTarget[];
  /**
   * Where this is false, the chip has no button for removal.
   */
  mayRemove(target: OverwriteTarget): boolean;
  onRemove(target: OverwriteTarget): void;
  isAdding: boolean;
  /**
   * The element that was clicked becomes the anchor of the picker.
   */
  onAdd(event: { currentTarget: HTMLElement }): void;
}

/** Who is let into what is hidden from everybody else. */
const AccessList = ({ targets, mayRemove, onRemove, isAdding, onAdd }: AccessListProps) => (
  <>
    <header>
      <h3>{translate('Kimler erişebilir?')}</h3>
      <Button variant="secondary" size="sm" aria-haspopup="menu" aria-expanded={isAdding} onClick={onAdd}>
        <Plus size={16} aria-hidden />
        {translate('Rol ya da üye ekle')}
      </Button>
    </header>
    {targets.length ? (
      <ul>
        {targets.map((target) => (
          <li key={target.id} className="kit-chip">
            <span className="flex min-w-0 items-center gap-1.5 px-2">
              <OverwriteTargetMarker target={target} small />
              <span className="truncate">{overwriteTargetName(target)}</span>
            </span>
            {mayRemove(target) && (
              <button
                type="button"
                aria-label={translate('{name}: erişimi kaldır', { name: overwriteTargetName(target) })}
                onClick={({ currentTarget }) => {
                  // The chip goes; the keys go on where another is added.
                  currentTarget.closest('section')?.querySelector<HTMLElement>('header button')?.focus();
                  // Comes last, as the button is found by way of the chip's own section.
                  onRemove(target);
                }}
              >
                <X size={14} aria-hidden />
              </button>
            )}
          </li>
        ))}
      </ul>
    ) : (
      <p className="kit-hint">
        {translate('Henüz kimse eklenmedi: şu an yalnızca sunucu sahibi ve yöneticiler görebilir.')}
      </p>
    )}
  </>
);

function textsOf(place: Channel | Category) {
  // Returning early for categories also narrows the type, so that place.kind can be read below.
  if (!isChannel(place))
    return {
      title: translate('Kategori izinleri'),
      hint: translate(
        'Kategori izinleri içindeki bütün kanallara kopyalanır; kategoride açılan yeni kanallar da bunları alır. Sahip ve Yönetici her kanalı görür.',
      ),
      private: translate('Özel kategori'),
      privateHint: translate(
        'Açıksa kategoriyi ve içindeki bütün kanalları yalnızca aşağıda seçtiğin roller ve üyeler görür. Diğerleri için listede hiç görünmez.',
      ),
      saved: translate('Kategori izinleri kaydedildi; içindeki kanallara da uygulandı'),
    };
  return {
    title: translate('Kanal izinleri'),
    hint: translate(
      'Kanal izinleri, rol izinlerinin üstüne yazılır: önce @everyone, sonra rollerin, en son üyeye özel izinler uygulanır. Sahip ve Yönetici her kanalı görür.',
    ),
    private: translate('Özel kanal'),
    privateHint:
      place.kind === 'voice'
        ? translate(
            'Açıksa kanalı yalnızca aşağıda seçtiğin roller ve üyeler görür ve kanala katılabilir. Diğerleri için kanal listede hiç görünmez.',
          )
        : translate(
            'Açıksa kanalı yalnızca aşağıda seçtiğin roller ve üyeler görür. Diğerleri için kanal listede hiç görünmez.',
          ),
    saved: translate('Kanal izinleri kaydedildi'),
  };
}
