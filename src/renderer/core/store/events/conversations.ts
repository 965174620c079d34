/*
 * Gives what frames about conversations and their calls change in the state. The steps copy maps
 * through `put` and `without`, and return undefined when a call frame doesn't concern what rings
 * here.
 */
import { put, without } from '../client-store.ts';
import type { EventHandlers } from './event-handlers.ts';

export const conversationEvents: EventHandlers = {
  dm_create: ({ dms }, dm) => ({ dms: put(dms, dm.id, dm) }),
  dm_update: ({ dms }, dm) => ({ dms: put(dms, dm.id, dm) }),
  dm_delete: ({ dms, messages, homeView, incomingCall }, { id }) => ({
    dms: without(dms, [id]),
    messages: without(messages, [id]),
    homeView: homeView === id ? null : homeView,
    incomingCall: incomingCall?.channelId === id ? null : incomingCall,
  }),
  // Channel and caller must both match, or a late cancel would silence another call.
  call_cancel: ({ incomingCall }, { channel_id, user_id }) =>
    incomingCall?.channelId === channel_id && incomingCall.from.id === user_id
      ? { incomingCall: null }
      : undefined,
  // I did, on another device.
  call_decline: ({ incomingCall, me }, { channel_id, user_id }) =>
    incomingCall?.channelId === channel_id && user_id === me?.id ? { incomingCall: null } : undefined,
};
