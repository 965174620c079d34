/*
 * Draws a player's plate on the table and the button that catches somebody who kept quiet about
 * their last card. The plate hands its position to the style sheet as CSS variables. The button is
 * split in two: the outer component decides whether this viewer may catch, and the inner one is
 * mounted only then, so its hooks can count on an exposed seat. A click sends that seat's number
 * through act, and the button goes once the state no longer exposes it.
 */
import { type CSSProperties, useEffect, useRef } from 'react';
import type { RenkSeat, RenkState } from '../../../../domain/games/renk.ts';
import { joinClassNames } from '../../../core/classes.ts';
import { translate, translateRich } from '../../../core/translate.ts';
import { type Act, SeatAvatar, SeatStatusBadge, usePlayerInfo } from '../../kit/index.ts';
import type { Place } from './layout.ts';
import { RenkCard } from './RenkCard.tsx';

interface RenkSeatPlateProps {
  index: number;
  seat: RenkSeat;
  /** Without one it is at the bottom, in place of a hand. */
  place?: Place;
  state: RenkState;
  deadlineAt: number | null;
}

/**
 * Twelve cards show as 8 backs, turned from -14 to 14 degrees in steps of 4; the pill still says
 * 12.
 */
const MOST_BACKS = 8;

export function RenkSeatPlate({ index, seat, place, state, deadlineAt }: RenkSeatPlateProps) {
  const { count, called, total, away, waiting } = seat;
  const backs = Math.min(count, MOST_BACKS);
  return (
    <div
      data-seat={index}
      className={joinClassNames('plate', waiting && 'waiting')}
      style={
        place && ({ '--x': `${place.x}%`, '--y': `${place.y}%`, '--top': `${place.top}px` } as CSSProperties)
      }
    >
      {count === 1 && called && <b className="said">{translate('SON KART')}</b>}
      <SeatAvatar
        userId={seat.user}
        size={30}
        turn={state.phase === 'playing' && state.turn === index}
        deadlineAt={deadlineAt}
        total={state.turn_ms}
        sub={translate('{n} puan', { n: total })}
      />
      <SeatStatusBadge away={away} waiting={waiting} />
      {count > 0 && (
        <span className="backs">
          {Array.from({ length: backs }, (_, card) => (
            <span key={card} style={{ rotate: `${4 * (card - (backs - 1) / 2)}deg` }}>
              <RenkCard code="?" width={18} />
            </span>
          ))}
          <b className={joinClassNames('pill', count === 1 && 'ember')}>{count}</b>
        </span>
      )}
    </div>
  );
}

/** For everybody who plays, while somebody hasn't called their last card. */
export function CatchButton({ state, act }: { state: RenkState; act: Act }) {
  const { phase, exposed, me, seats } = state;
  const own = me.seat === null ? null : seats[me.seat];
  const caught = exposed && seats[exposed.seat];
  // Spectators, waiting players and the exposed one get no button.
  if (phase !== 'playing' || !exposed || !caught || !own || own.waiting || exposed.seat === me.seat) {
    return null;
  }
  return <Catch exposed={exposed} user={caught.user} act={act} />;
}

const CATCH_WINDOW_MS = 4000;

interface CatchProps {
  exposed: NonNullable<RenkState['exposed']>;
  user: string;
  act: Act;
}

function Catch({ exposed, user, act }: CatchProps) {
  const { name } = usePlayerInfo(user);
  const bar = useRef<HTMLElement>(null);
  useEffect(() => {
    const { ms } = exposed;
    // With 3000 ms left the bar starts at 0.75 of its width and takes those 3 seconds to reach 0.
    // Anything above 4000 ms starts at full width.
    const running = bar.current!.animate(
      [{ transform: `scaleX(${Math.min(1, ms / CATCH_WINDOW_MS)})` }, { transform: 'scaleX(0)' }],
      { duration: Math.max(0, ms), fill: 'forwards' },
    );
    // A new exposed object starts the bar afresh, so the old animation has to go first.
    return () => running.cancel();
  }, [exposed]);
  return (
    <button type="button" className="catch" onClick={() => act({ op: 'catch', seat: exposed.seat })}>
      <b>{translate('Yakala!')}</b>
      <span>{translateRich('{name} son kartı söylemedi', { name: <em>{name}</em> })}</span>
      <i ref={bar} />
    </button>
  );
}
