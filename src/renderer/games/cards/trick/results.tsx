/** The ends of hands and games. */
import type { ReactNode } from 'react';
import type { TrickState } from '../../../../domain/games/tricks.ts';
import { translate } from '../../../core/translate.ts';
import { type Act, PlayAgainButton, useCountdown, usePlayerInfo } from '../../kit/index.ts';

interface TrickHandEndProps {
  /** What was played. */
  icon: ReactNode;
  title: string;
  about: ReactNode;
  deadlineAt: number | null;
  /** Milliseconds until it comes, while something else is to be seen. */
  delay: number;
  /** The table of who got what. */
  children: ReactNode;
}

export function TrickHandEnd({ icon, title, about, deadlineAt, delay, children }: TrickHandEndProps) {
  const seconds = useCountdown(deadlineAt);
  return (
    <div className="glass hand-end" style={{ animationDelay: `${delay}ms` }}>
      <header>
        {icon}
        <div>
          <h3>{title}</h3>
          <p>{about}</p>
        </div>
        {seconds !== null && <small>{translate('Yeni el {n} sn', { n: seconds })}</small>}
      </header>
      {children}
    </div>
  );
}

interface TrickGameEndProps {
  state: TrickState;
  winners: readonly number[];
  isDraw: boolean;
  /** Told when others have won. */
  othersWon(name: string): string;
  act: Act;
  /** The score table. */
  children: ReactNode;
}

export function TrickGameEnd({ state, winners, isDraw, othersWon, act, children }: TrickGameEndProps) {
  const { seats, me } = state;
  const { name } = usePlayerInfo(seats[winners[0]!]?.user ?? '');
  const isMine = me.seat !== null && winners.includes(me.seat);
  const title = isDraw ? translate('Berabere bitti') : isMine ? translate('Kazandın!') : othersWon(name);
  return (
    <div className="glass sheet final">
      <span className="felt-caps">{translate('OYUN BİTTİ')}</span>
      <h3>{title}</h3>
      {children}
      <PlayAgainButton state={state} act={act} least={4} />
    </div>
  );
}

/** The last row of a score table. Whoever leads is gold, once a hand is over. */
export function TotalsRow({ totals, isPlayed }: { totals: readonly number[]; isPlayed: boolean }) {
  const most = Math.max(...totals);
  return (
    <tfoot>
      <tr>
        <th colSpan={2}>{translate('Toplam')}</th>
        {totals.map((total, column) => (
          <td key={column} className={isPlayed && total === most ? 'up' : undefined}>
            {total}
          </td>
        ))}
      </tr>
    </tfoot>
  );
}
