/*
 * Draws the identity side of the full profile and the buttons for dealing with that person.
 * Everything shown comes from the one Person object, in which an undefined profile means still
 * loading. Blocking hides the banner, achievements, text and connections, and replaces most
 * buttons with one for unblocking. Actions that lead elsewhere close the profile first, while
 * those about friendship leave it open.
 */
import { Ellipsis, MessageSquare, Pencil, UserCheck, UserPlus } from 'lucide-react';
import { acceptFriendRequest, openDmWithUser, unblockUser } from '../../core/people/index.ts';
import { openAvatarZoom, uiStore } from '../../core/stores/index.ts';
import { formatShortDate } from '../../core/tokens/index.ts';
import { translate } from '../../core/translate.ts';
import { ServerIcon } from '../../community/servers/ServerIcon.tsx';
import {
  AppLogo,
  Button,
  IconButton,
  Skeleton,
  Tooltip,
  useAction,
  useAnchor,
} from '../../shell/kit/index.ts';
import { askForFriendship } from '../../shell/menus/ask-for-friendship.ts';
import { UserMenu } from '../../shell/menus/index.ts';
import {
  ProfileAvatar,
  ProfileBanner,
  ProfileConnections,
  ProfileNote,
  ProfileSectionTitle,
  RoleChips,
} from '../../shell/profile/index.ts';
import { AchievementProfileLink } from '../achievements/AchievementProfileLink.tsx';
import { BlockedNotice, Handle, Marks, NameMarks, StatusLine, TimeoutNotice } from './parts.tsx';
import type { Person } from './use-person.ts';

interface Props {
  person: Person;
  onClose(): void;
}

/** The left side of the whole profile: who somebody is, and what I can do. */
export function WholeCard({ person, onClose, onOpenTab }: Props & { onOpenTab(tab: string): void }) {
  // name and about are taken from the person, not from the user record, so the card shows what
  // usePerson has settled on.
  const { user, profile, isMe, isBlocked, editor, name, about } = person;
  // The section also appears for somebody without roles if there are some to assign, since
  // otherwise there would be no place to add the first one. Without an editor it is left out.
  const hasRoles = editor && (editor.roles.length > 0 || editor.assignable.length > 0);
  // The note waits until the profile is no longer undefined, because it takes its text from there.
  // A null profile still gets a note field, just without carried text.
  return (
    <section className="profile-card" style={person.style}>
      <ProfileBanner color={person.accent} height={128} image={isBlocked ? null : profile?.banner} />
      <div className="inside">
        <div className="profile-face">
          <ProfileAvatar
            user={person.face}
            size={112}
            ring={7}
            status={person.status}
            onZoom={(picture) => openAvatarZoom(person.face, picture)}
          />
        </div>
        <div>
          <div className="called">
            <h2 title={name}>{name}</h2>
            <NameMarks person={person} />
          </div>
          <Handle person={person} />
        </div>
        <Marks person={person} />
        {!isBlocked && !user.bot && (
          <AchievementProfileLink userId={user.id} onOpen={() => onOpenTab('achievements')} />
        )}
        <StatusLine person={person} />
        <Actions person={person} onClose={onClose} />
        {isBlocked && (
          <BlockedNotice>
            {translate('Bu kişiyi engelledin. Hakkımda ve etkinliği gösterilmez.')}
          </BlockedNotice>
        )}
        {person.timeout && <TimeoutNotice end={person.timeout} />}
        <hr />
        {about && !isBlocked && (
          <section>
            <ProfileSectionTitle>{translate('Hakkımda')}</ProfileSectionTitle>
            <p className="about">{about}</p>
          </section>
        )}
        {!isBlocked && <ProfileConnections connections={profile?.connections ?? []} owner={name} />}
        <Since person={person} />
        {hasRoles && (
          <section>
            <ProfileSectionTitle>{translate('Roller')}</ProfileSectionTitle>
            <RoleChips editor={editor} />
          </section>
        )}
        {!isMe && !user.bot && profile !== undefined && <ProfileNote user={user} carried={profile?.note} />}
      </div>
    </section>
  );
}

/**
 * Picks the buttons from who the person is to me: myself, blocked, a bot, or somebody with or
 * without a friendship under way.
 */
function Actions({ person, onClose }: Props) {
  const { user, profile, isMe, isBlocked, friendship } = person;
  const { anchor, toggle, close } = useAnchor();
  // These hooks stand above the return for my own profile, although only other people's profiles
  // use them, because hooks must run on each render.
  const ask = useAction(askForFriendship);
  const accept = useAction(acceptFriendRequest);
  if (isMe) {
    const edit = () => {
      // The profile goes first, so the settings don't open beneath it.
      onClose();
      uiStore.getState().openSettings('profile');
    };
    return (
      <div className="actions">
        <Button variant="secondary" onClick={edit}>
          <Pencil size={18} aria-hidden />
          {translate('Profili düzenle')}
        </Button>
      </div>
    );
  }
  // The conversation is opened without waiting for it, and the profile is already closed by then.
  const write = () => {
    onClose();
    void openDmWithUser(user.id);
  };
  // A friend gets just the message button and the menu, and an incoming request adds the button to
  // accept it. With no friendship the add button waits for the profile, so it isn't offered while
  // that is still loading. An outgoing request shows a disabled button as a plain status. The menu
  // stays in all these cases, even for a bot with no other button.
  return (
    <div className="actions">
      {!user.bot && !isBlocked && (
        <Button onClick={write}>
          <MessageSquare size={18} aria-hidden />
          {translate('Mesaj gönder')}
        </Button>
      )}
      {isBlocked && (
        <Button variant="secondary" onClick={() => void unblockUser(user)}>
          {translate('Engeli kaldır')}
        </Button>
      )}
      {!user.bot && !isBlocked && !friendship && profile !== undefined && (
        <Button variant="secondary" onClick={() => void ask.run(user)}>
          <UserPlus size={18} aria-hidden />
          {translate('Arkadaş ekle')}
        </Button>
      )}
      {!isBlocked && friendship === 'incoming' && (
        <Button variant="secondary" onClick={() => void accept.run(user)}>
          <UserCheck size={18} aria-hidden />
          {translate('İsteği kabul et')}
        </Button>
      )}
      {!isBlocked && friendship === 'outgoing' && (
        <Button variant="secondary" disabled>
          {translate('İstek gönderildi')}
        </Button>
      )}
      <IconButton
        label={translate('Diğer')}
        aria-haspopup="menu"
        aria-expanded={anchor !== null}
        className="more"
        onClick={toggle}
      >
        <Ellipsis size={18} aria-hidden />
      </IconButton>
      {anchor && <UserMenu hideProfile user={user} anchor={anchor} align="end" onClose={close} />}
    </div>
  );
}

/** Since when they have an account, and are a member here. */
export function Since({ person: { profile, editor } }: { person: Person }) {
  // Two grey bars hold the place while the profile is loading.
  if (profile === undefined) {
    return (
      <>
        <Skeleton className="h-3 w-5/12" />
        <Skeleton className="h-3 w-4/5" />
      </>
    );
  }
  // What is left here is null: loading has ended without a profile, so there is no date to show.
  if (!profile) return null;
  // The account date stands first. The joining date follows only when there is an editor, which
  // carries both the server and the member record. The icons are explained by tooltips, and the
  // hidden names tell a screen reader which date belongs to what.
  return (
    <section>
      <ProfileSectionTitle>{translate('Şu tarihten beri üye')}</ProfileSectionTitle>
      <p className="since">
        <Tooltip label={translate('KORVA hesabı')}>
          <span className="text-ember">
            <AppLogo size={20} />
          </span>
        </Tooltip>
        <span>
          <span className="sr-only">KORVA: </span>
          {formatShortDate(profile.created_at)}
        </span>
        {editor && (
          <>
            <span aria-hidden>·</span>
            <Tooltip label={editor.server.name}>
              <span>
                <ServerIcon server={editor.server} size={20} />
              </span>
            </Tooltip>
            <span>
              <span className="sr-only">{editor.server.name}: </span>
              {formatShortDate(editor.member.joined_at)}
            </span>
          </>
        )}
      </p>
    </section>
  );
}
