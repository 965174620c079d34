/*
 * Turns a link embed into a card, or hands it to `ImageEmbed` when it is only a picture. Text
 * comes first, then a video, a large picture or a thumbnail. Which picture form is used depends on
 * the size, and a thumbnail's load can supply that size, so the card may change its form after it
 * is first drawn.
 */
import { type CSSProperties, useState } from 'react';
import type { LinkEmbed } from '../../../domain/records.ts';
import { joinClassNames } from '../../core/classes.ts';
import { roleDisplayColor } from '../../shell/members/name-style.ts';
import { FadeInImage, type Size } from './FadeInImage.tsx';
import { ImageEmbed } from './ImageEmbed.tsx';
import { YouTubeEmbed } from './YouTubeEmbed.tsx';

/**
 * Both limits must be met: 600×400 is wide, 500×400 is too square, and 390×200 is too small.
 */
const WIDE_PX = 400;
const WIDE_RATIO = 1.5;

/** What a page says of itself. A wide picture gets the card's whole width, another stands beside the text. */
export function LinkEmbedCard({ embed }: { embed: LinkEmbed }) {
  const { kind, url, site_name, author, title, description, image, image_width, image_height } = embed;
  const [natural, setNatural] = useState<Size>();
  if (kind === 'image') return <ImageEmbed embed={embed} />;

  const hasText = site_name || author || title || description;
  const isVideo = kind === 'video' && embed.provider === 'youtube' && Boolean(embed.video_id);
  if (!hasText && !image && !isVideo) return null;
  // The embed's own size wins. Without one, the thumbnail measures the picture through
  // `setNatural`; if that proves wide, the next render puts `EmbedLargeImage` in its place.
  const size = image_width && image_height ? { width: image_width, height: image_height } : natural;
  const isWide = size !== undefined && size.width >= WIDE_PX && size.width / size.height >= WIDE_RATIO;
  const isLarge = isVideo || (Boolean(image) && (embed.large_image || isWide));
  // Only six hex digits after a # pass: #1a2b3c does, #abc doesn't. Anything else leaves `--strip`
  // unset.
  const strip = /^#[0-9a-f]{6}$/i.test(embed.color ?? '') ? roleDisplayColor(embed.color!) : undefined;
  return (
    <div
      className={joinClassNames('link-card', isLarge && 'large')}
      style={{ '--strip': strip } as CSSProperties}
    >
      <div className="text">
        {site_name && <small>{site_name}</small>}
        {author && <small className="by">{author}</small>}
        {title && (
          <a href={url} target="_blank" rel="noopener noreferrer" title={title}>
            {title}
          </a>
        )}
        {description && <p>{description}</p>}
      </div>
      {isVideo ? (
        <YouTubeEmbed embed={embed} />
      ) : (
        image &&
        (isLarge ? (
          <EmbedLargeImage src={image} size={size} href={url} />
        ) : (
          <EmbedThumbnail src={image} size={size} onSize={setNatural} />
        ))
      )}
    </div>
  );
}

function EmbedThumbnail({ src, size, onSize }: { src: string; size?: Size; onSize(size: Size): void }) {
  const [hasFailed, setFailed] = useState(false);
  if (hasFailed) return null;
  // An unknown size counts as square and so gets no `whole`; 400×300, about 1.33, gets it.
  const ratio = size ? size.width / size.height : 1;
  return (
    <FadeInImage
      src={src}
      className={joinClassNames('thumbnail', (ratio > 1.25 || ratio < 0.8) && 'whole')}
      onSize={onSize}
      onFail={() => setFailed(true)}
    />
  );
}

function EmbedLargeImage({ src, size, href }: { src: string; size?: Size; href: string }) {
  const [hasFailed, setFailed] = useState(false);
  if (hasFailed) return null;
  // Kept between 0.8 and 2.4: 3000×1000 becomes 2.4 and 500×1000 becomes 0.8.
  const aspectRatio = size ? Math.min(2.4, Math.max(0.8, size.width / size.height)) : 1.91;
  return (
    // The title leads there too.
    <a
      href={href}
      target="_blank"
      rel="noopener noreferrer"
      tabIndex={-1}
      aria-hidden
      style={{ aspectRatio }}
    >
      <FadeInImage src={src} onFail={() => setFailed(true)} />
    </a>
  );
}
