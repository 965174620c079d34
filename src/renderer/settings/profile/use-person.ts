import { isTimedOut, memberRoleIcon } from '../../../domain/permissions.ts';
import type { CustomStatus, Id, Member, Role, User, UserProfile } from '../../../domain/records.ts';
import { useNow } from '../../core/now.ts';
import { useIsBlocked, useNoteNickname } from '../../core/people/index.ts';
import { serverNow } from '../../core/server-time.ts';
import { ClientStore, useMemberOnline, usePresence } from '../../core/store/index.ts';
import { profileAccentColor, profileCardStyle, profileThemeColors } from '../../shell/profile/index.ts';
import { type RoleEditor, useRoleEditor, useUserProfile } from '../../shell/profile/index.ts';

/** What a profile shows of somebody in one server, or outside of any. */
export interface Person {
  /** The newest record of them. */
  user: User;
  /** Undefined while it is loading, null when it can't be had. */
  profile: UserProfile | null | undefined;
  isMe: boolean;
  isBlocked: boolean;
  friendship: 'friend' | 'incoming' | 'outgoing' | undefined;
  /** There for members. */
  editor: RoleEditor | undefined;
  /** As they are called here. */
  name: string;
  /** With the picture that they have here. */
  face: User;
  about: string | undefined;
  custom: CustomStatus | null;
  roleIcon: (Role & { icon: string }) | undefined;
  status: 'online' | 'offline';
  /** The end of their timeout. */
  timeout: string | undefined;
  /** They have a picture or an about text for this server. */
  hasServerProfile: boolean;
  accent: string;
  style: ReturnType<typeof profileCardStyle>;
}

export function usePerson(opened: User, serverId: Id | null | undefined): Person {
  const profile = useUserProfile(opened.id);
  const user = profile?.user ?? opened;
  const { id } = user;
  const isMe = ClientStore(({ me }) => me?.id === id);
  const isBlocked = useIsBlocked(id);
  const friendship = ClientStore(({ friends }) => friends[id]?.status);
  const nickname = useNoteNickname(id);
  const presence = usePresence(id);
  const editor = useRoleEditor(serverId, user);
  const roles = ClientStore(({ details }) => details[serverId ?? '']?.roles);
  const member = editor?.member;
  const isOnline = useMemberOnline(member);
  // It runs out without any news from the server.
  useNow(30_000, isTimedOut(member, serverNow()));

  const accent = profileAccentColor(user, profile);
  return {
    user,
    profile,
    isMe,
    isBlocked,
    friendship,
    editor,
    name: member?.nick || (!isMe && nickname) || user.display_name,
    face: withPictures(user, member),
    about: member?.bio || profile?.bio,
    custom: shownStatus((presence ?? profile?.presence)?.custom_status),
    roleIcon: roles && memberRoleIcon(roles, member),
    status: isOnline ? 'online' : 'offline',
    timeout: isTimedOut(member, serverNow()) ? (member?.timeout_until ?? undefined) : undefined,
    hasServerProfile: Boolean(member?.avatar || member?.bio),
    accent,
    style: profileCardStyle(accent, profileThemeColors(profile)),
  };
}

const withPictures = (user: User, member: Member | undefined): User =>
  member?.avatar ? { ...user, avatar: member.avatar, avatar_animated: member.avatar_animated } : user;

const shownStatus = (custom: CustomStatus | null | undefined): CustomStatus | null =>
  custom?.text || custom?.emoji ? custom : null;
