import { isSolved, KELIME_ROWS, type KelimeState } from '../../../../domain/games/kelime.ts';
import { gameSoundRecipes, isEndNew, useStateChange, useTimers } from '../../kit/index.ts';
import { FLIP_MS, FLIP_STAGGER_MS, KELIME_REVEAL_MS } from './reveal.ts';
import { rowsOf } from './standing.ts';

export function useKelimeSounds(state: KelimeState): void {
  const later = useTimers();
  useStateChange(state, (now, before) => {
    const { phase, mode, me, turn, seats } = now;
    if (phase === 'lobby') return;
    const isSameRound = now.round === before.round;
    const rows = rowsOf(now);
    if (isSameRound && rows.length === rowsOf(before).length + 1) {
      rows[0]!.marks.forEach((_, place) =>
        later(() => gameSoundRecipes.reveal(), place * FLIP_STAGGER_MS + FLIP_MS / 2),
      );
      if (isSolved(rows.at(-1)!.marks)) later(() => gameSoundRecipes.solve(), KELIME_REVEAL_MS);
      else if (rows.length >= KELIME_ROWS) later(() => gameSoundRecipes.lose(), KELIME_REVEAL_MS);
    }
    if ((me.reject?.n ?? 0) > (before.me.reject?.n ?? 0)) gameSoundRecipes.invalid();
    if (phase === 'playing' && (before.phase !== 'playing' || !isSameRound)) gameSoundRecipes.shuffle();
    if (mode === 'coop' && phase === 'playing' && me.seat !== null) {
      if (turn === me.seat && before.turn !== turn) gameSoundRecipes.turn();
    }
    const hasSolved = seats.some(
      (seat, place) => place !== me.seat && seat?.solved && before.seats[place]?.solved === false,
    );
    if (mode === 'race' && isSameRound && hasSolved) gameSoundRecipes.chip();
    if (isEndNew(now, before)) {
      const hasWon = mode === 'race' ? now.standings?.[0] === me.seat : now.coop_wins * 2 >= now.rounds_total;
      later(() => (hasWon ? gameSoundRecipes.win() : gameSoundRecipes.lose()), KELIME_REVEAL_MS);
    }
  });
}
