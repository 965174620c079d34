/*
 * Lists the finished hands, one row each with the contract and the scores, above a row of totals.
 * The same set of columns drives the header, the rows and the totals, which keeps them aligned in
 * both ways of playing. Until a hand is finished, a single note spans the whole width.
 */
import type { BatakState } from '../../../../domain/games/batak.ts';
import { joinClassNames } from '../../../core/classes.ts';
import { translate } from '../../../core/translate.ts';
import { PlayerName } from '../../kit/index.ts';
import { ScoreNumber, SuitIcon, TotalsRow } from '../trick/index.ts';
import { isMySide, isOnSide, TeamDot } from './teams.tsx';

interface BatakScoreTableProps {
  state: BatakState;
  /**
   * Marks the row of the newest hand, found by comparing with the last entry of the history.
   */
  highlightLast?: boolean;
}

/** All hands so far. Partners share a column. */
export function BatakScoreTable({ state, highlightLast = false }: BatakScoreTableProps) {
  const { seats, teams, history } = state;
  // These are seat numbers. With teams, seat 0 stands for itself and seat 2, and seat 1 for itself
  // and seat 3. Scores and totals are then read from the first partner alone, which relies on both
  // partners carrying the same numbers, as in scores of 9, 4, 9, 4.
  const columns = teams ? [0, 1] : [0, 1, 2, 3];
  // An empty seat gets a dash, in the header as well as for the bidder of an old hand.
  const name = (seat: number) => (seats[seat] ? <PlayerName user={seats[seat].user} /> : '–');
  // The table is two columns wider than the list, for the hand's number and the contract: 4 with
  // teams, 6 without. The note for an empty history has to span that many.
  return (
    <div className="chart">
      <table>
        <thead>
          <tr>
            <th>#</th>
            <th className="what">{translate('İhale')}</th>
            {columns.map((column) => (
              <th key={column} className={joinClassNames(isMySide(state, column) && 'up')}>
                {teams ? (
                  <>
                    <TeamDot seat={column} /> {name(column)} & {name(column + 2)}
                  </>
                ) : (
                  name(column)
                )}
              </th>
            ))}
          </tr>
        </thead>
        <tbody>
          {!history.length && (
            <tr>
              <td colSpan={columns.length + 2} className="none">
                {translate('Henüz biten el yok.')}
              </td>
            </tr>
          )}
          {history.map((log) => (
            <tr
              key={log.hand}
              className={joinClassNames(highlightLast && log === history.at(-1) && 'latest')}
            >
              <th>{log.hand}</th>
              <td className="what">
                <span>
                  <SuitIcon suit={log.trump} size={12} />
                  <span className="name">{name(log.bidder)}</span>
                  <b>{log.bid}</b>
                  <span className={log.made ? 'up' : 'down'}>{log.made ? '✓' : '✗'}</span>
                </span>
              </td>
              {columns.map((column) => (
                <td key={column} className={joinClassNames(isOnSide(state, column, log.bidder) && 'chose')}>
                  <ScoreNumber n={log.scores[column]!} plus />
                </td>
              ))}
            </tr>
          ))}
        </tbody>
        <TotalsRow totals={columns.map((seat) => seats[seat]?.total ?? 0)} isPlayed={history.length > 0} />
      </table>
    </div>
  );
}
