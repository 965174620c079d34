/*
 * Draws one person in the list beside a channel: picture, name in the role's colour, at most one
 * line of what they do, and small marks. The row takes member and roles as props and follows the
 * online state and the colour setting itself. Activity, timeout and voice are followed by
 * components of their own, so news about one redraws that part and not the whole row. `Doing` is
 * mounted only for somebody online, so an offline person shows no game, music or status.
 */
import { Crown, Timer, Volume2 } from 'lucide-react';
import { memo, type ReactNode } from 'react';
import {
  isTimedOut,
  memberRoleColor,
  memberRoleIcon,
  memberRolesByPosition,
} from '../../../domain/permissions.ts';
import type { Id, Member, Role } from '../../../domain/records.ts';
import { useNow } from '../../core/now.ts';
import { serverNow } from '../../core/server-time.ts';
import { useActivity, useListening, useMemberOnline, usePresence } from '../../core/store/index.ts';
import { prefsStore } from '../../core/stores/index.ts';
import { listeningLabel } from '../../core/tokens/index.ts';
import { translate } from '../../core/translate.ts';
import { Avatar, BotTag, Tooltip, UserTag } from '../kit/index.ts';
import { EmojiGlyph } from './EmojiGlyph.tsx';
import { MediaImage } from './MediaImage.tsx';
import { MemberButton } from './MemberButton.tsx';
import { nameStyle } from './name-style.ts';
import { timeoutEndsText } from './timeout-text.ts';
import { useVoiceChannelName } from './use-voice-channel.ts';

/**
 * Both memoized rows take these props. They are compared by reference, so `roles` has to be the
 * same array from one render to the next, or every row is drawn again.
 */
export interface MemberListRowProps {
  member: Member;
  roles: readonly Role[];
  serverId: Id;
  isOwner: boolean;
}

/** Somebody in the list beside a channel. What changes often is followed by small parts of the row. */
export const MemberListRow = memo(function MemberListRow({
  member,
  roles,
  serverId,
  isOwner,
}: MemberListRowProps) {
  const { user } = member;
  const online = useMemberOnline(member);
  const isColored = prefsStore((prefs) => prefs.roleColors);
  const name = member.nick || user.display_name;
  // Undefined without roles; the button is then labelled with the name alone, otherwise like “Ece,
  // Kaptan”.
  const highest = memberRolesByPosition(roles, member)[0]?.name;
  const icon = memberRoleIcon(roles, member);
  return (
    <MemberButton
      user={user}
      serverId={serverId}
      name={name}
      side="left"
      className="member-row"
      data-away={!online || undefined}
      aria-label={highest ? `${name}, ${highest}` : name}
    >
      <Avatar user={user} profile={member} status={online ? 'online' : 'offline'} />
      <span className="who">
        <span className="name">
          <strong style={isColored ? nameStyle(memberRoleColor(roles, member)) : undefined}>{name}</strong>
          {icon && (
            <span role="img" aria-label={icon.name} title={icon.name}>
              <EmojiGlyph value={icon.icon} size={14} />
            </span>
          )}
          <UserTag user={user} className="tag" />
        </span>
        {online && <Doing userId={user.id} />}
      </span>
      <span className="marks">
        {user.bot && <BotTag />}
        <TimeoutMark member={member} />
        <VoiceMark serverId={serverId} userId={user.id} />
        {isOwner && (
          <Mark name={translate('Sunucu sahibi')}>
            <Crown size={14} aria-hidden />
          </Mark>
        )}
      </span>
    </MemberButton>
  );
});

/** One line at most: a game, else music, else what they say of themselves. */
function Doing({ userId }: { userId: Id }) {
  const activity = useActivity(userId);
  const listening = useListening(userId);
  // All three hooks run before the first return, as React needs the same hooks in each render.
  const custom = usePresence(userId)?.custom_status;
  if (activity) {
    return (
      <span className="doing">
        <MediaImage bare kind="icon" size={14} id={activity.icon} />
        <span className="truncate">{translate('{name} oynuyor', { name: activity.name })}</span>
      </span>
    );
  }
  // The line is made from the app; title and artist show only on hover.
  if (listening) {
    return (
      <span className="doing" title={[listening.title, listening.artist].filter(Boolean).join(' · ')}>
        <MediaImage bare kind="cover" size={14} id={listening.art} />
        <span className="truncate">{listeningLabel(listening.app)}</span>
      </span>
    );
  }
  // An emoji without text or text without an emoji is enough for a line.
  if (!custom?.text && !custom?.emoji) return null;
  return (
    <span className="doing">
      {custom.emoji && <EmojiGlyph value={custom.emoji} size={14} />}
      <span className="truncate">{custom.text}</span>
    </span>
  );
}

/** A timeout runs out without any news from the server. */
function TimeoutMark({ member }: { member: Member }) {
  // The result isn't used: the call redraws the mark every 30 seconds while a timeout runs, so the
  // time left stays current and the mark goes away soon after the end.
  useNow(30_000, isTimedOut(member, serverNow()));
  return isTimedOut(member, serverNow()) ? (
    <Mark
      name={translate('Zaman aşımında')}
      tip={translate('Zaman aşımında · {left}', { left: timeoutEndsText(member.timeout_until!) })}
    >
      <Timer size={14} aria-hidden />
    </Mark>
  ) : null;
}

/**
 * No name, no mark: somebody in a channel that isn't among the known ones gets none.
 */
function VoiceMark({ serverId, userId }: { serverId: Id; userId: Id }) {
  const channel = useVoiceChannelName(serverId, userId);
  return channel ? (
    <Mark name={translate('Seste: {channel}', { channel })}>
      <Volume2 size={14} aria-hidden />
    </Mark>
  ) : null;
}

/**
 * `name` is what a screen reader says and `tip` what the tooltip shows; the timeout puts its
 * changing time left only into the tip.
 */
const Mark = ({ name, tip = name, children }: { name: string; tip?: string; children: ReactNode }) => (
  <Tooltip label={tip}>
    <span role="img" aria-label={name}>
      {children}
    </span>
  </Tooltip>
);
