/**
 * Who may do what. The page asks these functions to show or hide an action, the server asks the same ones to
 * allow or refuse it.
 */
import type { Bits, Channel, Id, Member, PermissionOverwrite, Role, Server } from './records.ts';

export const PERMISSIONS = {
  ADMINISTRATOR: 1,
  MANAGE_SERVER: 2,
  MANAGE_ROLES: 4,
  MANAGE_CHANNELS: 8,
  KICK_MEMBERS: 16,
  CREATE_INVITE: 32,
  SEND_MESSAGES: 64,
  MANAGE_MESSAGES: 128,
  CONNECT: 256,
  SPEAK: 512,
  STREAM: 1024,
  VIEW_CHANNEL: 2048,
  MOVE_MEMBERS: 4096,
  BAN_MEMBERS: 8192,
  MODERATE_MEMBERS: 16384,
  VIEW_AUDIT_LOG: 32768,
  MANAGE_NICKNAMES: 65536,
  MANAGE_EMOJIS: 131072,
  MANAGE_EVENTS: 262144,
  MUTE_MEMBERS: 524288,
  DEAFEN_MEMBERS: 1048576,
} as const;

const P = PERMISSIONS;

export const ALL_PERMISSIONS: Bits = Object.values(P).reduce<Bits>((all, bit) => all | bit, 0);
/** All that a timed-out member keeps. */
const TIMED_OUT_PERMISSIONS: Bits = P.VIEW_CHANNEL;
/** The only bits that a channel's overwrites can grant or take away. */
export const OVERWRITE_BITS: Bits =
  P.VIEW_CHANNEL | P.SEND_MESSAGES | P.MANAGE_MESSAGES | P.CONNECT | P.SPEAK | P.STREAM;
/** What everybody may do in direct and group conversations. */
export const DM_PERMISSIONS: Bits = P.VIEW_CHANNEL | P.SEND_MESSAGES | P.CONNECT | P.SPEAK | P.STREAM;
/** What a new server's @everyone role allows. */
export const EVERYONE_PERMISSIONS: Bits = DM_PERMISSIONS | P.CREATE_INVITE;

export interface ServerPermissions {
  perms: Bits;
  /** Position of the highest role; the owner stands above every position. */
  top: number;
  owner: boolean;
  timedOut?: boolean;
}

export const NO_PERMISSIONS: ServerPermissions = { perms: 0, top: 0, owner: false };

type Ranked = Pick<Member, 'roles' | 'timeout_until'>;

/** By the server's clock: that of a page's computer may show anything. */
export const isTimedOut = (member: Pick<Member, 'timeout_until'> | undefined, now: number): boolean =>
  Date.parse(member?.timeout_until ?? '') > now;

export function computeServerPermissions(
  server: Pick<Server, 'id' | 'owner_id'>,
  roles: readonly Pick<Role, 'id' | 'permissions' | 'position'>[],
  member: Ranked | undefined,
  meId: Id,
  now = Date.now(),
): ServerPermissions {
  if (server.owner_id === meId) return { perms: ALL_PERMISSIONS, top: Number.MAX_SAFE_INTEGER, owner: true };
  let bits = 0;
  let top = 0;
  for (const role of roles) {
    if (role.id !== server.id && !member?.roles.includes(role.id)) continue;
    bits |= role.permissions;
    top = Math.max(top, role.position);
  }
  const administrator = (bits & P.ADMINISTRATOR) !== 0;
  const timedOut = !administrator && isTimedOut(member, now);
  const perms = administrator ? ALL_PERMISSIONS : bits & (timedOut ? TIMED_OUT_PERMISSIONS : ALL_PERMISSIONS);
  return { perms, top, owner: false, timedOut };
}

/** True when every one of the asked bits is held. */
export const hasPermission = (permissions: Pick<ServerPermissions, 'perms'>, bits: Bits): boolean =>
  (permissions.perms & bits) === bits;

/** True when the holder may act on a member or role at this position; equals don't outrank each other. */
export const outranks = (permissions: ServerPermissions, position: number): boolean =>
  permissions.owner || permissions.top > position;

export function channelPermissions(
  permissions: ServerPermissions,
  serverId: Id,
  member: Pick<Member, 'roles'> | undefined,
  userId: Id,
  overwrites: readonly PermissionOverwrite[] = [],
): Bits {
  if (permissions.owner || permissions.perms & P.ADMINISTRATOR) return ALL_PERMISSIONS;
  const everyone = overwrites.find((o) => o.kind === 'role' && o.target_id === serverId);
  const own = overwrites.find((o) => o.kind === 'member' && o.target_id === userId);
  let ofRoles = { allow: 0, deny: 0 };
  for (const o of overwrites) {
    if (o.kind !== 'role' || o.target_id === serverId || !member?.roles.includes(o.target_id)) continue;
    ofRoles = { allow: ofRoles.allow | o.allow, deny: ofRoles.deny | o.deny };
  }
  let bits = [everyone, ofRoles, own].reduce(applyOverwrite, permissions.perms);
  if (permissions.timedOut) bits &= TIMED_OUT_PERMISSIONS;
  return bits & P.VIEW_CHANNEL ? bits : 0;
}

/** Within one step an allow beats a deny. */
const applyOverwrite = (bits: Bits, step: { allow: Bits; deny: Bits } | undefined): Bits =>
  step ? (bits & ~(step.deny & OVERWRITE_BITS)) | (step.allow & OVERWRITE_BITS) : bits;

/** Who looks after a place writes there at once: slow mode doesn't hold them, nor rules still to be accepted. */
export const looksAfter = (held: Bits): boolean => (held & (P.MANAGE_CHANNELS | P.MANAGE_MESSAGES)) !== 0;

export const isPrivateChannel = (channel: Pick<Channel, 'server_id' | 'overwrites'>): boolean =>
  channel.overwrites.some(
    (o) => o.kind === 'role' && o.target_id === channel.server_id && (o.deny & P.VIEW_CHANNEL) !== 0,
  );

export const memberRolesByPosition = (
  roles: readonly Role[],
  member: Pick<Member, 'roles'> | undefined,
): Role[] =>
  member
    ? roles.filter((role) => member.roles.includes(role.id)).toSorted((a, b) => b.position - a.position)
    : [];

/** The colour a member's name is drawn in: one colour, or the two stops of a gradient joined by a blank. */
export function memberRoleColor(
  roles: readonly Role[],
  member: Pick<Member, 'roles'> | undefined,
): string | undefined {
  const role = memberRolesByPosition(roles, member).find((r) => r.color);
  return role && roleColorCss(role);
}

/** Whose emoji stands after a member's name: the highest role that has one. */
export const memberRoleIcon = (
  roles: readonly Role[],
  member: Pick<Member, 'roles'> | undefined,
): (Role & { icon: string }) | undefined =>
  memberRolesByPosition(roles, member).find((role): role is Role & { icon: string } => Boolean(role.icon));

export function roleColorCss(role: Pick<Role, 'color' | 'secondary_color'>): string | undefined {
  if (!role.color) return undefined;
  return role.secondary_color ? `${role.color} ${role.secondary_color}` : role.color;
}
