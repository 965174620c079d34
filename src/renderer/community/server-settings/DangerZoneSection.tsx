/*
 * Offers the two steps that end an owner's hold on a server: handing it over and deleting it. The
 * buttons do neither themselves; they only record which dialog is requested. Requested then
 * renders the matching dialog, which asks for confirmation and makes the call.
 */
import { useState } from 'react';
import type { Server } from '../../../domain/records.ts';
import { translate } from '../../core/translate.ts';
import { Button, Requested } from '../../shell/kit/index.ts';
import { SettingRow, SettingsSectionCard } from '../../shell/settings-frame/index.ts';
import { DeleteServerDialog } from './DeleteServerDialog.tsx';
import { TransferOwnershipDialog } from './TransferOwnershipDialog.tsx';

/** What only the owner of a server may do with it. */
export function DangerZoneSection({ server }: { server: Server }) {
  // A single value for both dialogs, so they can't be requested at the same time. Null means that
  // none is.
  const [dialog, setDialog] = useState<'transfer' | 'delete' | null>(null);
  // Shared by both dialogs. Closing only clears the request, and the dialog learns of it through
  // `open`.
  const props = { server, onClose: () => setDialog(null) };
  return (
    <SettingsSectionCard danger title={translate('Tehlikeli bölge')}>
      <SettingRow
        title={translate('Sahipliği devret')}
        hint={translate('Sunucu başka bir üyenin olur. Sende yalnızca rollerinin verdiği yetkiler kalır.')}
        control={
          <Button variant="secondary" size="sm" onClick={() => setDialog('transfer')}>
            {translate('Devret')}
          </Button>
        }
      />
      <SettingRow
        title={translate('Sunucuyu sil')}
        hint={translate('Tüm kanallar, mesajlar ve roller kalıcı olarak silinir. Geri alınamaz.')}
        control={
          <Button variant="danger" size="sm" onClick={() => setDialog('delete')}>
            {translate('Sil')}
          </Button>
        }
      />
      <Requested request={dialog}>
        {(kind, open) =>
          kind === 'transfer' ? (
            <TransferOwnershipDialog {...props} open={open} />
          ) : (
            <DeleteServerDialog {...props} open={open} />
          )
        }
      </Requested>
    </SettingsSectionCard>
  );
}
