/*
 * Drives the small profile card and the whole profile in a browser, with requests going to the
 * test server. Each test gets three new accounts; what should exist beforehand is mostly set up
 * with direct requests, then `enter` signs the client in as the first account and `show` renders
 * the rows and hosts. Checks read the page, the client's state, or the server again where it
 * matters what was really stored. The client's state lives outside of React, so it is signed out
 * after each test.
 */
import { cleanup, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { as, makeTrouble, serverUrl, signUp } from '../../../../tests/pages.ts';
import type { Invite, Server, Session, User, UserNote } from '../../../domain/records.ts';
import { apiConfig } from '../../core/api/index.ts';
import { setBlockedList } from '../../core/people/index.ts';
import { ClientStore } from '../../core/store/index.ts';
import { openProfile, uiStore } from '../../core/stores/index.ts';
import { ConfirmDialogHost, ToastHost } from '../../shell/kit/index.ts';
import { usePersonPopups } from '../../shell/person-popups.tsx';
import '../../shell/theme/theme.css';
import { ProfileModalHost, setupProfiles } from '../index.ts';

apiConfig.baseUrl = serverUrl;
setupProfiles();

const state = () => ClientStore.getState();
const until = (check: () => unknown) => vi.waitFor(check);
const press = (keys: string) => userEvent.keyboard(keys);
const card = () => document.querySelector<HTMLElement>('.profile-popover');
const whole = () => document.querySelector<HTMLElement>('.whole-profile');
const note = () => screen.findByLabelText<HTMLTextAreaElement>(/^Not/);

let me: Session;
let other: Session;
let third: Session;

beforeEach(async () => {
  await page.viewport(1000, 700);
  [me, other, third] = [await signUp('ben'), await signUp('sen'), await signUp('o')];
});

afterEach(() => {
  cleanup();
  // Unmounting doesn't empty the stores, which the next test would otherwise find still signed in.
  state().signOut();
  uiStore.getState().closeConfirm();
});

/**
 * Signing in alone isn't enough: the tests go on only once the read states have arrived too.
 */
async function enter(): Promise<void> {
  await state().signIn(me.token, me.user);
  await until(() => expect(state().readStatesLoaded).toBe(true));
}

/**
 * The username is the button's whole text. `openCard` finds the row by it, and the focus checks
 * compare it with the focused element.
 */
function Opener({ user }: { user: User }) {
  const { button, popups } = usePersonPopups({ user, serverId: null });
  return (
    <>
      <button type="button" {...button}>
        {user.username}
      </button>
      {popups}
    </>
  );
}

/**
 * Two boxes that scroll, each made tall by a filler of 1000 px; only the first holds the rows.
 * Without people it still mounts the hosts, which is enough for `openProfile`.
 */
const show = (...people: User[]) =>
  render(
    <>
      <div data-testid="list" style={{ height: 200, overflow: 'auto' }}>
        {people.map((user) => (
          <Opener key={user.id} user={user} />
        ))}
        <div style={{ height: 1000 }} />
      </div>
      <div data-testid="elsewhere" style={{ height: 100, overflow: 'auto' }}>
        <div style={{ height: 1000 }} />
      </div>
      <ProfileModalHost />
      <ConfirmDialogHost />
      <ToastHost />
    </>,
  );

/**
 * Resolves when the card is in the page. What comes from the server may follow later, so the tests
 * wait for such values themselves.
 */
async function openCard({ username }: User): Promise<void> {
  await userEvent.click(screen.getByRole('button', { name: username }));
  await until(() => expect(card()).not.toBeNull());
}

/**
 * Asks the server rather than the client, so that a note counts only once it was really saved.
 */
const storedNotes = async () =>
  ((await as(me.token, 'GET /api/users/@me/notes')) as UserNote[]).map((record) => record.note);

test('Escape takes back what was typed in the note, and then closes the card; leaving saves', async () => {
  await enter();
  show(other.user);
  await openCard(other.user);
  await userEvent.click(await note());
  // The first Escape belongs to the field, so the card must still be there for the next check and
  // the next typing.
  await press('yanlış{Escape}');
  expect(await note()).toHaveProperty('value', '');
  await press('doğru');
  // A press near the lower left corner of the 1000 by 700 window lies outside the card. It closes
  // the card, and the note is saved in leaving.
  await userEvent.click(document.body, { position: { x: 5, y: 690 }, force: true });
  expect(card()).toBeNull();
  await until(async () => expect(await storedNotes()).toEqual(['doğru']));

  await openCard(other.user);
  await until(async () => expect(await note()).toHaveProperty('value', 'doğru'));
  // Nothing was typed this time, so a single Escape closes the card and the focus goes back to the
  // row.
  await press('{Escape}');
  expect(card()).toBeNull();
  expect(document.activeElement?.textContent).toBe(other.user.username);
});

test('a deleted note doesn’t come back with the profile, and one that couldn’t be saved waits for the next time', async () => {
  await as(me.token, `PUT /api/users/@me/notes/${other.user.id}`, { note: 'eski' });
  await enter();
  show(other.user);
  await openCard(other.user);
  await until(async () => expect(await note()).toHaveProperty('value', 'eski'));
  // While the answer is held back, the profile on show is the old one with 'eski' in it. The
  // emptied field is checked in just that gap, and only then is the request let go.
  const profile = await makeTrouble(me, { on: `GET /api/users/${other.user.id}/profile`, hold: true });
  await userEvent.clear(await note());
  await press('{Control>}{Enter}{/Control}');
  // The old profile is still shown then.
  await profile.met();
  expect(await note()).toHaveProperty('value', '');
  await profile.end();

  // Saving fails once with a 500. The text must outlive the closed card and show up in the next
  // one, where saving it again succeeds.
  const refusal = await makeTrouble(me, { on: `PUT /api/users/@me/notes/${other.user.id}`, status: 500 });
  await userEvent.fill(await note(), 'gitmez');
  await userEvent.click(document.body, { position: { x: 5, y: 690 }, force: true });
  expect(card()).toBeNull();
  await refusal.met();
  await refusal.end();
  await screen.findByText('Beklenmeyen bir hata oluştu.');
  await openCard(other.user);
  await until(async () => expect(await note()).toHaveProperty('value', 'gitmez'));
  await userEvent.click(await note());
  await press('{Control>}{Enter}{/Control}');
  await until(async () => expect(await storedNotes()).toEqual(['gitmez']));
});

test('a card goes with its row, and closes when that is out of sight unless somebody is writing', async () => {
  await enter();
  show(other.user);
  // Resolves on the scroll event, which comes some time after scrollTop is set. It listens in the
  // capture phase because the scroll of an element doesn't bubble up to the window.
  const scroll = (where: string, top: number) =>
    new Promise((resolve) => {
      window.addEventListener('scroll', resolve, { capture: true, once: true });
      screen.getByTestId(where).scrollTop = top;
    });
  await openCard(other.user);
  // This box doesn't contain the row, so its scrolling can't move the row and leaves the card
  // alone.
  await scroll('elsewhere', 500);
  expect(card()).not.toBeNull();
  await userEvent.fill(await screen.findByLabelText(/kullanıcısına mesaj$/), 'yarım');
  // The list is 200 px high, so at 500 the row is out of sight; only the half-written message
  // keeps the card open.
  await scroll('list', 500);
  expect(card()).not.toBeNull();
  await userEvent.clear(screen.getByLabelText(/kullanıcısına mesaj$/));
  // Has to differ from the 500 before: setting the same scrollTop fires no event, and the promise
  // would never resolve.
  await scroll('list', 600);
  await until(() => expect(card()).toBeNull());
});

test('a dialog takes the place of the card, and leads back to what had opened it', async () => {
  await enter();
  show(other.user);
  await openCard(other.user);
  await userEvent.click(screen.getByRole('button', { name: 'Diğer' }));
  await userEvent.click(await screen.findByText('Engelle'));
  await until(() => expect(card()).toBeNull());
  // Escape closes the dialog. The card is gone by then, so the focus has to reach the row that had
  // opened it.
  await press('{Escape}');
  await until(() => expect(document.activeElement?.textContent).toBe(other.user.username));
});

test('settings that are opened by their key don’t lie under the card', async () => {
  await enter();
  show(other.user);
  await openCard(other.user);
  // A bare element with this attribute is enough, as the card watches the document for it.
  render(<div data-screen />);
  await until(() => expect(card()).toBeNull());
});

test('whoever takes messages only from friends says so on the next card too, until we are friends', async () => {
  await as(other.token, 'PATCH /api/me', { dm_privacy: 'friends' });
  await enter();
  show(other.user);
  await openCard(other.user);
  const field = await screen.findByLabelText(/kullanıcısına mesaj$/);
  await until(() => expect(document.activeElement).toBe(field));
  await press('selam{Enter}');
  await screen.findByRole('status');
  await press('{Escape}');
  await openCard(other.user);
  // Checked without waiting: the next card must know of the refusal from the start, without
  // another try at sending.
  expect(card()!.querySelector('[role=status]')).not.toBeNull();

  await as(me.token, 'POST /api/friends', { username: `${other.user.username}#${other.user.tag}` });
  await as(other.token, `POST /api/friends/${me.user.id}/accept`);
  await userEvent.fill(await screen.findByLabelText(/kullanıcısına mesaj$/), 'selam');
  await press('{Enter}');
  await until(() => expect(card()).toBeNull());
  await until(async () => expect(await as(other.token, 'GET /api/dms')).toHaveLength(1));
});

/**
 * The labels in their order on the page, or an empty list when no profile is open.
 */
const tabs = () => screen.queryAllByRole('tab').map((tab) => tab.textContent);

test('the whole profile shows what there is to know, and a mutual friend in the same window', async () => {
  const befriend = async (a: Session, b: Session) => {
    await as(a.token, 'POST /api/friends', { username: `${b.user.username}#${b.user.tag}` });
    await as(b.token, `POST /api/friends/${a.user.id}/accept`);
  };
  await befriend(me, third);
  await befriend(other, third);
  await enter();
  show(other.user);
  screen.getByRole('button', { name: other.user.username }).focus();
  openProfile(other.user, { tab: 'friends' });
  await until(() => expect(tabs()[2]).toBe('1 ortak arkadaş'));
  const selected = () => screen.getByRole('tab', { selected: true }).id;
  await until(() => expect(document.activeElement?.id).toBe('profile-tab-friends'));
  // From the third of four tabs, three steps to the left go over the first one and around to the
  // last. Home and two steps to the right then lead back to the third.
  await press('{ArrowLeft}{ArrowLeft}{ArrowLeft}');
  expect(selected()).toBe('profile-tab-servers');
  await press('{Home}{ArrowRight}{ArrowRight}');
  expect(selected()).toBe('profile-tab-friends');

  await userEvent.click(screen.getByRole('button', { name: /profilini aç$/ }));
  await until(() => expect(whole()!.querySelector('h2')!.textContent).toBe(third.user.display_name));
  // The friend's profile starts on its first tab instead of keeping the one that was chosen for
  // the person before.
  expect(selected()).toBe('profile-tab-activity');
  // The button that was pressed goes away with the old content, yet the focus must not fall out of
  // the window.
  expect(whole()!.contains(document.activeElement)).toBe(true);

  await userEvent.click(await note());
  // As on the card, the first Escape only takes back the 'x' and the second one closes. No note
  // may have reached the server.
  await press('x{Escape}');
  expect(whole()).not.toBeNull();
  await press('{Escape}');
  await until(() => expect(whole()).toBeNull());
  expect(await storedNotes()).toEqual([]);
});

test('a conversation that is begun from the menu of a profile isn’t covered by it', async () => {
  await enter();
  show();
  openProfile(other.user);
  await userEvent.click(await screen.findByRole('button', { name: 'Diğer' }));
  await userEvent.click(await screen.findByRole('menuitem', { name: 'Mesaj gönder' }));
  await until(() => expect(state().homeView).toBeTruthy());
  await until(() => expect(whole()).toBeNull());
});

test('blocking somebody while their profile is open leaves what a blocked person shows', async () => {
  await enter();
  show(other.user);
  openProfile(other.user, { tab: 'friends' });
  await until(() => expect(tabs()).toHaveLength(4));
  // Changes only the client's list, without a request, so the open profile has to react to the
  // state alone.
  setBlockedList([{ user: other.user, since: '' }]);
  await until(() => expect(tabs()).toHaveLength(2));
  expect(screen.getByRole('tab', { selected: true }).textContent).toBe('Etkinlik');
  expect(screen.queryByText('Mesaj gönder')).toBeNull();
  setBlockedList([]);
  await until(() => expect(tabs()).toHaveLength(4));
  // Unblocking brings the tabs back but not the earlier choice of the friends tab.
  expect(screen.getByRole('tab', { selected: true }).textContent).toBe('Etkinlik');
  openProfile(me.user);
  await until(() => expect(tabs()).toEqual(['Etkinlik', 'Başarımlar']));
  expect(screen.queryByLabelText(/^Not/)).toBeNull();
});

test('roles are given and taken on the card by those who may', async () => {
  // The account that signs in creates the server and so may give roles; the other one joins by
  // invitation.
  const server = (await as(me.token, 'POST /api/servers', { name: 'Masa', template: 'blank' })) as Server;
  const invitation = { max_age: 0, max_uses: 0, reuse: false };
  const { code } = (await as(me.token, `POST /api/servers/${server.id}/invites`, invitation)) as Invite;
  await as(other.token, `POST /api/invites/${code}`);
  for (const name of ['Bir', 'İki']) await as(me.token, `POST /api/servers/${server.id}/roles`, { name });
  await enter();
  // `openProfile` is given no server here, so the one to give roles in has to be selected first.
  await state().selectServer(server.id);
  show();
  openProfile(other.user);
  const chips = () => [...document.querySelectorAll('.profile-roles .truncate')].map((c) => c.textContent);
  for (const name of ['Bir', 'İki']) {
    await userEvent.click(await screen.findByRole('button', { name: 'Rol ver' }));
    await userEvent.click(await screen.findByRole('menuitem', { name }));
  }
  // Sorted, because the order of the chips isn't what is tested.
  expect(chips().toSorted()).toEqual(['Bir', 'İki']);
  await userEvent.click(screen.getByRole('button', { name: 'Bir rolünü kaldır' }));
  await userEvent.click(screen.getByRole('button', { name: 'İki rolünü kaldır' }));
  expect(chips()).toEqual([]);
  const held = async () => {
    const { members } = (await as(me.token, `GET /api/servers/${server.id}`)) as {
      members: { user: User; roles: string[] }[];
    };
    return members.find(({ user }) => user.id === other.user.id)!.roles;
  };
  // The chips vanish before this is known to be stored, so the server is asked until it agrees.
  await until(async () => expect(await held()).toEqual([]));
});

test('in a narrow window a profile that was opened for a tab shows that tab, not the card above it', async () => {
  await page.viewport(400, 700);
  await enter();
  show();
  openProfile(me.user, { tab: 'achievements' });
  const tab = await screen.findByRole('tab', { name: 'Başarımlar' });
  await until(() => expect(document.activeElement).toBe(tab));
  // Less than 50 px below the top edge means that the profile was scrolled down to its tabs.
  expect(tab.getBoundingClientRect().top - whole()!.getBoundingClientRect().top).toBeLessThan(50);
});
