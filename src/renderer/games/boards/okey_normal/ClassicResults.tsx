/*
 * Builds the two cards that close a hand and a game of classic okey. Both take the seats in play,
 * put them in an order and hand them to one table, which turns points into text and colour. They
 * differ in the header: a hand names its finisher and shows the finishing tiles, a game names its
 * winners and offers another round.
 */
import type { OkeyFinish, OkeyState } from '../../../../domain/games/okey-normal.ts';
import { translate } from '../../../core/translate.ts';
import { type Act, PlayAgainButton, usePlayerInfo } from '../../kit/index.ts';
import { TileRow } from '../okey/DiscardSlot.tsx';
import { OkeyTile } from '../okey/OkeyTile.tsx';
import { withMinus } from '../okey/OkeyTable.tsx';
import {
  GameEndHeader,
  HandEndHeader,
  type ResultCell,
  ResultCardFrame,
  ResultTable,
} from '../okey/results.tsx';
import { tileLabel } from '../okey/tile-names.ts';

/** Seats that play, lowest first. */
export const playersOf = ({ seats }: OkeyState): number[] =>
  seats.flatMap((seat, index) => (seat && !seat.waiting ? index : []));

export function ClassicHandEnd({ state, deadlineAt }: { state: OkeyState; deadlineAt: number | null }) {
  const { hand_no, finish, seats } = state;
  // Tests for a number because seat 0 can finish too and would fail a plain truth test. Without a
  // finisher the card says that the tiles ran out.
  const finisher = typeof finish?.seat === 'number' ? seats[finish.seat] : null;
  // The hook has to run on every render, so it gets a fallback when nobody finished.
  const { name } = usePlayerInfo(finisher?.user ?? '');
  return (
    <ResultCardFrame>
      <HandEndHeader
        hand={translate('{n}. el', { n: hand_no })}
        title={finisher ? finishTitle(name, finish!) : translate('Deste bitti, kimse bitiremedi')}
        deadlineAt={deadlineAt}
      />
      {finisher && finish!.groups.length > 0 && (
        <div className="finishing-hand" role="group" aria-label={translate('Bitiren el')}>
          {finish!.groups.map((group) => (
            <TileRow key={group[0]!.i} tiles={group} width={17} />
          ))}
          {finish!.tile && (
            <span
              className="last-tile"
              role="img"
              aria-label={`${translate('Bitiş taşı')}: ${tileLabel(finish!.tile)}`}
            >
              {translate('Bitiş taşı')}
              <OkeyTile tile={finish!.tile} width={17} glow="gold" />
            </span>
          )}
        </div>
      )}
      <ClassicResultTable state={state} order={playersOf(state)} />
    </ResultCardFrame>
  );
}

/**
 * Joins the special ways of finishing with a comma, as in "okey atarak, çiftten"; when neither
 * applies the brackets are left out.
 */
function finishTitle(name: string, { okey, pairs }: OkeyFinish): string {
  const kinds = [okey && translate('okey atarak'), pairs && translate('çiftten')].filter(Boolean).join(', ');
  return kinds ? translate('{name} bitti ({kinds})', { name, kinds }) : translate('{name} bitti', { name });
}

export function ClassicGameEnd({ state, act }: { state: OkeyState; act: Act }) {
  const { seats, winners, me } = state;
  // With no winners the index becomes -1, which finds no seat. The name is used only when someone
  // else has won alone.
  const { name } = usePlayerInfo(seats[winners[0] ?? -1]?.user ?? '');
  const isShared = winners.length > 1;
  const mine = me.seat !== null && winners.includes(me.seat);
  const title = mine
    ? isShared
      ? translate('Berabere kazandın!')
      : translate('Kazandın!')
    : isShared
      ? translate('Berabere bitti')
      : translate('{name} kazandı', { name });
  // Highest total first, as the highest wins; equal totals stay in seat order because the sort is
  // stable.
  const order = playersOf(state).toSorted((a, b) => seats[b]!.total - seats[a]!.total);
  return (
    <ResultCardFrame>
      <GameEndHeader title={title} rule={translate('Puanı sıfıra inen oldu; en yüksek puan kazanır')} />
      <ClassicResultTable state={state} order={order} />
      <PlayAgainButton state={state} act={act} />
    </ResultCardFrame>
  );
}

const ClassicResultTable = ({ state, order }: { state: OkeyState; order: readonly number[] }) => (
  <ResultTable
    heads={[translate('El'), translate('Puan')]}
    rows={order.map((index) => {
      // The order holds only occupied seats, so the lookup cannot fail.
      const seat = state.seats[index]!;
      const { delta, total } = seat;
      // A loss of 2 is shown with its minus in the warning tone, and a delta of 0 or more as a
      // dash. For the total, winning goes before the warning, so a winner at or below zero is
      // still gold.
      const cells: ResultCell[] = [
        delta < 0 ? { text: withMinus(delta), tone: 'warn' } : { text: '–' },
        { text: withMinus(total), tone: state.winners.includes(index) ? 'gold' : total <= 0 && 'warn' },
      ];
      return { seat, mine: index === state.me.seat, finisher: index === state.finish?.seat, cells };
    })}
    tilesLabel={translate('Elindeki taşlar')}
    tileWidth={11}
  />
);
