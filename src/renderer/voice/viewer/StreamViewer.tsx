/*
 * Frames one watched stream with its name, watchers, tools and volume. The tracks come from the
 * voice session, and until the stream's track is there a waiting note takes its place. The same
 * component serves a single stream and several beside each other: multi decides on the badge, on
 * what closing does and on whether a press moves the focus. One's own stream offers a change of
 * source in place of the quality menu, and has no volume.
 */
import { ArrowLeftRight, Maximize, Minimize, X } from 'lucide-react';
import type { Id } from '../../../domain/records.ts';
import { ClientStore, useDisplayName, type VoiceOccupant } from '../../core/store/index.ts';
import { uiStore } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { voiceFacade, voiceSessionStore } from '../../core/voice/index.ts';
import { LiveTag, watchersOf } from '../../shell/channels/index.ts';
import { Spinner } from '../../shell/kit/index.ts';
import { StreamWatchersButton } from '../watchers.tsx';
import { StreamStatsBadge } from './StreamStatsBadge.tsx';
import { StreamVolumeBar } from './StreamVolumeBar.tsx';
import { StreamWithCamera } from './StreamWithCamera.tsx';
import { useStreamFrame } from './use-stream-frame.ts';
import { PopoutMenu, StreamCameraMenu, StreamQualityMenu } from './viewer-menus.tsx';
import { ViewerChromeButton, type ViewerChromeButtonProps } from './ViewerChromeButton.tsx';
import './stream-viewer.css';

interface StreamViewerProps {
  /** Who streams. */
  identity: Id;
  /**
   * The streamer's record is looked up here, and so are the people who watch.
   */
  occupants: readonly VoiceOccupant[];
  /** The one that the keys belong to. */
  primary: boolean;
  /** Others are shown beside it. */
  multi: boolean;
}

/** One watched stream. */
export function StreamViewer({ identity, occupants, primary, multi }: StreamViewerProps) {
  const track = voiceSessionStore(({ videoTracks }) => videoTracks[identity]);
  const camera = voiceSessionStore(({ cameraTracks }) => cameraTracks[identity]);
  const serverId = voiceSessionStore((session) => session.serverId);
  const isMe = ClientStore(({ me }) => me?.id === identity);
  const streamer = occupants.find(({ user }) => user.id === identity)?.user;
  // The streamer may be missing among the occupants. A record with only the id then goes in, since
  // the hook has to be called in each render.
  const displayName = useDisplayName(serverId, streamer ?? { id: identity, display_name: '' });
  const name = isMe ? translate('Senin yayının') : displayName;
  // With several streams side by side, only the primary one takes the keys, so one press doesn't
  // act on all of them.
  const frame = useStreamFrame({ streamerId: identity, isMe, hasKeys: primary });
  // Attributes written after the spread win over those in frame.props. With several streams, a
  // press on one that isn't primary makes it so. The '|| undefined' drops data-primary altogether,
  // where false would leave the attribute in the page with the text 'false'.
  return (
    <section
      {...frame.props}
      className="stream-viewer"
      aria-label={name}
      data-primary={(multi && primary) || undefined}
      onPointerDown={multi && !primary ? () => voiceFacade.focusWatch(identity) : undefined}
    >
      {track ? <StreamWithCamera track={track} camera={camera} mirror={isMe} /> : <Connecting />}
      <div data-controls className="top">
        <LiveTag />
        <strong className="truncate">{name}</strong>
        <StreamWatchersButton viewers={watchersOf(occupants, identity)} serverId={serverId} isMe={isMe} />
        {!multi && <StreamStatsBadge identity={identity} isMe={isMe} />}
        <span className="tools">
          {camera && <StreamCameraMenu />}
          {isMe ? (
            <ViewerChromeButton
              label={translate('Pencere değiştir')}
              onClick={() => uiStore.getState().openSharePicker('switch')}
            >
              <ArrowLeftRight size={18} aria-hidden />
            </ViewerChromeButton>
          ) : (
            <StreamQualityMenu />
          )}
          <PopoutMenu identity={identity} />
          <FullScreenButton isOn={frame.isFullScreen} onClick={frame.toggleFullScreen} />
          <ViewerChromeButton
            label={multi ? translate('Bu yayını kapat') : translate('Izgaraya dön')}
            onClick={({ detail }) => {
              // The second half of a double click was meant for what lay here before.
              if (detail > 1) return;
              // Among several, only this stream is closed and the others stay. A single one is
              // ended by watching null, which leads back to the grid.
              if (multi) voiceFacade.unwatch(identity);
              else voiceFacade.watch(null);
            }}
          >
            <X size={18} aria-hidden />
          </ViewerChromeButton>
        </span>
      </div>
      {!isMe && (
        <div className="bottom">
          <StreamVolumeBar identity={identity} />
        </div>
      )}
    </section>
  );
}

/** Until the picture arrives. */
export const Connecting = () => (
  <p role="status" className="connecting">
    <Spinner size={18} />
    {translate('Yayına bağlanılıyor…')}
  </p>
);

/**
 * Lets a caller choose the side as well as the click, while the label follows from isOn.
 */
interface FullScreenButtonProps extends Pick<ViewerChromeButtonProps, 'side' | 'onClick'> {
  isOn: boolean;
}

/**
 * This label names what a click would do, so it changes with the state and there is no need for a
 * pressed state beside it.
 */
export const FullScreenButton = ({ isOn, ...rest }: FullScreenButtonProps) => (
  <ViewerChromeButton {...rest} label={isOn ? translate('Tam ekrandan çık (F)') : translate('Tam ekran (F)')}>
    {isOn ? <Minimize size={18} aria-hidden /> : <Maximize size={18} aria-hidden />}
  </ViewerChromeButton>
);
