/** What a profile is made of, wherever one is drawn: the small card, the whole profile, a panel, a preview. */
export { ProfileActivities } from './ProfileActivities.tsx';
export { ProfileAvatar } from './ProfileAvatar.tsx';
export { PROFILE_BANNER_ASPECT, ProfileBanner } from './ProfileBanner.tsx';
export { ProfileConnections } from './ProfileConnections.tsx';
export {
  MutualAvatarStack,
  mutualFriendsLabel,
  ProfileBadges,
  ProfileSectionTitle,
  Pronouns,
  ServerProfileTag,
  StatusBubble,
} from './pieces.tsx';
export {
  profileAccentColor,
  profileBannerBackground,
  profileCardStyle,
  profileThemeColors,
} from './profile-colors.ts';
export { ProfileNote } from './ProfileNote.tsx';
export { RoleChips } from './RoleChips.tsx';
export { SOCIAL_LINK_BY_TYPE, SOCIAL_LINK_TYPES } from './social-links.ts';
export { type RoleEditor, useRoleEditor } from './use-role-editor.ts';
export { useUserProfile } from './use-user-profile.ts';
