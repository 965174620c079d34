/*
 * Runs the achievements panel and the toasts in a browser page. A fresh user is signed up before
 * each test. The earlier tests replace calls of achievementsApi with mocks, while the last goes
 * through the test server, to check that a refused acknowledgement is made up for. Afterwards
 * toasts, mounted components, mocks and the session are cleared, so that one test's polling does
 * not run on into the next.
 */
import { act, cleanup, render, screen, within } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { as, makeTrouble, serverUrl, signUp } from '../../../../tests/pages.ts';
import type { AchievementItem, AchievementList, Session } from '../../../domain/records.ts';
import { achievementsApi, apiConfig, emitAchievementsRefresh } from '../../core/api/index.ts';
import { ClientStore } from '../../core/store/index.ts';
import { ToastHost, toast } from '../../shell/kit/index.ts';
import '../../shell/theme/theme.css';
import { AchievementsPanel } from './AchievementsPanel.tsx';
import { AchievementToasts } from './AchievementToasts.tsx';

apiConfig.baseUrl = serverUrl;

const until = (check: () => unknown) => vi.waitFor(check);
let me: Session;

beforeEach(async () => {
  // Tests begin as a focused window, so that news is told without the wait; the test of an unused
  // window turns this to false.
  vi.spyOn(document, 'hasFocus').mockReturnValue(true);
  me = await signUp();
});

afterEach(() => {
  toast.dismiss();
  cleanup();
  vi.restoreAllMocks();
  ClientStore.getState().signOut();
});

/**
 * By default an earned, visible item with a single tier; fields are spread last and so override.
 */
const item = (name: string, fields: Partial<AchievementItem> = {}): AchievementItem => ({
  id: name,
  name,
  description: '',
  family: 'host',
  category: 'social',
  tier: 1,
  tiers: 1,
  points: 10,
  hidden: false,
  unlocked_at: '2026-10-01T10:00:00.000Z',
  progress: 0,
  target: 5,
  unit: 'count',
  ...fields,
});

const listOf = (items: AchievementItem[], showcase: string[]): AchievementList => ({
  items,
  showcase,
  points: 0,
  unlocked: 0,
  total: items.length,
});

test('the showcase has three places, in the order of choosing', async () => {
  const items = [...'abcd'].map((name) => item(name));
  // The mocked list reads this at each call, so the refresh after saving brings back what was
  // saved.
  let showcase = ['b'];
  vi.spyOn(achievementsApi, 'list').mockImplementation(async () => listOf(items, showcase));
  vi.spyOn(achievementsApi, 'showcase').mockImplementation(async (ids) => {
    showcase = ids;
  });
  const { container } = render(<AchievementsPanel owner userId={me.user.id} />);
  // Looks in the grid alone, since a chosen badge has a button in the showcase too. The name is
  // matched at its start because a card's text goes on with its state and points.
  const badge = (name: string) =>
    within(container.querySelector<HTMLElement>('.achievements > .grid')!).getByRole<HTMLButtonElement>(
      'button',
      { name: new RegExp(`^${name}`) },
    );
  await userEvent.click(await screen.findByRole('button', { name: 'Düzenle' }));
  await userEvent.click(badge('d'));
  await userEvent.click(badge('a'));
  // The choice is now b, d, a, which fills the three places, so an unchosen card is disabled.
  // Taking out b leaves d, a, and c then goes to the end.
  expect(badge('c').disabled).toBe(true);
  await userEvent.click(screen.getByRole('button', { name: 'b rozetini vitrinden kaldır' }));
  await userEvent.click(badge('c'));
  await userEvent.click(screen.getByRole('button', { name: 'Kaydet' }));
  await screen.findByRole('button', { name: 'Düzenle' });
  expect(showcase).toEqual(['d', 'a', 'c']);
  const slots = () => [...container.querySelectorAll('.showcase > button')].map((slot) => slot.textContent);
  await until(() => expect(slots()).toEqual(['d', 'a', 'c']));
});

test('others see neither how far I am nor what is secret; a failure keeps what is shown', async () => {
  // With the default target of 5 this reads "2 / 5" on the owner's card.
  const locked = { unlocked_at: null, progress: 2 };
  const list = vi
    .spyOn(achievementsApi, 'list')
    .mockResolvedValue(listOf([item('a', locked), item('b', { ...locked, hidden: true })], []));
  const texts = (container: HTMLElement) =>
    [...container.querySelectorAll('.achievements > .grid > button')].map((card) => card.textContent);
  const mine = render(<AchievementsPanel owner userId={me.user.id} />).container;
  await until(() => expect(texts(mine)).toEqual(['a2 / 5+10 puan', 'bGizliKeşfedilmeyi bekliyor.']));
  // For another viewer the count of a gives way to 'Kilitli', while the hidden b reads the same
  // for both.
  const theirs = render(<AchievementsPanel owner={false} userId={me.user.id} />).container;
  await until(() => expect(texts(theirs)).toEqual(['aKilitli+10 puan', 'bGizliKeşfedilmeyi bekliyor.']));

  // The refresh now fails, yet both cards remain: the last answer is kept, and the panel prefers
  // it to the error.
  list.mockRejectedValue(new Error());
  await act(async () => emitAchievementsRefresh(me.user.id));
  expect(texts(mine)).toHaveLength(2);
});

test.each([
  [3, ['Başarım kazanıldı!a · +10 puan', 'Başarım kazanıldı!b · +10 puan', 'Başarım kazanıldı!c · +10 puan']],
  [4, ['4 yeni başarım kazandın!']],
])('%i new ones at once', async (count, expected) => {
  // Three is the most that get a toast each, and four the first number to be summed up in one.
  vi.spyOn(achievementsApi, 'pending').mockResolvedValue(
    [...'abcd'].slice(0, count).map((name) => item(name)),
  );
  const ack = vi.spyOn(achievementsApi, 'ack').mockResolvedValue(undefined);
  ClientStore.setState({ me: me.user });
  render(
    <>
      <ToastHost />
      <AchievementToasts />
    </>,
  );
  // Sorted, so that the order in which the toasts are stacked does not matter.
  const shown = () =>
    [...document.querySelectorAll('[data-title]')].map(({ textContent }) => textContent).toSorted();
  await until(() => expect(shown()).toEqual(expected));
  expect(ack).toHaveBeenCalledTimes(1);
});

test('a window that nobody uses leaves it to the one in use to tell of it', async () => {
  vi.spyOn(document, 'hasFocus').mockReturnValue(false);
  // By the second time the other window has told of it.
  const pending = vi.spyOn(achievementsApi, 'pending').mockResolvedValue([]);
  // Used up by the first call; the second falls back to the empty list.
  pending.mockResolvedValueOnce([item('a')]);
  ClientStore.setState({ me: me.user });
  render(
    <>
      <ToastHost />
      <AchievementToasts />
    </>,
  );
  await until(() => expect(pending).toHaveBeenCalledTimes(2));
  // Waits for the second answer inside act, so that the check for a missing toast does not pass
  // merely because the answer was still under way.
  await act(() => pending.mock.results[1]!.value as Promise<unknown>);
  expect(screen.queryByText('Başarım kazanıldı!')).toBeNull();
});

test('what could not be acknowledged is acknowledged later, and announced once', async () => {
  // Three accepted friend requests earn me the achievement that the server then reports as
  // pending.
  const friends = await Promise.all(['bir', 'iki', 'üç'].map(() => signUp('dost')));
  for (const { user, token } of friends) {
    await as(me.token, 'POST /api/friends', { username: `${user.username}#${user.tag}` });
    await as(token, `POST /api/friends/${me.user.id}/accept`);
  }
  // The toast comes before ack, so when ack is refused the news has been announced here but is
  // still pending on the server.
  const refused = await makeTrouble(me, { on: 'POST /api/me/achievements/ack', status: 500 });
  render(
    <>
      <ToastHost />
      <AchievementToasts />
    </>,
  );
  await act(() => ClientStore.getState().signIn(me.token, me.user));
  await screen.findByText(/Sosyal kelebek/);
  await refused.met();
  await refused.end();
  // My pages are told of it, and then ask for news.
  await as(me.token, 'PUT /api/me/achievements/showcase', { ids: ['butterfly_1'] });
  // An empty pending list shows that a later ack got through; the set of announced ids is what
  // keeps the toast count below at one.
  await until(async () => expect(await as(me.token, 'GET /api/me/achievements/pending')).toEqual([]));
  expect(screen.getAllByText(/Sosyal kelebek/)).toHaveLength(1);
});
