/*
 * Plays table sounds by comparing each new blackjack state with the one before it. Cards, the
 * dealer's reveal and a new turn sound for everyone watching; results need an own seat.
 */
import type { BlackjackState } from '../../../../domain/games/blackjack.ts';
import type { Id } from '../../../../domain/records.ts';
import { gameSoundRecipes, isTurnNew, useStateChange } from '../../kit/index.ts';
import { cardCount, seatHands } from './hands.ts';

const CHIPS_AFTER_MS = 250;

export const useBlackjackSounds = (state: BlackjackState, meId: Id | undefined): void =>
  useStateChange(state, (now, before) => {
    const { dealer, champion, me, phase, seats } = now;
    if (cardCount(now) > cardCount(before)) gameSoundRecipes.card();
    if (dealer.open && !before.dealer.open && dealer.cards.length > 1) gameSoundRecipes.flip();
    if (isTurnNew(now, before)) gameSoundRecipes.turn();

    const own = me.seat === null ? null : seats[me.seat];
    if (!own) return;
    // A decided match comes first, so its sound replaces that of the round.
    if (champion && !before.champion) {
      if (champion === meId) gameSoundRecipes.win();
      else gameSoundRecipes.lose();
    } else if (phase === 'settled' && before.phase !== 'settled' && own.in_round) {
      // Split hands are netted together: payouts of 400 and 0 on two bets of 200 give 0, which
      // stays silent.
      const net = seatHands(own).reduce((sum, { bet, payout = 0 }) => sum + payout - bet, 0);
      if (net > 0) {
        gameSoundRecipes.win();
        setTimeout(gameSoundRecipes.chips, CHIPS_AFTER_MS);
      } else if (net < 0) gameSoundRecipes.lose();
    }
  });
