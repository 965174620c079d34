/** What is shown: the home view with a conversation or the friends, or a server with a channel. */
import type { Id } from '../../../domain/records.ts';
import { saveLastLocation, saveVoiceChatOpen } from '../stores/last-location.ts';
import { staleServers } from './stale-servers.ts';
import { ClientStore, peek, put, without } from './client-store.ts';
import { HOME_KEY, HOME_LOCATION, MEMBERS_VIEW } from './constants.ts';
import { firstTextChannel, isPostIn } from './events/servers.ts';
import { loadServer } from './load-server.ts';
import { openChannelId } from './open-channel.ts';
import { openChannel, setHeldUnread } from './reading.ts';
import { loadQuietly } from './reload-server.ts';
import { storeHooks } from './store-hooks.ts';
import type { ClientActions } from './types.ts';

/**
 * The remembered conversation is opened only while `dms` still has it. An id whose conversation is
 * gone leads to the plain home view instead.
 */
export const goHome: ClientActions['goHome'] = () => {
  const { lastChannel, dms } = peek();
  const dmId = lastChannel[HOME_KEY];
  if (dmId && dms[dmId]) return selectDm(dmId);
  showHome();
};

/**
 * Forgetting the last conversation first is what makes a later `goHome` come back here and not to
 * that conversation.
 */
export const showFriends: ClientActions['showFriends'] = () => {
  ClientStore.setState(({ lastChannel }) => ({ lastChannel: without(lastChannel, [HOME_KEY]) }));
  showHome();
};

function showHome(): void {
  setHeldUnread(null);
  ClientStore.setState({ currentServerId: null, homeView: null });
  saveLocation();
}

export const selectDm: ClientActions['selectDm'] = (dmId) => {
  // One update sets all three, so nobody sees the home view with the conversation that was open
  // before.
  ClientStore.setState(({ lastChannel }) => ({
    lastChannel: put(lastChannel, HOME_KEY, dmId),
    currentServerId: null,
    homeView: dmId,
  }));
  saveLocation();
  openChannel(dmId);
};

/**
 * The server is shown at once, before its details are there. Details that are merely stale stay in
 * use while they load again in the background; only missing ones are waited for.
 */
export const selectServer: ClientActions['selectServer'] = async (serverId) => {
  ClientStore.setState({ currentServerId: serverId });
  saveLocation();
  if (!peek().details[serverId]) {
    try {
      await loadServer(serverId);
    } catch {
      // Shown in the server's place, with a way to try again.
      return;
    }
  } else if (staleServers.has(serverId)) loadQuietly(serverId);
  const before = peek().lastChannel[serverId];
  // After a reload no forum's posts are known.
  if (before && before !== MEMBERS_VIEW && !peek().knownChannels[before]) await storeHooks.findPost?.(before);
  // The state is read anew because the user may have gone to another server during the waits
  // above; then no channel is opened here.
  const { currentServerId, details, lastChannel, knownChannels } = peek();
  const channels = details[serverId]?.channels;
  const last = lastChannel[serverId];
  if (currentServerId !== serverId || !channels || last === MEMBERS_VIEW) return;
  // If the remembered channel was deleted, or none was remembered, the first text channel is
  // taken. Without a text channel nothing is selected.
  const exists = last && (channels.some(({ id }) => id === last) || isPostIn(knownChannels, serverId, last));
  const next = exists ? last : channels.find(({ kind }) => kind === 'text')?.id;
  if (next) selectChannel(serverId, next);
};

export const selectChannel: ClientActions['selectChannel'] = (serverId, channelId) => {
  const { details, knownChannels, voiceChatOpen } = peek();
  const kind = details[serverId]?.channels.find(({ id }) => id === channelId)?.kind;
  const isText = kind === 'text' || kind === 'announcement';
  // A forum post has no `kind` here, as it isn't among the server's channels. A voice channel has
  // something to read only while its chat is open.
  const isReadable =
    isText || isPostIn(knownChannels, serverId, channelId) || (kind === 'voice' && voiceChatOpen);
  ClientStore.setState((state) => ({
    lastChannel: put(state.lastChannel, serverId, channelId),
    ...(isText && { lastText: put(state.lastText, serverId, channelId) }),
  }));
  saveLocation();
  // That of another server is opened when the user gets there.
  if (isReadable && openChannelId() === channelId) openChannel(channelId);
};

export const setVoiceChatOpen: ClientActions['setVoiceChatOpen'] = (open) => {
  if (peek().voiceChatOpen === open) return;
  ClientStore.setState({ voiceChatOpen: open });
  saveVoiceChatOpen(open);
  // Closing gives false here, so only opening the chat opens a channel.
  const channelId = open && openChannelId();
  if (channelId) openChannel(channelId);
};

/**
 * The channel is remembered before the server is selected, so that `selectServer` finds it as the
 * last one and stays with it.
 */
export const openVoiceChat: ClientActions['openVoiceChat'] = (serverId, channelId) => {
  selectChannel(serverId, channelId);
  setVoiceChatOpen(true);
  if (peek().currentServerId !== serverId) void selectServer(serverId);
};

/**
 * Does nothing if the user has already moved on or has the voice chat open. Otherwise it returns
 * to the last text channel, or to the first one if that is gone.
 */
export const leaveVoiceView: ClientActions['leaveVoiceView'] = (serverId, channelId) => {
  const { lastChannel, lastText, voiceChatOpen, details } = peek();
  if (lastChannel[serverId] !== channelId || voiceChatOpen) return;
  const channels = details[serverId]?.channels ?? [];
  const last = channels.find(({ id }) => id === lastText[serverId]) ?? firstTextChannel(channels);
  if (last) selectChannel(serverId, last.id);
};

function saveLocation(): void {
  const { currentServerId, lastChannel } = peek();
  saveLastLocation(currentServerId ?? HOME_LOCATION, lastChannel as Record<Id, Id>);
}
