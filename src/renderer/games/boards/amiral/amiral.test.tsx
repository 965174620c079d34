/*
 * Checks the layout sizes as plain numbers and the rendered view by playing on it in a browser.
 * The samples supply the states, and a rerender with another state plays the server's answer.
 * Cells have no elements of their own to click, so they are reached by their position in the
 * drawing. What the view does is read from the actions sent and the sounds made, and the tests
 * count on both being empty at the start.
 */
import { fireEvent, render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import type { AmiralState, Ship } from '../../../../domain/games/amiral.ts';
import { tableForTests } from '../../table-for-tests.tsx';
import { BattleshipView } from './BattleshipView.tsx';
import { samples } from './samples.ts';
import { placementLayout, seaLayoutSizes } from './sizes.ts';

const { sent, sounds, view } = tableForTests('amiral', BattleshipView);

const playing = samples.playing!;
const placing = samples.placing!;

/** The middle of a cell, for the pointer. */
function positionOf(label: string, x: number, y: number) {
  // The position is relative to the sea, and the half cell keeps the click away from the lines
  // between cells.
  const sea = screen.getByLabelText(label);
  const cell = sea.getBoundingClientRect().width / 10;
  return [sea, { position: { x: (x + 0.5) * cell, y: (y + 0.5) * cell } }] as const;
}
const press = (label: string, x: number, y: number) => userEvent.click(...positionOf(label, x, y));
/**
 * One entry for each action sent: 82v is a ship at x 8, y 2 that points down. Actions without
 * ships give undefined, so the places still match those of sent.
 */
const places = () =>
  sent().map(({ ships }) =>
    (ships as Ship[] | undefined)?.map(({ x, y, dir }) => `${x}${y}${dir}`).join(' '),
  );

test.each([
  ['a player beside a stream', { width: 416, height: 720 }, false, false, false],
  ['a player with all the room', { width: 1100, height: 760 }, true, false, true],
  ['a spectator with all the room', { width: 1100, height: 760 }, true, true, true],
])('seas lie in a row or in a column: %s', (_, size, wide, isSpectator, row) => {
  const found = seaLayoutSizes(size, wide, isSpectator);
  expect(found.row).toBe(row);
  const width = isSpectator || !row ? 10 * found.big : 10 * (found.big + found.small);
  // At least 24 pixels of the width have to stay free.
  expect(width).toBeLessThanOrEqual(size.width - 24);
  expect(isSpectator ? found.small : 2 * found.big).toBeGreaterThanOrEqual(found.small);
});

test('on a phone the sea stays large enough for a finger, with the own one in its corner', () => {
  const size = { width: 344, height: 390 };
  // Ten cells of 28 make a sea of 280 in a width of 344; the one in the corner takes 60.
  expect(seaLayoutSizes(size, false, false)).toMatchObject({ corner: true, big: 28, small: 6 });
  // toEqual ignores undefined, so bare may be missing here, but false would fail.
  expect(placementLayout(size, false)).toEqual({ row: false, cell: 24 });
  // Held sideways nothing stands above it.
  const sideways = { width: 540, height: 232 };
  expect(seaLayoutSizes(sideways, false, false)).toMatchObject({ row: true, bare: true, big: 19 });
  // Ten cells of 19 need 190 of the 232 pixels in height.
  expect(placementLayout(sideways, false)).toEqual({ row: true, bare: true, cell: 19 });
});

test('a finger aims first, and fires where it is lifted', () => {
  render(view(playing));
  const sea = screen.getByLabelText('RAKİP DENİZİ');
  const { left, top, width } = sea.getBoundingClientRect();
  // The sea is square, so its width serves for y as well.
  const at = (x: number, y: number) => ({
    pointerType: 'touch',
    clientX: left + ((x + 0.5) * width) / 10,
    clientY: top + ((y + 0.5) * width) / 10,
  });
  fireEvent.pointerDown(sea, at(0, 0));
  // Two rows above the sea: this lift must not fire, which the empty list further down confirms.
  fireEvent.pointerUp(sea, at(0, -2));
  fireEvent.pointerDown(sea, at(0, 0));
  // The finger slides from A1 to F6, and the label names the cell aimed at before anything is
  // sent.
  fireEvent.pointerMove(sea, at(5, 5));
  expect(screen.getByText('RAKİP DENİZİ · F6')).toBeTruthy();
  expect(sent()).toEqual([]);
  fireEvent.pointerUp(sea, at(5, 5));
  expect(sent()).toEqual([{ op: 'fire', x: 5, y: 5 }]);
});

test('only unknown cells can be fired at, one at a time', async () => {
  const { rerender } = render(view(playing));
  // One of each known mark in the sample: a miss at 9, 1, a star at 1, 0 and a hit at 2, 1.
  for (const [x, y] of [
    [9, 1],
    [1, 0],
    [2, 1],
  ] as const) {
    await press('RAKİP DENİZİ', x, y);
  }
  expect(sent()).toEqual([]);
  await press('RAKİP DENİZİ', 5, 5);
  // This cell is unknown too, but the first shot has no answer yet, so the second is dropped.
  await press('RAKİP DENİZİ', 0, 0);
  expect(sent()).toEqual([{ op: 'fire', x: 5, y: 5 }]);
  const [own, enemy] = playing.seats;
  // The answer to the shot: a miss, after which it is the other seat's turn.
  const missed: AmiralState = {
    ...playing,
    seats: [{ ...own!, shots: 16 }, enemy!],
    turn: 1,
    last: { seat: 0, x: 5, y: 5, hit: false, sunk: 0 },
  };
  rerender(view(missed, 2));
  // The same unknown cell as before, refused this time because the turn is not mine.
  await press('RAKİP DENİZİ', 0, 0);
  expect(sent()).toHaveLength(1);
  rerender(
    view(
      {
        ...missed,
        seats: [
          { ...own!, shots: 16 },
          { ...enemy!, shots: 15 },
        ],
        last: { seat: 1, x: 5, y: 8, hit: true, sunk: 2 },
      },
      3,
    ),
  );
  // The miss gave the splash; the enemy's hit that sinks a ship gives two sounds, in this order.
  // The ship has length 2, hence the name in the burst.
  await expect.poll(() => sounds).toEqual(['splash', 'boom', 'sink']);
  expect(document.querySelector('.burst')).toHaveTextContent('Muhrip battı!');
});

test('a ship is chosen, turned and dragged; what would touch another one is never sent', async () => {
  render(view(placing));
  // Follows the order of the fleet. The fleet list draws ships as well, so only those within the
  // sea are taken.
  const ship = (place: number) => document.querySelectorAll('.sea .ship')[place]!;
  await press('DONANMAN', 5, 8);
  expect(ship(4)).toHaveClass('selected');
  // The other cell of the same ship: a second press turns it wherever it is hit.
  await press('DONANMAN', 6, 8);
  expect(places()).toEqual(['11h 82v 14v 45h 58v']);
  // With Ctrl held, R is no turn, so the count stays at one.
  await userEvent.keyboard('{Control>}r{/Control}');
  expect(sent()).toHaveLength(1);
  // Turns the ship back, starting from the fleet that was just sent and not yet confirmed.
  await userEvent.keyboard('r');
  expect(places()[1]).toBe('11h 82v 14v 45h 58h');

  // This one would touch its neighbour.
  await press('DONANMAN', 1, 5);
  // Lying across from 1, 4 it would reach 3, 4, which meets the ship at 4, 5 by a corner. It
  // flashes and nothing is sent.
  await press('DONANMAN', 1, 5);
  expect(ship(2)).toHaveClass('bad');
  expect(sent()).toHaveLength(2);
  const [sea, { position }] = positionOf('DONANMAN', 5, 8);
  const [, { position: corner }] = positionOf('DONANMAN', 9, 9);
  await userEvent.dragAndDrop(sea, sea, { sourcePosition: position, targetPosition: corner });
  // Taken by its first cell and dropped on the last column, the ship of 2 is held back to x 8. The
  // wait that follows has to outlast the 2.5 seconds for which a sent fleet is shown.
  expect(places()[2]).toBe('11h 82v 14v 45h 89h');
  // Nobody has confirmed it: the server's fleet comes back.
  await expect.poll(() => ship(4).getAttribute('transform'), { timeout: 5000 }).toBe('translate(50 80)');
});

test('who is ready changes nothing; spectators see two seas', async () => {
  const { rerender } = render(view(samples.ready!));
  // A press on a ship of a fleet that is ready: the list of actions below shows that it sent
  // nothing.
  await press('DONANMAN', 1, 5);
  expect(screen.getByRole('button', { name: 'Rastgele diz' })).toBeDisabled();
  await userEvent.click(screen.getByRole('button', { name: 'Hazırı kaldır' }));
  expect(sent()).toEqual([{ op: 'ready', on: false }]);
  rerender(view({ ...placing, me: { seat: null } }, 2));
  expect(screen.getAllByRole('img', { name: /^DENİZ/ })).toHaveLength(2);
});

test('the result can be put aside', async () => {
  const { rerender } = render(view(playing));
  rerender(view(samples.over!, 2));
  expect(sounds).toEqual(['win']);
  await userEvent.click(screen.getByRole('button', { name: 'Denize bak' }));
  expect(document.querySelector('.game-result')).toBeNull();
  await userEvent.click(screen.getByRole('button', { name: 'Sonuç' }));
  // With the other seat empty there is nobody to play again with.
  rerender(view({ ...samples.over!, seats: [playing.seats[0]!, null] }, 3));
  expect(screen.getByRole('button', { name: 'Yeniden oyna' })).toBeDisabled();
});
