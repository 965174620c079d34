/*
 * Shows the results that lie over the pişti table: a score table with a countdown after a round,
 * and the winner with a button to play again after the game. Both read the given state and keep
 * none of their own; `act` goes on to the button.
 */
import type { PistiSeat, PistiState } from '../../../../domain/games/pisti.ts';
import { joinClassNames } from '../../../core/classes.ts';
import { translate } from '../../../core/translate.ts';
import { type Act, PlayAgainButton, useCountdown, usePlayerInfo } from '../../kit/index.ts';

export function PistiRoundEnd({ state, deadlineAt }: { state: PistiState; deadlineAt: number | null }) {
  // A null countdown leaves out the text about the next round.
  const seconds = useCountdown(deadlineAt);
  return (
    <div className="glass round-end">
      <header>
        <h3>{translate('{n}. el bitti', { n: state.round })}</h3>
        {seconds !== null && <span>{translate('Yeni el {n} sn', { n: seconds })}</span>}
      </header>
      <table>
        <thead>
          <tr>
            <th>{translate('Oyuncu')}</th>
            <th>{translate('Kart')}</th>
            <th>{translate('As/Vale')}</th>
            <th>2♣ 10♦</th>
            <th>{translate('Pişti')}</th>
            <th>{translate('El')}</th>
            <th>{translate('Toplam')}</th>
          </tr>
        </thead>
        <tbody>
          {state.seats.map(
            (seat) => seat && <PistiRoundRow key={seat.user} seat={seat} target={state.target} />,
          )}
        </tbody>
      </table>
    </div>
  );
}

/**
 * Stands in for a seat without a round result, so that its row shows zeros beside the total.
 */
const NOTHING = {
  cards: 0,
  majority: false,
  aces: 0,
  jacks: 0,
  two_clubs: 0,
  ten_diamonds: 0,
  pisti: 0,
  sum: 0,
};

/**
 * The 3 points for the majority stand beside the card count, and `sum` is shown as it comes, not
 * added up here. The `pisti` column is a number of times, not points: in the samples 1 counts for
 * 10 in a sum of 18. A total equal to the target is already marked as reached.
 */
function PistiRoundRow({ seat, target }: { seat: PistiSeat; target: number }) {
  const { name } = usePlayerInfo(seat.user);
  const round = seat.round ?? NOTHING;
  return (
    <tr>
      <th scope="row">{name}</th>
      <td>
        {round.cards}
        {round.majority && <b> +3</b>}
      </td>
      <td>{round.aces + round.jacks}</td>
      <td>{round.two_clubs + round.ten_diamonds}</td>
      <td>{round.pisti}</td>
      <td>
        <b>+{round.sum}</b>
      </td>
      <td className={joinClassNames('total', seat.total >= target && 'reached')}>{seat.total}</td>
    </tr>
  );
}

export function PistiGameEnd({ state, act }: { state: PistiState; act: Act }) {
  const { seats, winner: place, me } = state;
  // Without a winner the index becomes -1, which finds no seat; the heading is left out and the
  // button stays.
  const winner = seats[place ?? -1];
  // Hooks must run in the same order on each render, so this one is called even when there is no
  // winner.
  const { name } = usePlayerInfo(winner?.user ?? '');
  return (
    <div className="glass game-result">
      <span className="felt-caps">{translate('OYUN BİTTİ')}</span>
      {winner && (
        <>
          <h3>{place === me.seat ? translate('Kazandın!') : translate('{name} kazandı', { name })}</h3>
          <p>{translate('{n} puan', { n: winner.total })}</p>
        </>
      )}
      <PlayAgainButton state={state} act={act} />
    </div>
  );
}
