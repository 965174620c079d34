import { useEffect } from 'react';
import { ClientStore, useServerPermissions } from '../../core/store/index.ts';
import { uiStore } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { SettingsFrame } from '../../shell/settings-frame/index.ts';
import { openServerPages, serverNavGroups } from './server-pages.tsx';

/** Everything about one server that this person may look after. */
export function ServerSettingsScreen() {
  const request = uiStore(({ serverSettings }) => serverSettings);
  const server = ClientStore(({ servers }) => servers.find(({ id }) => id === request?.serverId));
  const access = useServerPermissions(server?.id);
  const { openServerSettings, closeServerSettings } = uiStore.getState();

  const isGone = request !== null && !server;
  useEffect(() => {
    // What was being edited there has nowhere to go either.
    if (isGone) closeServerSettings();
  }, [isGone, closeServerSettings]);

  // The page that was asked for is kept in mind: it shows by itself once its right is given.
  const pages = openServerPages(access);
  const page = pages.find(({ id }) => id === request?.tab) ?? pages[0];
  return (
    <SettingsFrame
      open={server !== undefined}
      label={translate('{name} ayarları', { name: server?.name ?? '' })}
      onClose={closeServerSettings}
      groups={serverNavGroups(pages, server?.name ?? '')}
      current={page?.id ?? ''}
      onSelect={(id) => server && openServerSettings(server.id, id)}
      width={820}
    >
      {server && page && <page.Page key={server.id} server={server} access={access} />}
    </SettingsFrame>
  );
}
