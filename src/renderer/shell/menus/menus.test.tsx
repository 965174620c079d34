/*
 * Checks the menus of people, servers and one's own status in a browser against a test server.
 * Before each test three new accounts, an owner, a moderator and a guest, share a new server with
 * two roles. A test signs one of them in through the store, draws a menu, and compares its rows or
 * what the store holds afterwards. The helpers read the accounts from shared variables, so they
 * work only once the setup has run.
 */
import { cleanup, render } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { as, makeTrouble, serverUrl, signUp } from '../../../../tests/pages.ts';
import { PERMISSIONS } from '../../../domain/permissions.ts';
import type { Invite, Role, Server, Session, User } from '../../../domain/records.ts';
import { apiConfig } from '../../core/api/index.ts';
import { setMyStatus } from '../../core/presence/index.ts';
import { ClientStore } from '../../core/store/index.ts';
import { prefsStore, uiStore } from '../../core/stores/index.ts';
import { findMember } from '../../core/store/indexes.ts';
import { ToastHost } from '../kit/index.ts';
import { editMemberRoles } from './member-roles.ts';
import { ServerMenu } from './ServerMenu.tsx';
import { StatusMenu } from './StatusMenu.tsx';
import { UserMenu } from './UserMenu.tsx';

// Set before the first test, so that the requests of the code under test go to the test server.
apiConfig.baseUrl = serverUrl;
// Messages can be sent where conversations are shown.

const state = () => ClientStore.getState();
/**
 * Tries again as long as the check throws, so a failing `expect` inside means waiting, until the
 * time limit.
 */
const until = (check: () => void) => vi.waitFor(check);
/**
 * A menu can be anchored to a point, so no button has to be drawn for it.
 */
const at = { x: 20, y: 20 };

let owner: Session;
let mod: Session;
let guest: Session;
let server: Server;
let roles: { mod: Role; fun: Role };

// The order is forced: an invite needs the server, joining needs the code of the invite, and only
// somebody who has joined can be given a role.
beforeEach(async () => {
  [owner, mod, guest] = [await signUp('reis'), await signUp('mod'), await signUp('konuk')];
  server = (await as(owner.token, 'POST /api/servers', { name: 'Tayfa', template: 'blank' })) as Server;
  const { code } = (await as(owner.token, `POST /api/servers/${server.id}/invites`, {
    max_age: 0,
    max_uses: 0,
    reuse: false,
  })) as Invite;
  for (const { token } of [mod, guest]) await as(token, `POST /api/invites/${code}`);
  const makeRole = (name: string, permissions: number) =>
    as(owner.token, `POST /api/servers/${server.id}/roles`, { name, permissions }) as Promise<Role>;
  // Only the first role carries a right. The tests count on it ranking above the second: the
  // moderator is offered 'Neşeli' to give, but not 'Moderatör'.
  roles = { mod: await makeRole('Moderatör', PERMISSIONS.MANAGE_ROLES), fun: await makeRole('Neşeli', 0) };
  await giveRoles(mod.user, [roles.mod.id]);
});

// The stores outlive a test, so the session, the developer preference and an open question are
// cleared for the next one.
afterEach(() => {
  cleanup();
  state().signOut();
  prefsStore.getState().set({ developer: false });
  uiStore.getState().closeConfirm();
});

const giveRoles = (user: User, ids: string[]) =>
  as(owner.token, `PUT /api/servers/${server.id}/members/${user.id}/roles`, { roles: ids });

/**
 * Waits for the server's details as well, because without them useModeration knows neither roles
 * nor members and gives no rows.
 */
async function enter({ token, user }: Session): Promise<void> {
  await state().signIn(token, user);
  await until(() => expect(state().readStatesLoaded).toBe(true));
  await state().selectServer(server.id);
  await until(() => expect(state().details[server.id]).toBeDefined());
}

/** The rows of the open menu, a ticked one with its tick. */
const rows = () =>
  [...document.querySelectorAll('[role^="menuitem"]')].map(
    (row) => (row.ariaChecked === 'true' ? '✓ ' : '') + row.querySelector('.label')!.textContent,
  );
/**
 * The toast host is drawn along with the menu so that a test can find the text of a toast.
 */
const open = (menu: React.ReactNode) =>
  render(
    <>
      {menu}
      <ToastHost />
    </>,
  );
const userMenu = (user: User) => open(<UserMenu user={user} anchor={at} onClose={() => {}} />);

test('the menu of a person offers what I may do with them', async () => {
  await enter(mod);
  // Nobody gives roles to the owner, and one's own rank can't be given.
  const { unmount } = userMenu(owner.user);
  expect(rows()).toEqual([
    'Profili görüntüle',
    'Mesaj gönder',
    'Arkadaş ekle',
    'Senin için sustur',
    'Engelle',
    'Kullanıcı adını kopyala',
  ]);
  unmount();
  prefsStore.getState().set({ developer: true });
  userMenu(guest.user);
  // The guest holds no role and so stands at rank 0, below the moderator: a role row appears. The
  // last row comes from the developer preference.
  expect(rows()).toEqual([
    'Profili görüntüle',
    'Mesaj gönder',
    'Arkadaş ekle',
    'Senin için sustur',
    'Engelle',
    'Neşeli',
    'Kullanıcı adını kopyala',
    'Kimliği kopyala',
  ]);
});

test('a role that is given and taken back quickly ends as it was chosen last', async () => {
  await enter(owner);
  userMenu(guest.user);
  // Spied on after signing in, so the count below starts with the clicks.
  const requests = vi.spyOn(window, 'fetch');
  const toggle = (name: string) =>
    userEvent.click(
      [...document.querySelectorAll('[role="menuitemcheckbox"]')].find((row) => row.textContent === name)!,
    );
  // Holds back the answers to role changes until `answers.end()`, so that all three clicks fall
  // into the time of waiting.
  const answers = await makeTrouble(owner, {
    on: `PUT /api/servers/${server.id}/members/${guest.user.id}/roles`,
    hold: true,
  });
  await toggle('Neşeli');
  // The tick is there although no answer has come: the change is shown before it is confirmed.
  expect(rows()).toContain('✓ Neşeli');
  await toggle('Moderatör');
  await toggle('Neşeli');
  // The guest's roles went from none to Neşeli, then to both, and the third click left Moderatör
  // alone.
  expect(rows()).toEqual(expect.arrayContaining(['✓ Moderatör', 'Neşeli']));
  await answers.end();
  const stored = () => findMember(state().details[server.id]?.members, guest.user.id)?.roles;
  await until(() => expect(stored()).toEqual([roles.mod.id]));
  // Three clicks may cost three requests at most; fewer pass as well, so changes that wait may be
  // merged.
  expect(requests.mock.calls.filter(([url]) => String(url).endsWith('/roles')).length).toBeLessThanOrEqual(3);
  requests.mockRestore();
});

test('somebody who isn’t loaded keeps their roles', async () => {
  await enter(owner);
  const requests = vi.spyOn(window, 'fetch');
  // No member has this id, so editMemberRoles returns before it calls `update` or sends anything.
  editMemberRoles(server.id, 'kimse', (held) => [...held, roles.fun.id], '');
  expect(requests).not.toHaveBeenCalled();
  requests.mockRestore();
});

test('blocking ends a friendship, and unblocking does not bring it back', async () => {
  // Sent before the owner signs in, so that their menu can offer to accept it.
  await as(guest.token, 'POST /api/friends', { username: owner.user.username });
  await enter(owner);
  const { getByText } = userMenu(guest.user);
  await userEvent.click(getByText('Arkadaşlık isteğini kabul et'));
  await until(() => expect(rows()).toContain('Arkadaşlıktan çıkar'));
  await userEvent.click(getByText('Engelle'));
  // The dialog isn't drawn in this test, so its action is run by hand.
  await uiStore.getState().confirm!.run();
  await until(() => expect(rows()).toContain('Engeli kaldır'));
  expect(state().friends[guest.user.id]).toBeUndefined();
  await userEvent.click(getByText('Engeli kaldır'));
  // The row for adding a friend shows that the friendship stayed ended; a friend would have the
  // row for removing one.
  await until(() => expect(rows()).toEqual(expect.arrayContaining(['Arkadaş ekle', 'Engelle'])));
});

test('the owner can’t leave a server; others can, and then it’s gone', async () => {
  const menu = <ServerMenu server={server} anchor={at} onClose={() => {}} />;
  await enter(owner);
  const { getByRole, unmount } = open(menu);
  const leave = getByRole('menuitem', { name: /Sunucudan ayrıl/ });
  expect(leave.textContent).toContain('Önce sahipliği devret.');
  // Forced, because the row isn't meant to be clickable here. What counts is that no question was
  // opened.
  await userEvent.click(leave, { force: true });
  expect(uiStore.getState().confirm).toBeNull();
  unmount();
  state().signOut();

  await enter(guest);
  const { getByText, findByText } = open(menu);
  await userEvent.click(getByText('Sunucudan ayrıl'));
  // Kept in a variable so that the same action can be run twice: once with its answer lost, then
  // again.
  const { run } = uiStore.getState().confirm!;
  await makeTrouble(guest, { on: `POST /api/servers/${server.id}/leave`, drop: true, times: 1 });
  await expect(run()).rejects.toThrow();
  // They had left already: the next try says so.
  await run();
  expect(state().servers.map(({ id }) => id)).not.toContain(server.id);
  await findByText('Tayfa sunucusundan ayrıldın');
});

test('a status of my own is set in the dialog and cleared in the menu', async () => {
  await enter(owner);
  await setMyStatus({ custom_status: null });
  const onClose = vi.fn();
  const { getByText, getByRole, unmount } = open(<StatusMenu anchor={at} onClose={onClose} />);
  await userEvent.click(getByText('Özel durum ayarla'));
  await userEvent.fill(getByRole('textbox', { name: 'Özel durum yazısı' }), '  çay molası ');
  await userEvent.click(getByRole('radio', { name: 'Temizleme' }));
  // From the radio button two tabs lead to the button that Enter presses, so this line depends on
  // the order of focus in the dialog.
  await userEvent.keyboard('{Tab}{Tab}{Enter}');
  await until(() => expect(onClose).toHaveBeenCalled());
  // The spaces around the text are gone, and the choice 'Temizleme' leaves the status without an
  // end.
  expect(state().myPresence.custom_status).toEqual({ text: 'çay molası', emoji: null, expires_at: null });
  unmount();
  const menu = open(<StatusMenu anchor={at} onClose={() => {}} />);
  await userEvent.click(menu.getByText('Özel durumu temizle'));
  await until(() => expect(state().myPresence.custom_status).toBeNull());
});
