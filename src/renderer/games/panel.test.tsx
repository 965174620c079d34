/*
 * Renders the game panel of one voice channel and checks what it offers and which messages it
 * sends through the gateway. Two stores steer it: the voice session says whether one is in the
 * channel, and the tables store holds the table. Most tests set both with show before rendering,
 * then change the stores inside act and look again. Sending is mocked for the whole run, so the
 * recorded calls are the proof of what a click did.
 */
import { act, cleanup, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import type { UpdateStatus } from '../../bridge/korva.ts';
import type { GameTable } from '../../domain/records.ts';
import { gameTablesStore } from '../core/games/index.ts';
import { gateway } from '../core/gateway/index.ts';
import { ClientStore } from '../core/store/index.ts';
import { atTheTable, channel } from '../core/store/records-for-tests.ts';
import { IDLE_VOICE_SESSION, voiceSessionStore } from '../core/voice/index.ts';
import '../shell/theme/theme.css';
import { GamePanel } from './GamePanel.tsx';
import { gameCatalog, gameKindOrder } from './registry.ts';

const room = channel('oda', { kind: 'voice' });
/**
 * Mocked once for all tests. The cleanup may therefore only clear the calls: restoring the mocks
 * would let later tests really send.
 */
const send = vi.spyOn(gateway, 'send').mockImplementation(() => {});
/**
 * Kept for its set function; the other fields are a snapshot and don't follow later changes.
 */
const session = voiceSessionStore.getState();

/** The panel of the channel with this table; null: none. */
function show(table: Partial<GameTable> | null, { isJoined = true, wide = false } = {}): void {
  // Without joining, the session stays as the cleanup left it, which is idle.
  if (isJoined) session.set({ status: 'connected', channelId: 'oda' });
  // A test names only the parts of the state that matter to it; the rest is an empty lobby in
  // which the viewer has no seat.
  const state = { phase: 'lobby', seats: [], me: { seat: null }, ...table?.state };
  // The merged state comes last, or the partial one inside the table would replace it. With null
  // the whole expression is null, which the store keeps as "no table".
  const held = table && { kind: 'pisti', created_by: 'veli', seq: 1, deadlineAt: null, ...table, state };
  gameTablesStore.setState({ tables: { oda: held as never } });
  render(
    <div style={{ display: 'flex', height: 700 }}>
      <GamePanel channel={room} wide={wide} />
    </div>,
  );
}

beforeEach(() => ClientStore.setState(atTheTable()));
afterEach(() => {
  cleanup();
  vi.clearAllMocks();
  // The bridge must go too, or later tests would run as if inside the program instead of a page.
  delete window.korva;
  session.set(IDLE_VOICE_SESSION);
  gameTablesStore.setState({ tables: {} });
});

test('without the channel one sees what is played there, and how to get in', () => {
  show({ kind: 'pisti' }, { isJoined: false });
  screen.getByRole('heading', { name: 'Pişti' });
  screen.getByText('Oynamak ve masayı görmek için bu ses kanalına katıl.');
  screen.getByRole('button', { name: 'Masa seçenekleri' });
  expect(send).not.toHaveBeenCalled();
});

test('the table is asked for once one is there, and a new one opens with a click', async () => {
  // Rendered directly, since show would already put an entry for the channel into the store. Here
  // the key is missing, which means that the table isn't known yet.
  render(
    <div style={{ display: 'flex', height: 700 }}>
      <GamePanel channel={room} wide />
    </div>,
  );
  act(() => session.set({ status: 'connected', channelId: 'oda' }));
  expect(send.mock.calls).toEqual([['game_sync', { channel_id: 'oda' }]]);
  expect(screen.queryByRole('button', { name: 'Pişti masası aç' })).toBeNull();
  // From a missing key to null: now it is known that there is no table, and only then may the
  // button for a new one appear.
  act(() => gameTablesStore.setState({ tables: { oda: null } }));
  await userEvent.click(screen.getByRole('button', { name: 'Pişti masası aç' }));
  expect(send).toHaveBeenLastCalledWith('game_create', { channel_id: 'oda', kind: 'pisti' });
});

test('on the way in nothing asks to join, and a lost connection doesn’t take the table away', () => {
  const text = 'Oynamak ve masayı görmek için bu ses kanalına katıl.';
  show({ kind: 'pisti' });
  const lobby = screen.getByRole('button', { name: 'Masaya otur' });
  act(() => session.set({ status: 'reconnecting' }));
  // The very same element, not just an equal one: the table was not mounted anew while
  // reconnecting.
  expect(screen.getByRole('button', { name: 'Masaya otur' })).toBe(lobby);
  act(() => session.set({ status: 'connecting' }));
  expect(screen.queryByText(text)).toBeNull();
  act(() => session.set({ status: 'connected', channelId: 'baska' }));
  screen.getByText(text);
});

test('whoever a computer plays for comes back with a click anywhere at the table', async () => {
  // The viewer is 'ali' on seat 1, and the away mark there is what makes a click send 'back'.
  const seats = [{ user: 'veli' }, { user: 'ali', away: true }];
  const state = { phase: 'lobby', seats, me: { seat: 1 } };
  show({ state });
  await userEvent.click(document.querySelector('.game-lobby')!);
  expect(send).toHaveBeenLastCalledWith('game_act', { channel_id: 'oda', a: { op: 'back' } });
  // Without this the first click's message would still count in the last check.
  send.mockClear();
  act(() => {
    const held = gameTablesStore.getState().tables.oda!;
    gameTablesStore.setState({
      tables: { oda: { ...held, state: { ...state, seats: [seats[0], { user: 'ali' }] } } },
    });
  });
  await userEvent.click(document.querySelector('.game-lobby')!);
  expect(send).not.toHaveBeenCalled();
});

test('every game has its place in the picker', () => {
  // Sorted copies, because the two lists differ in order on purpose. A kind that is missing from
  // the order, or stands in it twice, fails here.
  expect(gameCatalog.map((game) => game.kind).toSorted()).toEqual(gameKindOrder.toSorted());
});

test.each([
  [
    'the opener may end a game',
    { created_by: 'ali', state: { phase: 'lobby', seats: [{ user: 'veli' }] } },
    true,
  ],
  [
    'others not while even a computer sits',
    { state: { phase: 'lobby', seats: [null, { user: 'bot:0' }] } },
    false,
  ],
  ['anybody an empty table', { state: { phase: 'lobby', seats: [null, null] } }, true],
])('%s', async (_, table, mayClose) => {
  // Unless a case says otherwise the opener is 'veli', so in the last two the viewer is somebody
  // else.
  show(table);
  await userEvent.click(screen.getByRole('button', { name: 'Masa seçenekleri' }));
  const close = await screen.findByRole('menuitem', { name: /^Masayı kapat/ });
  // An entry that may be used can lack the attribute altogether, so only the value 'true' counts
  // as disabled.
  expect(close.getAttribute('aria-disabled') === 'true').toBe(!mayClose);
  if (!mayClose) return void screen.getByText('Oyuncular varken yalnızca açan kapatabilir');
  await userEvent.click(close);
  expect(send).toHaveBeenLastCalledWith('game_close', { channel_id: 'oda' });
});

test.each<[string, UpdateStatus | null, string | null]>([
  ['a page gets it by loading again', null, 'Sayfayı yenile'],
  ['the program waits for it', { state: 'idle' }, null],
  ['once it is there a click is enough', { state: 'ready', version: '2.1' }, 'Güncelle ve yeniden başlat'],
  [
    'one that can’t install itself would never be ready',
    { state: 'manual', version: '2.1' },
    'Yeni sürümü indir (2.1)',
  ],
])('a game of a later version: %s', async (_, status, button) => {
  const installUpdate = vi.fn();
  if (status) {
    // The status comes as a promise, which is why the texts below are awaited with findBy.
    const bridge = { installUpdate, updateStatus: async () => status, onUpdateStatus: () => () => {} };
    window.korva = bridge as unknown as typeof window.korva;
  }
  // No game is registered under this kind, so the heading falls back to a general word.
  show({ kind: 'bilardo' as never });
  screen.getByRole('heading', { name: 'Oyun' });
  if (!button) return void (await screen.findByText(/^Yeni sürüm iniyor/));
  const offer = await screen.findByRole('button', { name: button });
  // In a page there is no bridge whose installUpdate could be called, so finding the button is
  // enough.
  if (!status) return;
  await userEvent.click(offer);
  expect(installUpdate).toHaveBeenCalledOnce();
});
