/** Attachments that aren't pictures or videos. */
import { Download, File as FileIcon, FileArchive, FileText, FileX, Music } from 'lucide-react';
import type { Attachment } from '../../../domain/records.ts';
import { mediaUrl } from '../../core/api/index.ts';
import { translate } from '../../core/translate.ts';
import { IconButton } from '../../shell/kit/index.ts';
import { downloadFile, downloadHandler } from './download.ts';
import { FileName } from './FileName.tsx';
import { formatFileSize } from './format-file-size.ts';
import { isAudio } from './media-kinds.ts';

export function FileAttachment({ attachment }: { attachment: Attachment }) {
  const { filename: name, size } = attachment;
  const address = mediaUrl(attachment);
  return (
    <div className="file-card">
      {fileIcon(attachment)}
      <div>
        <a
          href={address}
          download={name}
          title={name}
          aria-label={name}
          onClick={downloadHandler(address, name)}
        >
          <FileName name={name} />
        </a>
        <small>{formatFileSize(size)}</small>
      </div>
      <IconButton label={translate('{name} indir', { name })} onClick={() => downloadFile(address, name)}>
        <Download size={18} aria-hidden />
      </IconButton>
      {isAudio(attachment) && <audio controls preload="none" src={address} />}
    </div>
  );
}

function fileIcon(attachment: Attachment) {
  if (isAudio(attachment)) return <Music size={24} aria-hidden />;
  if (/\.(?:zip|rar|7z|tar|t?gz)$/i.test(attachment.filename)) return <FileArchive size={24} aria-hidden />;
  const isText = /text|pdf|doc|json/.test(attachment.content_type);
  return isText ? <FileText size={24} aria-hidden /> : <FileIcon size={24} aria-hidden />;
}

/** The server has deleted it to make room. */
export const ExpiredAttachment = ({ filename }: Pick<Attachment, 'filename'>) => (
  <div className="file-card expired">
    <FileX size={24} aria-hidden />
    <div>
      <span title={filename}>
        <FileName name={filename} />
      </span>
      <small>{translate('Bu dosya saklama süresi dolduğu için silindi')}</small>
    </div>
  </div>
);
