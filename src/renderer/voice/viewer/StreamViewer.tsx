import { X } from 'lucide-react';
import type { Id } from '../../../domain/records.ts';
import { ClientStore, useDisplayName, type VoiceOccupant } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import { voiceFacade, voiceSessionStore } from '../../core/voice/index.ts';
import { LiveTag, watchersOf } from '../../shell/channels/index.ts';
import { Tooltip } from '../../shell/kit/index.ts';
import { VideoTrackView } from '../VideoTrackView.tsx';
import { StreamWatchersButton } from '../watchers.tsx';
import './stream-viewer.css';

export interface StreamViewerProps {
  /** Who streams. */
  identity: Id;
  occupants: readonly VoiceOccupant[];
  /** The one that keys and the large place belong to. */
  primary: boolean;
  /** Others are shown beside it. */
  multi: boolean;
}

/** One watched stream. */
export function StreamViewer({ identity, occupants, primary, multi }: StreamViewerProps) {
  const track = voiceSessionStore(({ videoTracks }) => videoTracks[identity]);
  const serverId = voiceSessionStore((session) => session.serverId);
  const isMe = ClientStore(({ me }) => me?.id === identity);
  const streamer = occupants.find(({ user }) => user.id === identity)?.user;
  const name = useDisplayName(serverId, streamer ?? { id: identity, display_name: '' });
  return (
    <section
      className="stream-viewer"
      aria-label={isMe ? translate('Senin yayının') : name}
      data-primary={(multi && primary) || undefined}
      onPointerDown={multi && !primary ? () => voiceFacade.focusWatch(identity) : undefined}
    >
      {track ? (
        <VideoTrackView track={track} fit="contain" />
      ) : (
        <p role="status">{translate('Yayına bağlanılıyor…')}</p>
      )}
      <div className="corner top-left">
        <LiveTag />
        <strong>{isMe ? translate('Senin yayının') : name}</strong>
        <StreamWatchersButton viewers={watchersOf(occupants, identity)} serverId={serverId} isMe={isMe} />
      </div>
      <div className="corner top-right">
        <CloseButton identity={identity} multi={multi} />
      </div>
    </section>
  );
}

function CloseButton({ identity, multi }: Pick<StreamViewerProps, 'identity' | 'multi'>) {
  const label = multi ? translate('Bu yayını kapat') : translate('Izgaraya dön');
  return (
    <Tooltip label={label} side="bottom">
      <button
        type="button"
        aria-label={label}
        className="veil tool"
        onClick={() => (multi ? voiceFacade.unwatch(identity) : voiceFacade.watch(null))}
      >
        <X size={18} aria-hidden />
      </button>
    </Tooltip>
  );
}
