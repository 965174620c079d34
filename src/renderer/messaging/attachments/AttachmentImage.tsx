import { useState } from 'react';
import type { Attachment } from '../../../domain/records.ts';
import { mediaUrl } from '../../core/api/index.ts';
import { useFailedPicture } from '../../core/failed-picture.ts';

/** A GIF with a still thumbnail moves only under the pointer. */
export function AttachmentImage({ attachment }: { attachment: Attachment }) {
  const { thumb_url, content_type, filename } = attachment;
  const [isHovered, setHovered] = useState(false);
  const [failed, setFailed] = useFailedPicture();
  const still = isHovered && /gif$/i.test(content_type) ? null : thumb_url;
  const address = mediaUrl({ url: still ?? attachment.url });
  if (address === failed) return <span className="lost">{filename}</span>;
  return (
    <img
      src={address}
      alt={filename}
      loading="lazy"
      decoding="async"
      draggable={false}
      onError={() => setFailed(address)}
      onPointerEnter={() => setHovered(true)}
      onPointerLeave={() => setHovered(false)}
    />
  );
}
