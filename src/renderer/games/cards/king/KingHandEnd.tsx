/*
 * Shows the result of a finished hand of king: the contract in the heading, then each player's
 * points for the hand beside the running total. The points come from the hand's log and the totals
 * from the present state, so the two must belong to the same moment.
 */
import { Crown } from 'lucide-react';
import type { KingHandLog, KingState } from '../../../../domain/games/king.ts';
import { translate } from '../../../core/translate.ts';
import { PlayerName } from '../../kit/index.ts';
import { ScoreNumber, suitName, TrickHandEnd } from '../trick/index.ts';
import { ContractChip, contractName, contractScoreText } from './contracts.tsx';

interface KingHandEndProps {
  state: KingState;
  log: KingHandLog;
  deadlineAt: number | null;
}

/**
 * `log.scores` and `log.chooser` go by seat index, so the rows map over all seats and skip the
 * empty ones inside the callback; filtering first would shift the indexes and give players the
 * wrong points.
 */
export const KingHandEnd = ({ state, log, deadlineAt }: KingHandEndProps) => (
  <TrickHandEnd
    icon={<ContractChip g={log.game} trump={log.trump} size={28} />}
    title={`${translate('{n}. el', { n: log.hand })} · ${contractName(log.game)}`}
    about={`${contractScoreText(log.game)}${log.trump ? ` · ${suitName(log.trump)}` : ''}`}
    deadlineAt={deadlineAt}
    // Who has taken the king of hearts is told first.
    delay={log.game === 'rifki' ? 700 : 250}
  >
    <table>
      <thead>
        <tr>
          <th>{translate('Oyuncu')}</th>
          <th>{translate('Puan')}</th>
          <th>{translate('Toplam')}</th>
        </tr>
      </thead>
      <tbody>
        {state.seats.map(
          (seat, index) =>
            seat && (
              <tr key={index}>
                <th scope="row" className={index === state.me.seat ? 'up' : undefined}>
                  <PlayerName user={seat.user} />
                  {index === log.chooser && <Crown size={14} role="img" aria-label={translate('Seçen')} />}
                </th>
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
