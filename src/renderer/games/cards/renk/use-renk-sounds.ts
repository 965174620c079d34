/*
 * Turns the difference between two successive states into sounds and a spoken play, and derives a
 * short burst text from a single state. The hook needs both states because `last` stays in place
 * after its event is over. `renkBurst` sees only one state, so it builds its ids from counters
 * that move with the game.
 */
import type { RenkState } from '../../../../domain/games/renk.ts';
import { translate } from '../../../core/translate.ts';
import {
  type BurstTextProps,
  gameSoundRecipes,
  isEndNew,
  isTurnNew,
  sayPlay,
  useStateChange,
  useTimers,
} from '../../kit/index.ts';
import { renkCardLabel } from './names.ts';

const FLIP_DELAY = 120;

export function useRenkSounds(state: RenkState): void {
  const later = useTimers();
  useStateChange(state, (now, before) => {
    const { me, last, phase, plays, deck, seats } = now;
    if (phase === 'playing' && now.round !== before.round) gameSoundRecipes.shuffle();
    // A grown `plays` tells a new card from an update that merely repeats the same `last`.
    if (last?.kind === 'play' && plays > before.plays) {
      // My own sounded at the click.
      if (last.seat !== me.seat) gameSoundRecipes.card();
      sayPlay(now, last.seat, renkCardLabel(last.card!));
      // The second character is the sign: 'gS' gives 'S', and 'b7' gives '7', which adds no sound.
      // 'W4' would give '4', so it is mapped to 'D' by hand.
      const sign = last.card === 'W4' ? 'D' : last.card?.[1];
      if (sign === 'R') gameSoundRecipes.swish();
      if (sign === 'S') gameSoundRecipes.knock();
      if (sign === 'D') later(() => gameSoundRecipes.flip(), FLIP_DELAY);
    }
    // Two catches in a row both read 'caught'; a changed deck size reveals the second.
    const isCaught = last?.kind === 'caught' && (before.last?.kind !== 'caught' || deck !== before.deck);
    if (isCaught) gameSoundRecipes.caught();
    seats.forEach((seat, index) => {
      // The strict `false` keeps a seat that was empty before, and so gives undefined, from
      // sounding.
      const hasCalled = seat?.called && before.seats[index]?.called === false;
      if (hasCalled && index !== me.seat) gameSoundRecipes.lastCard();
    });
    if (isTurnNew(now, before)) gameSoundRecipes.turn();
    const hasRoundEnded = isEndNew(now, before, 'round_end');
    if (hasRoundEnded || isEndNew(now, before)) {
      const winner = hasRoundEnded ? now.round_winner : now.winner;
      if (winner === me.seat) gameSoundRecipes.win();
      else gameSoundRecipes.lose();
    }
  });
}

/** What is celebrated, or regretted, over the table. */
export function renkBurst(state: RenkState): BurstTextProps | null {
  const { phase, me, round, round_winner, last, plays, deck } = state;
  // Without the null check, a watcher's null seat would equal a null `round_winner`.
  if (phase === 'round_end' && me.seat !== null && round_winner === me.seat) {
    return { id: `w${round}`, text: translate('El senin!') };
  }
  if (phase !== 'playing' || !last) return null;
  if (last.kind === 'caught') {
    return { id: `c${plays}-${deck}`, text: translate('Yakalandı! +{n}', { n: last.n }), tone: 'ember' };
  }
  // A null victim must not match a watcher's null seat.
  const isMine = last.victim !== null && last.victim === me.seat && last.n > 0;
  return last.kind === 'play' && isMine ? { id: `v${plays}`, text: `+${last.n}`, tone: 'ember' } : null;
}
