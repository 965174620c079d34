/*
 * Runs the slot view in a browser and checks what a player sees, hears and sends. Most tests
 * render a sample, act on it, then render again with a state that plays the part of the answer.
 * The focus is on timing: results stay hidden while reels turn, a drawn card outlives the stage it
 * belongs to, and a new spin takes precedence over it. A table of cases also checks the list of
 * passing symbols by itself.
 */
import { render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import type { SlotSeat, SlotState } from '../../../../domain/games/slot.ts';
import { tableForTests } from '../../table-for-tests.tsx';
import { samples } from './samples.ts';
import { SlotView } from './SlotView.tsx';
import { spinStrip } from './spin-strip.ts';

const { sent, sounds, view } = tableForTests('slot', SlotView, { height: 900 });

const { won, ready } = samples as Record<string, SlotState>;
/**
 * Index 2 is where me sits in the samples, and hall below changes the same place.
 */
const mine = won!.seats[2]!;
const spin = mine.last!;
/** The hall, with my machine like this. */
const hall = (seat: Partial<SlotSeat>, from = ready!): SlotState => ({
  ...from,
  seats: from.seats.map((held, place) => (place === 2 ? { ...held!, ...seat } : held)),
});
/**
 * Balance, win and bet, in that order, with a dot between thousands.
 */
const meters = () => [...document.querySelectorAll('.meters dd')].map((meter) => meter.textContent);

// A reel runs backwards along the strip of 30, and three symbols stay in view. From 5 to 10 is 25
// steps, so 28 symbols; from 10 to 5 is 5 steps plus a full turn of 30, so 38; from 5 to 5 is one
// full turn, so 33.
test.each([
  [5, 10, 1000, 28],
  [10, 5, 1000, 38],
  [5, 5, 300, 33],
])('a reel from %i to %i in %i ms passes %i symbols', (before, stop, ms, count) => {
  // Each symbol equals its place, so the result can be read as positions: the new stop leads, and
  // the old one is third from the end.
  const strip = Array.from({ length: 30 }, (_, place) => place);
  const passing = spinStrip(strip, before, stop, ms);
  expect(passing).toHaveLength(count);
  expect([passing[0], passing.at(-3)]).toEqual([stop, before]);
});

test('nothing tells the result before the reels stand; pressing again stops them', async () => {
  const { rerender } = render(view(ready!));
  await userEvent.click(screen.getByRole('button', { name: 'Çevir' }));
  expect(sent()).toEqual([{ op: 'spin' }]);
  // With a minute for each reel, nothing but the second press can stop them during the test. The
  // new id is what makes the view take this for a fresh spin.
  const result = {
    last: { ...spin, id: 8, credited: 300, reel_ms: [60_000, 60_000, 60_000, 60_000, 60_000] },
    auto: 0,
  };
  rerender(view(hall({ ...result, balance: 4240 }), 2));
  // The new balance of 4240 less the 300 credited: the old 3940 still stands, with no win.
  expect(meters()).toEqual(['3.940', '0', '100']);
  // The row in the hall must not give the result away either.
  expect(document.querySelector('[aria-pressed=true] small')!.textContent).toBe('3.940');
  await userEvent.click(screen.getByRole('button', { name: 'Makaraları durdur' }));
  await expect.poll(meters).toEqual(['4.240', '250', '100']);
  // Stopping the reels is a matter of the view alone, so the spin remains the one operation sent.
  expect(sent()).toHaveLength(1);
  expect(sounds).toEqual(['slotSpin', ...Array.from({ length: 5 }, () => 'slotStop'), 'slotWin']);
  // The first image of each reel is its top symbol, so these are the names for 3, 0, 1, 5 and 4,
  // the top row of the grid.
  const symbols = [...document.querySelectorAll('.reel')].map((reel) => reel.querySelector('img')!.alt);
  expect(symbols).toEqual(['Erik', 'Kiraz', 'Limon', 'Çan', 'Üzüm']);
});

test('a machine that one comes to has stopped, and is silent', async () => {
  render(view(hall({}, won)));
  // The win of 250 is there at once, because a spin found on mounting counts as stopped.
  expect(meters()).toEqual(['3.940', '250', '100']);
  await userEvent.click(screen.getByRole('button', { name: /5\.275/ }));
  // Ten in all with four left makes the sixth.
  expect(document.querySelector('.say.free')!.textContent).toBe('BEDAVA ÇEVİRME 6 / 10×3 · 1.860');
  await userEvent.click(screen.getByRole('button', { name: 'Makineme dön' }));
  expect(sounds).toEqual([]);
});

test('a lost card is shown to the end, though the win is gone already', async () => {
  const { rerender } = render(view(won!));
  await userEvent.click(screen.getByRole('button', { name: 'Risk ×2' }));
  await userEvent.click(screen.getByRole('button', { name: 'KIRMIZI ×2' }));
  expect(sent()).toEqual([{ op: 'gamble', pick: 'red' }]);
  const panel = screen.getByRole('dialog', { name: 'RİSK' });
  // No second guess may be sent while the card is awaited.
  expect(panel.querySelectorAll('.guess button:enabled')).toHaveLength(0);
  const { gamble } = mine;
  // The new card goes in front, and draws rises from 3 to 4 with it.
  const history = [{ card: '3s' as const, won: false }, ...gamble.history];
  rerender(
    view(
      hall({
        ...mine,
        stage: 'ready',
        pending: 0,
        paid: 0,
        gamble: { ...gamble, draws: 4, can: false, history },
      }),
      2,
    ),
  );
  // The stage is ready again and nothing is pending, yet the panel stays until the card has been
  // seen, then closes by itself.
  await expect.element(panel).toHaveTextContent('Kaybettin');
  await expect.element(panel).toHaveTextContent('Al 0');
  await expect.poll(() => screen.queryByRole('dialog')).toBeNull();
  expect(sounds).toEqual(['flip', 'lose']);
});

test('the next spin takes the place of a card that is still shown', async () => {
  const { rerender } = render(view(won!));
  await userEvent.click(screen.getByRole('button', { name: 'Risk ×2' }));
  await userEvent.click(screen.getByRole('button', { name: 'KIRMIZI ×2' }));
  const { gamble } = mine;
  const drawn = { ...gamble, draws: 4, history: [{ card: '3h' as const, won: true }, ...gamble.history] };
  rerender(view(hall({ ...mine, pending: 500, gamble: drawn }), 2));
  await expect.element(screen.getByText('+500')).toBeVisible();
  // A new id with slow reels keeps the view spinning, which is the condition for closing the
  // panel.
  const last = { ...spin, id: 8, reel_ms: [60_000, 60_000, 60_000, 60_000, 60_000] };
  rerender(view(hall({ ...mine, stage: 'ready', pending: 0, last, gamble: drawn }), 3));
  // Checked without polling, since SlotView drops the panel in the very render that brings the new
  // spin.
  expect(screen.queryByRole('dialog')).toBeNull();
});

test('by keyboard: the paytable and the gamble open, are left with Escape, and go on where one was', async () => {
  render(view(won!));
  const rules = screen.getByRole('button', { name: 'Ödeme tablosu ve kurallar' });
  rules.focus();
  await userEvent.keyboard('{Enter}');
  screen.getByRole('dialog', { name: 'ÖDEME TABLOSU' });
  await userEvent.keyboard('{Escape}');
  // Focus has to return to the button that opened the dialog, or a keyboard user would lose their
  // place.
  expect([screen.queryByRole('dialog'), document.activeElement]).toEqual([null, rules]);
  screen.getByRole('button', { name: 'Risk ×2' }).focus();
  await userEvent.keyboard('{Enter}');
  expect(document.activeElement?.textContent).toBe('KIRMIZI ×2');
  await userEvent.keyboard('{Escape}');
  expect(screen.queryByRole('dialog')).toBeNull();
});

// Of the bets 20, 40, 100, 200, 400 and 1000, a balance of 150 covers 100 at most. When that is
// already the bet, the same button goes down to 20.
test.each([
  ['the highest bet that the balance covers', { balance: 150, bet: 20 }, 100],
  ['and back to the lowest', { balance: 150, bet: 100 }, 20],
])('the bet: %s', async (_, seat, amount) => {
  render(view(hall(seat)));
  await userEvent.click(screen.getByTitle('Bahsine en yüksek / en düşük'));
  expect(sent()).toEqual([{ op: 'bet', amount }]);
});
