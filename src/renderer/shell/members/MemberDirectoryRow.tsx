/*
 * Draws one person of the member table as a button with four cells: who they are, what they do
 * now, their first roles and the day they joined. The row itself follows whether they are online
 * and passes that down, so the picture and the second cell agree. Game, music and voice are
 * followed inside that cell, and the running time of a game in a smaller part of it, so a change
 * there redraws as little as possible.
 */
import { Crown, Volume2 } from 'lucide-react';
import { memo } from 'react';
import { memberRoleColor, memberRolesByPosition } from '../../../domain/permissions.ts';
import type { Activity, Id, Role } from '../../../domain/records.ts';
import { useActivity, useListening, useMemberOnline } from '../../core/store/index.ts';
import { useNow } from '../../core/now.ts';
import { formatDayLabel, formatElapsed } from '../../core/tokens/index.ts';
import { translate } from '../../core/translate.ts';
import { Avatar, BotTag, UserTag } from '../kit/index.ts';
import { MediaImage } from './MediaImage.tsx';
import { MemberButton } from './MemberButton.tsx';
import type { MemberListRowProps } from './MemberListRow.tsx';
import { nameStyle } from './name-style.ts';
import { RoleDot } from './RoleDot.tsx';
import { useVoiceChannelName } from './use-voice-channel.ts';

const SHOWN_ROLES = 3;
const MINUTE_MS = 60_000;

/** Somebody on the page of all members. */
export const MemberDirectoryRow = memo(function MemberDirectoryRow({
  member,
  roles,
  serverId,
  isOwner,
}: MemberListRowProps) {
  const { user } = member;
  const online = useMemberOnline(member);
  // `||` and not `??`: an empty nickname gives way to the display name too.
  const name = member.nick || user.display_name;
  return (
    <MemberButton
      user={user}
      serverId={serverId}
      name={name}
      side="right"
      atPointer
      className="member-table-row"
      data-away={!online || undefined}
    >
      <span className="member">
        <Avatar
          user={user}
          profile={member}
          size={36}
          status={online ? 'online' : 'offline'}
          statusRing="var(--color-main)"
        />
        <span className="min-w-0">
          <span className="name">
            <strong style={nameStyle(memberRoleColor(roles, member))}>{name}</strong>
            {user.bot && <BotTag />}
            {isOwner && (
              <span role="img" aria-label={translate('Sunucu sahibi')} title={translate('Sunucu sahibi')}>
                <Crown size={14} aria-hidden />
              </span>
            )}
          </span>
          <span className="handle">
            {user.username}
            <UserTag user={user} />
          </span>
        </span>
      </span>
      <Now userId={user.id} serverId={serverId} online={online} />
      <RoleChips roles={memberRolesByPosition(roles, member)} />
      <span className="joined">{formatDayLabel(member.joined_at)}</span>
    </MemberButton>
  );
});

/**
 * Game, music and voice can all stand here together; the plain online or offline text comes only
 * when there is none of them. For somebody offline the first two are asked with null in place of
 * the id, while voice is looked up either way.
 */
function Now({ userId, serverId, online }: { userId: Id; serverId: Id; online: boolean }) {
  const activity = useActivity(online ? userId : null);
  const listening = useListening(online ? userId : null);
  const channel = useVoiceChannelName(serverId, userId);
  // Empty parts drop out with their separator: “Şarkı” and “Grup” give “Şarkı · Grup”, a title
  // alone just “Şarkı”.
  const song = listening && [listening.title, listening.artist].filter(Boolean).join(' · ');
  return (
    <span className="now">
      {activity && <Playing activity={activity} />}
      {listening && song && (
        <span title={song}>
          <MediaImage bare kind="cover" size={16} id={listening.art} />
          <span className="truncate">{song}</span>
        </span>
      )}
      {channel !== undefined && (
        <span>
          <Volume2 size={16} aria-hidden />
          <span className="truncate">
            {translate('Seste')} · {channel}
          </span>
        </span>
      )}
      {!activity && !listening && channel === undefined && (
        <span>{online ? translate('Çevrimiçi') : translate('Çevrimdışı')}</span>
      )}
    </span>
  );
}

/**
 * Apart from `Now`, so the clock runs only beside a game and each tick redraws this line alone.
 */
function Playing({ activity }: { activity: Activity }) {
  const now = useNow(MINUTE_MS);
  return (
    <span>
      <MediaImage bare kind="icon" size={16} id={activity.icon} />
      <span className="truncate">{activity.name}</span>
      <span className="flex-none">· {formatElapsed(activity.started_at, now)}</span>
    </span>
  );
}

/**
 * Counts on the highest role coming first, as it cuts the list at three: five roles give three
 * chips and “+2”, none gives a dash.
 */
const RoleChips = ({ roles }: { roles: readonly Role[] }) => (
  <span className="roles">
    {roles.slice(0, SHOWN_ROLES).map((role) => (
      <span key={role.id} className="kit-role">
        <RoleDot role={role} />
        <span className="truncate">{role.name}</span>
      </span>
    ))}
    {roles.length > SHOWN_ROLES && <span>+{roles.length - SHOWN_ROLES}</span>}
    {!roles.length && '—'}
  </span>
);
