/*
 * Draws a link embed of the picture kind as an anchor around the picture. The embed's stored size
 * shapes the box at first, and the size reported on load replaces it. A failed load removes the
 * whole link. GIF addresses take a path that, under reduced motion, lays a canvas with a drawn
 * frame beside the moving image.
 */
import { type SyntheticEvent, useRef, useState } from 'react';
import type { LinkEmbed } from '../../../domain/records.ts';
import { mediaUrl } from '../../core/api/index.ts';
import { translate } from '../../core/translate.ts';
import { useReducedMotion } from '../../shell/kit/index.ts';
import { isGifAddress } from './addresses.ts';
import { FadeInImage, type FadeInImageProps, type Size } from './FadeInImage.tsx';

/** A link that leads to nothing but a picture. */
export function ImageEmbed({ embed }: { embed: LinkEmbed }) {
  const { url, image, image_width, image_height, site_name } = embed;
  const [hasFailed, setFailed] = useState(false);
  const [size, setSize] = useState<Size | undefined>(
    image_width && image_height ? { width: image_width, height: image_height } : undefined,
  );
  if (!image || hasFailed) return null;
  const isGif = isGifAddress(url);
  const Picture = isGif ? HoverGif : FadeInImage;
  // A tall picture gets a box no narrower than 1.25: 300×600 gives 0.5 and is raised, 1000×500
  // stays at 2. Until a size is known the box is 16:9.
  return (
    <a
      href={url}
      target="_blank"
      rel="noopener noreferrer"
      aria-label={isGif ? translate('{name} görselini aç', { name: site_name ?? 'GIF' }) : undefined}
      className="image-embed"
      style={{ aspectRatio: size ? Math.max(1.25, size.width / size.height) : 16 / 9 }}
    >
      <Picture
        src={image}
        alt={site_name ?? translate('Görsel')}
        onSize={setSize}
        onFail={() => setFailed(true)}
      />
    </a>
  );
}

/** Moves; for who wants no motion only under the pointer or the focus. */
function HoverGif(props: FadeInImageProps) {
  const isReduced = useReducedMotion();
  return isReduced ? <StillGif {...props} /> : <FadeInImage {...props} />;
}

function StillGif({ src, alt, onSize, onFail }: FadeInImageProps) {
  const still = useRef<HTMLCanvasElement>(null);
  // Setting a canvas's width or height clears it, so the size must come before `drawImage`. An
  // animated image is drawn as a single frame.
  const draw = ({ currentTarget: image }: SyntheticEvent<HTMLImageElement>) => {
    const canvas = still.current!;
    const { naturalWidth: width, naturalHeight: height } = image;
    Object.assign(canvas, { width, height });
    canvas.getContext('2d')?.drawImage(image, 0, 0);
    onSize?.({ width, height });
  };
  return (
    <>
      <img src={mediaUrl({ url: src })} alt={alt} draggable={false} onLoad={draw} onError={onFail} />
      <canvas ref={still} aria-hidden className="still" />
    </>
  );
}
