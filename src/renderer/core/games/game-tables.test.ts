import { expect, test, vi } from 'vitest';
import type { GameTable } from '../../../domain/records.ts';
import { gateway } from '../gateway/index.ts';
import { toast } from '../toast.ts';
import { voiceSessionStore } from '../voice/index.ts';
import { isStaleGameState, isVampireNightMuted, setupGameTableSync } from './game-tables.ts';

const table = (fields: Partial<GameTable>): GameTable => ({
  kind: 'okey',
  created_by: 'ayse',
  seq: 5,
  state: { phase: 'lobby', seats: [] },
  ...fields,
});

test.each([
  ['an older state of the same table', { id: 't' }, { id: 't', seq: 4 }, false, true],
  ['the same state again', { id: 't' }, { id: 't' }, false, false],
  ['a new table starts low', { id: 't' }, { id: 'u', seq: 1 }, false, false],
  ['without ids, kind and creator tell', {}, { seq: 4 }, false, true],
  ['without ids, an answer is never late', {}, { seq: 1 }, true, false],
  ['an answer about the same table can be', { id: 't' }, { id: 't', seq: 4 }, true, true],
] as const)('%s', (_, held, incoming, isSyncAnswer, expected) => {
  expect(isStaleGameState(table(held), table(incoming), isSyncAnswer)).toBe(expected);
});

test('a table that ended is never stale, and anything may follow it', () => {
  expect(isStaleGameState(table({}), null, false)).toBe(false);
  expect(isStaleGameState(null, table({ seq: 0 }), false)).toBe(false);
});

test('whoever sat at a table that is gone after a lost connection is told so once', () => {
  const onFrame = vi.spyOn(gateway, 'onFrame');
  const onStatus = vi.spyOn(gateway, 'onStatus');
  const info = vi.spyOn(toast, 'info').mockReturnValue(0);
  const end = setupGameTableSync();
  const receive = onFrame.mock.calls.find(([type]) => type === 'game_state')![1] as (data: object) => void;
  const [setStatus] = onStatus.mock.calls[0]!;
  voiceSessionStore.setState({ status: 'connected', channelId: 'oda' });
  const told = (seat: number | null, ...answers: (GameTable | null)[]) => {
    info.mockClear();
    receive({ channel_id: 'oda', game: table({ state: { phase: 'playing', seats: [], me: { seat } } }) });
    for (const status of ['closed', 'connecting', 'open'] as const) setStatus(status);
    for (const game of answers) receive({ channel_id: 'oda', game });
    return info.mock.calls.length;
  };
  expect([told(1, null, null), told(null, null), told(1, table({}), null)]).toEqual([1, 0, 0]);
  // Who left the channel meanwhile has left the table too.
  told(1);
  voiceSessionStore.setState({ status: 'idle', channelId: null });
  voiceSessionStore.setState({ status: 'connected', channelId: 'oda' });
  receive({ channel_id: 'oda', game: null });
  expect(info).not.toHaveBeenCalled();
  end();
});

test('in the village only living players are silent, at night, if the table wants it', () => {
  const village = { phase: 'night', seats: [null, { alive: true }, { alive: false }], me: { seat: 1 } };
  const mutes = (state: object) =>
    isVampireNightMuted(
      table({ kind: 'vampir', state: { ...village, config: { night_mute: true }, ...state } }),
    );
  expect(mutes({})).toBe(true);
  expect(mutes({ phase: 'reveal' })).toBe(true);
  expect(mutes({ phase: 'day' })).toBe(false);
  expect(mutes({ me: { seat: 2 } })).toBe(false);
  expect(mutes({ me: null })).toBe(false);
  expect(mutes({ config: { night_mute: false } })).toBe(false);
});
