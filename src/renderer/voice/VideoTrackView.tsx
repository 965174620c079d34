import { useCallback } from 'react';
import { joinClassNames } from '../core/classes.ts';
import type { VideoTrack } from '../core/voice/index.ts';

interface VideoTrackViewProps {
  track: VideoTrack | undefined;
  /** As in a mirror: for my own camera. */
  mirror?: boolean;
  fit?: 'cover' | 'contain';
}

/** A camera or a shared screen, filling the box around it. Its sound is played elsewhere. */
export function VideoTrackView({ track, mirror = false, fit = 'cover' }: VideoTrackViewProps) {
  const show = useCallback(
    (element: HTMLVideoElement) => {
      track?.attach(element);
      return () => void track?.detach(element);
    },
    [track],
  );
  return (
    <video
      ref={show}
      muted
      playsInline
      autoPlay
      className={joinClassNames(
        'size-full',
        fit === 'cover' ? 'object-cover' : 'object-contain',
        mirror && '-scale-x-100',
      )}
    />
  );
}
