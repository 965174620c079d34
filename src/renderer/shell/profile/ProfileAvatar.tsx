import { ZoomIn } from 'lucide-react';
import type { CSSProperties } from 'react';
import type { Status, User } from '../../../domain/records.ts';
import { translate } from '../../core/translate.ts';
import { Avatar, Tooltip } from '../kit/index.ts';
import './profile.css';

interface ProfileAvatarProps {
  user: User;
  /** In pixels, as the ring in the card's colour. */
  size: number;
  ring: number;
  /** Counts where the live presence isn't known. */
  status: Status;
  /** Gets the picture that was clicked, for the viewer to grow from. */
  onZoom?(picture: Element): void;
  /** What a click does for somebody without a picture, and its name. */
  onFallback?(): void;
  fallbackLabel?: string;
}

export function ProfileAvatar({
  user,
  size,
  ring,
  status,
  onZoom,
  onFallback,
  fallbackLabel,
}: ProfileAvatarProps) {
  const look = {
    className: 'profile-avatar',
    style: { '--size': `${size}px`, '--width': `${ring}px` } as CSSProperties,
  };
  const avatar = <Avatar user={user} size={size} status={status} statusRing="var(--card)" animate="always" />;

  if (user.avatar && onZoom) {
    const label = translate('Profil resmini büyüt');
    return (
      <Tooltip label={label}>
        <button
          type="button"
          aria-label={label}
          {...look}
          onClick={({ currentTarget }) => onZoom(currentTarget.querySelector('img') ?? currentTarget)}
        >
          {avatar}
          <ZoomIn size={Math.round(0.24 * size)} aria-hidden />
        </button>
      </Tooltip>
    );
  }
  if (!user.avatar && onFallback) {
    return (
      <button type="button" aria-label={fallbackLabel} {...look} onClick={onFallback}>
        {avatar}
      </button>
    );
  }
  return <span {...look}>{avatar}</span>;
}
