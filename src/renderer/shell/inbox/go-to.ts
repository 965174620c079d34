/** The ways out of the inbox. Each closes it first. */
import { createContext, use } from 'react';
import type { Id } from '../../../domain/records.ts';
import { findPost } from '../../core/forums/index.ts';
import { ClientStore, DM_SCOPE, goToPlace } from '../../core/store/index.ts';
import { storeHooks } from '../../core/store/store-hooks.ts';
import { navDrawerStore } from '../layout/index.ts';

export const CloseInbox = createContext<() => void>(() => {});

export function useGoTo() {
  const close = use(CloseInbox);
  const leave = () => {
    close();
    // In a narrow window the inbox opens from the drawer, which would cover what is shown now.
    navDrawerStore.getState().setOpen(false);
  };
  return {
    /** Goes there also when the conversation was closed, or the server isn't loaded. */
    async message(channelId: Id, messageId: Id) {
      leave();
      await findPost(channelId);
      const serverId = ClientStore.getState().knownChannels[channelId]?.server_id ?? DM_SCOPE;
      storeHooks.openMessageLinkLater?.({ serverId, channelId, messageId });
    },
    channel(serverId: Id, channelId: Id) {
      leave();
      goToPlace(serverId, channelId);
    },
    /** A dialog, which would open under the inbox; or another page. */
    elsewhere(open: () => void) {
      leave();
      open();
    },
  };
}
