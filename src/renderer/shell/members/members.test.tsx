/*
 * Tests the grouping, the search, the timeout texts, the list beside a channel and the page of all
 * members. The plain functions are called directly; the components run in a real browser, since
 * scrolling, focus and visibility need true layout. They read the global `ClientStore`, so a test
 * fills it with `show` before it renders, and the details and live states are emptied after each
 * one.
 */
import { act, cleanup, fireEvent, render } from '@testing-library/react';
import { afterEach, beforeAll, describe, expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import type { Member, Role, VoiceState } from '../../../domain/records.ts';
import { ClientStore, voiceStateKey } from '../../core/store/index.ts';
import { member, server as serverRecord, user } from '../../core/store/records-for-tests.ts';
import '../theme/theme.css';
import { findMembers } from './find-members.ts';
import { MemberListPanel } from './MemberListPanel.tsx';
import { MemberDirectoryPage } from './MemberDirectoryPage.tsx';
import { groupMembersForList, type MemberRow, memberRows } from './sections.ts';
import { timeoutLeftText } from './timeout-text.ts';

/**
 * The id is also the name, so a member can hold a role by its readable name.
 */
const role = (id: string, position: number, hoist = true): Role => ({
  id,
  name: id,
  position,
  hoist,
  color: null,
  secondary_color: null,
  permissions: 0,
  mentionable: false,
  icon: null,
});

const server = serverRecord('s', { owner_id: 'Ece' });
/**
 * “Üye” isn't set apart and nobody in these tests holds “Boş”, so neither may produce a heading.
 */
const roles = [role('Üye', 1, false), role('Moderatör', 2), role('Kaptan', 3), role('Boş', 4)];

const show = (members: Member[], channels: { id: string; name: string }[] = []) =>
  ClientStore.setState({
    servers: [server],
    currentServerId: 's',
    details: { s: { members, roles, categories: [], channels: channels as never } },
  });
const inVoice = (user_id: string, channel_id: string | null) => {
  const state = { server_id: 's', user_id, channel_id } as VoiceState;
  return { [voiceStateKey(state)]: state };
};

// In a narrow one the list is a drawer, with keys of its own.
beforeAll(() => page.viewport(1000, 700));
afterEach(() => {
  // Unmounts first, so nothing mounted has to draw the emptied state.
  cleanup();
  ClientStore.setState({ details: {}, presence: {}, voiceStates: {}, activities: {}, listenings: {} });
});

test('everybody stands once: under their highest role that is apart, and only while online', () => {
  // Ali holds positions 2 and 3 and goes under 3. Can's only role isn't set apart, so being online
  // decides. Eda is offline, which outweighs the role.
  const members = [
    member('Ali', { roles: ['Moderatör', 'Kaptan'] }),
    member('Can', { roles: ['Üye'] }),
    member('Eda', { roles: ['Kaptan'] }),
  ];
  const sections = groupMembersForList(members, roles, new Set(['Ali', 'Can']));
  expect(sections.map(({ title, members: people }) => [title, people.map(({ user }) => user.id)])).toEqual([
    ['Kaptan — 1', ['Ali']],
    ['Çevrimiçi — 1', ['Can']],
    ['Çevrimdışı — 1', ['Eda']],
  ]);
});

test('who comes or goes is moved to where a list made anew has them', () => {
  // Ali, Ece and Umut get the role, Can and Eda none, so people move into and out of two different
  // sections besides the offline one.
  const members = ['Ali', 'Can', 'Ece', 'Eda', 'Umut'].map((name, place) =>
    member(name, { online: false, roles: place % 2 ? [] : ['Kaptan'] }),
  );
  show(members);
  // Read once and used to the end, so the test also relies on `handle` changing this object in
  // place.
  const { presence } = ClientStore.getState();
  const rowsAt = memberRows(members, members, roles);
  const names = (rows: readonly MemberRow[]) => rows.map((row) => ('title' in row ? row.title : row.user.id));
  const come = (user_id: string, online: boolean) =>
    ClientStore.getState().handle({
      t: 'presence_update',
      d: { user_id, online, status: online ? 'online' : 'offline', custom_status: null },
    });
  const online = new Set<string>();
  // Each name stands twice, once to come and once to go, in mixed order; at the end nobody is
  // online.
  for (const name of ['Ece', 'Can', 'Umut', 'Eda', 'Can', 'Ali', 'Ece', 'Umut', 'Ali', 'Eda']) {
    // `delete` returns false for somebody who wasn't in the set, who is then added: the first
    // “Ece” comes online, the second goes.
    if (!online.delete(name)) online.add(name);
    const before = rowsAt(presence);
    come('Yabancı', online.has(name));
    // `toBe` asks for the very same array: a stranger's news must not cost a redraw.
    expect(rowsAt(presence)).toBe(before);
    come(name, online.has(name));
    const sections = groupMembersForList(members, roles, online);
    expect(names(rowsAt(presence))).toEqual(
      names(sections.flatMap((section) => [section, ...section.members])),
    );
  }
});

// Dotted and dotless i find each other, case is ignored, a blank search finds everybody, and a
// role counts only if the person holds it.
test.each([
  ['ış', 'Işıl', true],
  ['iş', 'Işıl', true],
  ['ÇAY', 'Çaycı', true],
  ['kaptan', 'Deniz', true],
  [' ', 'Deniz', true],
  ['reis', 'Deniz', true],
  ['moderatör', 'Deniz', false],
])('the search “%s” finds %s: %s', (query, name, isFound) => {
  // The user name is unlike all the words, so a hit comes from the name, nickname or role.
  const person = member('1', {
    user: user('1', { display_name: name, username: 'xyz' }),
    roles: ['Kaptan'],
    nick: 'Reis',
  });
  expect(findMembers([person], roles, query)).toHaveLength(isFound ? 1 : 0);
});

// Time left is rounded up: 61 seconds are 2 minutes, 90 minutes 2 hours, 36 hours 2 days. Under a
// minute it has a text of its own.
test.each([
  [59, '1 dakikadan az'],
  [61, '2 dakika'],
  [90 * 60, '2 saat'],
  [36 * 3600, '2 gün'],
])('%s seconds of a timeout are left: %s', (seconds, text) => {
  // One moment for both sides, so the time the test takes can't shift the result.
  const now = Date.now();
  expect(timeoutLeftText(new Date(now + seconds * 1000).toISOString(), now)).toBe(text);
});

describe('the list', () => {
  const list = () => render(<MemberListPanel server={server} />, { container: frame() });

  test('shows one line of what somebody does, and marks what is special about them', () => {
    const soon = new Date(Date.now() + 3_600_000).toISOString();
    const ago = new Date(Date.now() - 1000).toISOString();
    show(
      [
        member('Ece', { roles: ['Kaptan'], timeout_until: soon }),
        member('Mira', { timeout_until: ago }),
        member('Umut', { online: false }),
      ],
      [{ id: 'lobi', name: 'Lobi' }],
    );
    const listening = {
      app: 'Tarayıcı',
      title: 'Şarkı',
      artist: 'Grup',
      album: '',
      started_at: ago,
      art: null,
    };
    // Ece plays and listens, and only the game may show. Umut listens too but is offline. “gizli”
    // isn't among the channels given to `show`.
    ClientStore.setState({
      activities: { Ece: { name: 'Tavla', started_at: ago, icon: null } },
      listenings: { Ece: listening, Mira: listening, Umut: listening },
      voiceStates: { ...inVoice('Ece', 'lobi'), ...inVoice('Mira', 'gizli') },
    });
    const { getByRole } = list();
    const ece = getByRole('button', { name: 'Ece, Kaptan' });
    expect(ece).toHaveTextContent(/^EC.*Tavla oynuyor$/);
    expect([...ece.querySelectorAll('.marks [aria-label]')].map((mark) => mark.ariaLabel)).toEqual([
      'Zaman aşımında',
      'Seste: Lobi',
      'Sunucu sahibi',
    ]);
    const mira = getByRole('button', { name: 'Mira' });
    expect(mira).toHaveTextContent(/Müzik dinliyor$/);
    // A channel that I can't see isn't named, and the timeout is over.
    expect(mira.querySelector('.marks [aria-label]')).toBeNull();
    expect(getByRole('button', { name: 'Umut' })).not.toHaveTextContent('dinliyor');
  });

  test('draws a few of many, and keeps the focused one while scrolling', async () => {
    // Zeros in front make the order by name the order by number.
    show(Array.from({ length: 2000 }, (_, n) => member(`Kişi ${String(n).padStart(4, '0')}`)));
    const { container, getByRole } = list();
    const first = getByRole('button', { name: 'Kişi 0000' });
    first.focus();
    const scroller = container.querySelector('.virtual-rows')!;
    // With the heading above, person 1005 starts at 40 + 44 × 1005 = 44,260 pixels, so 260 below
    // the new top.
    scroller.scrollTop = 44 * 1000;
    await expect.poll(() => getByRole('button', { name: 'Kişi 1005' })).toBeVisible();
    expect(document.activeElement).toBe(first);
    // About 14 rows of 44 pixels fit into 600; the rest of the limit leaves room for spare rows
    // and the focused one.
    expect(container.querySelectorAll('.member-row').length).toBeLessThan(60);
  });
});

test('the list is one stop for Tab, and the keys lead through all of it', async () => {
  show([
    ...Array.from({ length: 300 }, (_, n) => member(`Kişi ${String(n).padStart(3, '0')}`)),
    member('Zeki', { online: false }),
  ]);
  // From the last stop of a page the focus would leave it, and not always come back.
  const { getByText } = render(
    <>
      <MemberListPanel server={server} />
      <button type="button">sonraki</button>
    </>,
    { container: frame() },
  );
  const focused = () => document.activeElement?.getAttribute('aria-label');
  await userEvent.tab();
  expect(focused()).toBe('Kişi 000');
  await userEvent.keyboard('{ArrowDown}{ArrowDown}');
  expect(focused()).toBe('Kişi 002');
  // Past the heading of those who are away.
  await userEvent.keyboard('{End}{ArrowUp}{ArrowDown}');
  // End goes to Zeki, ArrowUp over the heading to “Kişi 299”, ArrowDown back again.
  expect(focused()).toBe('Zeki');
  expect(document.activeElement).toBeVisible();
  await userEvent.tab();
  expect(getByText('sonraki')).toHaveFocus();
  await userEvent.tab({ shift: true });
  // Coming back leads to the last stop, not to the first row.
  expect(focused()).toBe('Zeki');
});

describe('the page', () => {
  test('filters by tab at once and by words after a moment', async () => {
    show([member('Ece'), member('Ali', { online: false }), member('Mira')]);
    // No channel has this id, but the tab asks only for a voice state in this server.
    ClientStore.setState({ voiceStates: inVoice('Mira', 'gizli') });
    const { container, getByRole, getByText, findByText } = render(<MemberDirectoryPage server={server} />, {
      container: frame(),
    });
    const names = () =>
      [...container.querySelectorAll('.member-table-row strong')].map((name) => name.textContent);
    expect(names()).toEqual(['Ece', 'Mira', 'Ali']);
    expect(getByText('3 üye · 2 çevrimiçi')).toBeVisible();

    await userEvent.click(getByRole('tab', { name: 'Seste' }));
    expect(names()).toEqual(['Mira']);
    act(() => ClientStore.setState({ voiceStates: {} }));
    expect(getByText('Şu an seste kimse yok')).toBeVisible();

    await userEvent.click(getByRole('tab', { name: 'Tümü' }));
    const field = getByRole('searchbox', { name: 'Üyelerde ara' });
    // In one go: the moment must not pass before the look at the list.
    fireEvent.change(field, { target: { value: 'yok' } });
    // The table still has the old query, as the 150 milliseconds aren't over.
    expect(names()).toHaveLength(3);
    expect(await findByText('Bu adla üye yok')).toBeVisible();
    await userEvent.clear(field);
    // Blank text isn't delayed, so this needs no waiting.
    expect(names()).toHaveLength(3);
  });
});

/** Rows are drawn only where there is room for them. */
function frame(): HTMLElement {
  const box = document.createElement('div');
  Object.assign(box.style, { display: 'flex', height: '600px', width: '900px' });
  // As a direct child of the body it is removed by `cleanup`.
  return document.body.appendChild(box);
}
