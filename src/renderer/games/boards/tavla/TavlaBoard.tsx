/*
 * Draws the backgammon board as one SVG and turns clicks, drags and keys into move actions. The
 * server's lists decide what is possible: legal holds the targets of a single die, reach all that
 * can be marked and moved to. Clicks and keys pass through press, a drag ends in drop, and both
 * send through go. The selection lives in useSource and renews itself when the offer of moves
 * changes. A dragged checker is drawn by a ghost group that is moved directly in the DOM, while
 * its original fades.
 */
import { Fragment, type MouseEvent, type ReactNode, useRef, useState } from 'react';
import { TAVLA_BAR, TAVLA_OFF, type TavlaState, type TavlaTargets } from '../../../../domain/games/tavla.ts';
import { translate } from '../../../core/translate.ts';
import {
  type Act,
  type Point,
  toSvgPoint,
  useBoardKeys,
  useDraggedFrom,
  usePressAndDrag,
  fieldName,
} from '../../kit/index.ts';
import { discName, WoodBoard } from '../wood/index.ts';
import {
  barCheckerPosition,
  checkerPosition,
  checkersOf,
  offCheckerPosition,
  pointAt,
  pointLabel,
  pointOwner,
  pointTriangle,
  pointX,
  TAVLA_GEOMETRY,
  type TavlaViewpoint,
  viewPoint,
} from './geometry.ts';
import { animatedSteps } from './steps.ts';
import { BorneOffChecker, TavlaChecker } from './TavlaChecker.tsx';
import { TavlaDice } from './TavlaDice.tsx';
import { useCheckerAnimation } from './use-checker-animation.ts';

interface TavlaBoardProps {
  state: TavlaState;
  act: Act;
  view: TavlaViewpoint;
}

const NOTHING: TavlaTargets = {};

export function TavlaBoard({ state, act, view }: TavlaBoardProps) {
  const { board, bar, off, me, turn, phase, stage, paused } = state;
  const drawing = useRef<SVGSVGElement>(null);
  const setDropped = useCheckerAnimation(state, drawing, view);

  // Everything interactive hangs on this. When it turns false both lists are empty, so marks and
  // sources vanish in the same render.
  const canMove = me.seat !== null && phase === 'playing' && turn === me.seat && stage === 'move' && !paused;
  const legal = (canMove && me.legal) || NOTHING;
  const reach = (canMove && me.reach) || NOTHING;
  const { selected, select, unselect } = useSource(legal, state.left.length);

  const go = (from: number, to: number) => {
    act({ op: 'move', from, to });
    // Clears even a sole source, which unselect would keep. It stays cleared until a new state
    // brings another offer, so the old move is not offered again meanwhile.
    select(null);
  };
  const reaches = (from: number, to: number) => reach[from]?.includes(to) ?? false;

  /** Goes there with what is selected, or takes what lies there. */
  const press = (point: number | null): { point: number; isToggle: boolean } | undefined => {
    // Tested before the source check: a point that is both reachable and a source of its own
    // receives the move instead of becoming selected.
    if (point !== null && selected !== null && point !== selected && reaches(selected, point)) {
      // void makes the result undefined, so the press that sent a move is not also taken as
      // holding a checker.
      return void go(selected, point);
    }
    const isSource = point !== null && point in legal;
    if (isSource) select(point);
    else unselect();
    // selected is still the value from before this press, so isToggle is true only for a point
    // that was already selected. Unselecting is left to the click, because the press may yet
    // become a drag.
    return isSource ? { point, isToggle: point === selected } : undefined;
  };

  const placeOf = (event: { clientX: number; clientY: number }): Point =>
    toSvgPoint(drawing.current!, event.clientX, event.clientY);
  const { dragged, isSent, lift, leaveThere, putBack } = useDraggedFrom(
    100 * state.rolls + state.played.length,
  );
  const ghost = useRef<SVGGElement>(null);
  const handlers = usePressAndDrag<{ point: number; isToggle: boolean }>({
    press: (event) => (canMove ? press(pointAt(view, placeOf(event))) : undefined),
    drag({ point }, event, isFirst) {
      // Without drawing the board again.
      const { x, y } = placeOf(event);
      // The JSX gives this group no transform, so a later render does not undo the position
      // written here.
      ghost.current!.setAttribute('transform', `translate(${x} ${y}) scale(1.08)`);
      // Comes after the transform, so the checker appears in the ghost already under the pointer.
      if (isFirst) lift(point);
    },
    drop({ point }, event) {
      const target = pointAt(view, placeOf(event));
      // Off the board, back on its own point or out of reach: the checker returns and nothing is
      // sent.
      if (target === null || target === point || !reaches(point, target)) return putBack();
      // Snaps the ghost to the place the checker will have, counted from the state before the
      // move.
      const { x, y } = nextChecker(state, view, target);
      ghost.current!.setAttribute('transform', `translate(${x} ${y})`);
      // Tells the animation which step was made by hand, before the move goes out.
      setDropped({ from: point, to: target });
      leaveThere(point);
      go(point, target);
    },
    click: ({ isToggle }) => isToggle && unselect(),
    cancel: putBack,
  });
  const onDoubleClick = (event: MouseEvent) => {
    const point = pointAt(view, placeOf(event));
    // Takes the first target of a single die, never a combined one. It is compared with undefined
    // below because point 0 is a valid target.
    const [first] = (point !== null && legal[point]) || [];
    if (first !== undefined) go(point!, first);
  };

  // The keyboard sees 14 columns in 2 rows: twelve points, the bar and the tray. Each field is
  // turned into its middle and then looked up like a pointer position, so both inputs agree on the
  // point.
  const { cursor, keys } = useBoardKeys(14, 2, canMove, {
    nameOf(field) {
      const point = pointAt(view, fieldPlace(field))!;
      // Gives the counts per seat for the bar and the tray, and undefined for an ordinary point,
      // whose owner and number come from the board.
      const mine = { [TAVLA_BAR]: bar, [TAVLA_OFF]: off }[point];
      const owner = mine ? me.seat! : pointOwner(board, point);
      // Board counts are signed, so the size of the stack is the absolute value.
      const count = mine ? mine[owner!]! : Math.abs(board[point]!);
      return fieldName(
        point === TAVLA_BAR
          ? translate('Bar')
          : point === TAVLA_OFF
            ? translate('Toplananlar')
            : `${pointLabel(view.bottom, point)}`,
        count > 0 && `${discName(owner!)} ${count}`,
        point === selected && translate('seçili'),
        selected !== null && reaches(selected, point) && translate('gidebilirsin'),
      );
    },
    choose(field) {
      // A key is press and click in one, so a second choice of the same point unselects it here.
      if (press(pointAt(view, fieldPlace(field)))?.isToggle) unselect();
    },
  });

  // The original is pale while it is held and gone once the move is sent, since the ghost then
  // lies at the target. Only the top checker of the stack is affected.
  const opacityOf = (point: number, isTop: boolean) =>
    canMove && point === dragged && isTop ? (isSent ? 0 : 0.3) : undefined;
  return (
    <WoodBoard
      ref={drawing}
      width={TAVLA_GEOMETRY.width}
      height={TAVLA_GEOMETRY.height}
      role="img"
      aria-label={translate('Tavla tahtası')}
      cursor={canMove ? 'pointer' : undefined}
      {...handlers}
      onDoubleClick={onDoubleClick}
      {...keys}
    >
      <TavlaField state={state} view={view} />
      {canMove && selected !== null && (
        <TavlaTargetMarks state={state} view={view} strong={legal[selected]!} all={reach[selected]!} />
      )}
      {board.map((count, point) => {
        // An empty point has no owner and draws nothing. On stacks of more than five the top
        // checker carries the number.
        const seat = pointOwner(board, point);
        if (seat === null) return null;
        const all = Math.abs(count);
        return (
          <Fragment key={point}>
            {Array.from({ length: all }, (_, i) => (
              <Placed
                key={i}
                tag={`${point}:${i}`}
                at={checkerPosition(view, point, i, all)}
                opacity={opacityOf(point, i === all - 1)}
              >
                <TavlaChecker seat={seat} label={all > 5 && i === all - 1 ? all : undefined} />
              </Placed>
            ))}
          </Fragment>
        );
      })}
      {[0, 1].map((seat) => (
        <Fragment key={seat}>
          {Array.from({ length: bar[seat]! }, (_, i) => {
            // The top checker on the bar shows the count from two on: with three there, i is 2 and
            // the label 3.
            const isTop = i === bar[seat]! - 1;
            return (
              <Placed
                key={`bar${i}`}
                tag={`${TAVLA_BAR}:${seat}:${i}`}
                at={barCheckerPosition(view, seat, i, bar[seat]!)}
                opacity={seat === me.seat ? opacityOf(TAVLA_BAR, isTop) : undefined}
              >
                <TavlaChecker seat={seat} label={isTop && i > 0 ? i + 1 : undefined} />
              </Placed>
            );
          })}
          {Array.from({ length: off[seat]! }, (_, i) => (
            <Placed key={`off${i}`} tag={`${TAVLA_OFF}:${seat}:${i}`} at={offCheckerPosition(view, seat, i)}>
              <BorneOffChecker seat={seat} />
            </Placed>
          ))}
        </Fragment>
      ))}
      {Object.keys(legal).map((source) => {
        // Object keys are strings, while positions and the selection are compared as numbers.
        const point = Number(source);
        const top = topChecker(state, view, point);
        if (!top || point === dragged) return null;
        // With nothing selected all sources look open; once one is chosen the rest step back.
        const look = point === selected ? 'chosen' : selected === null ? 'open' : 'other';
        return <circle key={source} cx={top.x} cy={top.y} r="30.5" className={`source ${look}`} />;
      })}
      <TavlaDice state={state} view={view} />
      {cursor && <KeyCursor field={cursor} />}
      <g ref={ghost} className="ghost">
        {canMove && dragged !== null && <TavlaChecker seat={me.seat!} />}
      </g>
    </WoodBoard>
  );
}

/** The selected source; the only one there is is selected by itself, with each of the dice that are left, and stays so. */
function useSource(legal: TavlaTargets, diceLeft: number) {
  const sources = Object.keys(legal);
  // Two dice left and sources 5 and 7 give "2,5,7". The dice count makes the next die a new offer
  // even if the sources are the same.
  const offer = [diceLeft, ...sources].join();
  const keep = (source: number | null): number | null => {
    // A source that can still move stays selected, so one checker can be played on with the next
    // die.
    if (source !== null && sources.includes(`${source}`)) return source;
    return sources.length === 1 ? Number(sources[0]) : null;
  };
  const [chosen, setChosen] = useState(() => ({ offer, source: keep(null) }));
  // Worked out during the render, not in an effect: a stale source would be missing from legal,
  // and the target marks would be drawn from undefined.
  const now = chosen.offer === offer ? chosen : { offer, source: keep(chosen.source) };
  // Stores the new offer; the next render finds it equal and stops.
  if (now !== chosen) setChosen(now);
  const select = (source: number | null) => setChosen({ offer, source });
  // unselect falls back to a sole source, while select(null) clears it.
  return { selected: now.source, select, unselect: () => select(keep(null)) };
}

interface PlacedProps {
  /**
   * Names the checker in the DOM as place and index, "5:0" for the lowest on point 5; on the bar
   * and the tray the seat stands between them.
   */
  tag: string;
  at: Point;
  opacity?: number;
  children: ReactNode;
}

/** The inner group is what moves. */
const Placed = ({ tag, at, opacity, children }: PlacedProps) => (
  <g transform={`translate(${at.x} ${at.y})`}>
    <g data-checker={tag} opacity={opacity}>
      {children}
    </g>
  </g>
);

function topChecker({ board, bar, me }: TavlaState, view: TavlaViewpoint, point: number): Point | null {
  const seat = me.seat!;
  const count = point === TAVLA_BAR ? bar[seat]! : checkersOf(board, point, seat);
  if (!count) return null;
  // The last index of the stack, with the full count given along so the place matches the drawn
  // checker.
  return point === TAVLA_BAR
    ? barCheckerPosition(view, seat, count - 1, count)
    : checkerPosition(view, point, count - 1, count);
}

/** Where my next checker there will lie. */
function nextChecker({ board, off, me }: TavlaState, view: TavlaViewpoint, point: number): Point {
  const seat = me.seat!;
  // Places count from 0, so with three borne off the next one is number 3.
  if (point === TAVLA_OFF) return offCheckerPosition(view, seat, off[seat]!);
  const own = checkersOf(board, point, seat);
  // The new checker is measured in the stack as it will be: with five there it is index 5 of 6.
  return checkerPosition(view, point, own, own + 1);
}

const POINTS = Array.from({ length: 24 }, (_, point) => point);

/** All that lies under the checkers. */
function TavlaField({ state, view }: Pick<TavlaBoardProps, 'state' | 'view'>) {
  // The steps of the current state come first; their targets get a mark at the board's edge.
  const { steps } = animatedSteps(state);
  // Until I have moved, what the other one did still shows.
  const moved = new Set((steps.length ? steps : (state.last?.steps ?? [])).map(({ to }) => to));
  const { left, right, bar, tray, quadrant } = TAVLA_GEOMETRY;
  return (
    <>
      <path
        className="cloth"
        d={`M${left} 22h${quadrant}v560h-${quadrant}zM${right} 22h${quadrant}v560h-${quadrant}z`}
      />
      {POINTS.map((point) => {
        const position = viewPoint(view, point);
        // Positions are as seen by the viewer: below 12 is the lower row. The colours also follow
        // the position, so they alternate alike from either side.
        const [x, isBottom] = [pointX(position), position < 12];
        const isMoved = moved.has(point);
        return (
          <Fragment key={point}>
            <path
              d={pointTriangle(x, isBottom)}
              opacity={isMoved ? undefined : 0.94}
              className={position % 2 ? 'dark-point' : 'light-point'}
            />
            {isMoved && <path d={`M${x - 22} ${isBottom ? 579 : 25}h44`} className="moved-to" />}
            <text x={x} y={isBottom ? 599 : 17} className="edge" fontSize="15">
              {pointLabel(view.bottom, point)}
            </text>
          </Fragment>
        );
      })}
      <g className="bar">
        <rect x={bar} y="16" width="52" height="572" />
        <rect x={bar + 19} y="135" width="14" height="34" rx="3" />
        <rect x={bar + 19} y="401" width="14" height="34" rx="3" />
      </g>
      <g className="tray">
        <rect x={tray} y="22" width="62" height="560" rx="8" />
        <path d={`M${tray + 8} 302h46`} />
      </g>
    </>
  );
}

interface TavlaTargetMarksProps extends Pick<TavlaBoardProps, 'state' | 'view'> {
  /** Reached with one die. */
  strong: number[];
  /**
   * Only these are drawn, so a point of strong must be here too to get its mark.
   */
  all: number[];
}

function TavlaTargetMarks({ state: { board, me }, view, strong, all }: TavlaTargetMarksProps) {
  return all.map((point) => {
    // Points that are not in strong are marked as far.
    const look = strong.includes(point) ? 'target strong' : 'target far';
    if (point === TAVLA_OFF) {
      return <rect key={point} x="808" y="306" width="58" height="274" rx="7" className={look} />;
    }
    // The circle lies where my next checker would, by the same count as nextChecker.
    const own = checkersOf(board, point, me.seat!);
    const { x, y } = checkerPosition(view, point, own, own + 1);
    const position = viewPoint(view, point);
    return (
      <g key={point} className={look}>
        <path d={pointTriangle(pointX(position), position < 12)} />
        <circle cx={x} cy={y} r="26" />
        <circle cx={x} cy={y} r="26" />
      </g>
    );
  });
}

/** The middle of a field for the keyboard: six points, the bar, six points and the tray, above and below. */
const fieldPlace = ({ x, y }: Point): Point => ({
  x: x === 13 ? 837 : x < 6 ? 52 + 60 * x : x === 6 ? 408 : 464 + 60 * (x - 7),
  y: y ? 466 : 138,
});

function KeyCursor({ field }: { field: Point }) {
  const { x, y } = fieldPlace(field);
  // Centred on the field: column 7 of the lower row has its middle at 464, 466, so the frame
  // starts at 435, 351 and ends at 493, 581.
  return <rect x={x - 29} y={y - 115} width="58" height="230" rx="8" className="cursor" />;
}
