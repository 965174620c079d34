/*
 * Draws the players of a pişti table: a plate with face-down cards for a seat, and the hand of the
 * viewer with its playable cards. A click marks the card as pending, which locks the hand, and
 * sends the play through `act`; the next states then decide when the hand opens again. Both forms
 * set `data-seat`, by which the table's card flights find a seat.
 */
import { useRef } from 'react';
import { type Card, rankOf } from '../../../../domain/games/cards.ts';
import { PISTI_TURN_MS, type PistiSeat, type PistiState } from '../../../../domain/games/pisti.ts';
import { joinClassNames } from '../../../core/classes.ts';
import { translate } from '../../../core/translate.ts';
import { type Act, SeatAvatar, SeatStatusBadge, useFocusOnTurn, usePending } from '../../kit/index.ts';
import { cardName, PlayingCard } from '../../kit/playing-cards/index.ts';
import type { Spot } from './layout.ts';

interface PistiSeatPlateProps {
  index: number;
  seat: PistiSeat;
  spot: Spot;
  turn: boolean;
  deadlineAt: number | null;
}

/**
 * The state has just the number of cards in such a hand, so that many backs are drawn.
 */
export const PistiSeatPlate = ({ index, seat, spot, turn, deadlineAt }: PistiSeatPlateProps) => (
  <div data-seat={index} className={`spot ${spot}`}>
    <SeatAvatar
      userId={seat.user}
      size={30}
      turn={turn}
      deadlineAt={deadlineAt}
      total={PISTI_TURN_MS}
      sub={translate('{n} puan', { n: seat.total })}
    />
    <SeatStatusBadge away={seat.away} waiting={seat.waiting} />
    {seat.hand > 0 && (
      <span className="backs">
        {Array.from({ length: seat.hand }, (_, place) => (
          <PlayingCard key={place} code="?" width={26} />
        ))}
      </span>
    )}
    <PistiSeatInfo seat={seat} />
  </div>
);

/** What somebody has taken in this round. */
const PistiSeatInfo = ({ seat: { captured, pisti } }: { seat: PistiSeat }) =>
  captured || pisti ? (
    <span className="pill">
      {translate('{n} kart', { n: captured })}
      {pisti > 0 && (
        <>
          {' · '}
          <b>{translate('pişti +{n}', { n: pisti })}</b>
        </>
      )}
    </span>
  ) : null;

interface PistiHandProps {
  state: PistiState;
  seat: PistiSeat;
  deadlineAt: number | null;
  act: Act;
  width: number;
}

export function PistiHand({ state, seat, deadlineAt, act, width }: PistiHandProps) {
  const { me, turn, phase, paused, pile } = state;
  // A viewer without dealt cards gets an empty hand rather than a crash in `map`.
  const hand = me.hand ?? [];
  const isMyTurn = turn === me.seat && phase === 'playing';
  // The pending card belongs to this combination of hand size and turn. An accepted play changes
  // it from "4 true" to "3 false"; after a refused one the hand is free once the turn has gone and
  // come back.
  const [pending, setPending] = usePending<Card>(`${hand.length} ${isMyTurn}`);
  // A pause locks the cards although it is still the viewer's turn, and a card on its way locks
  // the others too.
  const canPlay = isMyTurn && !paused && !pending;
  const top = pile.open.at(-1);
  // On a 7 another 7 takes, and so does a jack; a king doesn't. On an empty pile nothing takes,
  // not even a jack, so nothing glows. This is a hint for the eye: any card can be played.
  const takes = (card: Card) => top !== undefined && (rankOf(card) === rankOf(top) || rankOf(card) === 'J');
  const play = (card: Card) => {
    // Marked before sending, so that the buttons are disabled while the answer is awaited and a
    // second click sends nothing.
    setPending(card);
    act({ op: 'play', card });
  };
  const cards = useRef<HTMLDivElement>(null);
  // The value is false while no card can be played and the hand size otherwise, so it changes from
  // one turn of the viewer to the next.
  useFocusOnTurn(cards, canPlay && `${hand.length}`);
  return (
    <div data-seat={me.seat} className="own">
      <div ref={cards} className="hand">
        {hand.map((card) => (
          <button
            key={card}
            type="button"
            aria-label={translate('{card} oyna', { card: cardName(card) })}
            disabled={!canPlay}
            className={joinClassNames({ pending: card === pending, taking: canPlay && takes(card) })}
            onClick={() => play(card)}
          >
            <PlayingCard code={card} width={width} dim={!isMyTurn} glow={canPlay && takes(card)} />
          </button>
        ))}
      </div>
      <div className="own-line">
        <SeatAvatar
          userId={seat.user}
          size={28}
          me
          turn={isMyTurn}
          deadlineAt={deadlineAt}
          total={PISTI_TURN_MS}
          className="flat"
        />
        <b>{translate('{n} puan', { n: seat.total })}</b>
        <SeatStatusBadge away={seat.away} waiting={seat.waiting} />
        <PistiSeatInfo seat={seat} />
      </div>
    </div>
  );
}
