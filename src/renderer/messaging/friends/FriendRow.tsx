import { Ban, Check, Ellipsis, MessageSquare, UserMinus, Volume2, X } from 'lucide-react';
import { memo, type MouseEvent, type ReactNode, useState } from 'react';
import type { FriendEntry } from '../../../domain/records.ts';
import { useNow } from '../../core/now.ts';
import {
  acceptFriendRequest,
  confirmBlockUser,
  confirmUnfriend,
  openDmWithUser,
  removeFriendRequest,
  useNoteNickname,
} from '../../core/people/index.ts';
import { usePresence } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import {
  type Anchor,
  Avatar,
  Menu,
  menuOfGroups,
  RoundActionButton,
  useAction,
  UserTag,
} from '../../shell/kit/index.ts';
import { EmojiGlyph, MediaImage } from '../../shell/members/index.ts';
import { friendStatusText } from './friend-status-text.ts';

const MENU_WIDTH = 208;

/** A friend, or somebody of whom one of us wants that. */
export const FriendRow = memo(function FriendRow({ friend }: { friend: FriendEntry }) {
  const { user, status, online } = friend;
  const isFriend = status === 'friend';
  const name = useNoteNickname(user.id) ?? user.display_name;
  const [menu, setMenu] = useState<Anchor | null>(null);
  const accept = useAction(acceptFriendRequest);
  const isMenuOfButton = menu instanceof Element;
  const openMenu = (event: MouseEvent) => {
    event.preventDefault();
    setMenu({ x: event.clientX, y: event.clientY });
  };

  const person = (
    <>
      <Avatar
        user={user}
        size={36}
        status={isFriend ? (online ? 'online' : 'offline') : undefined}
        statusRing="var(--color-main)"
      />
      <span className="words">
        <b>{name}</b>
        <span className="handle">
          {user.username}
          <UserTag user={user} />
        </span>
        <FriendStatus friend={friend} />
      </span>
    </>
  );
  return (
    <div className="friend" data-away={(isFriend && !online) || undefined} onContextMenu={openMenu}>
      {isFriend ? (
        <button type="button" className="who" onClick={() => void openDmWithUser(user.id)}>
          {person}
        </button>
      ) : (
        <div className="who">{person}</div>
      )}
      {status === 'incoming' && (
        <RoundActionButton label={translate('Kabul et')} onClick={() => void accept.run(user)}>
          <Check size={18} aria-hidden />
        </RoundActionButton>
      )}
      {!isFriend && (
        <RoundActionButton
          danger
          label={status === 'incoming' ? translate('Reddet') : translate('İsteği geri çek')}
          onClick={() => void removeFriendRequest(user)}
        >
          <X size={18} aria-hidden />
        </RoundActionButton>
      )}
      {isFriend && (
        <>
          <RoundActionButton label={translate('Mesaj gönder')} onClick={() => void openDmWithUser(user.id)}>
            <MessageSquare size={18} aria-hidden />
          </RoundActionButton>
          <RoundActionButton
            label={translate('Daha fazla')}
            expanded={isMenuOfButton}
            onClick={({ currentTarget }) => setMenu(isMenuOfButton ? null : currentTarget)}
          >
            <Ellipsis size={18} aria-hidden />
          </RoundActionButton>
        </>
      )}
      {menu && (
        <Menu
          anchor={menu}
          align={isMenuOfButton ? 'end' : 'start'}
          width={MENU_WIDTH}
          onClose={() => setMenu(null)}
          items={menuOfGroups([
            isFriend && {
              label: translate('Arkadaşlıktan çıkar'),
              icon: <UserMinus size={16} />,
              danger: true,
              onSelect: () => confirmUnfriend(user),
            },
            {
              label: translate('Engelle'),
              icon: <Ban size={16} />,
              danger: true,
              onSelect: () => confirmBlockUser(user),
            },
          ])}
        />
      )}
    </div>
  );
});

function FriendStatus({ friend }: { friend: FriendEntry }) {
  const { user, status, online, activity, listening, voice } = friend;
  const isHere = status === 'friend' && online;
  const now = useNow(60_000, isHere && activity !== null);
  const presence = usePresence(user.id) ?? friend.presence;
  const emoji = presence?.custom_status?.emoji;
  let picture: ReactNode = null;
  if (isHere && activity) picture = <MediaImage bare kind="icon" size={16} id={activity.icon} />;
  else if (isHere && listening) picture = <MediaImage bare kind="cover" size={16} id={listening.art} />;
  else if (isHere && voice) picture = <Volume2 size={14} aria-hidden />;
  else if (isHere && emoji) picture = <EmojiGlyph value={emoji} size={14} />;
  return (
    <small data-busy={(isHere && Boolean(activity || listening)) || undefined}>
      {picture}
      <span className="truncate">{friendStatusText(friend, now, presence)}</span>
    </small>
  );
}
