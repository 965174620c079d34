/*
 * Offers the actions on a whole folder: marking its servers as read, opening its settings and
 * dissolving it. Whether there is anything to mark is worked out from the store while the menu is
 * open; the settings are left to the caller through onEdit.
 */
import { CheckCheck, FolderMinus, Settings2 } from 'lucide-react';
import type { Server } from '../../../domain/records.ts';
import { ClientStore, markServersRead } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import { Menu, type Point } from '../kit/index.ts';
import { dissolveFolder } from './folders.ts';
import type { RailFolder } from './rail-items.ts';

interface FolderMenuProps {
  folder: RailFolder;
  servers: readonly Server[];
  anchor: Point;
  onClose(): void;
  onEdit(): void;
}

export function FolderMenu({ folder, servers, anchor, onClose, onEdit }: FolderMenuProps) {
  // Unread and mentions are keyed by channel, so each channel is traced to its server through
  // knownChannels. The selector returns a boolean, so the menu is redrawn when the answer flips,
  // not at every new message.
  const hasUnread = ClientStore(({ unread, mentions, knownChannels }) =>
    [...Object.keys(unread), ...Object.keys(mentions)].some((channelId) =>
      folder.servers.includes(knownChannels[channelId]?.server_id ?? ''),
    ),
  );
  return (
    <Menu
      anchor={anchor}
      width={240}
      onClose={onClose}
      items={[
        {
          label: translate('Tümünü okundu işaretle'),
          icon: <CheckCheck size={16} />,
          disabled: !hasUnread,
          description: hasUnread ? undefined : translate('Okunmamış mesaj yok'),
          onSelect: () => void markServersRead(servers.map(({ id }) => id)),
        },
        { kind: 'separator' },
        { label: translate('Klasör ayarları'), icon: <Settings2 size={16} />, onSelect: onEdit },
        {
          label: translate('Klasörü dağıt'),
          icon: <FolderMinus size={16} />,
          // Takes the full server list from the store at the moment of the click, because the
          // servers prop holds just those of this folder.
          onSelect: () => dissolveFolder(ClientStore.getState().servers, folder.id),
        },
      ]}
    />
  );
}
