/*
 * Arranges a stream and its owner's camera: side by side, or one large with the other small above
 * it. The arrangement comes from a shared store, so a change holds for each viewer that is open.
 */
import { translate } from '../../core/translate.ts';
import type { VideoTrack } from '../../core/voice/index.ts';
import { streamCamStore } from '../stage-layout.ts';
import { VideoTrackView } from '../VideoTrackView.tsx';

interface StreamWithCameraProps {
  track: VideoTrack;
  /** The streamer's. */
  camera: VideoTrack | undefined;
  /** It is my own camera. */
  mirror: boolean;
}

/** A stream, and its owner's camera where I want to have it. */
export function StreamWithCamera({ track, camera, mirror }: StreamWithCameraProps) {
  const { layout, swapped, set } = streamCamStore();
  const stream = <VideoTrackView track={track} fit="contain" />;
  // Without a camera the chosen layout doesn't matter, and the stream stands alone.
  if (!camera || layout === 'hidden') return <div className="picture">{stream}</div>;

  const face = <VideoTrackView track={camera} fit="contain" mirror={mirror} />;
  // Swapped exchanges the two in both layouts below: the camera becomes the first or large one.
  const [large, small] = swapped ? [face, stream] : [stream, face];
  if (layout === 'side') {
    return (
      <div className="picture" data-side>
        <div>{large}</div>
        <div>{small}</div>
      </div>
    );
  }
  // The small picture is itself the button that swaps, so its label names whichever is small now.
  return (
    <>
      <div className="picture">{large}</div>
      <button
        type="button"
        data-controls="lasting"
        aria-label={swapped ? translate('Yayını büyüt') : translate('Kamerayı büyüt')}
        className="small-picture"
        onClick={() => set({ swapped: !swapped })}
      >
        {small}
      </button>
    </>
  );
}
