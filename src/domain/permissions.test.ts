/*
 * Checks how role bits add up to rights in a server, how a channel's overwrites then change them,
 * and which role gives a name its colour and emoji. The server cases start from roles, the channel
 * cases from a ready-made result, so that they exercise the overwrites alone.
 */
import { describe, expect, test } from 'vitest';
import {
  ALL_PERMISSIONS,
  PERMISSIONS as P,
  channelPermissions,
  computeServerPermissions,
  memberRoleColor,
  memberRoleIcon,
  outranks,
} from './permissions.ts';
import type { PermissionOverwrite, Role } from './records.ts';

/**
 * A role with the server's own id counts for everybody, which is why `s` is also a role below.
 */
const server = { id: 's', owner_id: 'boss' };
const role = (id: string, permissions: number, position = 1): Role => ({
  id,
  permissions,
  position,
  name: id,
  color: null,
  secondary_color: null,
  hoist: false,
  mentionable: false,
  icon: null,
});
/**
 * A minute ahead, so the timeout still runs when it is compared with the current time.
 */
const soon = new Date(Date.now() + 60_000).toISOString();
const base = P.VIEW_CHANNEL | P.CONNECT;
/**
 * Bit 25 lies above the highest defined one, bit 20, so the mask with ALL_PERMISSIONS drops it.
 */
const roles = [role('s', base, 0), role('admin', P.ADMINISTRATOR, 9), role('high', 1 << 25, 4)];

describe('server permissions', () => {
  test.each([
    ['the owner has all, even without a role and timed out', 'boss', [], soon, ALL_PERMISSIONS, 2 ** 53 - 1],
    ['an administrator has all and is never timed out', 'me', ['admin'], soon, ALL_PERMISSIONS, 9],
    ['a timed-out member only sees', 'me', ['high'], soon, P.VIEW_CHANNEL, 4],
    ['unknown bits are dropped', 'me', ['high'], null, base, 4],
  ])('%s', (_, id, held, timeout_until, perms, top) => {
    const result = computeServerPermissions(server, roles, { roles: held, timeout_until }, id);
    expect(result).toMatchObject({ perms, top });
    // Against a position equal to `top` only the owner flag can win, since equals don't outrank
    // each other.
    expect(outranks(result, top)).toBe(id === 'boss');
  });
});

describe('channel permissions', () => {
  const on = (target_id: string, allow: number, deny: number): PermissionOverwrite => ({
    kind: target_id === 'me' ? 'member' : 'role',
    target_id,
    allow,
    deny,
  });
  const { VIEW_CHANNEL: VIEW, SEND_MESSAGES: SEND } = P;
  // Allows and denies of all held roles are merged before they apply, so their order doesn't
  // matter: (2048 & ~64) | 64 gives 2112.
  test.each<[string, PermissionOverwrite[], number]>([
    ['a deny for everyone hides the channel', [on('s', 0, VIEW)], 0],
    ['one role allowing beats another denying', [on('a', SEND, 0), on('b', 0, SEND)], VIEW | SEND],
    ['the member’s own deny comes last', [on('a', SEND, 0), on('me', 0, SEND)], VIEW],
    ['one step’s allow beats its own deny', [on('me', SEND, SEND)], VIEW | SEND],
    ['roles that the member lacks do not count', [on('c', SEND, VIEW)], VIEW],
    ['an overwrite cannot grant more than channel rights', [on('me', P.KICK_MEMBERS, 0)], VIEW],
  ])('%s', (_, overwrites, expected) => {
    const member = { roles: ['a', 'b'] };
    const plain = { perms: VIEW, top: 1, owner: false };
    expect(channelPermissions(plain, 's', member, 'me', overwrites)).toBe(expected);
    const timedOut = { ...plain, timedOut: true };
    // A timeout masks the finished result: 2112 becomes 2048, and a hidden channel stays 0.
    expect(channelPermissions(timedOut, 's', member, 'me', overwrites)).toBe(expected & VIEW);
    const administrator = { ...plain, perms: ALL_PERMISSIONS };
    // The administrator bit returns before any overwrite is read.
    expect(channelPermissions(administrator, 's', member, 'me', overwrites)).toBe(ALL_PERMISSIONS);
  });
});

test('a name takes the colour of the highest role that has one', () => {
  // The highest role has no colour, so the search passes on to `mid`.
  const coloured = [
    { ...role('low', 0, 1), color: '#111111' },
    { ...role('mid', 0, 2), color: '#222222', secondary_color: '#333333' },
    role('top', 0, 3),
  ];
  expect(memberRoleColor(coloured, { roles: ['low', 'mid', 'top'] })).toBe('#222222 #333333');
});

test('the emoji after a name is that of the highest role that has one', () => {
  const roles = [
    { ...role('low', 0, 1), icon: '🌱' },
    { ...role('mid', 0, 2), icon: '🛡️' },
    role('top', 0, 3),
  ];
  expect(memberRoleIcon(roles, { roles: ['low', 'mid', 'top'] })?.icon).toBe('🛡️');
  expect(memberRoleIcon(roles, { roles: ['top'] })).toBeUndefined();
});
