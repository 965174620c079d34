/** What holds in every game. */
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { type AnyGameState, isGameOver } from '../../domain/games/common.ts';
import type { GameKind, GameState, GameTable } from '../../domain/records.ts';
import { gameTablesStore, setupGameTableSync } from '../core/games/index.ts';
import { gateway } from '../core/gateway/index.ts';
import { ClientStore } from '../core/store/index.ts';
import { atTheTable, channel, member } from '../core/store/records-for-tests.ts';
import { prefsStore } from '../core/stores/index.ts';
import { IDLE_VOICE_SESSION, voiceSessionStore } from '../core/voice/index.ts';
import '../shell/theme/theme.css';
import { GamePanel } from './GamePanel.tsx';
import { gameSoundRecipes } from './kit/sounds.ts';

/**
 * The folder names the kind: `./boards/batak/samples.ts` splits into `.`, `boards`, `batak` and
 * the file name, so index 2 is `batak`. A new folder with samples is tested without a change here.
 */
const samples = Object.entries(
  import.meta.glob<{ samples: Record<string, AnyGameState> }>('./*/*/samples.ts', { eager: true }),
).flatMap(([file, module]) =>
  Object.entries(module.samples).map(([name, state]) => ({
    kind: file.split('/')[2] as GameKind,
    name,
    state,
  })),
);

// Nothing is sent, so no move is ever answered unless a test calls `show`.
vi.spyOn(gateway, 'send').mockImplementation(() => {});
/**
 * The spy has to be in place before the sync is set up, since the handler is taken from its
 * recorded calls.
 */
const onFrame = vi.spyOn(gateway, 'onFrame');
setupGameTableSync();
/**
 * This is the real handler for `game_state` frames, so tests feed the store the same way as the
 * connection does.
 */
const receive = onFrame.mock.calls.find(([type]) => type === 'game_state')![1] as (frame: object) => void;
const sounds = Object.keys(gameSoundRecipes).map((name) =>
  vi.spyOn(gameSoundRecipes, name as keyof typeof gameSoundRecipes).mockImplementation(() => {}),
);

/**
 * It is not set back between tests, so each frame has a higher number than all before it.
 */
let seq = 0;
/** As it comes from the server. */
const show = (game: Omit<GameTable, 'seq' | 'created_by'>) =>
  act(() => receive({ channel_id: 'oda', game: { ...game, seq: ++seq, created_by: 'deniz' } }));

beforeEach(() => {
  const people = ['deniz', 'asya', 'kerem', 'ece', 'selin', 'tuna', 'mira', 'uzun'].map((id) => member(id));
  // The members of the sample server are replaced below, and the first of them, `deniz`, is me and
  // also opens each table in `show`.
  const { details, ...rest } = atTheTable();
  ClientStore.setState({
    ...rest,
    me: people[0]!.user,
    details: { masa: { ...details!.masa!, members: people } },
  });
  // The panel draws no game while the voice session is idle or connecting.
  voiceSessionStore.getState().set({ status: 'connected', serverId: 'masa', channelId: 'oda' });
  prefsStore.getState().set({ reduceMotion: true });
  render(
    <div style={{ display: 'flex', width: 900, height: 800 }}>
      <GamePanel channel={channel('oda', { kind: 'voice' })} wide />
    </div>,
  );
});
afterEach(() => {
  // Unmounting comes first, so that resetting the stores does not render the panel again.
  cleanup();
  voiceSessionStore.getState().set(IDLE_VOICE_SESSION);
  prefsStore.getState().set({ reduceMotion: false });
  gameTablesStore.setState({ tables: {} });
});

const stateOf = (game: GameKind, named: string) =>
  samples.find(({ kind, name }) => kind === game && name === named)!.state as unknown as GameState;

test.each([
  ['batak', 'playing'],
  ['king', 'playing'],
  ['pisti', 'playing'],
  ['renk', 'full'],
] as const)('a card that is lost with the connection can be played again: %s', async (kind, name) => {
  show({ id: name, kind, state: stateOf(kind, name) });
  const open = () => [...document.querySelectorAll<HTMLElement>('.own :is(.fan, .hand) button:enabled')];
  await vi.waitFor(() => expect(open()).not.toEqual([]));
  const cards = open().length;
  // Timers are replaced only after the cards have appeared, and only these two functions, so that
  // the wait for an answer can be skipped below.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  fireEvent.click(open()[0]!);
  // One click blocks every card while the move is pending. After two seconds without an answer all
  // of them must be back, the clicked one too.
  expect(open()).toEqual([]);
  act(() => vi.advanceTimersByTime(2000));
  expect(open()).toHaveLength(cards);
  vi.useRealTimers();
});

test.each(samples.filter(({ state }) => isGameOver(state)))(
  'everybody reads the same result, whoever gets up: $kind $name',
  async ({ kind, name, state }) => {
    // A missing button is null, so both can be compared as one list.
    const buttons = () =>
      ['Yeniden oyna', 'Masadan kalk'].map((label) => screen.queryByRole('button', { name: label }));
    // These labels are taken out because they depend on who is seated, while the result must not.
    const result = () =>
      document.querySelector('.game-body .felt')!.textContent.replace(/Yeniden oyna|Bekleme odası/g, '');
    for (const [leaver, seat] of state.seats.entries()) {
      if (!seat) continue;
      const isMe = leaver === state.me.seat;
      // Each leaver gets an id of their own, so every round opens a new table and does not go on
      // from the last one. The second `show` keeps the id, so there the same table changes.
      show({ id: `${name} ${leaver}`, kind, state: state as unknown as GameState });
      await vi.waitFor(() => expect(result()).not.toBe(''));
      const [before, hadButtons] = [result(), buttons()];
      // Opening the finished game may have played sounds. Only those after somebody gets up count.
      for (const sound of sounds) sound.mockClear();
      const left = { ...state, seats: state.seats.with(leaver, null), me: isMe ? { seat: null } : state.me };
      show({ id: `${name} ${leaver}`, kind, state: left as unknown as GameState });
      expect(result()).toBe(before);
      expect(sounds.flatMap((sound) => sound.mock.calls)).toEqual([]);
      // Who has got up has no part in the next game.
      expect(buttons()).toEqual(isMe ? [null, null] : hadButtons);
    }
  },
);
