/*
 * Tests the conversation list, the renaming of a group and the friend picker in a real browser
 * page against a running test server. Before each test a new user gets four friends and a group
 * with two of them, then signs in to the store. The tests act through that shared state, so the
 * group and the friends must be ready before anything is drawn.
 */
import { cleanup, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { as, makeTrouble, serverUrl, signUp } from '../../../../tests/pages.ts';
import type { DmChannel, Session } from '../../../domain/records.ts';
import { apiConfig, restApi } from '../../core/api/index.ts';
import { loadWhatIsNeededSoon } from '../../core/load-soon.ts';
import { ClientStore } from '../../core/store/index.ts';
import { user } from '../../core/store/records-for-tests.ts';
import { ToastHost } from '../../shell/kit/index.ts';
import '../../shell/theme/theme.css';
import { DmList } from './DmList.tsx';
import { GroupRenameInput } from './GroupRenameInput.tsx';
import { NewDmPicker } from './NewDmPicker.tsx';

// Set before the first request, so that the client's calls go to the test server.
apiConfig.baseUrl = serverUrl;
await loadWhatIsNeededSoon();

const state = () => ClientStore.getState();
let me: Session;
let friends: Session[];
let group: DmChannel;

beforeEach(async () => {
  me = await signUp('ali');
  friends = await Promise.all(['ada', 'bora', 'can', 'derya'].map(signUp));
  for (const { token, user: friend } of friends) {
    await as(me.token, 'POST /api/friends', { username: friend.username });
    await as(token, `POST /api/friends/${me.user.id}/accept`);
  }
  // ada and bora are in the group; can and derya remain as the friends whom the picker can still
  // offer.
  const first = friends.slice(0, 2).map((friend) => friend.user.id);
  group = (await as(me.token, 'POST /api/dms', { user_ids: first })) as DmChannel;
  await state().signIn(me.token, me.user);
  // The conversations may arrive after signIn has resolved, and the tests read the group from the
  // store without checking.
  await vi.waitFor(() => expect(state().dms[group.id]).toBeDefined());
});

// The components go first, so that none is still drawn when signing out changes the store under
// it.
afterEach(() => {
  cleanup();
  state().signOut();
});

test('the last used conversation stands first; the open one has nothing unread', () => {
  // Each is a copy of the real group under its own id, with 2 unread unless the fields say
  // otherwise.
  const dm = (id: string, last_message_at: string | null, fields: Partial<DmChannel> = {}) => ({
    [id]: { ...group, id, name: id, last_message_at, unread: 2, ...fields },
  });
  ClientStore.setState({
    homeView: 'Açık',
    dms: {
      ...dm('Yeni', null),
      ...dm('Eski', '2025-01-31T09:05:00.000Z'),
      ...dm('Açık', '2026-01-31T09:05:00.000Z'),
      ...dm('Yabancı', '2026-02-01T09:05:00.000Z', { request: true }),
    },
  });
  render(<DmList />);
  const rows = screen.getAllByRole('button', { name: /üye/ });
  // The request has the newest date and yet is missing, as it belongs to the section for requests.
  // "Yeni" has no message and comes last.
  expect(rows.map((row) => row.querySelector('b')?.textContent)).toEqual(['Açık', 'Eski', 'Yeni']);
  // "Açık" also holds 2 unread in the store, but it is the open conversation and shows no badge.
  expect(rows.map((row) => row.querySelector('.kit-badge')?.textContent)).toEqual([undefined, '2', '2']);
});

test('a group is called what is typed, and after its people when that is nothing', async () => {
  const rename = vi.spyOn(restApi, 'renameDm');
  const name = () => state().dms[group.id]!.name;
  // Draws the field anew for each round, since it takes the old name once, when it is mounted.
  // Autofocus lets the keys land in it.
  const type = async (keys: string) => {
    render(<GroupRenameInput dm={state().dms[group.id]!} onDone={() => {}} />);
    await userEvent.keyboard(keys);
    cleanup();
  };
  await type('  Göl kampı {Enter}');
  await vi.waitFor(() => expect(name()).toBe('Göl kampı'));
  // Enter on the unchanged name must send nothing.
  await type('{Enter}');
  await type('yanlış{Escape}');
  // The field selects its text on focus, so a single Backspace clears the whole name.
  await type('{Backspace}{Enter}');
  await vi.waitFor(() => expect(name()).toBeNull());
  // Four rounds make two requests: the unchanged name and the one given up with Escape are not
  // among them. The first name was sent without the spaces around it.
  expect(rename.mock.calls.map(([, sent]) => sent)).toEqual(['Göl kampı', '']);
});

test('nobody is chosen for whom the group has no room', async () => {
  // Eight recipients and the user make nine, which leaves one place of ten. None of the four
  // friends is in this crowd, so all four are offered.
  const crowd = Array.from({ length: 8 }, (_, n) => user(`kişi ${n}`));
  render(<NewDmPicker open group={{ ...group, recipients: crowd }} onClose={() => {}} />);
  screen.getByText('En çok 1 kişi daha eklenebilir.');
  const options = await screen.findAllByRole('option');
  // The first click takes the last place; the three after it must change nothing.
  for (const option of options) await userEvent.click(option);
  expect(options.map((option) => option.ariaSelected)).toEqual(['true', 'false', 'false', 'false']);
});

test('when one of several can’t be added, the dialog says so and stays', async () => {
  const onClose = vi.fn();
  const second = friends[3]!.user;
  // The request that adds derya gets a 500, while can's is left alone, so the failure is that of
  // one person among several.
  await makeTrouble(me, { on: `PUT /api/dms/${group.id}/recipients/${second.id}`, status: 500 });
  render(
    <>
      <NewDmPicker open group={group} onClose={onClose} />
      <ToastHost />
    </>,
  );
  for (const option of await screen.findAllByRole('option')) await userEvent.click(option);
  await userEvent.click(screen.getByRole('button', { name: 'Gruba ekle' }));
  // The wait for the toast comes first: before it, onClose would be uncalled simply because the
  // requests were still running.
  await vi.waitFor(() => expect(document.querySelector('[data-sonner-toast]')).not.toBeNull());
  expect(onClose).not.toHaveBeenCalled();
});
