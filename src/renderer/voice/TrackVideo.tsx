import { useCallback } from 'react';
import type { VideoTrack } from '../core/voice/index.ts';

/** A camera or a shared screen, whole, in the box around it. Its sound is played elsewhere. */
export function TrackVideo({ track }: { track: VideoTrack | undefined }) {
  const show = useCallback(
    (element: HTMLVideoElement) => {
      track?.attach(element);
      return () => void track?.detach(element);
    },
    [track],
  );
  return <video ref={show} muted playsInline autoPlay className="size-full object-contain" />;
}
