/*
 * Renders the batak view with sample states and checks what it shows, which moves it sends and
 * which sounds it makes. Progress of a game is played by rendering again with a changed copy of a
 * sample, so a test often needs two or three renders to stand for one turn. The tables of cases
 * near the end share small helpers that build a finished hand.
 */
import { render, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import type { BatakHandLog, BatakState } from '../../../../domain/games/batak.ts';
import { tableForTests } from '../../table-for-tests.tsx';
import { fanPlace, fanStep, relativeSeat } from '../trick/layout.ts';
import { BatakView } from './BatakView.tsx';
import { samples } from './samples.ts';

const { sent, sounds, view } = tableForTests('batak', BatakView);

/**
 * The cast allows for missing samples by name, which is why they are used with an exclamation mark
 * below.
 */
const { playing, choosing, bidding, must, hand, over } = samples as Record<string, BatakState>;
const button = (name: string) => screen.getByRole<HTMLButtonElement>('button', { name });

test('the hand lies in a fan that fits the table', () => {
  // Thirteen cards have twelve gaps: 12 × 19.33 is 232, and with the last card's 52 the fan takes
  // 284 of the 300.
  expect(fanStep(13, 52, 300)).toBeCloseTo(19.33);
  expect(fanPlace(0, 13)).toEqual({ drop: expect.closeTo(15.12), tilt: expect.closeTo(-12.92) });
  // A single card has no gaps to share out, so its step, drop and tilt have to be plain zeros and
  // not the result of a division by zero.
  expect([fanStep(1, 52, 300), fanPlace(0, 1)]).toEqual([0, { drop: 0, tilt: 0 }]);
  // Seats are counted on from one's own, round the table of four: seen from seat 2, seat 3 is 1,
  // seat 0 is 2 and seat 1 is 3.
  expect([3, 0, 1].map((seat) => relativeSeat(seat, 2))).toEqual([1, 2, 3]);
});

test('only higher bids can be made; who has to bid can’t pass', async () => {
  const { rerender } = render(view(bidding!));
  screen.getByText('Kaç alırsın? En az 8');
  const open = () =>
    [...document.querySelectorAll<HTMLButtonElement>('.bids button:enabled')].map((each) => each.textContent);
  // The sample's high bid is 7, so 5 to 7 are disabled and 8 is the least.
  expect(open()).toEqual(['8', '9', '10', '11', '12', '13', 'Pas']);
  await userEvent.click(button('9'));
  await userEvent.click(button('Pas'));
  expect(sent()).toEqual([{ op: 'bid', n: 9 }, { op: 'pass' }]);
  rerender(view(must!));
  screen.getByText('Herkes pas dedi: ihale sende');
  screen.getByText('Herkes pas dedi; en az 5 söylemelisin');
  // Nobody has bid, so the nine numbers from 5 to 13 are open, and passing is not.
  expect(open()).toHaveLength(9);
});

test('a card is played once, and the hand stays locked until the turn moves on', async () => {
  const { rerender } = render(view(playing!));
  await userEvent.click(button('kupa Kız oyna'));
  expect(sent()).toEqual([{ op: 'play', card: 'Qh' }]);
  const open = () => document.querySelectorAll('.fan button:enabled').length;
  // No new state has arrived yet: the lock comes from the click itself.
  expect(open()).toBe(0);
  // The turn has to leave seat 0 and come back before the two legal hearts open again.
  rerender(view({ ...playing!, turn: 1 }));
  rerender(view({ ...playing! }));
  expect(open()).toBe(2);
});

test('by keyboard the next turn begins where the choice is', async () => {
  const { rerender } = render(view(playing!));
  button('kupa As oyna').focus();
  await userEvent.keyboard('{Enter}');
  const left = playing!.me.hand!.filter((card) => card !== 'Ah');
  rerender(view({ ...playing!, turn: 1, me: { seat: 0, hand: left, legal: [] } }));
  // The focused ace has left the hand and only diamonds are legal now, so the focus has to land on
  // the first of them.
  rerender(view({ ...playing!, tricks_done: 4, me: { seat: 0, hand: left, legal: ['9d', '6d'] } }));
  expect(document.activeElement).toBe(button('karo 9 oyna'));
});

test('whoever opens the table in the middle of a trick sees who has played what', async () => {
  // The spy records the elements that animate was called on, which tells the cards in the trick
  // from others that move.
  const animate = vi.spyOn(Element.prototype, 'animate');
  render(view(playing!));
  // Lets work queued as microtasks finish before the calls are read.
  await Promise.resolve();
  const flown = animate.mock.contexts as Element[];
  expect(flown.filter((card) => card.closest('.trick'))).toHaveLength(playing!.trick.length);
});

test('a taken trick goes to whoever took it', async () => {
  const trick = [...playing!.trick, { seat: 0, card: 'Ah' as const }];
  // The winner is known while the four cards still lie there, so the winning ace can glow before
  // they are gathered.
  const { rerender } = render(view({ ...playing!, trick, won_by: 0, turn: null }));
  expect(document.querySelector('.trick .glow')!.getAttribute('aria-label')).toBe('kupa As');
  // The cards move from the trick to the last trick and the count of tricks goes from 3 to 4. The
  // turn is back at seat 0, hence the second sound.
  rerender(view({ ...playing!, trick: [], last_trick: { cards: trick, winner: 0 }, tricks_done: 4 }));
  expect(document.querySelectorAll('.collected .playing-card')).toHaveLength(4);
  expect(sounds).toEqual(['sweep', 'turn']);
  // The gathered cards disappear only after a while, so this waits for it.
  await expect.poll(() => document.querySelector('.collected')).toBeNull();
});

/**
 * A state at the end of a hand whose history is a single entry: a made bid of 8 by seat 0, unless
 * the case changes it.
 */
const ended = (log: Partial<BatakHandLog>, more: Partial<BatakState> = {}): BatakState => ({
  ...hand!,
  history: [{ ...hand!.history[0]!, ...log }],
  ...more,
});
/**
 * One trick short of the finished hand, with the same hand number, so that the step between them
 * is just the end of that hand.
 */
const lastTrick: BatakState = { ...playing!, hand_no: 3, tricks_done: 12 };
/**
 * Replaces the whole of what the player knows; null makes a watcher without cards.
 */
const me = (seat: number | null) => ({ me: { seat } });

// Each case has a state before, a state after and the sounds of the step. Chips are heard when a
// contract goes well for one's own side: made by a partner, or failed by the others.
test.each<[string, BatakState, BatakState, string[]]>([
  ['a raise', bidding!, { ...bidding!, high: { seat: 1, n: 8 }, turn: 2 }, ['chip']],
  ['a pass', bidding!, { ...bidding!, turn: 1 }, []],
  ['chosen trumps', choosing!, { ...playing!, tricks_done: 0, turn: 3, trick: [] }, ['flip']],
  ['a new hand', hand!, { ...bidding!, turn: 1 }, ['shuffle']],
  ['a card, then my turn', { ...playing!, trick: [], turn: 3 }, playing!, ['card', 'turn']],
  ['my partner’s contract', lastTrick, ended({ bidder: 2 }), ['sweep', 'chips']],
  ['a contract of the others', lastTrick, ended({ bidder: 1 }), ['sweep']],
  ['their failed one', lastTrick, ended({ bidder: 1, made: false }), ['sweep', 'chips']],
  ['the end for who watches', { ...hand!, ...me(null) }, { ...over!, hand_no: 3, ...me(null) }, []],
  ['a won game', hand!, { ...over!, hand_no: 3, winners: [0, 2] }, ['win']],
  ['a lost one', hand!, { ...over!, hand_no: 3, winners: [1] }, ['lose']],
])('sounds of %s', (_, before, now, heard) => {
  // The sounds must match exactly, so this first render has to be silent.
  const { rerender } = render(view(before));
  rerender(view(now));
  expect(sounds).toEqual(heard);
});

// Seats 1 and 3 are partners, so a contract of seat 1 counts as one's own from seat 3.
test.each<[string, Partial<BatakHandLog>, number | null, string]>([
  ['mine', { bidder: 0 }, 0, 'İhale tuttu!'],
  ['my partner’s', { bidder: 1 }, 3, 'İhale tuttu!'],
  ['lost together', { bidder: 2, made: false }, 0, 'Battın!'],
  ['the others’', { bidder: 1 }, 0, 'Çınar tutturdu'],
  ['seen by who watches', { bidder: 1, made: false }, null, 'Çınar battı!'],
])('tells how a contract went: %s', (_, log, seat, text) => {
  render(view(ended(log, me(seat))));
  expect(screen.getByRole('status').textContent).toBe(text);
  // Partners' tricks count together.
  expect(document.querySelector('.hand-end p')!.textContent).toContain(
    log.bidder === 1 ? '8 dedi, 4 aldı' : '8 dedi, 9 aldı',
  );
});

test.each<[string, Partial<BatakState>, string]>([
  ['both pairs', { teams: true, winners: [0, 1, 2, 3] }, 'Berabere bitti'],
  ['my pair', { teams: true, winners: [0, 2] }, 'Kazandın!'],
  ['the other pair', { teams: true, winners: [1, 3] }, 'Çınar ve eşi kazandı'],
  ['two alone', { winners: [0, 1] }, 'Berabere bitti'],
  ['somebody else', { winners: [1] }, 'Çınar kazandı'],
])('tells who has won: %s', (_, more, title) => {
  // The sample is a game without teams; cases with pairs switch them on.
  render(view({ ...over!, ...more }));
  screen.getByRole('heading', { name: title });
  // Two columns for number and contract, then one for each pair or each player.
  const columns = document.querySelectorAll('.chart thead th').length;
  expect(columns).toBe(more.teams ? 4 : 6);
});
