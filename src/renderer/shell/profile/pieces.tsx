/** The small things on a profile. */
import { Bot, Crown, Sunrise } from 'lucide-react';
import type { ReactNode } from 'react';
import type { User, UserProfile } from '../../../domain/records.ts';
import { translate } from '../../core/translate.ts';
import { Avatar, LabelWithHint, Tooltip } from '../kit/index.ts';
import { EmojiGlyph } from '../members/EmojiGlyph.tsx';
import './profile.css';

export const ProfileSectionTitle = ({ children }: { children: ReactNode }) => (
  <h3 className="profile-heading">{children}</h3>
);

export const Pronouns = ({ value }: { value: string | undefined }) =>
  value?.trim() ? (
    <span className="pronouns">
      <span className="sr-only">{translate('Zamirler:')} </span>
      {value}
    </span>
  ) : null;

const PROFILE_BADGES = {
  early: { label: translate('Erken katılan'), hint: translate("KORVA'ya ilk katılanlardan"), Icon: Sunrise },
  founder: {
    label: translate('Sunucu kurucusu'),
    hint: translate('En az bir sunucunun sahibi'),
    Icon: Crown,
  },
  bot_dev: { label: translate('Bot geliştiricisi'), hint: translate('Kendi botunu yapmış'), Icon: Bot },
};

/** Those that this version doesn't know are left out. */
export function ProfileBadges({ badges }: { badges: readonly string[] }) {
  const known = badges.filter((badge): badge is keyof typeof PROFILE_BADGES =>
    Object.hasOwn(PROFILE_BADGES, badge),
  );
  if (!known.length) return null;
  return (
    <ul aria-label={translate('Rozetler')} className="badges">
      {known.map((badge) => {
        const { label, hint, Icon } = PROFILE_BADGES[badge];
        return (
          <li key={badge}>
            <Tooltip label={<LabelWithHint label={label} hint={hint} />}>
              {/* Focusable, so that the keyboard gets the explanation too. */}
              {/* oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex */}
              <span role="img" aria-label={label} tabIndex={0}>
                <Icon size={14} aria-hidden />
              </span>
            </Tooltip>
          </li>
        );
      })}
    </ul>
  );
}

/** Says that the person looks different in this server. */
export const ServerProfileTag = ({ server }: { server: string }) => (
  <Tooltip label={translate('{server} sunucusuna özel profil', { server })}>
    {/* oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex */}
    <span className="tag" tabIndex={0}>
      {translate('Sunucu profili')}
    </span>
  </Tooltip>
);

/** What somebody says of themselves, as if the picture beside it thought it. */
export const StatusBubble = ({ emoji, text }: { emoji?: string | null; text?: string | null }) => (
  <p className="profile-bubble">
    <span>
      {emoji && <EmojiGlyph value={emoji} />} {text}
    </span>
  </p>
);

/** The first three of them. */
export const MutualAvatarStack = ({ users, size = 18 }: { users: readonly User[]; size?: number }) =>
  users.length ? (
    <span aria-hidden className="profile-faces">
      {users.slice(0, 3).map((user, place) => (
        <span key={user.id} style={{ marginLeft: place && -0.3 * size }}>
          <Avatar user={user} size={size} animate="never" />
        </span>
      ))}
    </span>
  ) : null;

/** With a "+" when there are more than the server tells. */
export const mutualFriendsCountText = (profile: MutualFriends | null | undefined): string =>
  `${profile?.mutual_friends.length ?? 0}${profile?.mutual_friends_capped ? '+' : ''}`;

/** "1 mutual friend", "4 mutual friends", "50+ mutual friends" */
export const mutualFriendsLabel = (profile: MutualFriends | null | undefined): string =>
  translate('{n} ortak arkadaş', {
    n: profile?.mutual_friends_capped ? mutualFriendsCountText(profile) : profile?.mutual_friends.length,
  });

type MutualFriends = Pick<UserProfile, 'mutual_friends' | 'mutual_friends_capped'>;
