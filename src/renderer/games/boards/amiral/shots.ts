import type { AmiralSeat, AmiralState } from '../../../../domain/games/amiral.ts';

const shotsOf = ({ seats }: AmiralState): number => seats.reduce((sum, seat) => sum + (seat?.shots ?? 0), 0);

/** Changes with every shot; empty without one. */
export const shotKey = (s: AmiralState): string =>
  s.last ? [s.last.seat, s.last.x, s.last.y, shotsOf(s)].join(':') : '';

/** In per cent, 0 without a shot. */
export const hitRate = ({ shots, hits }: AmiralSeat): number =>
  shots ? Math.round((hits / shots) * 100) : 0;
