/*
 * Tests the members page in a browser with accounts and roles made through the API. The three
 * tests cover which buttons the viewer gets for whom, quick role changes in a row, and the search.
 * Each starts from `manage`, which sets up the server, its owner and the viewer with the given
 * permissions.
 */
import { cleanup, screen, within } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { as, signUp } from '../../../../tests/pages.ts';
import { PERMISSIONS as P } from '../../../domain/permissions.ts';
import type { Invite, Member, Role, ServerPayload } from '../../../domain/records.ts';
import { leaveChat } from '../../messaging/composer/chat-for-tests.ts';
import { click, manage } from '../server-settings/manager-for-tests.tsx';

afterEach(() => {
  cleanup();
  leaveChat();
});

/**
 * Looks only at the name in bold, then climbs to the row, so that what is queried next stays
 * within that member.
 */
const rowOf = async (name: string) =>
  within(
    (await screen.findByText(name, { selector: '.member-manage-row strong' })).closest('.member-manage-row')!,
  );

test('only what is below me can be given, taken and moderated', async () => {
  const { order, serverId, owner, me, mine, lower } = await manage(
    'members',
    P.MANAGE_ROLES | P.KICK_MEMBERS,
  );
  const { code } = (await order(`POST /api/servers/${serverId}/invites`, {})) as Invite;
  const [equal, guest] = [await signUp('denk'), await signUp('konuk')];
  for (const { token } of [equal, guest]) await as(token, `POST /api/invites/${code}`);
  // The request carries the member's full set of roles, not a change to it.
  const setRoles = (userId: string, roles: Role[]) =>
    order(`PUT /api/servers/${serverId}/members/${userId}/roles`, { roles: roles.map(({ id }) => id) });
  // The equal and the owner get `lower` as well. It is a role the viewer can take from the guest,
  // so the missing buttons must come from who they are, not from having nothing to take.
  await setRoles(equal.user.id, [mine, lower]);
  await setRoles(owner.user.id, [lower]);
  await setRoles(guest.user.id, [lower]);
  // The owner, the viewer, the equal and the guest.
  await screen.findByRole('heading', { name: 'Üyeler (4)' });

  const buttonsOf = async (name: string) =>
    (await rowOf(name)).queryAllByRole('button').map((button) => button.ariaLabel);
  // The guest's roles were set last, so once this row is right the others can be read without
  // waiting.
  await vi.waitFor(async () =>
    expect(await buttonsOf(guest.user.display_name)).toEqual(['Üye rolünü al', 'Moderasyon']),
  );
  expect(await buttonsOf(equal.user.display_name)).toEqual([]);
  expect(await buttonsOf(owner.user.display_name)).toEqual([]);
  // My own, but never the role that makes me what I am.
  expect(await buttonsOf(me.user.display_name)).toEqual(['Rol ver']);
});

test('roles taken one after the other stay away', async () => {
  const { order, serverId, me, lower } = await manage('members', P.MANAGE_ROLES);
  const { id } = (await order(`POST /api/servers/${serverId}/roles`, { name: 'Konuk' })) as Role;
  // Asks the server, since the page may show a change before it is stored.
  const stored = async () =>
    ((await order(`GET /api/servers/${serverId}`)) as ServerPayload).members.find(
      ({ user }: Member) => user.id === me.user.id,
    )!.roles;
  const before = await stored();
  await order(`PUT /api/servers/${serverId}/members/${me.user.id}/roles`, {
    roles: [...before, lower.id, id],
  });
  await screen.findByRole('button', { name: 'Konuk rolünü al' });
  // Quicker than the server answers
  for (const name of ['Konuk rolünü al', 'Üye rolünü al']) screen.getByRole('button', { name }).click();
  // Had the second request been built from the roles before the first, one of the two would be
  // back here.
  await vi.waitFor(async () => expect(await stored()).toEqual(before));
  expect(screen.queryByRole('button', { name: /rolünü al$/ })).toBeNull();
});

test('people are found by name and handle; the title still counts all', async () => {
  const { owner } = await manage('members', P.KICK_MEMBERS);
  const field = await screen.findByRole('searchbox', { name: 'Üye ara' });
  // The full handle, with "@" and tag, has to match one person, while the title goes on counting
  // both.
  await userEvent.fill(field, `@${owner.user.username}#${owner.user.tag}`);
  await vi.waitFor(() => expect(document.querySelectorAll('.member-manage-row')).toHaveLength(1));
  await screen.findByRole('heading', { name: 'Üyeler (2)' });
  await userEvent.fill(field, 'kimse değil');
  await screen.findByText('Eşleşen üye yok.');
  await click('button', 'Aramayı temizle');
});
