/*
 * Shows the settings of the channel or category that uiStore asks for, with the tabs the user's
 * rights allow. The request gives an id, from which the place, its server and the user's access
 * there are looked up anew on each render, so a deletion or a lost right takes effect while the
 * screen is open. Choosing a tab writes a new request to the store. The editors are keyed by the
 * place's id, so drafts don't carry over from one place to another.
 */
import { Folder, ShieldCheck } from 'lucide-react';
import { useEffect } from 'react';
import { hasPermission, PERMISSIONS } from '../../../domain/permissions.ts';
import { ClientStore, useServerPermissions } from '../../core/store/index.ts';
import { uiStore } from '../../core/stores/index.ts';
import { CHANNEL_KIND_LABELS, channelNamePrefix } from '../../core/tokens/index.ts';
import { translate } from '../../core/translate.ts';
import { ChannelKindIcon } from '../../shell/channels/index.ts';
import { SettingsFrame, type SettingsNavItem } from '../../shell/settings-frame/index.ts';
import { CategoryGeneralTab } from './CategoryGeneralTab.tsx';
import { ChannelGeneralTab } from './ChannelGeneralTab.tsx';
import { PermissionOverwriteEditor } from './PermissionOverwriteEditor.tsx';
import { isChannel, usePlace } from './places.ts';

/** What a channel or a category is, and who may do what there. */
export function ChannelSettingsScreen() {
  const request = uiStore(({ channelSettings }) => channelSettings);
  const place = usePlace(request?.channelId);
  const server = ClientStore(({ servers }) => servers.find(({ id }) => id === place?.server_id));
  const access = useServerPermissions(server?.id);
  const { openChannelSettings, closeChannelSettings } = uiStore.getState();

  // Undefined for a category, which then gets the folder icon, the category label and no prefix to
  // its name.
  const channel = place && isChannel(place) ? place : undefined;
  // The order of the pushes counts: the first tab is the one shown when the request names none.
  const tabs: SettingsNavItem[] = [];
  if (hasPermission(access, PERMISSIONS.MANAGE_CHANNELS)) {
    const icon = channel ? <ChannelKindIcon kind={channel.kind} /> : <Folder size={18} aria-hidden />;
    tabs.push({ id: 'general', label: translate('Genel'), icon });
  }
  if (hasPermission(access, PERMISSIONS.MANAGE_ROLES)) {
    const icon = <ShieldCheck size={18} aria-hidden />;
    tabs.push({ id: 'permissions', label: translate('İzinler'), icon });
  }
  // A requested tab the user has no right to falls back to the first allowed one. With neither
  // right the list is empty and this is undefined, which closes the screen.
  const tab = tabs.find(({ id }) => id === request?.tab) ?? tabs[0];

  const isOpen = server !== undefined && tab !== undefined;
  // A null request means that the screen was simply closed, so there is nothing to clear. Only a
  // request that can't be shown counts as lost.
  const isLost = request !== null && !isOpen;
  useEffect(() => {
    // Deleted, hidden from me, or no longer mine to look after: it doesn't come back by itself.
    if (isLost) closeChannelSettings();
  }, [isLost, closeChannelSettings]);

  const name = place?.name ?? '';
  const kind = translate(channel ? CHANNEL_KIND_LABELS[channel.kind] : 'Kategori');
  return (
    <SettingsFrame
      open={isOpen}
      label={translate('{name} ayarları', { name: channelNamePrefix(channel?.kind ?? '') + name })}
      onClose={closeChannelSettings}
      groups={[{ title: `${kind} · ${name}`, items: tabs }]}
      current={tab?.id ?? ''}
      onSelect={(id) => place && openChannelSettings(place.id, id)}
      width={760}
    >
      {place &&
        server &&
        (tab?.id === 'permissions' ? (
          <PermissionOverwriteEditor key={place.id} place={place} server={server} access={access} />
        ) : isChannel(place) ? (
          <ChannelGeneralTab key={place.id} channel={place} />
        ) : (
          <CategoryGeneralTab key={place.id} category={place} />
        ))}
    </SettingsFrame>
  );
}
