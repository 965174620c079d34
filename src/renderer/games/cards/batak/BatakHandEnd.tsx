/*
 * Shows how one finished hand went: a heading with the trump, the contract and whether it was
 * made, and below it a table with a row for each occupied seat. The numbers of the hand come from
 * the log, the names and running totals from the state, and the two are matched by seat number.
 */
import { Gavel } from 'lucide-react';
import type { BatakHandLog, BatakState } from '../../../../domain/games/batak.ts';
import { translate, translateWithContext } from '../../../core/translate.ts';
import { PlayerName } from '../../kit/index.ts';
import { ScoreNumber, SuitIcon, TrickBadge, TrickHandEnd } from '../trick/index.ts';
import { isOnSide, TeamDot } from './teams.tsx';

interface BatakHandEndProps {
  state: BatakState;
  /**
   * Its tricks and scores are lists indexed by seat.
   */
  log: BatakHandLog;
  deadlineAt: number | null;
}

/** After the last trick has gone to whoever took it. */
const DELAY = 700;

export function BatakHandEnd({ state, log, deadlineAt }: BatakHandEndProps) {
  // The position in seats is the seat number used to look into the log, so empty seats are skipped
  // while drawing the rows. Filtering them out beforehand would shift the later players onto the
  // wrong tricks and scores.
  const { seats, teams, me } = state;
  const { bidder, bid, made, trump } = log;
  // Undefined if the bidder's seat is empty; the heading then leaves out the name.
  const user = seats[bidder]?.user;
  // The contract is judged by what the bidder's side took together. With pairs, tricks of 5, 2, 4,
  // 2 and bidder 0 this adds 5 and 4 to 9; for bidder 1 it gives 4.
  const taken = log.tricks.reduce((sum, own, seat) => (isOnSide(state, seat, bidder) ? sum + own : sum), 0);
  return (
    <TrickHandEnd
      icon={<SuitIcon suit={trump} size={22} />}
      title={translate('{n}. el bitti', { n: log.hand })}
      about={
        <>
          {user && <PlayerName user={user} />} {translate('{bid} dedi, {n} aldı', { bid, n: taken })}{' '}
          <TrickBadge tone={made ? 'gold' : 'ember'}>
            {made ? translate('TUTTU') : translate('BATTI')}
          </TrickBadge>
        </>
      }
      deadlineAt={deadlineAt}
      delay={DELAY}
    >
      <table>
        <thead>
          <tr>
            <th>{translate('Oyuncu')}</th>
            <th>{translateWithContext('trick', 'El')}</th>
            <th>{translate('Puan')}</th>
            <th>{translate('Toplam')}</th>
          </tr>
        </thead>
        <tbody>
          {seats.map(
            (seat, index) =>
              seat && (
                <tr key={index}>
                  <th scope="row" className={index === me.seat ? 'up' : undefined}>
                    {teams && <TeamDot seat={index} />}
                    <PlayerName user={seat.user} />
                    {index === bidder && (
                      <Gavel size={14} role="img" aria-label={translate('İhaleyi alan')} />
                    )}
                  </th>
                  <td>{log.tricks[index]}</td>
                  <td>
                    <ScoreNumber n={log.scores[index]!} plus />
                  </td>
                  <td>{seat.total}</td>
                </tr>
              ),
          )}
        </tbody>
      </table>
    </TrickHandEnd>
  );
}
