import { ClientStore } from '../../core/store/index.ts';
import { uiStore } from '../../core/stores/index.ts';
import { latePopup, Requested } from '../../shell/kit/index.ts';

const ServerNotifyDialog = latePopup(
  async () => (await import('./ServerNotifyDialog.tsx')).ServerNotifyDialog,
  { soon: true },
);

/** How one server tells of its messages, as long as I am in it. The app root mounts it once. */
export function ServerNotifyMount() {
  const wanted = uiStore(({ notifyServer }) => notifyServer);
  const isMember = ClientStore(({ servers }) => servers.some(({ id }) => id === wanted));
  return (
    <Requested request={isMember ? wanted : null}>
      {(serverId, open) => (
        <ServerNotifyDialog
          serverId={serverId}
          open={open}
          onClose={() => uiStore.getState().openNotify(null)}
        />
      )}
    </Requested>
  );
}
