/*
 * Turns seats and roles into names for use inside sentences.
 */
import type { VampirRole, VampirSeat } from '../../../../domain/games/vampir.ts';
import type { Id } from '../../../../domain/records.ts';
import { usePlayerInfo } from '../../kit/index.ts';
import { roleName, VAMPIR_ROLES } from './roles.ts';

/** For texts that name somebody. */
export const PlayerName = ({ seat }: { seat: VampirSeat | null | undefined }) =>
  seat ? <NameOf user={seat.user} /> : '…';

/**
 * A component of its own, so that the hook isn't called conditionally: an empty seat shows '…'
 * without looking anybody up.
 */
const NameOf = ({ user }: { user: Id }) => usePlayerInfo(user).name;

export const RoleName = ({ role }: { role: VampirRole }) => (
  <b style={{ color: VAMPIR_ROLES[role].color }}>{roleName(role)}</b>
);
