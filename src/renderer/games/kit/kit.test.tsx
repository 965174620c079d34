/*
 * Checks the kit's parts as they appear in a real browser: texts and buttons, the moves a lobby
 * sends, and the running animations of the ring and the bar. Each test starts from the same client
 * records. Moves go to mocks, so a test that needs the next state renders it itself.
 */
import { act, cleanup, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import type { GameSeat } from '../../../domain/games/common.ts';
import { ClientStore } from '../../core/store/index.ts';
import { atTheTable } from '../../core/store/records-for-tests.ts';
import { IDLE_VOICE_SESSION, voiceSessionStore } from '../../core/voice/index.ts';
import {
  BOT_NAMES,
  botName,
  chipsFor,
  GameLobby,
  OptionToggleGroup,
  SeatAvatar,
  SeatStatusBadge,
  SecondsLeft,
  TakeSeatButton,
  TimeBar,
  TurnTimerRing,
  useStateChange,
} from './index.ts';

beforeEach(() => ClientStore.setState(atTheTable()));
// The voice session and localStorage outlive the rendered components: without this reset a server
// or a computer level set by one test would reach the next.
afterEach(() => {
  cleanup();
  voiceSessionStore.getState().set(IDLE_VOICE_SESSION);
  localStorage.clear();
});

test('computers have twelve names, and one for a number that is none', () => {
  // Numbers wrap around after twelve: 12 gives the first name again and 13 the second. Letters, a
  // negative number or nothing at all give the common name.
  expect(['bot:0', 'bot:12', 'bot:13', 'bot:x', 'bot:-1', 'bot:'].map(botName)).toEqual([
    BOT_NAMES[0],
    BOT_NAMES[0],
    BOT_NAMES[1],
    'Bilgisayar',
    'Bilgisayar',
    'Bilgisayar',
  ]);
});

test('people have the name of the server in which they sit', () => {
  render(['veli', 'kimse'].map((id) => <SeatAvatar key={id} userId={id} sub={0} />));
  // A function, because the names have to be read from the page again after the server changes.
  const names = () => [...document.querySelectorAll('.seat')].map((seat) => seat.textContent);
  expect(names()).toEqual([expect.stringContaining('veli'), '…']);
  // Inside `act`, so that the new server's name is rendered before the next line reads it.
  act(() => voiceSessionStore.getState().set({ serverId: 'masa' }));
  expect(names()[0]).toContain('Kaptan');
});

const person: GameSeat = { user: 'veli' };
const computer: GameSeat = { user: 'bot:0', bot: 'normal' };

test.each([
  ['a computer’s seat comes first', [person, computer, null], 'Bilgisayarın yerine geç'],
  ['else an empty one', [person, null], 'Sonraki ele otur'],
  ['with people only there is none', [person, person], undefined],
])('a spectator’s seat: %s', (_, seats, label) => {
  render(<TakeSeatButton seats={seats} act={() => {}} />);
  // Without a button the query gives null and `?.` makes it undefined, which is what the last row
  // expects.
  expect(screen.queryByRole('button')?.textContent).toBe(label);
});

test('of two badges the one that explains the cards is shown', () => {
  render(<SeatStatusBadge away waiting />);
  expect(document.body.textContent).toContain('BİLGİSAYAR OYNUYOR');
  expect(document.body.textContent).not.toContain('SONRAKİ ELDE');
});

test('the lobby: a seat first, then computers of the chosen level in every empty one', async () => {
  const send = vi.fn();
  // Three empty places and a minimum of two let one person sit and still be too few to start.
  const lobby = (seats: (GameSeat | null)[], seat: number | null) => (
    <GameLobby
      state={{ phase: 'lobby', seats, me: { seat } }}
      act={send}
      title="PİŞTİ"
      subtitle=""
      least={{ count: 2, text: 'En az iki oyuncu gerekiyor.' }}
      rules={[]}
      canFill
    />
  );
  const { rerender } = render(lobby([null, null, null], null));
  // The choice of a computer's level is only there for who sits.
  expect(screen.queryByRole('group', { name: 'Bilgisayar' })).toBeNull();
  // Each empty place has such a button; index 1 is the middle one. A name given as a string must
  // match whole, so 'Masaya otur' in the bar doesn't count.
  await userEvent.click(screen.getAllByRole('button', { name: 'Otur' })[1]!);
  // The mock answers nothing, so the seat just asked for is handed in as the next state.
  rerender(lobby([null, { user: 'ali' }, null], 1));
  // One of the two needed players sits.
  expect(screen.getByRole('button', { name: 'Başlat' })).toHaveProperty('disabled', true);
  await userEvent.click(screen.getByRole('button', { name: 'Kolay' }));
  await userEvent.click(screen.getByRole('button', { name: 'Boş koltuklara bilgisayar' }));
  // Each call has one argument, so `flat` leaves a plain list of moves. Seat 1 is taken and gets
  // no computer, and both others carry the level chosen just before.
  expect(send.mock.calls.flat()).toEqual([
    { op: 'sit', seat: 1 },
    { op: 'add_bot', seat: 0, level: 'easy' },
    { op: 'add_bot', seat: 2, level: 'easy' },
  ]);
  expect(localStorage.getItem('korva.games.botLevel')).toBe('easy');
});

test('an option that is chosen already says nothing', async () => {
  const onChange = vi.fn();
  const options = [1, 2].map((value) => ({ value, label: value }));
  render(<OptionToggleGroup label="El" value={1} options={options} onChange={onChange} />);
  for (const name of ['1', '2']) await userEvent.click(screen.getByRole('button', { name }));
  // The value stays 1 throughout: the click on '1' is swallowed, and only the one on '2' arrives.
  expect(onChange.mock.calls).toEqual([[2]]);
});

// The rows cover less than the smallest chip, a rest cut off after five chips, an amount used up
// after four, and a mix of values.
test.each([
  [9, []],
  [15_260, [5000, 5000, 5000, 100, 100]],
  [20_000, [5000, 5000, 5000, 5000]],
  [1035, [1000, 25, 10]],
])('chips for %i', (amount, chips) => expect(chipsFor(amount)).toEqual(chips));

test('seconds are never negative nor more than a turn has, and there are none without a deadline', () => {
  // Seconds are rounded up, so the few milliseconds until rendering don't turn 60 into 59. The
  // last one would be 21 but is held to the 20 of a whole turn.
  render(
    <>
      <SecondsLeft deadlineAt={performance.now() - 500} />
      <SecondsLeft deadlineAt={null} />
      <SecondsLeft deadlineAt={performance.now() + 60_000} />
      <SecondsLeft deadlineAt={performance.now() + 20_800} total={20_000} />
    </>,
  );
  // Three texts for four elements: the one without a deadline renders nothing.
  expect([...document.querySelectorAll('.clock')].map((clock) => clock.textContent)).toEqual([
    '0 sn',
    '60 sn',
    '20 sn',
  ]);
});

test('the ring runs once for each deadline, over all the time that is left', () => {
  const ring = (deadlineAt: number) => <TurnTimerRing deadlineAt={deadlineAt} total={20_000} size={40} />;
  const { rerender } = render(ring(performance.now() + 30_000));
  // Looks the animation up anew each time, so that the one after a render can be compared with the
  // earlier one.
  const running = () => document.querySelector('circle:last-child')!.getAnimations()[0]!;
  const first = running();
  // Below the 30,000 given, to leave room for the time that passes before the animation starts.
  expect(Number(first.effect!.getTiming().duration)).toBeGreaterThan(25_000);
  // More time than a whole turn: full at first.
  expect((first.effect as KeyframeEffect).getKeyframes()[0]!.strokeDashoffset).toBe('0');
  // Kept in a variable, since both renders need the very same deadline: a second call of
  // `performance.now()` would give another.
  const late = performance.now() + 3000;
  rerender(ring(late));
  const second = running();
  rerender(ring(late));
  // The same deadline keeps the running animation; the new one before it had cancelled the first,
  // hence 'idle'.
  expect([running() === second, first.playState]).toEqual([true, 'idle']);
  expect(document.querySelector('circle.late')).not.toBeNull();
});

test('the state that a view opens on changes nothing', () => {
  const heard: [number, number][] = [];
  const Listener = ({ state }: { state: { n: number } }) => {
    useStateChange(state, (now, before) => heard.push([now.n, before.n]));
    return null;
  };
  // One object rendered twice: the second time is no change and must not be heard.
  const second = { n: 2 };
  const { rerender } = render(<Listener state={{ n: 1 }} />);
  for (const state of [second, second, { n: 3 }]) rerender(<Listener state={state} />);
  expect(heard).toEqual([
    [2, 1],
    [3, 2],
  ]);
});

test('a time bar begins with the share that is left, and is empty without a deadline', () => {
  const { rerender } = render(<TimeBar deadlineAt={performance.now() + 5000} total={10_000} />);
  const bar = document.querySelector('.time-bar')!;
  // `a` is the horizontal scale in the matrix, so 1 is a full bar and 0 an empty one.
  const share = () => new DOMMatrix(getComputedStyle(bar).transform).a;
  // 5000 of 10,000 ms is 0.5; one decimal allows a difference under 0.05, which is half a second
  // here.
  expect(share()).toBeCloseTo(0.5, 1);
  rerender(<TimeBar deadlineAt={null} total={10_000} />);
  // Losing the deadline has to end the running animation too, not just empty the bar.
  expect([share(), bar.getAnimations()]).toEqual([0, []]);
});
