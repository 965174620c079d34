import { useCallback, useState } from 'react';
import { mediaUrl } from '../../core/api/index.ts';
import { joinClassNames } from '../../core/classes.ts';

export interface Size {
  width: number;
  height: number;
}

export interface FadeInImageProps {
  /** Absolute, or a path of the server's own. */
  src: string;
  alt?: string;
  className?: string;
  onFail(): void;
  /** Hears the picture's own size. */
  onSize?(size: Size): void;
}

/** Shows a picture when it is there; one that was there before at once. */
export function FadeInImage({ src, alt = '', className, onFail, onSize }: FadeInImageProps) {
  const [isLoaded, setLoaded] = useState(false);
  const lookAtOnce = useCallback((image: HTMLImageElement | null) => {
    if (image?.complete && image.naturalWidth) setLoaded(true);
  }, []);
  return (
    <img
      ref={lookAtOnce}
      src={mediaUrl({ url: src })}
      alt={alt}
      loading="lazy"
      decoding="async"
      draggable={false}
      className={joinClassNames('fading', className)}
      data-loaded={isLoaded || undefined}
      onLoad={({ currentTarget: { naturalWidth, naturalHeight } }) => {
        setLoaded(true);
        if (naturalWidth && naturalHeight) onSize?.({ width: naturalWidth, height: naturalHeight });
      }}
      onError={onFail}
    />
  );
}
