/*
 * Checks the blackjack table by rendering the full view in a browser with sample states, plus two
 * helpers for hands on their own. Most tests render one state and then a second, since sounds,
 * flights and the shuffle notice come only from the change between them. What was played and sent
 * is read from the recorders that tableForTests returns.
 */
import { render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import type { BlackjackState } from '../../../../domain/games/blackjack.ts';
import { tableForTests } from '../../table-for-tests.tsx';
import { BlackjackView } from './BlackjackView.tsx';
import { cardSpacing, seatHands } from './hands.ts';
import { samples } from './samples.ts';

const { send, sounds, view } = tableForTests('blackjack', BlackjackView);

/**
 * The cast makes each sample possibly undefined, hence the exclamation marks wherever one is used.
 */
const { playing, betting, settled, insurance } = samples as Record<string, BlackjackState>;
/**
 * The first object changes what the viewer may do, the second the viewer's own seat. Other seats
 * stay as they are, and an empty one stays null, so the sample isn't altered for the next test.
 */
const withMe = (state: BlackjackState, me: object, seat: object = {}): BlackjackState => ({
  ...state,
  seats: state.seats.map((held, place) => (held && place === state.me.seat ? { ...held, ...seat } : held)),
  me: { ...state.me, ...me },
});

test('a single hand may stand on its seat, and a fan never gets wider than 2.6 cards', () => {
  const seat = { ...playing!.seats[0]!, hands: undefined };
  // A seat without a list of hands and without cards has no hand at all. With cards it yields one
  // hand, built from the seat's own total and bet.
  expect(seatHands(seat)).toEqual([]);
  expect(seatHands({ ...seat, cards: ['As', '6d'], total: 17, soft: true })).toMatchObject([
    { total: 17, soft: true, bet: 500, split: false },
  ]);
  // At a width of 50 two cards lie 18 apart. Nine would then be too wide, so they close up to 10:
  // 8 × 10 + 50 = 130, which is 2.6 × 50.
  expect([1, 2, 9].map((count) => cardSpacing(50, count))).toEqual([50, 18, 10]);
});

// Each case lists the enabled buttons in the order of the page, so a disabled one shows by its
// absence. After the result nobody can deal yet. With a balance of 30 and nothing laid, chips of
// 10 and 25 both fit; with 10 already laid, 25 would make 35 and drops out.
test.each([
  ['a spectator', { ...playing!, me: { seat: null } }, ['Masaya otur']],
  ['my turn', playing!, ['Kart çek', 'Dur', 'İkiye katla']],
  [
    'my turn, with all choices',
    withMe(playing!, { can_split: true, can_surrender: true }),
    ['Kart çek', 'Dur', 'İkiye katla', 'Böl', 'Teslim'],
  ],
  ['insurance', insurance!, ['Sigorta · 100', 'Hayır']],
  ['insurance that is too dear', withMe(insurance!, { balance: 50 }), ['Hayır']],
  ['out of the deal', withMe(playing!, {}, { in_round: false, hands: [] }), ['Masadan kalk']],
  ['nothing left', withMe(betting!, { balance: 5 }, { bet: 0 }), ['Fişleri yenile (1.000)', 'Masadan kalk']],
  [
    'a bet that leaves room for small chips only',
    withMe({ ...betting!, max_bet: 500 }, { balance: 300 }, { bet: 250 }),
    ['HEPSİ', 'Bahsi temizle', 'Son bahsi tekrarla', 'Masadan kalk', '10 fiş koy', '25 fiş koy', 'Dağıt'],
  ],
  [
    'a new bet after the result',
    withMe(settled!, { balance: 30, last_bet: 0 }),
    ['HEPSİ', 'Masadan kalk', '10 fiş koy', '25 fiş koy'],
  ],
  [
    'a new bet that the result still holds up',
    withMe(settled!, { balance: 30, last_bet: 0, next_bet: 10 }),
    ['HEPSİ', 'Bahsi temizle', 'Masadan kalk', '10 fiş koy'],
  ],
])('what can be pressed: %s', (_, state, buttons) => {
  render(view(state));
  const open = document.querySelectorAll<HTMLElement>('.game-bar button:enabled');
  // Icon buttons and chips are known by their label, the others by their text.
  expect([...open].map((button) => button.getAttribute('aria-label') ?? button.textContent)).toEqual(buttons);
});

test('totals, outcomes and what was won', () => {
  const { rerender } = render(view(playing!));
  const badges = () => [...document.querySelectorAll('.hand-badge')].map((badge) => badge.textContent);
  // Covers the forms a total can take: plain, soft as 7/17, and bust as 24.
  expect(badges()).toEqual(['20', '11', '18', '7/17', '24']);
  rerender(view(settled!, 2));
  // Only the two hands with a gain carry an amount, and the blackjack is the one without its
  // total.
  expect(badges()).toEqual([
    'Kazandı · 20 +500',
    'Blackjack! +300',
    'Berabere · 19',
    'Battı · 24',
    'Teslim · 16',
  ]);
});

test('in a wide panel the table is high enough for everybody’s name and chips', () => {
  render(view(playing!, 1, { wide: true, width: 660 }));
  const felt = document.querySelector('.felt')!.getBoundingClientRect();
  const seats = [...document.querySelectorAll('.felt .seat')].map((seat) => seat.getBoundingClientRect());
  // Filtering for seats that stick out makes a failure list the boxes concerned, not just a false.
  expect(seats.filter(({ bottom }) => bottom > felt.bottom)).toEqual([]);
});

test('the end of a match sounds once, without the round', () => {
  const { rerender } = render(view(playing!));
  rerender(view({ ...settled!, champion: 'asya' }, 2));
  // Comparing the whole list fixes the order too, and fails if a sound for the round's result is
  // added to the one for the match.
  expect(sounds).toEqual(['card', 'flip', 'lose']);
});

test('a cleared table flies to the tray', async () => {
  const { rerender } = render(view(playing!));
  rerender(view(betting!, 2));
  const flying = () => document.querySelectorAll('.flights .playing-card').length;
  // The flight is set in a layout effect, so all 13 cards are there directly after the rerender,
  // without waiting.
  expect(flying()).toBe(13);
  // The last card starts after 12 × 35 = 420 ms and lands at 840 ms. Only then are the cards taken
  // away, so the count has to be polled.
  await expect.poll(flying).toBe(0);
  await userEvent.click(screen.getByRole('button', { name: '100 fiş koy' }));
  // Comparing all calls also shows that one press sends one op and that nothing else was sent
  // before it.
  expect(send.mock.calls).toEqual([['game_act', { channel_id: 'oda', a: { op: 'bet', amount: 100 } }]]);
});

test('each shuffle is shown and heard', async () => {
  const { rerender } = render(view(betting!));
  rerender(view({ ...betting!, shuffles: 1 }, 2));
  await expect.element(screen.getByText('Karıştırılıyor…')).toBeVisible();
  // The second shuffle follows right after the first is seen. It is heard only because the new
  // number mounts the riffle again.
  rerender(view({ ...betting!, shuffles: 2 }, 3));
  expect(sounds).toEqual(['shuffle', 'shuffle']);
});
