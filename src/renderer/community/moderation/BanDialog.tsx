/*
 * Asks before banning a member, with a reason and a choice of how far back their messages are
 * deleted. Both fields live in the state here and are read when FormDialog calls `run`, which
 * sends the ban and then reports it in a toast. The remaining dialog props are passed on to
 * FormDialog untouched.
 */
import { useState } from 'react';
import type { BAN_DELETED_SPANS } from '../../../domain/limits.ts';
import { restApi } from '../../core/api/index.ts';
import { ClientStore } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import { FormDialog, Select, toast } from '../../shell/kit/index.ts';
import type { ModerationDialogProps } from './moderation-dialog-props.ts';
import { ModerationReasonField } from './ModerationReasonField.tsx';

/** In seconds back from now. */
const BAN_DELETE_WINDOWS: readonly { value: (typeof BAN_DELETED_SPANS)[number]; label: string }[] = [
  { value: 0, label: translate('Hiçbirini silme') },
  { value: 3600, label: translate('Son 1 saat') },
  { value: 21_600, label: translate('Son 6 saat') },
  { value: 86_400, label: translate('Son 24 saat') },
  { value: 259_200, label: translate('Son 3 gün') },
  { value: 604_800, label: translate('Son 7 gün') },
];

export function BanDialog({ request, ...dialog }: ModerationDialogProps) {
  const { serverId, user } = request;
  // Only for the description; a server that isn't in the store leaves the name empty, and the ban
  // itself goes by id.
  const server = ClientStore(({ servers }) => servers.find(({ id }) => id === serverId))?.name ?? '';
  const [reason, setReason] = useState('');
  // Starts at the option that deletes nothing, so losing messages takes a choice of its own.
  const [deleted, setDeleted] = useState(0);
  const name = user.display_name;
  return (
    <FormDialog
      {...dialog}
      danger
      title={translate('{name} yasaklansın mı?', { name })}
      description={translate(
        "{server} sunucusundan çıkarılır ve davetle geri dönemez. Yasağı Sunucu ayarları → Yasaklar'dan kaldırabilirsin.",
        { server },
      )}
      action={translate('Yasakla')}
      underWay={translate('Yasaklanıyor…')}
      errorText={translate('Yasaklanamadı.')}
      run={async () => {
        // A rejected request ends `run` here, before the toast can claim a ban. "Son 6 saat" sends
        // 21600.
        const { deleted_messages: n } = await restApi.ban(serverId, user.id, {
          reason: reason.trim(),
          delete_message_seconds: deleted,
        });
        // With 0 messages deleted the description is false, and only the title has something to
        // say.
        toast(translate('{name} yasaklandı', { name }), {
          description: n > 0 && translate('{n} mesajı silindi.', { n }),
        });
      }}
    >
      <div className="grid gap-2">
        <h3 className="text-small font-semibold text-fg-2">{translate('Mesaj geçmişini sil')}</h3>
        <Select
          label={translate('Silinecek mesajlar')}
          value={deleted}
          options={BAN_DELETE_WINDOWS}
          onChange={setDeleted}
        />
      </div>
      <ModerationReasonField value={reason} onChange={setReason} />
    </FormDialog>
  );
}
