/*
 * Lists a server's stored files with a link, a way to their message and a button for deleting. The
 * files are shown in the order in which they are given, without sorting or cutting here. Deleting
 * goes from the row to askToDelete, which opens the shared confirm dialog through the UI store,
 * and after the server has agreed the id goes to onDeleted. The list never removes a row itself;
 * the parent has to pass a new one.
 */
import { MessageSquareShare, Trash2 } from 'lucide-react';
import type { Id, StorageFile } from '../../../domain/records.ts';
import { mediaUrl, restApi } from '../../core/api/index.ts';
import { uiStore } from '../../core/stores/index.ts';
import { formatTimestamp } from '../../core/tokens/index.ts';
import { translate, translateRich } from '../../core/translate.ts';
import { downloadHandler } from '../../messaging/attachments/download.ts';
import { FileName } from '../../messaging/attachments/FileName.tsx';
import { formatFileSize } from '../../messaging/attachments/format-file-size.ts';
import { jumpToMessage } from '../../messaging/shared/jump-to-message.ts';
import { EmptyState, IconButton, toast } from '../../shell/kit/index.ts';
import { SettingsGroup } from '../../shell/settings-frame/index.ts';
import { StorageFileThumb } from './StorageFileThumb.tsx';

interface Props {
  serverId: Id;
  files: readonly StorageFile[];
  /**
   * Called once the server has deleted the file, never at the mere asking. The owner of the list
   * takes the row out.
   */
  onDeleted(id: Id): void;
}

/**
 * The file's id is bound here, so neither a row nor the dialog has to know who is told about the
 * deletion. Without files the list gives way to an explanation.
 */
export const LargestFiles = ({ serverId, files, onDeleted }: Props) => (
  <SettingsGroup
    title={translate('En büyük dosyalar')}
    hint={translate('Görebildiğin kanallardan, büyükten küçüğe en çok 50 dosya.')}
  >
    {files.length ? (
      <ul className="largest-files">
        {files.map((file) => (
          <FileRow
            key={file.id}
            file={file}
            onDelete={() => askToDelete(serverId, file, () => onDeleted(file.id))}
          />
        ))}
      </ul>
    ) : (
      <EmptyState title={translate('Henüz dosya yok')}>
        {translate('Kanallara gönderilen dosyalar burada boyutlarıyla listelenir.')}
      </EmptyState>
    )}
  </SettingsGroup>
);

/**
 * Knows nothing of the server or of the dialog; deleting is only a callback to it.
 */
function FileRow({ file, onDelete }: { file: StorageFile; onDelete(): void }) {
  // The uploader can be missing, and a substitute text stands for them then.
  const { filename, size, channel_id, channel_name, message_id, uploader, created_at } = file;
  // Serves both the plain link and the click handler, so the two lead to the same file.
  const address = mediaUrl(file);
  // The result is dropped on purpose: the button has nothing to wait for.
  const goToMessage = () => void jumpToMessage(channel_id, message_id);
  return (
    <li>
      <StorageFileThumb file={file} />
      <div className="about">
        <a
          href={address}
          download={filename}
          title={filename}
          aria-label={filename}
          className="name"
          onClick={downloadHandler(address, filename)}
        >
          <FileName name={filename} />
        </a>
        <p>
          #{channel_name} · {uploader?.display_name ?? translate('Silinmiş kullanıcı')} ·{' '}
          {formatTimestamp(created_at)}
        </p>
      </div>
      <span className="size">{formatFileSize(size)}</span>
      <IconButton label={translate('Mesaja git')} onClick={goToMessage}>
        <MessageSquareShare size={18} aria-hidden />
      </IconButton>
      <IconButton label={translate('Sil')} onClick={onDelete}>
        <Trash2 size={18} aria-hidden />
      </IconButton>
    </li>
  );
}

/**
 * A plain function and not a component, so it reaches the store through getState and not through a
 * hook. It returns as soon as the question is put; the deletion happens later, in run.
 */
function askToDelete(serverId: Id, file: StorageFile, onDeleted: () => void): void {
  const { id, filename, size, channel_name } = file;
  uiStore.getState().ask({
    title: translate('Dosya silinsin mi?'),
    body: translateRich(
      '{file} ({size}) #{channel} kanalındaki mesajdan kaldırılır ve geri getirilemez. Mesajda başka bir şey kalmazsa mesaj da silinir. Denetim kaydına yazılır.',
      { file: <b>{filename}</b>, size: formatFileSize(size), channel: channel_name },
    ),
    action: translate('Sil'),
    underWay: translate('Siliniyor…'),
    danger: true,
    // The order matters: when the request fails, the exception leaves run before the message of
    // success and before onDeleted, so the file stays in the list.
    async run() {
      await restApi.deleteStoredFile(serverId, id);
      toast.success(translate('Dosya silindi.'));
      onDeleted();
    },
  });
}
