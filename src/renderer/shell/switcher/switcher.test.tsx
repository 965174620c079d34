/*
 * Tests the switcher at three levels: the score of a single name, the choice and order that
 * `findPlaces` makes from a small list, and the mounted component driven by keys and presses in a
 * browser. The component tests work on the global `uiStore` and `ClientStore`, which `afterEach`
 * puts back so that one test doesn't leak into the next. Rows and focus change after a render, so
 * many checks poll instead of looking once.
 */
import { act, cleanup, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { restApi } from '../../core/api/index.ts';
import { ClientStore } from '../../core/store/index.ts';
import { atTheTable, channel, dm, server, user } from '../../core/store/records-for-tests.ts';
import { uiStore } from '../../core/stores/index.ts';
import { ConfirmDialogHost } from '../kit/index.ts';
import '../theme/theme.css';
import { QuickSwitcherMount } from './index.ts';
import { findPlaces, type SwitcherItem, switcherScore } from './ranking.ts';

// One or more names for each step of the scale. "🎮 oyun" gets 100 through its second try without
// the emoji; "lg" gets 0 because "genel" has no g after its l.
test.each([
  ['genel', 'genel', 100],
  ['🎮 oyun', 'oyun', 100],
  ['Çay Ocağı', 'cay', 80],
  ['Işıklar', 'isik', 80],
  ['oyun-genel', 'gen', 60],
  ['film┃gecesi', 'gece', 60],
  ['genel', 'nel', 40],
  ['genel', 'gnl', 10],
  ['genel', 'lg', 0],
])('%s fits "%s" by %i', (name, query, score) => expect(switcherScore(name, query)).toBe(score));

/**
 * The label is the key without its two-character sign, so "c:genel" is called "genel" unless
 * `fields` says otherwise.
 */
const place = (key: string, fields: Partial<SwitcherItem> = {}): SwitcherItem => ({
  key,
  kind: 'text',
  label: key.slice(2),
  icon: () => null,
  unread: false,
  mentions: 0,
  run: () => {},
  ...fields,
});

const places = [
  place('s:masa', { kind: 'server' }),
  place('c:genel'),
  place('c:oyun-genel', { unread: true }),
  place('c:medya'),
  place('c:oda', { kind: 'voice' }),
  place('d:1', { kind: 'dm', label: 'Kaptan', sub: 'genel' }),
];

// For "gen", "genel" starts with it and gets 80, "oyun-genel" gets 60 for a word plus 4 for
// unread, and "Kaptan" gets half of 80 through its second name: 80, 64, 40. The recent key
// "c:gone" belongs to no item and must drop out silently. "# " leaves an empty query after its
// sign, so the rest of the kind is listed as well.
test.each([
  ['a better match beats unread', 'gen', ['c:genel', 'c:oyun-genel', 'd:1']],
  ['without a name: visited places, then unread ones', '', ['c:medya', 'c:oyun-genel']],
  ['a sign lists all of its kind', '# ', ['c:medya', 'c:oyun-genel', 'c:genel']],
  ['a sign restricts the search', '@gen', ['d:1']],
  ['a blank before it makes it text', ' *', []],
])('%s', (_, typed, expected) =>
  expect(findPlaces(places, typed, ['c:medya', 'c:gone']).map(({ key }) => key)).toEqual(expected),
);

beforeEach(async () => {
  // The last test presses at 10, 690, which has to lie inside the window.
  await page.viewport(1024, 700);
});

afterEach(() => {
  // Unmounts first, so that the resets below don't draw a component again.
  cleanup();
  uiStore.setState({ switcher: false, confirm: null });
  ClientStore.getState().signOut();
  vi.restoreAllMocks();
});

test('a few letters and Enter lead into a server that was never opened', async () => {
  const table = atTheTable();
  // Whichever server is asked for, the answer is this one channel. The test never puts it into
  // `ClientStore`, so finding it proves that it was fetched.
  vi.spyOn(restApi, 'server').mockResolvedValue({
    channels: [channel('klipler', { server_id: 'kulüp' })],
  } as never);
  ClientStore.setState({
    ...table,
    servers: [...table.servers!, server('kulüp')],
    dms: { d: dm('d', { recipients: [user('veli')] }) },
    friends: {
      veli: { user: user('veli'), status: 'friend' } as never,
      can: { user: user('can'), status: 'friend' } as never,
    },
  });
  render(<QuickSwitcherMount />);
  uiStore.getState().toggleSwitcher();
  const field = await screen.findByRole('combobox');
  // Reads the rows anew at each call, in the order shown.
  const names = () => screen.queryAllByRole('option').map((row) => row.querySelector('.label')!.textContent);

  // Veli has a conversation and is listed once.
  await userEvent.keyboard('@');
  expect(names()).toEqual(['veli', 'can']);
  // Tab moves the choice to the next row, and the focus stays in the field.
  await userEvent.keyboard('{Tab}');
  expect(field.getAttribute('aria-activedescendant')).toBe('sw-1');
  // There are two rows, so Tab wraps from the last to the first and Shift+Tab wraps back. If the
  // choice stopped at the end instead, this would finish on the first row.
  await userEvent.keyboard('{Tab}{Shift>}{Tab}{/Shift}');
  expect(field.getAttribute('aria-activedescendant')).toBe('sw-1');
  // Pressing a hint mustn't take the focus from the field, or typing would stop working.
  await userEvent.click(screen.getByText('gez'));
  expect(document.activeElement).toBe(field);
  // Somebody comes in before the one who is chosen.
  act(() => {
    // Ali is put before the others, so "can" moves from the second row to the third. The choice
    // has to follow the person, not the position.
    const ali = { user: user('ali'), status: 'friend' } as never;
    ClientStore.setState(({ friends }) => ({ friends: { ali, ...friends } }));
  });
  expect(names()).toHaveLength(3);
  expect(screen.getByRole('option', { selected: true }).textContent).toContain('can');

  // Backspace removes the "@", which would otherwise limit the search to people and hide the
  // channel.
  await userEvent.keyboard('{Backspace}klip');
  await expect.poll(names).toEqual(['klipler']);
  await userEvent.keyboard('{Enter}');
  expect(ClientStore.getState()).toMatchObject({
    currentServerId: 'kulüp',
    lastChannel: { kulüp: 'klipler' },
  });
  await expect.poll(() => screen.queryByRole('combobox')).toBeNull();
});

test('Escape closes it and leaves the dialog beneath alone', async () => {
  render(
    <>
      <ConfirmDialogHost />
      <QuickSwitcherMount />
    </>,
  );
  uiStore.getState().ask({ title: 'Silinsin mi?', action: 'Sil', run: async () => {} });
  const dialog = await screen.findByRole('dialog', { name: 'Silinsin mi?' });
  // The dialog must have the focus before the switcher opens above it; otherwise the test wouldn't
  // cover one layer taking it from another.
  await expect.poll(() => dialog.contains(document.activeElement)).toBe(true);
  uiStore.getState().toggleSwitcher(true);
  const field = await screen.findByRole('combobox');
  await expect.poll(() => document.activeElement).toBe(field);
  await userEvent.keyboard('{Escape}');
  await expect.poll(() => screen.queryByRole('combobox')).toBeNull();
  expect(screen.getByRole('dialog', { name: 'Silinsin mi?' })).toBeTruthy();
});

test('a press beside it closes it and gives the focus back', async () => {
  render(
    <>
      <button type="button">Kanal</button>
      <QuickSwitcherMount />
    </>,
  );
  // Focused before the switcher opens, as this is where the focus must return.
  screen.getByText('Kanal').focus();
  uiStore.getState().toggleSwitcher(true);
  await expect.poll(() => document.activeElement?.role).toBe('combobox');
  // `force` skips the check that the body itself would receive the press, since the open switcher
  // may cover it.
  await userEvent.click(document.body, { position: { x: 10, y: 690 }, force: true });
  expect(screen.queryByRole('combobox')).toBeNull();
  expect(document.activeElement).toBe(screen.getByText('Kanal'));
});
