import { useState } from 'react';
import type { Attachment } from '../../../domain/records.ts';
import { mediaUrl } from '../../core/api/index.ts';

/** A GIF with a still thumbnail moves only under the pointer. */
export function AttachmentImage({ attachment }: { attachment: Attachment }) {
  const { thumb_url, content_type, filename } = attachment;
  const [isHovered, setHovered] = useState(false);
  const still = isHovered && /gif$/i.test(content_type) ? null : thumb_url;
  return (
    <img
      src={mediaUrl({ url: still ?? attachment.url })}
      alt={filename}
      loading="lazy"
      decoding="async"
      draggable={false}
      onPointerEnter={() => setHovered(true)}
      onPointerLeave={() => setHovered(false)}
    />
  );
}
