import { useState } from 'react';
import type { Attachment } from '../../../domain/records.ts';
import { mediaUrl } from '../../core/api/index.ts';
import { joinClassNames } from '../../core/classes.ts';
import { translate } from '../../core/translate.ts';
import { AttachmentImage } from './AttachmentImage.tsx';
import { ExpiredAttachment, FileAttachment } from './files.tsx';
import { ImageLightbox } from '../late.ts';
import { fitSize, isImage, isVideo } from './media-kinds.ts';
import './attachments.css';

/** What was sent with a message: pictures first, then the rest, then what is no longer there. */
export function MessageAttachments({ attachments }: { attachments: readonly Attachment[] }) {
  const [opened, setOpened] = useState<number | null>(null);
  const live = attachments.filter(({ expired }) => !expired);
  const images = live.filter(isImage);
  return (
    <div className="attachments">
      {images.length > 0 && <Pictures images={images} onOpen={setOpened} />}
      {live
        .filter((attachment) => !isImage(attachment))
        .map((attachment) =>
          isVideo(attachment) ? (
            <video
              key={attachment.id}
              controls
              preload="metadata"
              src={mediaUrl(attachment)}
              style={fitSize(attachment, 480, 360)}
            />
          ) : (
            <FileAttachment key={attachment.id} attachment={attachment} />
          ),
        )}
      {attachments.map(
        ({ id, filename, expired }) => expired && <ExpiredAttachment key={id} filename={filename} />,
      )}
      {opened !== null && images[opened] && (
        <ImageLightbox images={images} index={opened} onIndex={setOpened} onClose={() => setOpened(null)} />
      )}
    </div>
  );
}

function Pictures({ images, onOpen }: { images: readonly Attachment[]; onOpen(place: number): void }) {
  const isSingle = images.length === 1;
  return (
    <div className={joinClassNames('pictures', isSingle ? 'single' : images.length > 2 && 'many')}>
      {images.map((image, place) => (
        <button
          key={image.id}
          type="button"
          aria-label={translate('{name} resmini büyüt', { name: image.filename })}
          style={isSingle ? fitSize(image, 420, 320) : undefined}
          onClick={() => onOpen(place)}
        >
          <AttachmentImage attachment={image} />
        </button>
      ))}
    </div>
  );
}
