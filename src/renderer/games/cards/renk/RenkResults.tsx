/*
 * Draws the panels that lie over the table once a round or the whole game has ended. The round
 * panel ranks those who played by total, each row with the cards left in that hand; the game panel
 * names the winner and offers another game. Both show the points as the state holds them and add
 * up none themselves.
 */
import type { RenkSeat, RenkState } from '../../../../domain/games/renk.ts';
import { joinClassNames } from '../../../core/classes.ts';
import { translate } from '../../../core/translate.ts';
import { type Act, PlayAgainButton, useCountdown, usePlayerInfo } from '../../kit/index.ts';
import { RenkCard } from './RenkCard.tsx';
import { RenkFan } from './RenkPreview.tsx';

export function RenkRoundEnd({ state, deadlineAt }: { state: RenkState; deadlineAt: number | null }) {
  const { seats, me, round, round_winner, locked, target } = state;
  const seconds = useCountdown(deadlineAt);
  // Each seat is paired with its number before empty and waiting ones drop out and the rest is
  // sorted, since round_winner and me.seat count places in the full array. Equal totals stay in
  // seat order.
  const rows = seats
    .flatMap((seat, index) => (seat && !seat.waiting ? { seat, index } : []))
    .toSorted((a, b) => b.seat.total - a.seat.total);
  return (
    <div className="glass round-end">
      <header>
        <h3>{translate('{n}. el bitti', { n: round })}</h3>
        {seconds !== null && <span>{translate('Yeni el {n} sn', { n: seconds })}</span>}
      </header>
      {locked && <p>{translate('Çekecek kart kalmadı: elinde en az puan kalan eli aldı.')}</p>}
      <ul>
        {rows.map(({ seat, index }) => (
          <RenkRoundRow
            key={seat.user}
            seat={seat}
            winner={index === round_winner}
            own={index === me.seat}
            target={target}
          />
        ))}
      </ul>
    </div>
  );
}

/**
 * A hand of 10 shows 7 faces and "+3".
 */
const MOST_FACES = 7;

interface RenkRoundRowProps {
  seat: RenkSeat;
  winner: boolean;
  own: boolean;
  /** 0 for a single round. */
  target: number;
}

function RenkRoundRow({ seat, winner, own, target }: RenkRoundRowProps) {
  const { name } = usePlayerInfo(seat.user);
  // A seat without round data counts as an empty hand worth 0.
  const { hand = [], hand_points = 0, points = 0 } = seat.round ?? {};
  // Without a card to draw somebody wins who still holds some.
  const hasFinished = winner && !hand.length;
  return (
    <li className={joinClassNames({ winner, own })}>
      <span className="name">{name}</span>
      {hasFinished ? (
        <b>{translate('Elini bitirdi')}</b>
      ) : (
        <span className="left">
          {hand.slice(0, MOST_FACES).map((code, place) => (
            <RenkCard key={`${code} ${place}`} code={code} width={17} />
          ))}
          {hand.length > MOST_FACES && <small>+{hand.length - MOST_FACES}</small>}
          <span className="worth">{hand_points}</span>
        </span>
      )}
      <b>{winner && `+${points}`}</b>
      <span className={joinClassNames('total', target > 0 && seat.total >= target && 'reached')}>
        {seat.total}
      </span>
    </li>
  );
}

export function RenkGameEnd({ state, act }: { state: RenkState; act: Act }) {
  // While winner is null, index -1 finds no seat: the heading is left out and the points read 0.
  // Seat 0 can win, so the fallback hangs on null and not on falsiness.
  const winner = state.seats[state.winner ?? -1];
  // Hooks must run on each render, so this one is called without a winner too.
  const { name } = usePlayerInfo(winner?.user ?? '');
  const { seat } = state.me;
  return (
    <div className="glass game-result">
      <RenkFan cards={[['r7'], ['W', 'y'], ['b7']]} width={34} overlap={14} tilt={10} drop={4} />
      <span className="felt-caps">{translate('OYUN BİTTİ')}</span>
      {winner && (
        <h3>
          {seat !== null && seat === state.winner
            ? translate('Kazandın!')
            : translate('{name} kazandı', { name })}
        </h3>
      )}
      <p>{translate('{n} puan', { n: winner?.total ?? 0 })}</p>
      <PlayAgainButton state={state} act={act} />
    </div>
  );
}
