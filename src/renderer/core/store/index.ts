/** The central store: all server data of the page, and the only road by which it changes. */
import { ClientStore } from './client-store.ts';
import { openDmWith } from './go-to-place.ts';
import { handle } from './handle.ts';
import { jumpToPresent, loadAround, loadMessages } from './load-messages.ts';
import { loadServer } from './load-server.ts';
import { markServerRead } from './mark-read.ts';
import { markUnread } from './mark-unread.ts';
import { markRead, releaseUnread } from './reading.ts';
import * as selection from './selection.ts';
import { addServer, patchDetail, removeServer } from './servers.ts';
import { boot, signIn, signOut } from './session.ts';
import type { ClientActions } from './types.ts';
import { connectStore } from './wiring.ts';

const actions: ClientActions = {
  boot,
  signIn,
  signOut,
  ...selection,
  openDmWith,
  addServer,
  removeServer,
  addChannel: (channel) => handle({ t: 'channel_create', d: channel }),
  removeChannel: (server_id, id) => handle({ t: 'channel_delete', d: { server_id, id } }),
  patchDetail,
  loadServer,
  loadMessages,
  loadAround,
  jumpToPresent,
  markRead,
  markUnread,
  releaseUnread,
  markServerRead,
  setMyActivity: (activity) => setMine('activities', activity),
  setMyListening: (listening) => setMine('listenings', listening),
  handle,
};

function setMine(field: 'activities' | 'listenings', value: object | null): void {
  ClientStore.setState((state) =>
    state.me ? { [field]: { ...state[field], [state.me.id]: value } } : state,
  );
}

ClientStore.setState(actions);
connectStore();

export { announceChanges, ClientStore, followState, valuesOf, voiceStateKey } from './client-store.ts';
export * from './constants.ts';
export { myChoices, withMyVote } from './events/polls.ts';
export { joinLayouts, rememberChannel } from './events/servers.ts';
export { recordFrames } from './frame-recorder.ts';
export { fromHere, viewedPlace } from './from-here.ts';
export { goToChat, goToPlace } from './go-to-place.ts';
export * from './lookups.ts';
export { newestMessageId } from './mark-log.ts';
export { EMPTY_MESSAGE_WINDOW } from './message-windows.ts';
export { markAllRead, markChannelRead, markServersRead } from './mark-read.ts';
export * from './open-channel.ts';
export { channelPermissionsIn, useChannelPermissions, useServerPermissions } from './permissions.ts';
export { openChannel, setChannelAtBottom } from './reading.ts';
export { registerStoreHooks, setVoiceStateListener } from './store-hooks.ts';
export type * from './types.ts';
export * from './views.ts';
