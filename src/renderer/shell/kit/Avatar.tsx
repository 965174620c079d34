import { type CSSProperties, useState } from 'react';
import type { Id, Status, User } from '../../../domain/records.ts';
import { artUrl } from '../../core/api/index.ts';
import { joinClassNames } from '../../core/classes.ts';
import { useFailedPicture } from '../../core/failed-picture.ts';
import { ClientStore, usePresence } from '../../core/store/index.ts';
import { findMember } from '../../core/store/indexes.ts';
import { initials } from '../../core/text.ts';
import { StatusDot, type StatusDotProps } from './StatusDot.tsx';
import { useReducedMotion } from './use-reduced-motion.ts';

export interface AvatarProps {
  user: Pick<User, 'avatar_color' | 'display_name'> &
    Partial<Pick<User, 'id' | 'avatar' | 'avatar_animated'>>;
  /** In pixels. */
  size?: number;
  speaking?: boolean;
  /** Shows the presence dot; the live presence is used where it is known, else this. */
  status?: Status;
  /** The colour of the surface under the avatar, around the presence dot. */
  statusRing?: string;
  className?: string;
  /** When an animated picture moves. */
  animate?: 'hover' | 'always' | 'never';
  /** Its picture takes the place of the user's. */
  profile?: Pictures | null;
  /** Without a `profile`: the member's picture in this server takes the place of the user's. */
  server?: Id | null;
}

interface Pictures {
  avatar?: Id | null;
  avatar_animated?: Id | null;
}

export function Avatar({
  user,
  size = 32,
  speaking = false,
  status,
  statusRing,
  className,
  animate = 'hover',
  profile,
  server,
}: AvatarProps) {
  const member = useMemberPictures(profile ? null : server, user.id);
  const replacement = profile ?? member;
  const { avatar, avatar_animated } = replacement?.avatar ? replacement : user;

  // Remembered with the picture: a new one is tried again.
  const [failed, setFailed] = useFailedPicture();
  const [failedAnimated, setFailedAnimated] = useFailedPicture();
  const [isHovered, setHovered] = useState(false);
  const isReduced = useReducedMotion();
  const canMove = avatar_animated && avatar_animated !== failedAnimated && !isReduced && animate !== 'never';
  const moving = canMove && (animate === 'always' || isHovered) ? avatar_animated : null;
  const followsPointer = canMove && animate === 'hover';

  return (
    <span
      className={joinClassNames('kit-avatar speech-ring', className)}
      data-speaking={speaking}
      style={
        {
          '--size': `${size}px`,
          '--user': user.avatar_color,
          '--ring': statusRing,
          fontSize: Math.round(0.38 * size),
        } as CSSProperties
      }
      onPointerEnter={followsPointer ? () => setHovered(true) : undefined}
      onPointerLeave={followsPointer ? () => setHovered(false) : undefined}
    >
      {avatar && avatar !== failed ? (
        <img
          src={artUrl(moving ?? avatar)}
          alt=""
          loading="lazy"
          draggable={false}
          onError={() => (moving ? setFailedAnimated(moving) : setFailed(avatar))}
        />
      ) : (
        <span aria-hidden>{initials(user.display_name)}</span>
      )}
      {status && (
        <LiveStatusDot
          userId={user.id}
          status={status}
          size={Math.max(10, Math.round(0.32 * size))}
          ring={statusRing}
        />
      )}
    </span>
  );
}

/** Apart, so that a change of presence draws one dot. */
const LiveStatusDot = ({ userId = '', status, ...rest }: StatusDotProps & { userId?: Id }) => (
  <StatusDot {...rest} status={usePresence(userId)?.status ?? status} />
);

const useMemberPictures = (server: Id | null | undefined, userId: Id | undefined): Pictures | undefined =>
  ClientStore((state) => (server ? findMember(state.details[server]?.members, userId) : undefined));
