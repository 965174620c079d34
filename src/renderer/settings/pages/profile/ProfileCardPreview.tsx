import type { User, UserProfile } from '../../../../domain/records.ts';
import { UserHandle } from '../../../shell/kit/index.ts';
import {
  profileCardStyle,
  ProfileAvatar,
  ProfileBadges,
  ProfileBanner,
  ProfileConnections,
  Pronouns,
} from '../../../shell/profile/index.ts';
import type { ProfileDraft } from './profile-draft.ts';

interface Props {
  user: User;
  draft: ProfileDraft;
  accent: string;
  badges: UserProfile['badges'];
}

/** My card, as it will be. */
export const ProfileCardPreview = ({ user, draft, accent, badges }: Props) => (
  <div className="profile-card" style={profileCardStyle(accent, draft.theme)}>
    <ProfileBanner color={accent} height={86} image={draft.banner} />
    <div className="inside">
      <div className="profile-face">
        <ProfileAvatar user={user} size={72} ring={6} status="online" />
      </div>
      <div>
        <strong className="name">{user.display_name}</strong>
        <p className="handle">
          <UserHandle user={user} />
        </p>
      </div>
      {(draft.pronouns.trim() || badges.length > 0) && (
        <div className="marks">
          <Pronouns value={draft.pronouns} />
          <ProfileBadges badges={badges} />
        </div>
      )}
      {draft.about.trim() && <p className="about">{draft.about}</p>}
      <div inert>
        <ProfileConnections
          compact
          owner={user.display_name}
          connections={draft.links.flatMap(({ type, value }) => {
            const handle = value.trim().replace(/^https?:\/\/(www\.)?/i, '');
            return handle ? { type, handle, url: `https://${handle}` } : [];
          })}
        />
      </div>
    </div>
  </div>
);
