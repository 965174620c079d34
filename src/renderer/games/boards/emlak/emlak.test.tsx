/*
 * Renders the whole game view in a real browser with the sample states, then checks what the
 * player sees, hears and sends. Most tests follow one path: render a sample, rerender with a
 * changed copy as if the server had sent it, and compare the dialogs, sounds or operations that
 * result. The samples are shared between tests, so they are spread into new objects and not
 * altered. Some tests call the helpers for names, layout and event texts directly.
 */
import { act as settle, cleanup, render, screen, within } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import {
  EMLAK_BOARD,
  groupSquares,
  squarePrice,
  unmortgageCost,
} from '../../../../domain/games/emlak-board.ts';
import type { EmlakLogEntry, EmlakState } from '../../../../domain/games/emlak.ts';
import { tableForTests } from '../../table-for-tests.tsx';
import { emlakEventText } from './EmlakEventLog.tsx';
import { EmlakView } from './EmlakView.tsx';
import { boardSquarePosition, squaresPassed } from './layout.ts';
import { chanceCardText, emlakSquareName, formatLira } from './names.ts';
import { samples } from './samples.ts';

const { send, sent, sounds, view } = tableForTests('emlak', EmlakView);

/**
 * The cast lets these be destructured by name. A misspelt name would be undefined at run time,
 * which the exclamation marks further down do not catch.
 */
const { playing, roll, travel, debt, offer, auction } = samples as Record<string, EmlakState>;
const button = (name: string | RegExp) => screen.getByRole('button', { name });
/**
 * Added entries count from 200, well above the sample's last number of 112, so they are newer than
 * the whole log and clash with none of it.
 */
const log = (...entries: Omit<EmlakLogEntry, 'n'>[]): EmlakLogEntry[] => [
  ...playing!.log,
  ...entries.map((entry, place) => ({ n: 200 + place, ...entry })),
];

// The view keeps its tilt and rotation in localStorage, so one test's choice would otherwise turn
// the board of the next.
beforeEach(() => localStorage.clear());
// Some tests replace the timers, and a failed one would leave them replaced for the rest.
afterEach(() => vi.useRealTimers());

test('the board has its groups, names and amounts', () => {
  // Groups 0 to 7 are the cities, 8 the four transports and 9 the two companies.
  expect([0, 1, 7, 8, 9].map((group) => groupSquares(group).join())).toEqual([
    '1,3',
    '6,8,9',
    '37,39',
    '5,15,25,35',
    '12,28',
  ]);
  // The set reduces the board to its distinct pairs of price and cost of lifting a mortgage. The
  // expected pairs fit half the price plus a tenth, rounded up to the next ten: 150 gives 82.5 and
  // so 90. Squares that cannot be bought give 0:0.
  const costs = [...new Set(EMLAK_BOARD.map((_, sq) => `${squarePrice(sq)}:${unmortgageCost(sq)}`))];
  expect(costs.join(' ')).toBe(
    '0:0 60:40 200:110 100:60 120:70 140:80 150:90 160:90 180:100 220:130 240:140 260:150 280:160 300:170 320:180 350:200 400:220',
  );
  expect([emlakSquareName('tr', 15), emlakSquareName('world', 15), emlakSquareName('tr', 38)]).toEqual([
    'Feribot',
    'Kruvaziyer',
    'Lüks Vergisi',
  ]);
  expect([12.5, 0, 1500].map(formatLira)).toEqual(['₺13', '₺0', '₺1.500']);
  expect(chanceCardText(11, 'tr').body).toBe('Ev başına ₺25, otel başına ₺100 öde.');
  // No card has the number 99, so it reads like the last one in the list.
  expect(chanceCardText(99, 'tr').title).toBe('Sigorta ödedi');
});

test('a turned board, and the way of a pawn', () => {
  const at = (sq: number, rot: 0 | 1 | 3) => {
    const { row, column, side } = boardSquarePosition(sq, rot);
    return [row, column, side];
  };
  // A quarter turn adds ten places. Square 0 turned once lies where square 10 was, and square 10
  // turned three times comes to place 40, which wraps to the corner at 0.
  expect([at(0, 0), at(0, 1), at(10, 3), at(0, 3), at(24, 0)]).toEqual([
    [10, 10, 'bottom'],
    [10, 0, 'left'],
    [10, 10, 'bottom'],
    [0, 10, 'right'],
    [0, 4, 'top'],
  ]);
  // The start is included and the destination is not: four steps from 38 end on 2, which is
  // missing from the list. Backwards the way wraps from 0 to 39, and no steps give an empty way.
  expect([squaresPassed(38, 4), squaresPassed(1, -3), squaresPassed(5, 0)]).toEqual([
    [38, 39, 0, 1],
    [1, 0, 39],
    [],
  ]);
});

test('only a move of the pawn itself sets it walking, and the dice roll once', () => {
  const { rerender } = render(view(playing!));
  // The delays of the animations that belong to a pawn or a die. Others on the page are left out,
  // so they cannot disturb the count.
  const running = () =>
    document
      .getAnimations()
      .filter(({ effect }) => (effect as KeyframeEffect).target?.closest('.pawn, .die'))
      .map(({ effect }) => effect!.getComputedTiming().delay);
  // The sample already holds a move and a throw, but a first render must not replay them.
  expect(running()).toEqual([]);
  // Both counters are one above the sample's 40 and 44, which marks the throw and the move as new.
  const moved: EmlakState = {
    ...playing!,
    rolls: 41,
    moves: 45,
    dice: [1, 3],
    move: { seat: 2, kind: 'roll', from: 9, to: 13, steps: 4 },
  };
  rerender(view(moved));
  expect(running().toSorted()).toEqual([0, 0, 0, 0, 800, 800]);
  // Ends everything that still runs, so that whatever is found after the next render was started
  // by it.
  for (const animation of document.getAnimations()) animation.finish();
  // A new object with the same counters is no new move.
  rerender(view({ ...moved }));
  expect(running()).toEqual([]);
});

// An empty object in the last column means that the click sends nothing. The first flight row only
// presses the button, while the second picks square 1 and sends it.
test.each<[string, EmlakState, string, object]>([
  ['a throw', roll!, 'Zar at', { op: 'roll' }],
  ['a purchase', samples.buy!, 'Satın al · ₺320', { op: 'buy' }],
  ['an auction', samples.buy!, 'Açık artırma', { op: 'decline' }],
  ['the way out of jail', samples.jail!, 'Kartı kullan', { op: 'jail_card' }],
  ['a flight', travel!, 'Seyahat', {}],
  ['a flight', travel!, 'Kars: sahibi var, kira ₺4', { op: 'travel', sq: 1 }],
  ['a bid', auction!, '₺200', { op: 'bid', amount: 200 }],
  ['an offer', offer!, 'Kabul et', { op: 'trade_accept' }],
])('%s by its button', async (_, state, name, op) => {
  render(view(state));
  await userEvent.click(button(name));
  expect(sent()).toEqual(Object.keys(op).length ? [op] : []);
  expect(screen.queryByRole('dialog')).toBeNull();
});

test('bids begin at the least one and end at my cash', () => {
  // Each call takes down the earlier view first, or its buttons would be counted too. The pattern
  // wants a bare amount as the whole name, which leaves out buttons such as the purchase with its
  // price.
  const bids = (state: EmlakState) => {
    cleanup();
    render(view(state));
    return screen
      .queryAllByRole('button', { name: /^₺[\d.]+$/ })
      .map((bid) => `${bid.textContent}${(bid as HTMLButtonElement).disabled ? ' off' : ''}`);
  };
  const open = { ...auction!.auction!, bid: 0, bidder: null };
  // The bid stands at 150 and the least allowed is 160. The choices are that least one, then 50
  // and 100 above the bid.
  expect(bids(auction!)).toEqual(['₺160', '₺200', '₺250']);
  expect(bids({ ...auction!, auction: open, me: { ...auction!.me, bid_min: 10 } })).toEqual([
    '₺10',
    '₺50',
    '₺100',
  ]);
  // The cash is 1240, so the least bid of 1300 is shown but disabled, and the higher ones are left
  // out.
  expect(bids({ ...auction!, auction: open, me: { ...auction!.me, bid_min: 1300 } })).toEqual(['₺1.300 off']);
  // Seat 0 is mine and already leads, so there is nothing to outbid.
  expect(bids({ ...auction!, auction: { ...open, bid: 150, bidder: 0 } })).toEqual([]);
});

test('a debt opens what I own, and bankruptcy is asked for twice', async () => {
  const { rerender } = render(view(playing!));
  expect(screen.queryByRole('dialog')).toBeNull();
  // Nobody clicks here: the debt itself opens the sheet.
  rerender(view(debt!));
  const sheet = within(screen.getByRole('dialog', { name: 'Mülklerim' }));
  await userEvent.click(sheet.getByRole('button', { name: 'İflas et' }));
  // The first press only asks again. Sending is left to the second button.
  expect(sent()).toEqual([]);
  await userEvent.click(sheet.getByRole('button', { name: 'Evet, iflas et' }));
  expect(sent()).toEqual([{ op: 'bankrupt' }]);

  // The deed lies above it, and Escape closes one after the other.
  await userEvent.click(sheet.getByRole('button', { name: /^Trabzon/ }));
  // getByRole throws when nothing matches, so a bare call is an assertion of its own.
  screen.getByRole('dialog', { name: 'Trabzon' });
  await userEvent.keyboard('{Escape}');
  screen.getByRole('dialog', { name: 'Mülklerim' });
  await userEvent.keyboard('{Escape}');
  expect(screen.queryByRole('dialog')).toBeNull();
});

test('what is owed stays in view beside the last thing to sell', () => {
  // EmlakSheet measures the nearest '.game-body', so this height makes its content overflow and
  // forces it to scroll.
  render(
    <div className="game-body" style={{ height: 300 }}>
      {view(debt!)}
    </div>,
  );
  const sheet = screen.getByRole('dialog');
  const pay = within(sheet).getByRole('button', { name: 'Öde' });
  within(sheet).getAllByRole('button', { name: 'İpotek' }).at(-1)!.scrollIntoView();
  const { top, left } = pay.getBoundingClientRect();
  // Asks the browser what lies just inside the button's corner. The test fails if the button was
  // scrolled away or something covers it, which a plain search of the document would not notice.
  expect(pay.contains(document.elementFromPoint(left + 8, top + 8))).toBe(true);
});

test('what a debt has opened closes with it, and an offer to me closes every sheet', async () => {
  const { rerender } = render(view(debt!));
  await userEvent.click(within(screen.getByRole('dialog')).getByRole('button', { name: /^Trabzon/ }));
  expect(screen.getAllByRole('dialog')).toHaveLength(2);
  // The deed was opened from the debt's sheet, so both have to go once the debt is null.
  rerender(view({ ...roll!, step: 'act', debt: null }));
  expect(screen.queryByRole('dialog')).toBeNull();
  await userEvent.click(button('Mülklerim'));
  rerender(view(offer!));
  expect(screen.queryByRole('dialog')).toBeNull();
  // The offer closes sheets at the moment it arrives, but does not keep them shut while it stands.
  await userEvent.click(button('Mülklerim'));
  screen.getByRole('dialog', { name: 'Mülklerim' });
});

test('an offer is put together, and a counter-offer begins with the other side', async () => {
  const { rerender } = render(view(roll!));
  await userEvent.click(button('Takas öner'));
  // Looked up anew on each call, because the counter-offer further down may be another dialog than
  // the first.
  const box = () => within(screen.getByRole('dialog'));
  const submit = () => box().getByRole<HTMLButtonElement>('button', { name: 'Teklifi gönder' });
  expect(submit().disabled).toBe(true);
  // Sivas is square 6, whose l is 1 in the sample. It cannot be ticked, unlike Feribot with 0.
  expect(box().getByRole<HTMLInputElement>('checkbox', { name: 'Sivas' }).disabled).toBe(true);
  await userEvent.click(box().getByRole('checkbox', { name: 'Feribot' }));
  await userEvent.click(box().getByRole('checkbox', { name: 'Kars' }));
  // Kars belongs to seat 1. Turning to Poyraz in seat 3 drops it from what is asked for, so get
  // ends up empty.
  await userEvent.click(box().getByRole('button', { name: 'Poyraz' }));
  await userEvent.fill(box().getByRole('spinbutton', { name: 'Verdiklerin: para' }), '5000');
  await userEvent.click(submit());
  expect(sent()).toEqual([{ op: 'trade', to: 3, give: [15], get: [], give_cash: 1240, get_cash: 0 }]);

  // Forgets the first offer, so that sent() holds the counter-offer alone.
  send.mockClear();
  rerender(view(offer!));
  await userEvent.click(button('Karşı teklif'));
  await userEvent.click(submit());
  expect(sent()).toEqual([{ op: 'trade_counter', give: [15], get: [11, 13], give_cash: 120, get_cash: 0 }]);
});

test('a click meets every square of the tilted board', () => {
  render(view(playing!));
  const cells = [...document.querySelectorAll('.cell')];
  const missed = cells.filter((cell) => {
    // The middle comes from the box as it is drawn on the screen, so the tilt is included.
    const { x, y, width, height } = cell.getBoundingClientRect();
    return document.elementFromPoint(x + width / 2, y + height / 2)?.closest('.cell') !== cell;
  });
  // Comparing labels makes a failure name the squares that were missed, and the count guards
  // against an empty board passing.
  expect([cells.length, missed.map((cell) => cell.ariaLabel)]).toEqual([40, []]);
});

test('what has changed hands while an offer is put together is no longer part of it', async () => {
  const { rerender } = render(view(roll!));
  await userEvent.click(button('Takas öner'));
  const box = within(screen.getByRole('dialog'));
  await userEvent.click(box.getByRole('checkbox', { name: 'Feribot' }));
  await userEvent.click(box.getByRole('checkbox', { name: 'Kars' }));
  // Square 1 is Kars, which goes from seat 1 to seat 3 while the sheet is open. The tick on it
  // must fall away and the one on Feribot must stay.
  const board = roll!.board.map((cell, sq) => (sq === 1 ? { ...cell!, o: 3 } : cell));
  rerender(view({ ...roll!, board }));
  await userEvent.click(box.getByRole('button', { name: 'Teklifi gönder' }));
  expect(sent()).toMatchObject([{ op: 'trade', give: [15], get: [] }]);
});

test('one state with several events: its sounds in order, and the last word', async () => {
  // Only the two timeout functions are replaced. Promises and the browser's own animations go on
  // as usual.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const { rerender } = render(view(playing!));
  rerender(
    view({
      ...playing!,
      rolls: 41,
      moves: 45,
      move: { seat: 2, kind: 'card', from: 9, to: 29, steps: 20 },
      step: 'auction',
      auction: auction!.auction,
      log: log(
        { k: 'roll', seat: 2, a: 2, b: 2 },
        { k: 'salary', seat: 2, amount: 300 },
        { k: 'buy', seat: 2 },
      ),
    }),
  );
  // These three are heard at once, before any time has passed.
  expect(sounds).toEqual(['dice', 'chips', 'knock']);
  await settle(() => vi.advanceTimersByTimeAsync(1100));
  // The throw of 2 and 2 is a double, but its word must not appear, since a later event in the
  // same state has the last one.
  expect(screen.queryByText('ÇİFT!')).toBeNull();
  await settle(() => vi.advanceTimersByTimeAsync(2000));
  screen.getByText('TAM İSABET!');
  // The first three sounds were checked above. The move of 20 squares adds eleven key sounds and
  // then a single checker.
  expect(sounds.slice(3).join(' ')).toBe(`${'key '.repeat(11)}checker`);
});

test('a drawn card hides what comes next until it has been read', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const drawn: EmlakState = { ...playing!, card: { id: 18, seat: 2, n: 8 } };
  // A card that is there on the first render counts as already read. The next one has a higher n,
  // and that is what brings it up.
  const { rerender } = render(view({ ...drawn, card: { id: 3, seat: 2, n: 7 } }));
  expect(screen.queryByText('Anahtarı unuttun')).toBeNull();
  rerender(view(drawn));
  screen.getByText('Park ederken direğe sürttün: ₺80 öde.');
  // The auction arrives while the same card is still lying there, so it has to wait behind it.
  rerender(view({ ...auction!, card: drawn.card }));
  expect(screen.queryByText('AÇIK ARTIRMA')).toBeNull();
  await settle(() => vi.advanceTimersByTimeAsync(2400));
  screen.getByText('AÇIK ARTIRMA');
});

// The last row has a kind that the program does not know, and it must give empty text instead of
// failing.
test.each<[Omit<EmlakLogEntry, 'n'>, string]>([
  [{ k: 'roll', seat: 3, a: 4, b: 4 }, 'Poyraz 4+4 attı · çift!'],
  [
    { k: 'rent', seat: 3, to: 3, sq: 9, amount: 1200 },
    'Poyraz, Poyraz adlı oyuncuya ₺1.200 kira ödedi (Trabzon)',
  ],
  [{ k: 'auction', sq: 5 }, 'Hızlı Tren açık artırmada satılmadı'],
  [{ k: 'build', seat: 3, sq: 39, level: 5 }, 'Poyraz İstanbul üstüne otel dikti'],
  [{ k: 'bankrupt', seat: 3 }, 'Poyraz iflas etti'],
  [{ k: 'later' as 'roll', seat: 3 }, ''],
])('an event reads %j', (entry, text) => {
  // Rendered first, because the comparison is made on the joined text of whatever the function
  // returns.
  const { container } = render(<p>{emlakEventText(playing!, { n: 1, ...entry })}</p>);
  expect(container.textContent).toBe(text);
});

test('cash counts up and floats; the last three changes stay', async () => {
  const { rerender } = render(view(playing!));
  const paid = (cash: number): EmlakState => ({
    ...playing!,
    seats: [{ ...playing!.seats[0]!, cash }, ...playing!.seats.slice(1)],
  });
  // Four changes from 1240: +200, −40, +100 and −1500. Only the last three stay, so the +200 is
  // gone.
  for (const cash of [1440, 1400, 1500, 0]) rerender(view(paid(cash)));
  const purse = document.querySelector('.purse')!;
  expect([...purse.querySelectorAll('.delta')].map((delta) => delta.textContent)).toEqual([
    '−40',
    '+100',
    '−1.500',
  ]);
  // The number takes time to count down, hence the polling. The floating changes get up to five
  // seconds to vanish.
  await expect.poll(() => purse.querySelector('b')!.textContent).toBe('₺0');
  await expect.poll(() => purse.querySelector('.delta'), { timeout: 5000 }).toBeNull();
});

test('the view of the board is kept on this device', async () => {
  // Neither stored value is valid. One click on each button then gives false and 1, which shows
  // that the view fell back to a tilted board without rotation.
  localStorage.setItem('korva.emlak.view', '{"tilt":"no","rot":7}');
  render(view(playing!));
  await userEvent.click(button('Düz görünüm'));
  await userEvent.click(button('Tahtayı döndür'));
  expect(localStorage.getItem('korva.emlak.view')).toBe('{"tilt":false,"rot":1}');
  cleanup();
  render(view(playing!));
  // The button offers the other view, so this name proves that the flat board was read back after
  // mounting anew.
  button('2.5D görünüm');
});
