/*
 * Plays the classic okey table in a real browser and checks the moves it sends, the sounds it
 * plays and the texts it shows. The states come from samples, and the send function is a mock, so
 * a click never changes the table; a test moves the game on by rendering the next state itself.
 * Expected tile ids are positions in the sample hand, counted from 0.
 */
import { render, screen } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { tiles } from '../../../../domain/games/okey-for-tests.ts';
import type { OkeyState } from '../../../../domain/games/okey-normal.ts';
import type { Tile } from '../../../../domain/games/okey-tiles.ts';
import { tableForTests } from '../../table-for-tests.tsx';
import { placeSeats } from '../okey/places.ts';
import { classicRackLayouts, rackKey } from '../okey/rack-layout.ts';
import { ClassicOkeyView } from './ClassicOkeyView.tsx';
import { samples } from './samples.ts';

const { send, sent, sounds, view } = tableForTests('okey_normal', ClassicOkeyView, { width: 500 });

const playing = samples.playing!;
const drawing = samples.drawing!;
const button = (name: string | RegExp) => screen.getByRole<HTMLButtonElement>('button', { name });

// The layouts live in a module and outlast a render, so a tile moved in one test would lie there
// in the next.
afterEach(() => classicRackLayouts.clear());

// Places go by the number of players, not by the distance between seats. In the second case seat 1
// is at the bottom, seat 3 is next and sits right, and the count wraps round to seat 0 on the
// left; empty seat 2 is skipped. A watcher sees the table from seat 0.
test.each([
  ['two', [1, 0, 1, 0], 0, ['0 bottom bottom-right', '2 top bottom-left']],
  ['three', [1, 1, 0, 1], 1, ['1 bottom bottom-right', '3 right top-right', '0 left bottom-left']],
  [
    'a spectator of four',
    [1, 1, 1, 1],
    null,
    ['0 bottom bottom-right', '1 right top-right', '2 top top-left', '3 left bottom-left'],
  ],
])('who sits where: %s', (_, taken, seat, places) => {
  const seats = taken.map((isTaken, index) => (isTaken ? playing.seats[index]! : null));
  const found = placeSeats({ seats, me: { seat } });
  expect(found.map(({ index, place, corner }) => `${index} ${place} ${corner}`)).toEqual(places);
});

/** Drags a tile of the rack to the middle of something. */
async function dragTo(name: string, target: Element) {
  const tile = button(name);
  const at = (element: Element) => {
    const { x, y, width, height } = element.getBoundingClientRect();
    return { clientX: x + width / 2, clientY: y + height / 2, pointerId: 1, bubbles: true, button: 0 };
  };
  // A browser refuses to capture a pointer that is not really down, and these events are made by
  // hand, so the call is replaced.
  tile.setPointerCapture = () => {};
  const [from, to] = [at(tile), at(target)];
  tile.dispatchEvent(new PointerEvent('pointerdown', from));
  tile.dispatchEvent(new PointerEvent('pointermove', { ...from, clientX: from.clientX + 9 }));
  // Another finger changes nothing.
  tile.dispatchEvent(new PointerEvent('pointermove', { ...from, pointerId: 2 }));
  tile.dispatchEvent(new PointerEvent('pointermove', to));
  // Letting go is left to the caller, so that a test can look at the table while the tile is still
  // held. Where nothing is checked in between, the result is called at once.
  return () => tile.dispatchEvent(new PointerEvent('pointerup', to));
}

test('drawing and taking, then throwing or finishing by buttons', async () => {
  const { rerender } = render(view(drawing));
  await userEvent.click(button('Desteden çek (36 taş)'));
  await userEvent.click(button('Siyah 4 al'));
  await userEvent.click(button('Göstergeyi göster'));
  expect(sent()).toEqual([{ op: 'draw' }, { op: 'take' }, { op: 'show_indicator' }]);
  // Forgets the three moves so far; the next check covers only what follows.
  send.mockClear();

  rerender(view(playing, 2));
  expect(button('At').disabled).toBe(true);
  await userEvent.click(button('Kırmızı 2'));
  // Throwing clears the choice while the mocked send leaves the hand as it is, so the same tile
  // has to be chosen again below.
  await userEvent.click(button('At'));
  // The chosen tile finishes nothing: the best one is thrown.
  await userEvent.click(button('Kırmızı 2'));
  await userEvent.click(button('Bitir'));
  // Fourteen tiles in groups of 3, 3, 3 and 5; the fifteenth, id 14, is the one thrown.
  const groups = [
    [0, 1, 2],
    [3, 4, 5],
    [6, 7, 8],
    [9, 10, 11, 12, 13],
  ];
  expect(sent()).toEqual([
    { op: 'discard', tile: 1 },
    { op: 'finish', tile: 14, groups },
  ]);
});

test('a tile is dragged to the corner, to the middle to finish, or along the rack', async () => {
  await page.viewport(500, 800);
  render(view(playing));
  const middle = document.querySelector('[data-finish]')!;
  const drop = await dragTo('Kırmızı 9', middle);
  await screen.findByText('Bitirmek için bırak');
  drop();
  // This tile finishes nothing, so the middle refuses it and no move is sent. That is why the list
  // below has only two entries, and Sarı 5 appears as tile 4 from the drop on the corner.
  (await dragTo('Sarı 5', middle))();
  (await dragTo('Sarı 5', document.querySelector('[data-discard]')!))();
  expect(sent()).toMatchObject([
    { op: 'finish', tile: 14 },
    { op: 'discard', tile: 4 },
  ]);
  // The slot of tile 0, Kırmızı 1, read from the stored layouts and not from the screen.
  const place = () => classicRackLayouts.get(rackKey('oda', playing))!.get(0);
  const before = place();
  (await dragTo('Kırmızı 1', button('Siyah 13')))();
  // The new layout may be stored a little after the drop, hence the polling.
  await expect.poll(place).not.toBe(before);
  expect(sounds).toEqual(['chip']);
});

test('the okey is thrown only to finish, and a hand that could finish says how', async () => {
  // Seven pairs with the ids 0 to 13, and the okey as id 14.
  const pairs = 'r1 r1 r2 r2 y3 y3 y4 y4 b9 b9 k6 k6 k8 k8 w';
  const hand = tiles(pairs);
  render(view({ ...playing, me: { ...playing.me, hand } }));
  await userEvent.click(button('Okey (Kırmızı 5)'));
  expect(button('At').disabled).toBe(true);
  // The first layout is by runs, which finishes nothing here, so the button is off and the hint
  // appears. After sorting by pairs, throwing the okey from seven pairs counts twice two, hence ×4
  // below.
  expect(button(/^Bitir/).disabled).toBe(true);
  screen.getByText('Elin bitiyor!');
  await userEvent.click(button('Çift diz'));
  await userEvent.click(button('Bitir ×4'));
  expect(sent()).toMatchObject([{ op: 'finish', tile: 14, groups: { length: 7 } }]);
});

test('a thrown tile flies into its corner; the one below a taken tile was there', () => {
  const animate = vi.spyOn(Element.prototype, 'animate');
  const [first, second] = tiles('k7 b2', 950);
  // Gives seat 2 a corner with these tiles, the last one on top, and keeps discard, discards and
  // history in step.
  const lie = (...history: Tile[]): OkeyState => {
    const corner = { discard: history.at(-1)!, discards: history.length, history };
    return { ...playing, seats: playing.seats.with(2, { ...playing.seats[2]!, ...corner }) };
  };
  const { rerender } = render(view(lie(first!)));
  rerender(view(lie(first!, second!), 2));
  expect(animate).toHaveBeenCalledTimes(1);
  // The corner goes back from two tiles to one, as when the top one is taken. The count stays at 1
  // because the tile uncovered did not just arrive.
  rerender(view(lie(first!), 3));
  expect(animate).toHaveBeenCalledTimes(1);
  // The spy sits on a prototype that every element shares and would go on counting in later tests.
  animate.mockRestore();
});

test('sounds and texts of the moves', async () => {
  // The turn is with seat 3, so that the later change to drawing gives it to me and the turn sound
  // can be heard.
  const thrown: OkeyState = {
    ...playing,
    turn: 3,
    last: { seat: 2, kind: 'discard', tile: tiles('k7', 950)[0]! },
  };
  const { rerender } = render(view(thrown));
  rerender(view({ ...thrown, last: { seat: 3, kind: 'show' } }, 2));
  screen.getByText('Gösterge! −1');
  rerender(view({ ...drawing, last: { seat: 3, kind: 'discard' } }, 3));
  // Showing the indicator gives chips, and the throw that passes the turn to me gives both tile
  // and turn.
  expect(sounds).toEqual(['chips', 'tile', 'turn']);
  rerender(view({ ...samples.handEnd!, last: { seat: 3, kind: 'finish' } }, 4));
  screen.getByText('Okey attı! ×2');
  screen.getByRole('heading', { name: /bitti \(okey atarak\)$/ });
  rerender(view({ ...samples.gameEnd!, last: { seat: 3, kind: 'finish' }, winners: [0, 3] }, 5));
  screen.getByRole('heading', { name: 'Berabere kazandın!' });
  // Nothing is left to be ended by it.
  button('Masadan kalk');
  // Seat 3 ended the hand, which is a loss for me; the game then ends with seat 0, mine, among two
  // winners.
  expect(sounds.slice(3)).toEqual(['lose', 'win']);
});
