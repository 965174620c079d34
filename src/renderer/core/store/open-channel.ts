/** Which channel the user sees, and whether they are looking. */
import type { Id } from '../../../domain/records.ts';
import { coverStore } from '../stores/covers.ts';
import { peek } from './client-store.ts';
import { MEMBERS_VIEW } from './constants.ts';
import type { ClientState } from './types.ts';

/** The channel or conversation whose messages are shown; a voice channel only while its chat is open. */
export const openChannelId = (): Id | null => openChannelIdOf(peek());

export function openChannelIdOf(state: ClientState): Id | null {
  const { currentServerId, homeView, voiceChatOpen } = state;
  if (!currentServerId) return homeView;
  const channelId = shownIn(state, currentServerId);
  if (!channelId || channelId === MEMBERS_VIEW) return null;
  return voiceChatOpen || !isVoiceChannelIn(state, channelId, currentServerId) ? channelId : null;
}

/** What a server shows: what was opened there last, or where that isn't to be had, its first text channel. */
export function shownIn({ lastChannel, knownChannels, details }: ClientState, serverId: Id): Id | undefined {
  const last = lastChannel[serverId];
  const channels = details[serverId]?.channels;
  if (!channels || last === MEMBERS_VIEW || (last && knownChannels[last])) return last;
  return (channels.find(({ id }) => id === last) ?? channels.find(({ kind }) => kind === 'text'))?.id;
}

export const isVoiceChannel = (channelId: Id, serverId?: Id): boolean =>
  isVoiceChannelIn(peek(), channelId, serverId);

function isVoiceChannelIn(
  { knownChannels, details }: Pick<ClientState, 'knownChannels' | 'details'>,
  channelId: Id,
  serverId: Id | undefined,
): boolean {
  const known = knownChannels[channelId];
  if (known) return Boolean(known.voice);
  const channels = (serverId && details[serverId]?.channels) || [];
  return channels.some(({ id, kind }) => id === channelId && kind === 'voice');
}

/** Shown, and before the user's eyes. */
export const isChannelInView = (serverId: Id, channelId: Id): boolean =>
  peek().currentServerId === serverId && peek().lastChannel[serverId] === channelId && isPlaceSeen();

/** The user looks at the window. In full screen they see nothing but a stream. */
export const isWindowActive = (): boolean =>
  document.visibilityState === 'visible' && document.hasFocus() && !document.fullscreenElement;

/** And nothing lies over the open channel. */
export const isPlaceSeen = (): boolean => isWindowActive() && !coverStore.getState().covers.length;
