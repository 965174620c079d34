import { Play } from 'lucide-react';
import type { CSSProperties, ReactNode } from 'react';
import type { User } from '../../../domain/records.ts';
import { useStreamPreview } from '../../core/stream-previews/index.ts';
import { translate } from '../../core/translate.ts';
import { Avatar } from '../kit/index.ts';
import './voice-people.css';

interface StreamThumbnailProps {
  user: User;
  /** Shows the stream's last picture. */
  live?: boolean;
  children?: ReactNode;
}

/** A still of somebody's stream; as long as there is none, its owner. */
export function StreamThumbnail({ user, live = true, children }: StreamThumbnailProps) {
  const picture = useStreamPreview(user.id, live);
  return (
    <span className="stream-thumbnail" style={{ '--user': user.avatar_color } as CSSProperties}>
      {picture ? (
        <img src={picture} alt="" draggable={false} />
      ) : (
        <Avatar user={user} size={40} animate="never" />
      )}
      <LiveTag />
      {children}
    </span>
  );
}

/** On air. */
export const LiveTag = () => <span className="live-tag">{translate('CANLI')}</span>;

/** Says over a thumbnail what a click does, while its button is pointed at. */
export const WatchOverlay = ({ label = translate('Yayını izle') }: { label?: string }) => (
  <span aria-hidden className="watch-overlay">
    <span className="watch-pill">
      <Play size={14} aria-hidden />
      {label}
    </span>
  </span>
);
