/** Finding and naming things in the store. */
import type { Channel, DmChannel, Id, Role, User } from '../../../domain/records.ts';
import { displayNameWithNote } from '../people/notes-store.ts';
import { findMember } from './indexes.ts';
import { channelTokensToText, emojiTokensToShortcodes, roleTokensToText } from '../tokens/index.ts';
import { translate } from '../translate.ts';
import { peek, valuesOf } from './client-store.ts';
import type { ClientState } from './types.ts';

export const TR_COLLATOR = new Intl.Collator('tr');

export const compareByDisplayName = (a: { user: User }, b: { user: User }): number =>
  TR_COLLATOR.compare(a.user.display_name, b.user.display_name);

export const isDnd = (): boolean => peek().myPresence.status === 'dnd';

export function findUser(userId: Id): User | undefined {
  const { me, details, friends, dms } = peek();
  if (me?.id === userId) return me;
  // Each connection tells of friends anew; servers may not have been loaded since.
  const friend = friends[userId]?.user;
  if (friend) return friend;
  for (const { members } of valuesOf(details)) {
    const member = findMember(members, userId);
    if (member) return member.user;
  }
  return valuesOf(dms)
    .flatMap((dm) => dm.recipients)
    .find((user) => user.id === userId);
}

/** The nickname in the server, else the person's own display name. */
export const displayNameIn = (
  serverId: Id | null | undefined,
  user: Pick<User, 'id' | 'display_name'>,
  { details }: Pick<ClientState, 'details'> = peek(),
): string => findMember(details[serverId ?? '']?.members, user.id)?.nick || user.display_name;

/** Somebody of the place that is open, by the name that mentions use. */
export function findUserNamed(username: string): User | undefined {
  const { me, currentServerId, details, dms } = peek();
  const members = details[currentServerId ?? '']?.members.map(({ user }) => user);
  const people = members ?? valuesOf(dms).flatMap((dm) => dm.recipients);
  return [...people, me].find((user) => user?.username === username) ?? undefined;
}

export const dmDisplayName = (dm: Pick<DmChannel, 'name' | 'recipients'>): string =>
  dm.name || dm.recipients.map(displayNameWithNote).join(', ') || translate('Boş grup');

/** A message text as people read it: tokens become ":name:", "#channel" and "@role". */
export function displayText(content: string, channelId?: Id): string {
  const roles = channelId
    ? rolesForChannel(channelId)
    : valuesOf(peek().details).flatMap((details) => details.roles);
  return roleTokensToText(channelTokensToText(emojiTokensToShortcodes(content), channelNameById), roles);
}

export const channelNameById = (channelId: Id): string | undefined =>
  peek().knownChannels[channelId]?.name ?? channelById(channelId)?.name;

export const rolesForChannel = (channelId: Id): Role[] => {
  // Forum posts aren't among the loaded channels.
  const serverId = peek().knownChannels[channelId]?.server_id ?? channelById(channelId)?.server_id;
  return (serverId && peek().details[serverId]?.roles) || [];
};

export function serverMemberCount(
  serverId: Id,
  { details, servers }: Pick<ClientState, 'details' | 'servers'> = peek(),
): number | undefined {
  return details[serverId]?.members.length ?? servers.find((server) => server.id === serverId)?.member_count;
}

export const channelById = (channelId: Id): Channel | undefined => {
  for (const { channels } of valuesOf(peek().details)) {
    const channel = channels.find(({ id }) => id === channelId);
    if (channel) return channel;
  }
  return undefined;
};

export const serverOfChannel = (channelId: Id): Id | undefined => channelById(channelId)?.server_id;

/** Forum posts aren't among the channels of their server. */
export function serverOfPost(postId: Id): Id | undefined {
  const known = peek().knownChannels[postId];
  return known?.post ? known.server_id : undefined;
}
