/** The table of both okeys: seats and corners around the pile, my rack below. */
import { type CSSProperties, type ReactNode, type RefObject, useRef } from 'react';
import type { OkeySeatBase, OkeyStateBase } from '../../../../domain/games/okey-normal.ts';
import { joinClassNames } from '../../../core/classes.ts';
import { translate } from '../../../core/translate.ts';
import { Tooltip } from '../../../shell/kit/index.ts';
import {
  type Act,
  FeltTable,
  SeatAvatar,
  SeatButton,
  SeatStatusBadge,
  SecondsLeft,
  TurnText,
  useFocusOnTurn,
} from '../../kit/index.ts';
import { DiscardSlot } from './DiscardSlot.tsx';
import { OkeyTile, StarIcon } from './OkeyTile.tsx';
import './okey.css';
import { type Place, placeSeats, type Turn } from './places.ts';
import { tileLabel } from './tile-names.ts';

/** The lobby shows the seats as they face each other. */
export const LOBBY_PLACES = [0, 1, 3, 2];

interface OkeyTableProps {
  state: OkeyStateBase;
  deadlineAt: number | null;
  act: Act;
  wide: boolean;
  table: RefObject<HTMLDivElement | null>;
  turn: Turn;
  /** The length of a turn in milliseconds. */
  turnMs: number;
  /** Beside a seat. */
  badges(seat: number): ReactNode;
  /** Under my name while I can play. */
  hint: string;
  /** Under the pile. */
  middle: ReactNode;
  /** A tile of mine hangs over my corner. */
  isOverCorner: boolean;
  /** The middle takes a tile that finishes the hand: one is on its way, or hangs over it. */
  finishArea?: 'ready' | 'on' | 'over';
  rack: ReactNode;
  /** Over the table. */
  children: ReactNode;
}

export function OkeyTable({
  state,
  deadlineAt,
  act,
  wide,
  table,
  turn,
  turnMs,
  badges,
  hint,
  middle,
  isOverCorner,
  finishArea,
  rack,
  children,
}: OkeyTableProps) {
  const { seats, me } = state;
  const isOver = state.phase === 'hand_end' || state.phase === 'game_end';
  const placed = placeSeats(state);
  const onTurn = state.phase === 'playing' && !state.finish ? state.turn : null;
  const plate = (index: number) => ({
    index,
    seat: seats[index]!,
    turn: index === onTurn,
    deadlineAt,
    turnMs,
    badges: badges(index),
  });
  return (
    <FeltTable ref={table} className={joinClassNames('okey-table', wide && 'wide', isOver && 'over')}>
      <div className="places">
        {placed.map(({ index, corner }) => (
          <div key={`corner ${index}`} className={corner}>
            <DiscardSlot
              seatIndex={index}
              seat={seats[index]!}
              mine={index === me.seat}
              takeable={turn.mustDraw && index === me.take_from}
              dropZone={index === me.seat && turn.canPlay}
              isOver={index === me.seat && isOverCorner}
              width={wide ? 40 : 32}
              felt={table}
              onTake={() => act({ op: 'take' })}
            />
          </div>
        ))}
        {placed.map(({ index, place }) =>
          index === me.seat ? (
            <OwnSeat key={index} {...plate(index)} hint={hintOf(state, turn, hint)} />
          ) : (
            <SeatPlate key={index} {...plate(index)} place={place} />
          ),
        )}
        <PileArea
          state={state}
          act={act}
          width={wide ? 38 : 30}
          mustDraw={turn.mustDraw}
          finishArea={finishArea}
        >
          {middle}
        </PileArea>
      </div>
      {rack}
      {children}
    </FeltTable>
  );
}

function hintOf({ me }: OkeyStateBase, { isMine, mustDraw, canPlay }: Turn, hint: string): string | null {
  if (mustDraw) return translate('Desteden çek ya da soldakinin taşını al');
  if (canPlay) return hint;
  return isMine ? null : translate('{n} taş', { n: me.hand?.length ?? 0 });
}

interface PlateProps {
  index: number;
  seat: OkeySeatBase;
  turn: boolean;
  deadlineAt: number | null;
  turnMs: number;
  badges: ReactNode;
}

const SeatPlate = ({
  index,
  seat,
  place,
  turn,
  deadlineAt,
  turnMs,
  badges,
}: PlateProps & { place: Place }) => (
  <div data-seat={index} className={joinClassNames('plate', place)}>
    <SeatAvatar
      userId={seat.user}
      size={30}
      turn={turn}
      deadlineAt={deadlineAt}
      total={turnMs}
      sub={pointsText(seat.total)}
    />
    <span className="badges">
      <span className="pill" role="img" aria-label={translate('{n} taş', { n: seat.count })}>
        <OkeyTile back width={9} />
        {seat.count}
      </span>
      {badges}
      <SeatStatusBadge away={seat.away} waiting={seat.waiting} />
    </span>
  </div>
);

const OwnSeat = ({
  index,
  seat,
  turn,
  deadlineAt,
  turnMs,
  badges,
  hint,
}: PlateProps & { hint: string | null }) => (
  <div data-seat={index} className="plate own">
    <SeatAvatar
      userId={seat.user}
      size={26}
      me
      turn={turn}
      deadlineAt={deadlineAt}
      total={turnMs}
      className="flat"
    />
    <span>{pointsText(seat.total)}</span>
    {badges}
    <SeatStatusBadge away={seat.away} waiting={seat.waiting} />
    {hint && <small>{hint}</small>}
  </div>
);

/** With a minus sign instead of a hyphen. */
export const withMinus = (points: number | string): string => String(points).replace('-', '−');
const pointsText = (n: number): string => withMinus(translate('{n} puan', { n }));

interface PileAreaProps {
  state: OkeyStateBase;
  act: Act;
  /** Of the pile, in pixels. */
  width: number;
  mustDraw: boolean;
  finishArea?: OkeyTableProps['finishArea'];
  children: ReactNode;
}

function PileArea({ state, act, width, mustDraw, finishArea, children }: PileAreaProps) {
  const { pile, indicator, okey } = state;
  const area = useRef<HTMLDivElement>(null);
  useFocusOnTurn(area, mustDraw && 'draw');
  const heap = {
    'data-pile': true,
    className: joinClassNames('heap', !pile && 'empty'),
    style: { '--w': `${width}px` } as CSSProperties,
    children: (
      <>
        {pile > 0 &&
          [4, 2, 0].map((by) => <OkeyTile key={by} back width={width} style={{ left: by, top: -by }} />)}
        <small>{pile}</small>
      </>
    ),
  };
  const plain = { i: -1, ...okey };
  return (
    <div ref={area} className={joinClassNames('middle', finishArea)} data-finish={finishArea && true}>
      <div className="wall">
        {mustDraw ? (
          <Tooltip label={translate('Desteden çek')}>
            <button
              type="button"
              {...heap}
              aria-label={translate('Desteden çek ({n} taş)', { n: pile })}
              onClick={() => act({ op: 'draw' })}
            />
          </Tooltip>
        ) : (
          <span {...heap} role="img" aria-label={translate('Destede {n} taş', { n: pile })} />
        )}
        {indicator && (
          <span role="img" aria-label={`${translate('GÖSTERGE')}: ${tileLabel(indicator)}`}>
            <OkeyTile tile={indicator} width={width} style={{ rotate: '-6deg' }} />
            <small>{translate('GÖSTERGE')}</small>
          </span>
        )}
        <span role="img" aria-label={translate('Okey: {tile}', { tile: tileLabel(plain) })}>
          <OkeyTile tile={{ ...plain, j: true }} width={width - 8} />
          <small>
            <StarIcon size={10} fill="#d6a83c" />
            {translate('OKEY')}
          </small>
        </span>
      </div>
      {children}
      {(finishArea === 'on' || finishArea === 'over') && <em>{translate('Bitirmek için bırak')}</em>}
    </div>
  );
}

interface OkeyStatusBarProps {
  state: OkeyStateBase;
  deadlineAt: number | null;
  act: Act;
  /** Beside the clock. */
  teams?: string;
  /** Which hand it is. */
  info: string;
  /** The bar of who has a rack. */
  tools: ReactNode;
}

export function OkeyStatusBar({ state, deadlineAt, act, teams, info, tools }: OkeyStatusBarProps) {
  const { phase, seats, turn, me } = state;
  const onTurn = phase === 'playing' && turn !== null ? seats[turn] : null;
  const bar = (
    <div className="game-bar">
      {onTurn ? (
        <TurnText userId={onTurn.user} isMine={turn === me.seat} />
      ) : (
        <span className="line">{phase === 'hand_end' ? translate('El bitti') : translate('Oyun bitti')}</span>
      )}
      {phase === 'playing' && <SecondsLeft deadlineAt={deadlineAt} />}
      {teams && <span className="clock totals">{teams}</span>}
      <span className="info">{info}</span>
      <SeatButton state={state} act={act} leaveLabel={translate('Masadan kalk (oyun biter)')} />
    </div>
  );
  if (!tools) return bar;
  return (
    <div className="okey-bars">
      {tools}
      {bar}
    </div>
  );
}
