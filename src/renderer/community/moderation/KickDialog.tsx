/*
 * Asks before removing a member from a server, with an optional reason. Bots and people get
 * different titles, descriptions and buttons, but `run` makes the same request for both.
 */
import { useState } from 'react';
import { restApi } from '../../core/api/index.ts';
import { ClientStore } from '../../core/store/index.ts';
import { translate, translateWithContext } from '../../core/translate.ts';
import { FormDialog, toast } from '../../shell/kit/index.ts';
import type { ModerationDialogProps } from './moderation-dialog-props.ts';
import { ModerationReasonField } from './ModerationReasonField.tsx';

export function KickDialog({ request, ...dialog }: ModerationDialogProps) {
  const { serverId, user } = request;
  // Empty if the store doesn't have the server; this affects the description, not the request,
  // which uses the id.
  const server = ClientStore(({ servers }) => servers.find(({ id }) => id === serverId))?.name ?? '';
  // Kept as typed and trimmed only for sending, so a reason of mere spaces goes out as an empty
  // string.
  const [reason, setReason] = useState('');
  const name = user.display_name;
  return (
    <FormDialog
      {...dialog}
      danger
      title={
        user.bot
          ? translate('{name} sunucudan çıkarılsın mı?', { name })
          : translate('{name} atılsın mı?', { name })
      }
      description={
        user.bot
          ? translate("{server} sunucusundan çıkarılır. Sunucu ayarları → Botlar'dan yeniden eklenebilir.", {
              server,
            })
          : translate(
              '{server} sunucusundan çıkarılır. Yeni bir davetle geri dönebilir; kalıcı olması için yasakla.',
              { server },
            )
      }
      action={user.bot ? translate('Çıkar') : translateWithContext('üye', 'At')}
      underWay={translate('Çıkarılıyor…')}
      errorText={translate('Atılamadı.')}
      run={async () => {
        // The toast waits for the answer; if the request is rejected, the error leaves `run` and
        // no success is shown.
        await restApi.kick(serverId, user.id, reason.trim());
        toast(translate('{name} sunucudan atıldı', { name }));
      }}
    >
      <ModerationReasonField value={reason} onChange={setReason} />
    </FormDialog>
  );
}
