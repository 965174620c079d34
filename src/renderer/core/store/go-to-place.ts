/** The way to a place, for everybody but the lists of places themselves. */
import type { Id } from '../../../domain/records.ts';
import { restApi } from '../api/index.ts';
import { closeCovers } from '../stores/covers.ts';
import { ClientStore, peek, put } from './client-store.ts';
import { fromHere } from './from-here.ts';
import { isVoiceChannel } from './open-channel.ts';
import { selectChannel, selectDm, selectServer, setVoiceChatOpen, showFriends } from './selection.ts';
import type { ClientActions } from './types.ts';

/**
 * Takes the user to a channel or to a server as they left it; without a server to a conversation or to the friends.
 * What lies over the place closes first. False when unsaved settings keep the user there.
 */
export function goToPlace(serverId: Id | null, channelId?: Id): boolean {
  if (!closeCovers()) return false;
  if (!serverId) {
    if (channelId) selectDm(channelId);
    else showFriends();
    return true;
  }
  // The channel comes first: what was open in that server isn't seen on the way.
  if (channelId) selectChannel(serverId, channelId);
  if (!channelId || peek().currentServerId !== serverId) void selectServer(serverId);
  return true;
}

/** To where people write: beside a voice channel its chat opens too. */
export function goToChat(serverId: Id | null, channelId: Id): boolean {
  const goes = goToPlace(serverId, channelId);
  if (goes && serverId && isVoiceChannel(channelId, serverId)) setVoiceChatOpen(true);
  return goes;
}

export const openDmWith: ClientActions['openDmWith'] = async (userIds) => {
  const isStillHere = fromHere();
  const dm = await restApi.openDm(userIds);
  ClientStore.setState(({ dms }) => ({ dms: put(dms, dm.id, dm) }));
  if (isStillHere()) goToPlace(null, dm.id);
  return dm;
};
