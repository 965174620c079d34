/**
 * Making, joining and looking after servers. What the window opens of it registers itself here; the dialogs are
 * loaded when they are first wanted.
 */
import { registerStoreHooks } from '../core/store/index.ts';
import { uiStore } from '../core/stores/index.ts';
import { registerOpeners, registerSlots } from '../shell/slots.tsx';
import { openDialog } from './dialog-store.ts';
import { openEditor } from './events/event-dialog-store.ts';
import { followEvents, setEvents, takeEventFrame } from './events/event-store.ts';
import { EventsSidebarEntry } from './events/EventsSidebarEntry.tsx';
import { InviteCards } from './invites/InviteCard.tsx';
import { moderationMenuItems, nicknameMenuItem } from './moderation/moderation-menu.tsx';
import { RulesGate } from './rules/RulesGate.tsx';
import { setupServerExtrasSync, takeExtrasFrame } from './rules/server-extras-sync.ts';

export { CommunityDialogs } from './CommunityDialogs.tsx';

/** Once, before the first frame of the server arrives. */
export function registerCommunity(): void {
  registerOpeners({
    createServer: () => openDialog({ kind: 'server' }),
    joinServer: (code = '') => uiStore.getState().openJoin(code),
    createChannel: (serverId, categoryId) => openDialog({ kind: 'channel', serverId, categoryId }),
    createCategory: (serverId) => openDialog({ kind: 'category', serverId }),
    createEvent: (serverId) => openEditor(serverId),
    invite: (serverId) => openDialog({ kind: 'invite', serverId }),
    moderationMenuItems,
    nicknameMenuItem,
  });
  registerSlots({ rulesGate: RulesGate, serverEvents: EventsSidebarEntry, inviteCards: InviteCards });
  setupServerExtrasSync();
  followEvents();
  registerStoreHooks({
    serverLoaded(serverId, { events = [] }, meanwhile) {
      setEvents(serverId, events);
      for (const frame of meanwhile) {
        takeEventFrame(frame);
        takeExtrasFrame(frame);
      }
    },
  });
}
