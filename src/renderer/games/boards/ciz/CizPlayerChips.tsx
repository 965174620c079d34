/*
 * Lists the taken seats with avatar, score and marks for drawing, having guessed and leading. The
 * order comes from `takenSeats`; the ranking only decides who wears the crown, so chips don't move
 * about when scores change places. The mark for a guess is keyed by the turn and so is a new
 * element in each one.
 */
import { Check, Crown, Pencil } from 'lucide-react';
import type { CizState } from '../../../../domain/games/ciz.ts';
import { joinClassNames } from '../../../core/classes.ts';
import { translate } from '../../../core/translate.ts';
import { SeatAvatar } from '../../kit/index.ts';
import { limitOf, rankedBy, takenSeats } from './seats.ts';

/** Everybody at the table, with their score and what they are doing. */
export function CizPlayerChips({ s, deadlineAt }: { s: CizState; deadlineAt: number | null }) {
  // Without a limit no avatar is shown as being on turn, even if its seat is drawing.
  const limit = limitOf(s);
  // A single seat, so a tie gives one crown, and at zero points there is none.
  const first = rankedBy(s, 'score')[0];
  return (
    <ul className="artists" aria-label={translate('Oyuncular')}>
      {takenSeats(s).map((seat) => (
        <li key={seat.place} className={joinClassNames(seat.away && 'away')}>
          <SeatAvatar
            userId={seat.user}
            size={26}
            me={seat.place === s.me.seat}
            turn={seat.drawing && limit !== undefined}
            deadlineAt={deadlineAt}
            total={limit}
            sub={seat.score}
          />
          {seat.drawing && (
            <i role="img" aria-label={translate('Çiziyor')}>
              <Pencil size={12} aria-hidden />
            </i>
          )}
          {seat.guessed && (
            <i key={s.turn_id} role="img" aria-label={translate('Bildi')} className="ok">
              <Check size={12} strokeWidth={3} aria-hidden />
            </i>
          )}
          {seat.place === first?.place && seat.score > 0 && (
            <i role="img" aria-label={translate('Önde')} className="lead">
              <Crown size={14} aria-hidden />
            </i>
          )}
        </li>
      ))}
    </ul>
  );
}
