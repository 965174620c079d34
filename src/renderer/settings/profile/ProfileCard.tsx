/*
 * Draws the small card about a person, and provides the banner buttons and the line of mutual
 * friends and servers that the column beside a conversation uses too. What appears follows from
 * the person object: whether it is oneself, blocked or a bot decides on the sections, the buttons
 * and the footer. Most links lead through openWhole to the full profile, at a given tab where one
 * fits.
 */
import { Ellipsis, Pencil, UserCheck, UserPlus } from 'lucide-react';
import type { ComponentProps, ReactNode } from 'react';
import type { Id } from '../../../domain/records.ts';
import { acceptFriendRequest, unblockUser } from '../../core/people/index.ts';
import { openAvatarZoom, openProfile, uiStore } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { Button, IconButton, useAction, useAnchor } from '../../shell/kit/index.ts';
import { askForFriendship } from '../../shell/menus/ask-for-friendship.ts';
import { UserMenu } from '../../shell/menus/index.ts';
import {
  MutualAvatarStack,
  mutualFriendsLabel,
  ProfileActivities,
  ProfileAvatar,
  ProfileBanner,
  ProfileConnections,
  ProfileNote,
  ProfileSectionTitle,
  RoleChips,
  StatusBubble,
} from '../../shell/profile/index.ts';
import { AchievementProfileLink } from '../achievements/AchievementProfileLink.tsx';
import { BlockedNotice, LinkedNames, Marks, TimeoutNotice } from './parts.tsx';
import { QuickMessageBox } from './QuickMessageBox.tsx';
import type { Person } from './use-person.ts';

/**
 * A null serverId stands for a place outside any server. It is passed on, so the full profile
 * opens in the same context as the card.
 */
interface Props {
  person: Person;
  serverId: Id | null;
  onClose(): void;
}

/** Who somebody is in the place where they were clicked, and the way to the rest. */
export function ProfileCard({ person, serverId, onClose }: Props) {
  // person.face goes to the avatar and its zoom, while user goes to actions, the note and the
  // menu. Keep the two apart when adding something here.
  const { user, profile, isMe, isBlocked, editor, name, about } = person;
  const openWhole = (tab?: string) => openProfile(user, { tab, serverId });
  // Only undefined counts as no answer yet. The note waits for it, because its carried text comes
  // out of the profile.
  const hasAnswer = profile !== undefined;
  // Somebody without roles still gets the section when there are some to assign, or the first one
  // could not be given here. With both lists empty the title would stand over nothing.
  const hasRoles = editor && (editor.roles.length > 0 || editor.assignable.length > 0);

  // At most one footer is drawn, as one needs isBlocked and the other its opposite. One's own card
  // has none, and neither has a bot that isn't blocked. Sending a message also closes the card.
  return (
    <>
      <div className="scroller">
        <ProfileBanner color={person.accent} height={96} image={isBlocked ? null : profile?.banner}>
          <BannerButtons person={person} onClose={onClose} />
        </ProfileBanner>
        <div className="inside">
          <div className="profile-face">
            <ProfileAvatar
              user={person.face}
              size={80}
              ring={6}
              status={person.status}
              onZoom={(picture) => openAvatarZoom(person.face, picture)}
              onFallback={() => openWhole()}
              fallbackLabel={translate('Tam profili gör')}
            />
            {person.custom && !isBlocked && <StatusBubble {...person.custom} />}
          </div>
          <LinkedNames person={person} onOpen={() => openWhole()} />
          {!isBlocked && !user.bot && (
            <AchievementProfileLink compact userId={user.id} onOpen={() => openWhole('achievements')} />
          )}
          <Marks person={person} />
          {!isMe && <Mutual person={person} onOpen={openWhole} />}
          {isBlocked && <BlockedNotice>{translate('Bu kişiyi engelledin')}</BlockedNotice>}
          {person.timeout && <TimeoutNotice end={person.timeout} />}
          {about && !isBlocked && <p className="about short">{about}</p>}
          <ProfileActivities userId={user.id} profile={profile} compact />
          {!isBlocked && <ProfileConnections connections={profile?.connections ?? []} owner={name} compact />}
          {hasRoles && (
            <section>
              <ProfileSectionTitle>{translate('Roller')}</ProfileSectionTitle>
              <RoleChips editor={editor} />
            </section>
          )}
          {!isMe && !user.bot && hasAnswer && <ProfileNote user={user} carried={profile?.note} />}
        </div>
      </div>
      {!isMe && isBlocked && (
        <footer>
          <Button variant="secondary" onClick={() => void unblockUser(user)}>
            {translate('Engeli kaldır')}
          </Button>
        </footer>
      )}
      {!isMe && !isBlocked && !user.bot && (
        <footer>
          <QuickMessageBox user={user} onSent={onClose} />
        </footer>
      )}
    </>
  );
}

/**
 * onClose is optional because the column beside a conversation stays open and passes none.
 */
export function BannerButtons({ person, onClose }: { person: Person; onClose?(): void }) {
  const { user, profile, isMe, isBlocked, friendship } = person;
  const { anchor, toggle, close } = useAnchor();
  // Both actions are set up on every render, even when their buttons are absent, since hooks can't
  // be called conditionally.
  const ask = useAction(askForFriendship);
  const accept = useAction(acceptFriendRequest);
  const isOther = !isMe && !isBlocked;
  // Closes the card first, so it doesn't stay open over the settings.
  const edit = () => {
    onClose?.();
    uiStore.getState().openSettings('profile');
  };
  // Adding needs no friendship at all and accepting needs 'incoming', so the two never show
  // together; any other state shows neither. Adding also waits until the profile is defined. The
  // menu button is there for everyone, oneself and blocked people included, and anchor tells both
  // where the menu hangs and whether it is open.
  return (
    <>
      {isOther && !user.bot && !friendship && profile !== undefined && (
        <BannerIconButton label={translate('Arkadaş ekle')} onClick={() => void ask.run(user)}>
          <UserPlus size={16} aria-hidden />
        </BannerIconButton>
      )}
      {isOther && friendship === 'incoming' && (
        <BannerIconButton
          label={translate('Arkadaşlık isteğini kabul et')}
          onClick={() => void accept.run(user)}
        >
          <UserCheck size={16} aria-hidden />
        </BannerIconButton>
      )}
      {isMe && (
        <BannerIconButton label={translate('Profili düzenle')} onClick={edit}>
          <Pencil size={16} aria-hidden />
        </BannerIconButton>
      )}
      <BannerIconButton
        label={translate('Diğer')}
        aria-haspopup="menu"
        aria-expanded={anchor !== null}
        onClick={toggle}
      >
        <Ellipsis size={16} aria-hidden />
      </BannerIconButton>
      {anchor && <UserMenu user={user} anchor={anchor} align="end" onClose={close} />}
    </>
  );
}

/** A disc that reads on any picture. */
const BannerIconButton = (props: ComponentProps<typeof IconButton>) => (
  <IconButton {...props} className="profile-disc" />
);

/**
 * Returns null when there is nothing in common, so callers need no check of their own and no empty
 * box takes up space.
 */
export function Mutual({ person, onOpen }: { person: Person; onOpen(tab: string): void }) {
  // The defaults cover a profile that isn't there yet as well as one without these lists.
  const { mutual_friends: friends = [], mutual_servers: servers = [] } = person.profile ?? {};
  const parts: ReactNode[] = [];
  // The whole profile of a blocked person doesn't tell them either.
  if (friends.length && !person.isBlocked) {
    parts.push(
      <button key="friends" type="button" onClick={() => onOpen('friends')}>
        <MutualAvatarStack users={friends} size={16} />
        {mutualFriendsLabel(person.profile)}
      </button>,
    );
  }
  // A block holds back the friends but not the servers: with 2 friends and 3 servers in common, a
  // blocked person's line has only the servers button.
  if (servers.length) {
    parts.push(
      <button key="servers" type="button" onClick={() => onOpen('servers')}>
        {translate('{n} ortak sunucu', { n: servers.length })}
      </button>,
    );
  }
  return parts.length ? <div className="mutual">{parts}</div> : null;
}
