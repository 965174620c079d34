import type { Okey101Finish, Okey101State } from '../../../../domain/games/okey.ts';
import { translate } from '../../../core/translate.ts';
import { type Act, PlayAgainButton, usePlayerInfo } from '../../kit/index.ts';
import { withMinus } from './OkeyTable.tsx';
import { GameEndHeader, HandEndHeader, type ResultCell, ResultCardFrame, ResultTable } from './results.tsx';

const takenSeats = ({ seats }: Okey101State): number[] => seats.flatMap((seat, index) => (seat ? index : []));

export function Okey101HandEnd({ state, deadlineAt }: { state: Okey101State; deadlineAt: number | null }) {
  const { hand_no: n, hands_total: m, finish, seats } = state;
  const { name } = usePlayerInfo(seats[finish?.seat ?? -1]?.user ?? '');
  return (
    <ResultCardFrame>
      <HandEndHeader
        hand={translate('El {n}/{m}', { n, m })}
        title={finishText(finish, name)}
        deadlineAt={deadlineAt}
      />
      <Okey101ResultTable state={state} order={takenSeats(state)} />
    </ResultCardFrame>
  );
}

function finishText(finish: Okey101Finish | null, name: string): string {
  if (typeof finish?.seat !== 'number') return translate('Deste bitti');
  const kinds = [
    finish.okey && translate('okeyle'),
    finish.pairs && translate('çiftten'),
    finish.kafa && translate('elden'),
  ]
    .filter(Boolean)
    .join(', ');
  return kinds
    ? translate('{name} bitirdi ({kinds})', { name, kinds })
    : translate('{name} bitirdi', { name });
}

/** Whether I have won, alone or with my partner. */
export const hasWon = ({ me, teams, team_winner, winner }: Okey101State): boolean =>
  me.seat !== null && (teams ? team_winner === me.seat % 2 : winner === me.seat);

export function Okey101GameEnd({ state, act }: { state: Okey101State; act: Act }) {
  const { seats, winner, teams } = state;
  const { name } = usePlayerInfo(seats[winner ?? -1]?.user ?? '');
  const partner = usePlayerInfo(seats[((winner ?? 0) + 2) % 4]?.user ?? '').name;
  const title = hasWon(state)
    ? teams
      ? translate('Takımın kazandı!')
      : translate('Kazandın!')
    : teams
      ? translate('{a} ve {b} kazandı', { a: name, b: partner })
      : translate('{name} kazandı', { name });
  const order = takenSeats(state).toSorted((a, b) => seats[a]!.total - seats[b]!.total);
  return (
    <ResultCardFrame>
      <GameEndHeader title={title} rule={translate('En düşük toplam kazanır')} />
      <Okey101ResultTable state={state} order={order} />
      <PlayAgainButton state={state} act={act} least={teams ? 4 : 2} />
    </ResultCardFrame>
  );
}

/** My team's total first. */
export function teamTotals({ teams, team_totals, me }: Okey101State): [string, string] | null {
  if (!teams || !team_totals) return null;
  const own = (me.seat ?? 0) % 2;
  return [withMinus(team_totals[own]!), withMinus(team_totals[1 - own]!)];
}

const plus = (n: number): string => (n > 0 ? `+${n}` : withMinus(n));

function Okey101ResultTable({ state, order }: { state: Okey101State; order: readonly number[] }) {
  const totals = teamTotals(state);
  return (
    <>
      {totals && (
        <p className="teams">
          <span>{translate('Takımın: {n}', { n: totals[0] })}</span>
          <span>{translate('Rakip: {n}', { n: totals[1] })}</span>
        </p>
      )}
      <ResultTable
        heads={[translate('Kalan'), translate('Ceza'), translate('El'), translate('Toplam')]}
        rows={order.map((index) => {
          const seat = state.seats[index]!;
          const { result, total } = seat;
          const cells: ResultCell[] = [
            { text: result?.left ?? '–' },
            result?.penalty ? { text: `+${result.penalty}`, tone: 'warn' } : { text: '–' },
            result ? { text: plus(result.score), tone: result.score < 0 && 'gold' } : { text: '–' },
            { text: withMinus(total), tone: index === state.winner && 'gold' },
          ];
          return { seat, mine: index === state.me.seat, cells };
        })}
        tilesLabel={translate('Kalan taşlar')}
        tileWidth={12}
      />
    </>
  );
}
