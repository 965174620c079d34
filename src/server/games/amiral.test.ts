/*
 * Plays the engine through `openTable`, where people act by name and `see` returns what one of
 * them, or an onlooker, is shown; so the rules and the secrecy of the fleets are tested together.
 * The tests of a running battle start from `openBattle`, whose two fleets are alike and known, so
 * that cells can be picked by hand. The last test lets computers play seeded games to the end.
 */
import { expect, test } from 'vitest';
import { isFleetValid, type Ship, shipCells } from '../../domain/games/amiral.ts';
import { amiral } from './amiral.ts';
import { openTable } from './testing.ts';

const ship = (x: number, y: number, len: number, dir: 'h' | 'v' = 'h'): Ship => ({ x, y, len, dir });
/**
 * The lengths stand in the order 5, 4, 3, 3, 2, which `place` insists on; together they cover 17
 * cells.
 */
const FLEET = [ship(0, 9, 5), ship(9, 0, 4, 'v'), ship(0, 3, 3), ship(5, 5, 3, 'v'), ship(0, 0, 2)];

/** Both have this fleet, and Ayşe fires first. */
function openBattle() {
  const all = openTable('amiral', amiral);
  all.sit('ayse', 'can');
  all.act('ayse', 'start');
  // Overrides whoever `start` has chosen. It must happen before both are ready, because the battle
  // reads `first` as it begins.
  all.table.game.first = 0;
  for (const user of ['ayse', 'can']) {
    all.act(user, 'place', { ships: FLEET });
    all.act(user, 'ready', { on: true });
  }
  return all;
}

// `isFleetValid` looks at edges and distances only, so one or two ships without the rest can be
// valid.
test.each([
  ['a cell between them', [ship(0, 0, 2), ship(3, 0, 2)], true],
  ['side by side', [ship(0, 0, 2), ship(2, 0, 2)], false],
  ['corner to corner', [ship(0, 0, 2), ship(2, 1, 2)], false],
  ['one across the other', [ship(0, 1, 3), ship(1, 0, 3, 'v')], false],
  ['beyond the edge', [ship(8, 0, 3)], false],
  ['down to the edge', [ship(9, 7, 3, 'v')], true],
])('ships may not touch: %s', (_, ships, isValid) => {
  expect(isFleetValid(ships)).toBe(isValid);
});

test('everybody begins with a whole fleet, and changes it until they are ready', () => {
  const { sit, act, see, pass } = openTable('amiral', amiral);
  sit('ayse', 'can');
  act('ayse', 'start');
  const { ships } = see('ayse').boards[0]!;
  expect([ships.map(({ len }) => len), isFleetValid(ships)]).toEqual([[5, 4, 3, 3, 2], true]);
  // One ship too few, the right ships in the wrong order, and a last ship at row 8 that touches
  // the one ending at column 5, row 7.
  for (const wrong of [FLEET.slice(1), FLEET.toReversed(), [...FLEET.slice(0, 4), ship(5, 8, 2)]]) {
    expect(() => act('ayse', 'place', { ships: wrong })).toThrow('Bunu şimdi yapamazsın.');
    pass(3);
  }
  act('ayse', 'place', { ships: FLEET });
  act('ayse', 'ready', { on: true });
  expect(see('ayse')).toMatchObject({ phase: 'placing', boards: { 0: { ships: FLEET } } });
  expect(() => act('ayse', 'random_place')).toThrow('Bunu şimdi yapamazsın.');
  // Can never says ready; the battle begins because the 90 seconds are over, with the fleet that
  // was drawn for him.
  pass(90);
  expect(see()).toMatchObject({ phase: 'playing', deadline_ms: expect.any(Number) });
});

test('a sunk ship is shown with the empty sea around it, and nothing else of the fleet', () => {
  const { act, see } = openBattle();
  act('ayse', 'fire', { x: 0, y: 0 });
  expect(see('ayse')).toMatchObject({ turn: 0, last: { hit: true, sunk: 0 }, boards: { 1: { ships: [] } } });
  act('ayse', 'fire', { x: 1, y: 0 });
  const sea = see('ayse').boards[1]!;
  expect(sea.ships).toEqual([{ ...ship(0, 0, 2), sunk: true }]);
  // The ship lies on cells 0 and 1. Sinking it marks 2 in the first row and 10 to 12 in the
  // second.
  expect(sea.marks.slice(0, 20)).toBe('xx*.......***.......');
  expect(see()).toMatchObject({ last: { sunk: 2 }, seats: { 0: { shots: 2, hits: 2 }, 1: { afloat: 4 } } });
  expect(see().boards.map(({ ships }) => ships.length)).toEqual([0, 1]);
  // This cell was never fired at, but it is known to be empty, and that is enough to refuse it.
  // The turn stays with Ayşe.
  expect(() => act('ayse', 'fire', { x: 2, y: 0 })).toThrow('Bunu şimdi yapamazsın.');
  act('ayse', 'fire', { x: 7, y: 9 });
  expect(see()).toMatchObject({ turn: 1, last: { hit: false } });
  expect(() => act('ayse', 'fire', { x: 8, y: 9 })).toThrow('Sıra sende değil.');
});

test('the last hit ends the game, and everything is open', () => {
  const { act, see, counted } = openBattle();
  // Every shot hits, so the turn never passes and all 17 can be fired in a row.
  for (const cell of FLEET.flatMap(shipCells))
    act('ayse', 'fire', { x: cell % 10, y: Math.floor(cell / 10) });
  expect(see()).toMatchObject({ phase: 'game_end', winner: 0, turn: null });
  expect(see().boards[0]!.ships).toHaveLength(5);
  expect(counted).toEqual([{ kind: 'amiral', played: ['ayse', 'can'], won: ['ayse'] }]);
});

test('nobody fires at the fleet that they have left', () => {
  const { act, see, sit } = openBattle();
  act('ayse', 'leave');
  sit('ece');
  act('can', 'leave');
  // Ayşe placed the fleet that now belongs to seat 0, so she may not take the seat that fires at
  // it. Can may return to his own.
  expect(() => sit('ayse')).toThrow('Oyun sürüyor; bitince oturabilirsin.');
  sit('can');
  expect(see().seats).toMatchObject([{ user: 'ece' }, { user: 'can' }]);
});

test('computers finish every game, and the better one wins', () => {
  let wins = 0;
  for (let seed = 1; seed <= 40; seed++) {
    const all = openTable('amiral', amiral, { seed });
    all.table.seatComputer(0, 'normal');
    all.table.seatComputer(1, 'easy');
    all.playGame();
    const { winner, seats } = all.see();
    // Winning takes a hit on each cell of the fleet: 5 + 4 + 3 + 3 + 2.
    expect(seats[winner!]!.hits).toBe(17);
    if (winner === 0) wins++;
  }
  // Equal players would win about 20 of the 40. The seeds make the games the same on each run.
  expect(wins).toBeGreaterThan(24);
});
