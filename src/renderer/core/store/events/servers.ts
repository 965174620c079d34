/** Servers, and the channels, categories and roles in them. */
import type { LayoutChange } from '../../../../domain/frames.ts';
import type { Channel, Id, Server } from '../../../../domain/records.ts';
import { withOwnChange } from '../../own-changes.ts';
import { put, valuesOf, without } from '../client-store.ts';
import { MEMBERS_VIEW } from '../constants.ts';
import { keepSame } from '../keep-same.ts';
import { withoutChannels } from '../marks.ts';
import type { ClientState, KnownChannel, ServerDetails } from '../types.ts';
import { changeDetails, type EventHandlers, withRecord } from './event-handlers.ts';

/** `server_remove` does more: `servers.ts`. */
export const membershipEvents: EventHandlers = {
  server_add: ({ servers }, server) =>
    servers.some(({ id }) => id === server.id) ? undefined : { servers: [...servers, server] },
};

export const serverEvents: EventHandlers = {
  server_update: ({ servers }, server) => ({
    servers: servers.map((before) => (before.id === server.id ? withMemberCount(server, before) : before)),
  }),
  roles_update: (state, { server_id, roles }) =>
    changeDetails(state, server_id, (loaded) => ({ ...loaded, roles })),

  channel_create: withChannel,
  channel_update: withChannel,
  channel_delete: (state, { server_id, id }) => withoutServerChannels(state, server_id, [id]),
  category_update: (state, category) =>
    changeDetails(state, category.server_id, (loaded) => ({
      ...loaded,
      categories: withRecord(loaded.categories, category),
    })),
  category_delete: (state, { server_id, id }) =>
    changeDetails(state, server_id, (loaded) => ({
      ...loaded,
      categories: loaded.categories.filter((category) => category.id !== id),
      channels: loaded.channels.map((channel) =>
        channel.category_id === id ? { ...channel, category_id: null } : channel,
      ),
    })),
  layout_update(state, { server_id, ...told }) {
    const { categories, channels } = withOwnChange<LayoutChange>(`layout ${server_id}`, told);
    return changeDetails(state, server_id, (loaded) => applyLayoutPositions(loaded, categories, channels));
  },
};

/** A server as it came, with the best member count that is known. */
export function withMemberCount(server: Server, before: Server | undefined, loaded?: number): Server {
  const member_count = loaded ?? server.member_count ?? before?.member_count;
  return member_count === undefined ? server : { ...server, member_count };
}

/** Gives channels and categories their new places; those that aren't listed keep theirs. */
function applyLayoutPositions(
  details: ServerDetails,
  categories: LayoutChange['categories'],
  channels: LayoutChange['channels'],
): ServerDetails {
  const categoryPlaces = new Map(categories.map((place) => [place.id, place]));
  const channelPlaces = new Map(channels.map((place) => [place.id, place]));
  return {
    ...details,
    categories: categories.length
      ? details.categories.map((category) => ({ ...category, ...categoryPlaces.get(category.id) }))
      : details.categories,
    channels: channels.length
      ? details.channels.map((channel) => ({ ...channel, ...channelPlaces.get(channel.id) }))
      : details.channels,
  };
}

/** The places of both; where both have one, the newer. */
export const joinLayouts = (older: LayoutChange, newer: LayoutChange): LayoutChange => ({
  categories: joinPlaces(older.categories, newer.categories),
  channels: joinPlaces(older.channels, newer.channels),
});

const joinPlaces = <Place extends { id: Id }>(older: Place[], newer: Place[]): Place[] => [
  ...older.filter(({ id }) => !newer.some((place) => place.id === id)),
  ...newer,
];

function withChannel(state: ClientState, channel: Channel): Partial<ClientState> {
  return {
    ...changeDetails(state, channel.server_id, (loaded) => ({
      ...loaded,
      channels: withRecord(loaded.channels, channel),
    })),
    knownChannels: rememberChannel(state.knownChannels, channel.id, knownChannelEntry(channel)),
  };
}

/** The map with this in it; the map itself when it knew that: many views look at it, and most changes don't matter. */
export const rememberChannel = (
  known: ClientState['knownChannels'],
  id: Id,
  channel: KnownChannel,
): ClientState['knownChannels'] =>
  keepSame(known[id], channel) === known[id] ? known : put(known, id, channel);

/**
 * After these were deleted, or hidden from me. Their marks, messages and posts go with them, and where the channel
 * shown last isn't there any more, the first text channel takes its place. What else follows: `leaveChannels`.
 */
export function withoutServerChannels(
  state: ClientState,
  serverId: Id,
  channelIds: readonly Id[],
): Partial<ClientState> {
  const rest: Partial<ClientState> = {
    ...withoutChannels(state, [...channelIds, ...postsOf(state, channelIds)]),
    ...changeDetails(state, serverId, (loaded) => ({
      ...loaded,
      channels: loaded.channels.filter(({ id }) => !channelIds.includes(id)),
    })),
  };
  const channels = rest.details?.[serverId]?.channels;
  const last = state.lastChannel[serverId];
  const isLastThere =
    !channels ||
    !last ||
    last === MEMBERS_VIEW ||
    channels.some(({ id }) => id === last) ||
    isPostIn(rest.knownChannels ?? {}, serverId, last);
  return isLastThere
    ? rest
    : { ...rest, lastChannel: { ...state.lastChannel, [serverId]: firstTextChannel(channels)?.id } };
}

/** Nothing is kept of servers that I am no longer in: whoever comes back finds them changed. */
export function withoutServers(state: ClientState, serverIds: readonly Id[]): Partial<ClientState> {
  if (!serverIds.length) return {};
  const { knownChannels, unread, mentions, voiceStates } = state;
  // Messages and people in voice can be told of before their channel is: after this, nothing would clear their marks.
  const channels = Object.keys({ ...knownChannels, ...unread, ...mentions }).filter((id) => {
    const known = knownChannels[id];
    return !known || serverIds.includes(known.server_id);
  });
  const inVoice = valuesOf(voiceStates).filter(({ server_id }) => serverIds.includes(server_id ?? ''));
  return {
    ...withoutChannels(state, [...channels, ...inVoice.map((voice) => voice.channel_id ?? '')]),
    details: without(state.details, serverIds),
    serverErrors: without(state.serverErrors, serverIds),
  };
}

/** Posts aren't among the channels that a server lists. */
export const isPostIn = (
  known: ClientState['knownChannels'],
  serverId: Id,
  channelId: Id | undefined,
): boolean => {
  const channel = known[channelId ?? ''];
  return channel?.post === true && channel.server_id === serverId;
};

/** The posts of these forums: they are channels of their own. */
const postsOf = ({ knownChannels }: Pick<ClientState, 'knownChannels'>, forumIds: readonly Id[]): Id[] =>
  Object.keys(knownChannels).filter((id) => forumIds.includes(knownChannels[id]?.forum ?? ''));

export const firstTextChannel = (channels: readonly Channel[] = []): Channel | undefined =>
  channels.filter(({ kind }) => kind === 'text').toSorted((a, b) => a.position - b.position)[0];

export const knownChannelEntry = (channel: Pick<Channel, 'server_id' | 'name' | 'kind'>): KnownChannel => ({
  server_id: channel.server_id,
  name: channel.name,
  ...(channel.kind === 'voice' && { voice: true }),
  ...(channel.kind === 'forum' && { isForum: true }),
});
