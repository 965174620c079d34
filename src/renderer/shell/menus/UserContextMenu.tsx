/*
 * Builds the menu for another person out of friendship, block, stream and mute state.
 * `friendActionItems` turns the friendship's status into rows, and the menu decides which group
 * they join: the first one for people who aren't friends, a group of their own for friends. Volume
 * and local mute are offered in every case, stream rows only while the person streams. Moderation
 * and copying come last, from hooks shared with my own menu.
 */
import { Ban, Eye, EyeOff, MessageSquare, Pencil, UserCheck, UserMinus, UserPlus, UserX } from 'lucide-react';
import type { FriendEntry, User } from '../../../domain/records.ts';
import {
  openDmWithUser,
  useIsBlocked,
  confirmBlockUser,
  unblockUser,
  acceptFriendRequest,
  confirmUnfriend,
  removeFriendRequest,
} from '../../core/people/index.ts';
import { ClientStore } from '../../core/store/index.ts';
import { audioStore, openFriendNicknameDialog, profileDialogStore } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { voiceFacade, voiceSessionStore, watchedStreams } from '../../core/voice/index.ts';
import { type MaybeItem, Menu, menuOfGroups } from '../kit/index.ts';
import { askForFriendship } from './ask-for-friendship.ts';
import { MENU_WIDTH, profileItem, useCopyItems } from './common-items.tsx';
import { streamVolumeItem, userVolumeItem } from './MenuVolumeSlider.tsx';
import { useModeration } from './use-moderation.tsx';
import type { UserMenuProps } from './UserMenu.tsx';

/** The menu of somebody else. */
export function UserContextMenu({ user, hideProfile, ...menu }: UserMenuProps) {
  const { id } = user;
  const isBlocked = useIsBlocked(id);
  // Undefined when there is no entry for them, which later leads to the offer to add them.
  const friendship = ClientStore(({ friends }) => friends[id]?.status);
  const isStreaming = voiceSessionStore(({ streamers }) => streamers.includes(id));
  // The list is reduced to a boolean inside the selector, so the menu renders again only when the
  // answer for this person changes.
  const isWatched = voiceSessionStore((session) => watchedStreams(session).includes(id));
  const isMuted = audioStore(({ localMutes }) => Boolean(localMutes[id]));
  const isStreamMuted = audioStore(({ streamMutes }) => Boolean(streamMutes[id]));
  const moderation = useModeration(user);
  const copying = useCopyItems(user);
  const isFriend = friendship === 'friend';
  // A block hides every friendship action, whatever the status is.
  const friendItems = isBlocked ? [] : friendActionItems(user, friendship);

  // One row built once and placed in one of two groups below. Blocking is marked as dangerous and
  // asks first; unblocking happens at once.
  const blocking: MaybeItem = isBlocked
    ? {
        label: translate('Engeli kaldır'),
        icon: <Ban size={16} />,
        onSelect: () => void unblockUser(user),
      }
    : {
        label: translate('Engelle'),
        icon: <Ban size={16} />,
        danger: true,
        onSelect: () => confirmBlockUser(user),
      };

  // For a friend who isn't blocked, nickname, unfriending and blocking share a group. For a
  // stranger, adding them joins the first group and blocking stands alone. A blocked friend keeps
  // the nickname row, loses unfriending, and has the unblock row in a group of its own, so the
  // blocking row appears exactly once in each case.
  const items = menuOfGroups(
    [
      profileItem(user, hideProfile),
      !user.bot &&
        !isBlocked && {
          label: translate('Mesaj gönder'),
          icon: <MessageSquare size={16} />,
          onSelect() {
            // The menu may be that of their profile, which would cover the conversation.
            profileDialogStore.setState({ profile: null });
            void openDmWithUser(id);
          },
        },
      isStreaming &&
        (isWatched
          ? {
              label: translate('İzlemeyi bırak'),
              icon: <EyeOff size={16} />,
              onSelect: () => voiceFacade.unwatch(id),
            }
          : {
              label: translate('Yayını izle'),
              icon: <Eye size={16} />,
              onSelect: () => voiceFacade.watch(id),
            }),
      ...(isFriend ? [] : friendItems),
    ],
    [
      userVolumeItem(id),
      {
        label: translate('Senin için sustur'),
        checked: isMuted,
        keepOpen: true,
        // Stays open after the click, so the new tick can be seen and the volume above it still
        // adjusted.
        onSelect: () => audioStore.getState().toggleLocalMute(id),
      },
    ],
    isStreaming
      ? [
          streamVolumeItem(id),
          {
            label: translate('Yayın sesini kapat'),
            checked: isStreamMuted,
            keepOpen: true,
            // Muting also moves the stream slider above to 0, since that slider reads the same
            // `streamMutes`; unmuting shows the stored volume again.
            onSelect: () => audioStore.getState().toggleStreamMute(id),
          },
        ]
      : [],
    isFriend
      ? [
          {
            label: translate('Arkadaş takma adı'),
            icon: <Pencil size={16} />,
            onSelect: () => openFriendNicknameDialog(user),
          },
          ...friendItems,
          !isBlocked && blocking,
        ]
      : [],
    isFriend && !isBlocked ? [] : [blocking],
    ...moderation,
    copying,
  );
  return <Menu {...menu} width={MENU_WIDTH} items={items} />;
}

/** What can become of a friendship. */
function friendActionItems(user: User, status: FriendEntry['status'] | undefined): MaybeItem[] {
  // Checked before the status, so a bot gets no friendship rows even if there is an entry for it.
  if (user.bot) return [];
  switch (status) {
    case 'friend':
      return [
        {
          label: translate('Arkadaşlıktan çıkar'),
          icon: <UserMinus size={16} />,
          danger: true,
          onSelect: () => confirmUnfriend(user),
        },
      ];
    case 'incoming':
      return [
        {
          label: translate('Arkadaşlık isteğini kabul et'),
          icon: <UserCheck size={16} />,
          onSelect: () => void acceptFriendRequest(user),
        },
        {
          label: translate('İsteği reddet'),
          icon: <UserX size={16} />,
          // Refusing a request and withdrawing my own are the same call; only the label depends on
          // who asked.
          onSelect: () => void removeFriendRequest(user),
        },
      ];
    case 'outgoing':
      return [
        {
          label: translate('İsteği geri çek'),
          icon: <UserX size={16} />,
          onSelect: () => void removeFriendRequest(user),
        },
      ];
    // Takes undefined, for somebody without an entry, and any status that has no case above.
    default:
      return [
        {
          label: translate('Arkadaş ekle'),
          icon: <UserPlus size={16} />,
          onSelect: () => void askForFriendship(user),
        },
      ];
  }
}
