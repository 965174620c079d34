/*
 * Builds the menu entries with which a user picks a notification level for one channel or leaves
 * it to the server, reading the current choice from the notification store and writing the new one
 * back.
 */
import type { Id } from '../../../domain/records.ts';
import { type NotifyLevel, notifyStore, serverNotifyLevel } from '../../core/notices/index.ts';
import { serverMemberCount } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import type { MenuItemRecord } from '../kit/index.ts';

export const NOTIFY_LEVEL_LABELS: Readonly<Record<NotifyLevel, string>> = {
  all: translate('Tüm mesajlar'),
  mentions: translate('Yalnızca @bahsetmeler'),
  none: translate('Hiçbiri'),
};

/** Which messages of a channel the user wants to be told about. */
export function channelNotifyItems(serverId: Id, channelId: Id): MenuItemRecord[] {
  const { channelLevels, setChannelLevel } = notifyStore.getState();
  // Undefined when the channel has no level of its own; then the server's default is the marked
  // entry, with its present level as the description.
  const chosen = channelLevels[channelId];
  const ofServer = serverNotifyLevel(serverId, serverMemberCount(serverId));
  return [
    { kind: 'label', label: translate('Bildirimler') },
    {
      label: translate('Sunucu varsayılanı'),
      description: NOTIFY_LEVEL_LABELS[ofServer],
      selected: chosen === undefined,
      // Null takes the channel's own level away, so it follows the server again.
      onSelect: () => setChannelLevel(channelId, null),
    },
    ...(Object.keys(NOTIFY_LEVEL_LABELS) as NotifyLevel[]).map((level) => ({
      label: NOTIFY_LEVEL_LABELS[level],
      selected: chosen === level,
      onSelect: () => setChannelLevel(channelId, level),
    })),
  ];
}
