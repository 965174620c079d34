/** Making, joining and looking after servers. Its dialogs are loaded when they are first wanted. */
import { registerStoreHooks } from '../core/store/index.ts';
import { registerSlots } from '../shell/slots.tsx';
import { followEvents, setEvents, takeEventFrame } from './events/event-store.ts';
import { EventsSidebarEntry } from './events/EventsSidebarEntry.tsx';
import { InviteCards } from './invites/InviteCard.tsx';
import { RulesGate } from './rules/RulesGate.tsx';
import { setupServerExtrasSync, takeExtrasFrame } from './rules/server-extras-sync.ts';

export { BotDirectoryMount } from './bots/BotDirectoryMount.tsx';
export { ChannelSettingsMount } from './channels/ChannelSettingsMount.tsx';
export { CommunityDialogs } from './CommunityDialogs.tsx';
export { ServerSettingsMount } from './server-settings/ServerSettingsMount.tsx';

/** Once, before the first frame of the server arrives. */
export function setupCommunity(): void {
  // Hands these components to the shell, which declares the slots and so needs no import from
  // here.
  registerSlots({ rulesGate: RulesGate, serverEvents: EventsSidebarEntry, inviteCards: InviteCards });
  setupServerExtrasSync();
  followEvents();
  registerStoreHooks({
    // A payload without events counts as having none.
    serverLoaded(serverId, { events = [] }, meanwhile) {
      setEvents(serverId, events);
      // The loaded events go in first and the frames that came meanwhile are applied on top, in
      // their order; the other way round the loaded list could undo them. Each frame is offered to
      // both takers, as it may concern events or the extras of a server.
      for (const frame of meanwhile) {
        takeEventFrame(frame);
        takeExtrasFrame(frame);
      }
    },
  });
}
