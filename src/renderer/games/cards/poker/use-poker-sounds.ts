/*
 * Turns the difference between two poker states into sounds. Within one hand, new board cards and
 * the other players' moves are heard; another `hand_no` means a new deal, so moves aren't compared
 * then. Turn, showdown and the end of the game are checked separately, so one change can give
 * several sounds.
 */
import type { PokerState } from '../../../../domain/games/poker.ts';
import { gameSoundRecipes, isEndNew, isTurnNew, useStateChange } from '../../kit/index.ts';

/** My own moves sound when I press their buttons. */
export const usePokerSounds = (state: PokerState): void =>
  useStateChange(state, (now, before) => {
    const { phase, me, winner } = now;
    if (now.hand_no === before.hand_no) {
      if (now.board.length > before.board.length) gameSoundRecipes.flip();
      playMoves(now, before);
    } else if (phase === 'betting') {
      gameSoundRecipes.shuffle();
      setTimeout(() => gameSoundRecipes.card(), 350);
    }
    if (isTurnNew(now, before, 'betting')) gameSoundRecipes.turn();
    if (phase === 'showdown' && before.phase !== 'showdown') {
      setTimeout(() => gameSoundRecipes.chips(), 480);
      const own = me.seat === null ? null : now.seats[me.seat];
      // A folded or uncontested hand brings neither sound, and nor does a net of exactly 0.
      if (own?.in_hand && !own.folded && !now.uncontested) {
        if (own.net > 0) gameSoundRecipes.win();
        if (own.net < 0) gameSoundRecipes.lose();
      }
    }
    if (isEndNew(now, before)) {
      if (winner === me.seat) gameSoundRecipes.win();
      else gameSoundRecipes.lose();
    }
  });

function playMoves(now: PokerState, before: PokerState): void {
  for (const [place, seat] of now.seats.entries()) {
    const old = before.seats[place];
    // Somebody new in a seat has no earlier move to compare with.
    if (!seat || seat.user !== old?.user || place === now.me.seat) continue;
    // Chips that slide into the pot are no new move.
    const isMore = seat.bet > old.bet;
    if (seat.last === old.last && !isMore) continue;
    if (seat.last === 'check') gameSoundRecipes.knock();
    else if (seat.last === 'fold') gameSoundRecipes.card();
    else if (seat.last === 'all_in') gameSoundRecipes.chips();
    else if (isMore) gameSoundRecipes.chip();
  }
}
