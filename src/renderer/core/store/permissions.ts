/** My rights, as hooks that give the same answer until it really changes. */
import {
  channelPermissions,
  computeServerPermissions,
  DM_PERMISSIONS,
  NO_PERMISSIONS,
  type ServerPermissions,
} from '../../../domain/permissions.ts';
import type { Bits, Channel, Id, Member, Role } from '../../../domain/records.ts';
import { serverNow } from '../server-time.ts';
import { findMember } from './indexes.ts';
import { ClientStore } from './client-store.ts';
import type { ClientState } from './types.ts';

/**
 * Selects through the plain function below, which hands back the very same object while my rights
 * are equal, so a new member list alone doesn't look like a change to the component.
 */
export const useServerPermissions = (serverId: Id | null | undefined): ServerPermissions =>
  ClientStore((state) => serverPermissionsIn(state, serverId));

/**
 * The second form has no overwrites at all, which is why they are looked for with `in` before they
 * are read.
 */
type Place = (Pick<Channel, 'overwrites'> & { server_id: Id | null }) | { server_id?: null };

/** Takes a conversation too: a channel without a server. */
export const useChannelPermissions = (channel: Place | null | undefined): Bits =>
  ClientStore((state) => (channel ? channelPermissionsIn(state, channel) : 0));

type Loaded = Pick<ClientState, 'servers' | 'details' | 'me'>;

/** Nothing while the server isn't loaded. */
export function channelPermissionsIn(state: Loaded, channel: Place): Bits {
  const { me, details } = state;
  const serverId = channel.server_id;
  if (!me) return 0;
  // Checked before any server is looked up: a conversation has no roles or overwrites to compute
  // from.
  if (!serverId) return DM_PERMISSIONS;
  return channelPermissions(
    serverPermissionsIn(state, serverId),
    serverId,
    findMember(details[serverId]?.members, me.id),
    me.id,
    'overwrites' in channel ? channel.overwrites : [],
  );
}

/** The last answer for each server, owner and user, and the lists that it was computed from. */
const answers = new Map<string, { roles: Role[]; members: Member[]; permissions: ServerPermissions }>();

function serverPermissionsIn(
  { servers, details, me }: Loaded,
  serverId: Id | null | undefined,
): ServerPermissions {
  const server = servers.find(({ id }) => id === serverId);
  const loaded = serverId ? details[serverId] : undefined;
  if (!server || !loaded || !me) return NO_PERMISSIONS;
  const { roles, members } = loaded;
  // The owner is part of the key because a new owner changes neither list, and the old answer
  // would still match.
  const key = `${server.id}|${server.owner_id}|${me.id}`;
  const last = answers.get(key);
  // Compared by identity, so whoever changes roles or members must put a new array in the state.
  if (last?.roles === roles && last.members === members) return last.permissions;
  const member = findMember(members, me.id);
  const permissions = computeServerPermissions(server, roles, member, me.id, serverNow());
  // When somebody else joins, `members` is new but my rights come out equal: the old object is
  // kept, stored with the new lists, and the next call returns early.
  const same = last && isSame(last.permissions, permissions) ? last.permissions : permissions;
  answers.set(key, { roles, members, permissions: same });
  return same;
}

/**
 * A field added to the rights must be compared here too, or a change in it alone would stay hidden
 * behind the old object.
 */
const isSame = (a: ServerPermissions, b: ServerPermissions): boolean =>
  a.perms === b.perms && a.top === b.top && a.owner === b.owner && a.timedOut === b.timedOut;
