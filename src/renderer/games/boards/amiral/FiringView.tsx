/*
 * Shows the two seas of a battleship game, lets the player on turn fire at the other one, and lays
 * the result over them at the end. The measured room gives the layout and the size of the cells. A
 * shot is kept as pending from the click on, which blocks further shots. A spectator sees the same
 * parts with seat 0 in the place of the player.
 */
import { useRef, useState } from 'react';
import { type AmiralSeat, type AmiralState, cellAt } from '../../../../domain/games/amiral.ts';
import { joinClassNames } from '../../../core/classes.ts';
import { translate } from '../../../core/translate.ts';
import {
  type Act,
  MoveBurst,
  type Point,
  SeatAvatar,
  SeatStatusBadge,
  usePending,
  useSize,
} from '../../kit/index.ts';
import { BattleshipResult } from './BattleshipResult.tsx';
import { SeaGrid } from './SeaGrid.tsx';
import { FleetList, shipName } from './ships.tsx';
import { hitRate, shotKey } from './shots.ts';
import { seaLayoutSizes } from './sizes.ts';

interface FiringViewProps {
  s: AmiralState;
  act: Act;
  wide: boolean;
  deadlineAt: number | null;
}

export function FiringView({ s, act, wide, deadlineAt }: FiringViewProps) {
  const { phase, seats, boards, turn, me, fleet, last } = s;
  const room = useRef<HTMLDivElement>(null);
  const size = useSize(room);
  const isSpectator = me.seat === null;
  const { row, bare, corner, big, small } = seaLayoutSizes(size.width ? size : null, wide, isSpectator);
  // With two seats `1 - own` is the opponent: for seat 1 it is 0. A spectator counts as seat 0 for
  // the layout only, and `isSpectator` keeps them from firing.
  const own = me.seat ?? 0;
  const other = 1 - own;

  // A hit leaves the turn where it is, so the turn alone could not tell one shot from the next.
  // That is why the key also holds the last shot.
  const [fired, setFired] = usePending<number>(`${shotKey(s)} ${turn}`);
  // My own click comes first, then a shot that the state already holds as queued. `??` matters
  // here, since 0 would be lost with `||`.
  const pending = fired ?? (me.queued ? cellAt(me.queued.x, me.queued.y) : null);
  const canFire = !isSpectator && phase === 'playing' && turn === me.seat && pending === null;
  const fire = ({ x, y }: Point) => {
    const cell = cellAt(x, y);
    // Only a cell still marked `.` can be fired at. A missing board gives `undefined` and stops
    // the shot as well.
    if (!canFire || boards[other]?.marks[cell] !== '.') return;
    setFired(cell);
    act({ op: 'fire', x, y });
  };

  // With `new` the result is open and a sinking may burst, `hidden` leaves only the button, and
  // `again` is the result opened once more without the burst.
  const [card, setCard] = useState<'new' | 'hidden' | 'again'>('new');
  // The next game starts with a fresh card. The first condition is needed because state is set
  // while rendering, which would otherwise repeat without end.
  if (card !== 'new' && phase === 'playing') setCard('new');
  const sinking = last?.sunk
    ? {
        id: shotKey(s),
        text: translate('{ship} battı!', { ship: shipName(last.sunk) }),
        tone: 'ember' as const,
      }
    : null;
  // A shot lies on the sea of whoever did not fire it. When seat 0 has fired, `lastOn(1)` gives
  // the shot and `lastOn(0)` gives null.
  const lastOn = (seat: number) => (last && last.seat !== seat ? { ...last, id: shotKey(s) } : null);
  const strip = (index: number) => {
    const seat = seats[index];
    return seat && <BattleshipSeatStrip s={s} index={index} seat={seat} deadlineAt={deadlineAt} />;
  };
  const seaName = (index: number) => translate('DENİZ {n}', { n: index + 1 });
  // A spectator's sea gets no handler at all. For a player `aim` follows `canFire`, and `fire`
  // tests it again.
  const target = (
    <div>
      {strip(other)}
      <SeaGrid
        cell={big}
        sea={boards[other]}
        ships={boards[other]?.ships ?? []}
        own={false}
        aim={canFire}
        lastShot={lastOn(other)}
        onCell={isSpectator ? undefined : fire}
        pending={pending}
        label={isSpectator ? seaName(other) : translate('RAKİP DENİZİ')}
      />
    </div>
  );
  // This sea has no handler and no aim, so it only shows. For a spectator it is not marked as
  // their own.
  const mine = (
    <SeaGrid
      cell={small}
      sea={boards[own]}
      ships={boards[own]?.ships ?? []}
      own={!isSpectator}
      lastShot={lastOn(own)}
      label={isSpectator ? seaName(own) : translate('DONANMAN')}
    />
  );
  const ownSeat = seats[own];
  // A spectator sees seat 0 before seat 1, while a player sees the target first and their own sea
  // after it. The list of sunk ships holds lengths and keeps repeats, so two sunk cruisers give
  // `[3, 3]`.
  return (
    <>
      <div ref={room} className="room">
        <div className={joinClassNames('seas', row && 'in-row', bare && 'bare', corner && 'in-corner')}>
          {isSpectator ? (
            <>
              <div>
                {strip(own)}
                {mine}
              </div>
              {target}
            </>
          ) : (
            <>
              {target}
              <div className="home">
                {mine}
                <div className="side-panel">
                  <span className="felt-caps">{translate('RAKİP DONANMA')}</span>
                  <FleetList
                    fleet={fleet}
                    sunk={(boards[other]?.ships ?? []).flatMap(({ len, sunk }) => (sunk ? len : []))}
                  />
                  {ownSeat && <ShotStats seat={ownSeat} />}
                  <SeatStatusBadge away={ownSeat?.away} />
                </div>
              </div>
            </>
          )}
        </div>
      </div>
      {phase === 'game_end' &&
        (card === 'hidden' ? (
          <button type="button" className="show-result" onClick={() => setCard('again')}>
            {translate('Sonuç')}
          </button>
        ) : (
          <BattleshipResult s={s} act={act} onHide={() => setCard('hidden')} />
        ))}
      {card === 'new' && <MoveBurst burst={sinking} />}
    </>
  );
}

interface BattleshipSeatStripProps {
  s: AmiralState;
  index: number;
  seat: AmiralSeat;
  deadlineAt: number | null;
}

function BattleshipSeatStrip({ s, index, seat, deadlineAt }: BattleshipSeatStripProps) {
  const afloat = translate('{n} gemi yüzüyor', { n: seat.afloat });
  // Two seas side by side leave no room beside a name.
  const isUnderName = s.me.seat === null;
  // The count of ships appears exactly once, either under the name or after the badge.
  return (
    <div className="strip">
      <SeatAvatar
        userId={seat.user}
        size={24}
        turn={s.phase === 'playing' && s.turn === index}
        deadlineAt={deadlineAt}
        total={s.turn_ms}
        sub={isUnderName && afloat}
        className="flat"
      />
      <SeatStatusBadge away={seat.away} />
      {!isUnderName && <span>{afloat}</span>}
    </div>
  );
}

const ShotStats = ({ seat }: { seat: AmiralSeat }) => (
  <p>
    <span>{translate('{n} atış', { n: seat.shots })}</span>
    <b>{translate('%{n} isabet', { n: hitRate(seat) })}</b>
  </p>
);
