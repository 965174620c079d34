/*
 * Swaps the move that each engine's computers choose for one the rules refuse, then plays on,
 * checking that the table is never sent back to the lobby.
 */
import { expect, test, vi } from 'vitest';
import type { GameKind } from '../../domain/records.ts';
import { engines } from './engines.ts';
import { openTable } from './testing.ts';

const withComputers = Object.entries(engines).filter(([, { play }]) => play) as [GameKind, object][];

test.each(withComputers)('%s goes on when computers choose what the rules refuse', (kind) => {
  const { table, fill, act, playUntil } = openTable(kind, { ...engines[kind], play: () => ({ op: 'fly' }) });
  // Kept quiet, but its calls still count towards the limit below.
  const log = vi.spyOn(table.house, 'log').mockImplementation(() => {});
  const toLobby = vi.spyOn(table, 'toLobby');
  fill();
  act('bot:0', 'start');
  // Whoever never finishes a hand of okey plays for ever.
  playUntil(() => table.isOver || log.mock.calls.length > 3000);
  expect(toLobby).not.toHaveBeenCalled();
});
