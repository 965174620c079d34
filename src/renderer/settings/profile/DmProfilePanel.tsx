/*
 * Draws the profile column beside a direct conversation. usePerson turns the given user into one
 * person object, and most of the column is made by handing it, or pieces of it, to parts shared
 * with the profile card. Both that lookup and the way to the whole profile pass null as the
 * server, so the column isn't tied to any server.
 */
import type { User } from '../../../domain/records.ts';
import { useIsOnline } from '../../core/store/index.ts';
import { openAvatarZoom, openProfile } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { Button } from '../../shell/kit/index.ts';
import {
  ProfileActivities,
  ProfileAvatar,
  ProfileBanner,
  ProfileConnections,
  ProfileNote,
} from '../../shell/profile/index.ts';
import { LinkedNames, Marks, StatusLine } from './parts.tsx';
import { BannerButtons, Mutual } from './ProfileCard.tsx';
import './profiles.css';
import { usePerson } from './use-person.ts';
import { Since } from './WholeCard.tsx';

/** Beside a conversation: who the other person is. */
export function DmProfilePanel({ user: partner }: { user: User }) {
  // From here on the column draws the user inside person; partner serves only for this lookup and
  // the online state.
  const person = usePerson(partner, null);
  const isOnline = useIsOnline(partner.id);
  const { user, profile, isBlocked, name, about } = person;
  // Buttons call this through an arrow function, because passing it directly to onClick would hand
  // over the click event as the tab.
  const openWhole = (tab?: string) => openProfile(user, { tab, serverId: null });
  // For a blocked person the banner image, the about text and the connections are left out. The
  // note waits until profile is defined, since its carried text comes from there.
  return (
    <aside
      aria-label={translate('{name} profili', { name })}
      className="profile-card dm-profile"
      style={person.style}
    >
      <div className="scroller">
        <ProfileBanner color={person.accent} height={120} image={isBlocked ? null : profile?.banner}>
          <BannerButtons person={person} />
        </ProfileBanner>
        <div className="inside">
          <div className="profile-face">
            <ProfileAvatar
              user={user}
              size={88}
              ring={6}
              status={isOnline ? 'online' : 'offline'}
              onZoom={(picture) => openAvatarZoom(user, picture)}
              onFallback={() => openWhole()}
              fallbackLabel={translate('Tam profili gör')}
            />
          </div>
          <LinkedNames person={person} onOpen={() => openWhole()} />
          <Marks person={person} />
          <StatusLine person={person} />
          <Mutual person={person} onOpen={openWhole} />
          {about && !isBlocked && <p className="about">{about}</p>}
          <Since person={person} />
          <ProfileActivities userId={user.id} profile={profile} compact />
          {!isBlocked && <ProfileConnections connections={profile?.connections ?? []} owner={name} compact />}
          {!user.bot && profile !== undefined && <ProfileNote user={user} carried={profile?.note} />}
        </div>
      </div>
      <footer data-under-toasts>
        <Button variant="secondary" onClick={() => openWhole()}>
          {translate('Profilin tamamını görüntüle')}
        </Button>
      </footer>
    </aside>
  );
}
