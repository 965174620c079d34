/** Pairs sit opposite each other: seats 0 and 2 against 1 and 3. */
import type { BatakState } from '../../../../domain/games/batak.ts';
import { PairDot } from '../trick/index.ts';

const TEAM_COLORS = ['#f3d27a', '#8fc7ff'] as const;

export const TeamDot = ({ seat }: { seat: number }) => <PairDot color={TEAM_COLORS[seat % 2]!} />;

/**
 * Without teams a seat sides only with itself. With teams equal parity decides, so 1 and 3 match,
 * both leaving remainder 1.
 */
export const isOnSide = ({ teams }: Pick<BatakState, 'teams'>, seat: number, other: number): boolean =>
  seat === other || (teams && seat % 2 === other % 2);

/**
 * The null check comes first because a spectator has no seat and therefore no side.
 */
export const isMySide = (state: Pick<BatakState, 'teams' | 'me'>, seat: number): boolean =>
  state.me.seat !== null && isOnSide(state, state.me.seat, seat);
