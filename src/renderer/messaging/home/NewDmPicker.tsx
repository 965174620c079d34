/*
 * Lets the user tick friends in a searchable list, then starts a conversation with them or adds
 * them to a given group. The friends come from the store, are narrowed first by who is already
 * there and then by the search text, and are drawn as virtual rows. The ticked ids are kept apart
 * from the search, so they stay chosen while a query hides them. FormDialog runs the final step
 * and stays open when it fails.
 */
import { Check } from 'lucide-react';
import { type KeyboardEvent, useMemo, useState } from 'react';
import { MAX_GROUP_DM } from '../../../domain/limits.ts';
import type { DmChannel, FriendEntry, Id } from '../../../domain/records.ts';
import { restApi } from '../../core/api/index.ts';
import { joinClassNames } from '../../core/classes.ts';
import { peopleFinder, takeConversation } from '../../core/people/index.ts';
import { ClientStore, compareByDisplayName, valuesOf } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import { Avatar, FormDialog, Requested, SearchInput, UserTag } from '../../shell/kit/index.ts';
import { VirtualRows } from '../../shell/members/VirtualRows.tsx';

interface Props {
  /**
   * False becomes null for Requested, which hands the picker its own open state.
   */
  open: boolean;
  /** They are added to it; otherwise they get a new conversation. */
  group?: DmChannel;
  onClose(): void;
}

/**
 * Has to match the height that an option really takes, since the virtual rows are placed by it. It
 * also sizes the list: 3 friends make 132 pixels, while 8 would make 352 and are held at 320,
 * where scrolling begins.
 */
const ROW_HEIGHT = 44;
const LIST_HEIGHT = 320;

/** Chooses friends to write to, or more people for a group. */
export const NewDmPicker = ({ open, ...props }: Props) => (
  <Requested request={open || null}>{(_, isOpen) => <Picker {...props} open={isOpen} />}</Requested>
);

function Picker({ open, group, onClose }: Props) {
  const friends = ClientStore((state) => state.friends);
  const [query, setQuery] = useState('');
  const [chosen, setChosen] = useState<readonly Id[]>([]);
  const present = group?.recipients.length ?? 0;
  // The recipients don't include the user, who takes the one place subtracted here. With a limit
  // of 10 and 8 recipients there is room for 10 - 1 - 8 = 1; a new conversation has room for 9.
  const room = MAX_GROUP_DM - 1 - present;

  const all = useMemo(
    () =>
      valuesOf(friends)
        .filter(
          ({ status, user }) => status === 'friend' && !group?.recipients.some(({ id }) => id === user.id),
        )
        .toSorted(compareByDisplayName),
    [friends, group],
  );
  // The finder is made once for a query and then asked about each friend, so typing neither
  // filters the store's entries nor sorts them again.
  const shown = useMemo(() => {
    const isFound = peopleFinder(query);
    return all.filter(({ user }) => isFound(user));
  }, [all, query]);

  // Taking somebody out is tried first, so a full choice can still be changed. At the limit, a
  // click on another friend does nothing.
  const toggle = (id: Id) => {
    if (chosen.includes(id)) setChosen(chosen.filter((other) => other !== id));
    else if (chosen.length < room) setChosen([...chosen, id]);
  };
  return (
    <FormDialog
      open={open}
      onClose={onClose}
      title={group ? translate('Gruba kişi ekle') : translate('Özel mesaj')}
      description={
        group
          ? translate('En çok {n} kişi daha eklenebilir.', { n: room })
          : translate('Bir arkadaş seç ya da birden çok seçip grup kur (en çok 10 kişi, sen dahil).')
      }
      action={
        group
          ? translate('Gruba ekle')
          : chosen.length > 1
            ? translate('Grup oluştur')
            : translate('Mesaj gönder')
      }
      disabled={!chosen.length}
      errorText={translate('Olmadı, tekrar dene.')}
      run={() => (group ? addToGroup(group, chosen) : ClientStore.getState().openDmWith([...chosen]))}
    >
      {/* The arrows are a shortcut beside Tab. */}
      {/* oxlint-disable-next-line jsx-a11y/no-static-element-interactions */}
      <div onKeyDown={moveWithArrows}>
        <SearchInput autoFocus value={query} onChange={setQuery} label={translate('Arkadaşlarında ara')} />
        {shown.length ? (
          <div
            role="listbox"
            aria-multiselectable
            aria-label={translate('Arkadaşlar')}
            className={joinClassNames('friend-options', chosen.length >= room && 'full')}
            style={{ height: Math.min(LIST_HEIGHT, shown.length * ROW_HEIGHT) }}
          >
            <VirtualRows items={shown} keyOf={userIdOf} heightOf={() => ROW_HEIGHT}>
              {(friend) => (
                <FriendOption
                  friend={friend}
                  checked={chosen.includes(friend.user.id)}
                  onToggle={() => toggle(friend.user.id)}
                />
              )}
            </VirtualRows>
          </div>
        ) : (
          <p className="py-9 text-center text-muted">
            {all.length || valuesOf(friends).some(({ status }) => status === 'friend')
              ? translate('Bu adla arkadaşın yok.')
              : translate('Önce arkadaş eklemen gerekiyor.')}
          </p>
        )}
      </div>
    </FormDialog>
  );
}

/**
 * Stands outside the component so that VirtualRows gets the same function on each render.
 */
const userIdOf = ({ user }: FriendEntry): Id => user.id;

interface OptionProps {
  friend: FriendEntry;
  checked: boolean;
  onToggle(): void;
}

const FriendOption = ({ friend: { user, online }, checked, onToggle }: OptionProps) => (
  <button type="button" role="option" aria-selected={checked} className="side-row" onClick={onToggle}>
    <Avatar user={user} status={online ? 'online' : 'offline'} statusRing="var(--color-sheet-2)" />
    <span className="min-w-0 flex-1 truncate">
      {user.display_name}{' '}
      <small>
        {user.username}
        <UserTag user={user} />
      </small>
    </span>
    <span className="kit-check">
      <Check size={13} aria-hidden />
    </span>
  </button>
);

/** From the search field into the list, and through it. */
function moveWithArrows(event: KeyboardEvent<HTMLElement>): void {
  // Other keys give undefined and are left to the search field. Neither step is 0, so the test
  // below can't swallow an arrow.
  const step = { ArrowDown: 1, ArrowUp: -1 }[event.key];
  if (!step) return;
  const options = [...event.currentTarget.querySelectorAll<HTMLElement>('[role="option"]')];
  // With the focus in the search field indexOf gives -1, so Down leads to option 0. Up from option
  // 0 asks for index -1, finds nothing and goes back to the field. Options are read from the page
  // at each key press, since the virtual list draws them as needed.
  const next = options[options.indexOf(document.activeElement as HTMLElement) + step];
  // Down on the last drawn option keeps the focus there and leaves the key its usual effect.
  if (!next && step > 0) return;
  event.preventDefault();
  (next ?? event.currentTarget.querySelector('input'))?.focus();
}

/** One after the other; only the last answer knows them all. */
async function addToGroup({ id }: DmChannel, userIds: readonly Id[]): Promise<void> {
  let dm: DmChannel | undefined;
  // Waiting for each answer keeps the last one complete. A refused request ends the loop and
  // rejects, which is how the dialog learns of it.
  for (const userId of userIds) dm = await restApi.addDmRecipient(id, userId);
  if (dm) takeConversation(dm);
}
