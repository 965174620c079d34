/*
 * Shows the notification settings of one server in a modal; the choices are stored as they are
 * made, so the button in the footer only closes.
 */
import type { Id } from '../../../domain/records.ts';
import { ClientStore } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import { Button, Modal } from '../../shell/kit/index.ts';
import { ServerNotifySettings } from './ServerNotifySettings.tsx';

interface Props {
  serverId: Id;
  open: boolean;
  onClose(): void;
}

export function ServerNotifyDialog({ serverId, open, onClose }: Props) {
  // Undefined when the server isn't in the list, so the dialog can still draw while the server
  // goes away.
  const name = ClientStore(({ servers }) => servers.find(({ id }) => id === serverId)?.name);
  return (
    <Modal
      open={open}
      onClose={onClose}
      title={translate('Bildirim ayarları')}
      description={name}
      footer={<Button onClick={onClose}>{translate('Tamam')}</Button>}
    >
      <ServerNotifySettings serverId={serverId} />
    </Modal>
  );
}
