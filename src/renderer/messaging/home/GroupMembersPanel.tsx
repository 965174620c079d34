/*
 * Shows who is in a group, with buttons to add somebody, to leave and, for the owner, to remove
 * others. The list is me followed by the recipients, and its length serves both the heading and
 * the limit on adding. Removing changes nothing in the list directly: the server's answer goes to
 * takeConversation, and the rows follow once a new dm arrives through the props.
 */
import { Crown, UserMinus, UserPlus } from 'lucide-react';
import { MAX_GROUP_DM } from '../../../domain/limits.ts';
import type { DmChannel, User } from '../../../domain/records.ts';
import { apiErrorText, restApi } from '../../core/api/index.ts';
import { takeConversation } from '../../core/people/index.ts';
import { ClientStore, useIsOnline } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import { Avatar, Button, IconButton, toast, Tooltip } from '../../shell/kit/index.ts';
import { PanelDrawer } from '../../shell/layout/index.ts';
import { usePersonPopups } from '../../shell/person-popups.tsx';
import { confirmLeaveGroup } from './close-conversation.ts';

interface Props {
  dm: DmChannel;
  onAdd(): void;
  onClose(): void;
}

/** Who is in a group, me first. */
export function GroupMembersPanel({ dm, onAdd, onClose }: Props) {
  const me = ClientStore((state) => state.me);
  // The recipients don't include me, so two of them make three people and the heading says 3.
  // While me is missing, the recipients stand alone.
  const people = me ? [me, ...dm.recipients] : dm.recipients;
  return (
    <PanelDrawer label={translate('Grup üyeleri')} onClose={onClose}>
      <aside aria-label={translate('Grup üyeleri')} className="member-list group-members">
        <div className="side-scroll">
          <h2>{translate('Üyeler — {n}', { n: people.length })}</h2>
          {people.map((user) => (
            <GroupMemberRow
              key={user.id}
              user={user}
              isOwner={user.id === dm.owner_id}
              canRemove={me?.id === dm.owner_id && user.id !== me?.id}
              dm={dm}
            />
          ))}
        </div>
        <footer data-under-toasts>
          <Button variant="secondary" size="sm" disabled={people.length >= MAX_GROUP_DM} onClick={onAdd}>
            <UserPlus size={16} aria-hidden />
            {translate('Kişi ekle')}
          </Button>
          <Button variant="quiet-danger" size="sm" onClick={() => confirmLeaveGroup(dm)}>
            {translate('Gruptan ayrıl')}
          </Button>
        </footer>
      </aside>
    </PanelDrawer>
  );
}

interface RowProps {
  user: User;
  isOwner: boolean;
  canRemove: boolean;
  dm: DmChannel;
}

function GroupMemberRow({ user, isOwner, canRemove, dm }: RowProps) {
  // Read in the row and not in the panel, so a member coming online doesn't by itself draw the
  // whole list.
  const isOnline = useIsOnline(user.id);
  // The button props go on the row's button, and the popups are drawn after it, outside the
  // button. There is no server behind a group, hence the null.
  const { button, popups } = usePersonPopups({ user, serverId: null, side: 'left' });
  // React would write false as data-away="false", which a selector for the bare attribute still
  // matches; undefined leaves the attribute out for those who are online.
  return (
    <div className="talk">
      <button type="button" {...button} className="member-row" data-away={!isOnline || undefined}>
        <Avatar user={user} status={isOnline ? 'online' : 'offline'} />
        <span className="who">
          <span className="name">
            <strong>{user.display_name}</strong>
          </span>
        </span>
        {isOwner && (
          <span className="marks">
            <Tooltip label={translate('Grup sahibi')}>
              <span role="img" aria-label={translate('Grup sahibi')}>
                <Crown size={14} aria-hidden />
              </span>
            </Tooltip>
          </span>
        )}
      </button>
      {canRemove && (
        <span className="tools">
          <IconButton
            danger
            label={translate('Gruptan çıkar')}
            onClick={() => void removeFromGroup(dm, user)}
          >
            <UserMinus size={16} aria-hidden />
          </IconButton>
        </span>
      )}
      {popups}
    </div>
  );
}

/**
 * The click doesn't wait for this, so failures have to end here: the catch turns them into a
 * message, and the member stays in the list.
 */
async function removeFromGroup({ id }: DmChannel, user: User): Promise<void> {
  try {
    const dm = await restApi.removeDmRecipient(id, user.id);
    // An answer without an id is passed over, so takeConversation gets only a real conversation.
    if (dm?.id) takeConversation(dm);
  } catch (error) {
    toast.error(apiErrorText(error, translate('Çıkarılamadı.')));
  }
}
