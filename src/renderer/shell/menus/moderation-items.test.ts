/*
 * Checks which moderation rows a member's menu offers, by calling moderationMenuItems with made-up
 * records and comparing labels. The viewer 'ben' stands at rank 2 and may time out and ban but not
 * kick, so no kick row is expected.
 */
import { expect, test } from 'vitest';
import { PERMISSIONS } from '../../../domain/permissions.ts';
import type { Role } from '../../../domain/records.ts';
import { member, server } from '../../core/store/records-for-tests.ts';
import { moderationMenuItems } from './moderation-items.tsx';

const role = (id: string, position: number, permissions = 0) => ({ id, position, permissions }) as Role;
/**
 * Far enough ahead that the timeout still counts as running.
 */
const TIMED_OUT = { timeout_until: '2999-01-01T00:00:00.000Z' };

test.each([
  ['myself', member('ben'), []],
  ['the owner', member('veli'), []],
  ['somebody of my rank', member('can', { roles: ['mod'] }), []],
  ['an administrator', member('can', { roles: ['admin'] }), ['Yasakla']],
  ['a member', member('can'), ['Zaman aşımı uygula', 'Yasakla']],
  ['somebody timed out', member('can', TIMED_OUT), ['Zaman aşımını kaldır', 'Yasakla']],
])('what I may do with %s', (_, who, expected) => {
  const mine = {
    perms: PERMISSIONS.MODERATE_MEMBERS | PERMISSIONS.BAN_MEMBERS,
    top: 2,
    owner: false,
    timedOut: false,
  };
  // The role 'masa' has the server's id and so applies to everybody. 'admin' at 1 is below the
  // viewer's 2, so a ban is offered, but its right rules out a timeout.
  const roles = [role('masa', 0), role('mod', 2), role('admin', 1, PERMISSIONS.ADMINISTRATOR)];
  const items = moderationMenuItems(server('masa'), mine, roles, who, 'ben');
  expect(items.map((item) => 'label' in item && item.label)).toEqual(expected);
});
