/*
 * Draws one sea of ten by ten cells and turns pointer and keyboard input into cells of it. While a
 * fleet is being placed, the handlers passed in replace its own pointer handling; otherwise a
 * chosen cell goes to onCell. The drawing has ten units for each cell whatever its size in pixels,
 * and cellOf leads from a pointer position back to a cell. Marks are one character for each cell,
 * row after row, and a dot or a missing character means unknown.
 */
import { type CSSProperties, memo, type PointerEvent, type ReactNode, useId, useState } from 'react';
import {
  cellAt,
  isInSea,
  type Sea,
  SEA_SIZE,
  type Ship,
  shipCells,
} from '../../../../domain/games/amiral.ts';
import { joinClassNames } from '../../../core/classes.ts';
import { translate } from '../../../core/translate.ts';
import { fieldName, type Point, prefersReducedMotion, useBoardKeys } from '../../kit/index.ts';
import { ShipShape, type ShipState } from './ships.tsx';

/**
 * The row numbers are counted off from these letters too, so the length has to equal SEA_SIZE.
 */
const SEA_COLUMNS = 'ABCDEFGHIJ';

/**
 * Columns are letters and rows count from 1: x 5, y 5 is F6.
 */
export const seaCellName = ({ x, y }: Point): string => `${SEA_COLUMNS[x]}${y + 1}`;

interface LastShot extends Point {
  hit: boolean;
  /**
   * Used as the React key, so a shot with another id mounts a new burst and its animation can
   * start afresh.
   */
  id: string;
}

/** For who sets up their fleet. */
interface PlacingHandlers {
  locked: boolean;
  /** Of the pointer, on the drawing. */
  handlers: object;
  /** By keyboard. */
  choose(cell: Point): void;
  /**
   * The index is the ship's place in the ships passed to the grid; undefined leaves it plain.
   */
  shipState(index: number): ShipState | undefined;
  /**
   * Drawn above the ships but below the marks, whereas the zone lies beneath the ships.
   */
  ghost?: ReactNode;
  zone?: ReactNode;
}

interface SeaGridProps {
  /** Pixels. */
  cell: number;
  /** Without one nothing is known yet. */
  sea?: Sea;
  ships: readonly Ship[];
  own: boolean;
  /** I can fire at it now. */
  aim?: boolean;
  lastShot?: LastShot | null;
  onCell?(cell: Point): void;
  /** A shot on its way. */
  pending?: number | null;
  placing?: PlacingHandlers;
  label: string;
}

/** Where the pointer is on the drawing; nothing beside it. */
export function cellOf({ currentTarget, clientX, clientY }: PointerEvent): Point | null {
  // Measured on the element that has the handler, not on the shape under the pointer, so the
  // handler must sit on the whole drawing.
  const { left, top, width, height } = currentTarget.getBoundingClientRect();
  // In a sea 280 pixels wide, 150 from the left gives 5.36 and so column 5.
  const x = Math.floor(((clientX - left) / width) * SEA_SIZE);
  const y = Math.floor(((clientY - top) / height) * SEA_SIZE);
  // The far edge itself would give 10, one past the last cell.
  return isInSea(x, y) ? { x, y } : null;
}

/**
 * Nine lines each way, at 10, 20 and so on to 90, joined into a single path.
 */
const LINES = Array.from({ length: SEA_SIZE - 1 }, (_, place) => 10 * (place + 1))
  .map((at) => `M${at} 0v100M0 ${at}h100`)
  .join('');

export function SeaGrid(props: SeaGridProps) {
  const { cell, sea, ships, own, aim = false, lastShot, onCell, pending = null, placing, label } = props;
  const water = useId();
  const [hovered, setHovered] = useState<Point | null>(null);
  const choose = (chosen: Point) => (placing ? placing.choose(chosen) : onCell?.(chosen));
  const canChoose = Boolean(onCell || placing);
  // A third of a cell or so, held between 9 and 12 pixels: a cell of 24 would give 7.7 and gets 9.
  const font = Math.max(9, Math.min(12, 0.32 * cell));
  const marks = sea?.marks ?? '';
  // Without a sea the marks are empty, so each cell counts as unknown.
  const isUnknown = (place: number) => (marks[place] ?? '.') === '.';
  // Only own ships count: the cells of an enemy ship are neither named as a ship nor drawn as hits
  // on one.
  const covered = new Set(own ? ships.flatMap(shipCells) : []);
  const { cursor, keys } = useBoardKeys(SEA_SIZE, SEA_SIZE, canChoose, {
    nameOf({ x, y }) {
      const place = cellAt(x, y);
      return fieldName(
        seaCellName({ x, y }),
        covered.has(place) && translate('gemi'),
        marks[place] === 'x' && translate('isabet'),
        !isUnknown(place) && marks[place] !== 'x' && translate('boş'),
      );
    },
    choose,
  });
  // The keyboard cursor takes precedence, so two aims are never shown together.
  const target = aim && !cursor ? hovered : null;
  // The handlers for placing replace these altogether, so nothing is hovered or fired while a
  // fleet is set up.
  const byPointer = placing?.handlers ?? {
    onPointerMove: (event: PointerEvent) => setHovered(aim ? cellOf(event) : null),
    onPointerLeave: () => setHovered(null),
    onPointerDown(event: PointerEvent) {
      // False for any button but the main one, null beside the sea; neither fires.
      const chosen = event.button === 0 && cellOf(event);
      // A finger hides what it meets: it aims, and fires where it is lifted. Beside the sea it doesn't.
      if (event.pointerType === 'touch') setHovered((aim && chosen) || null);
      else if (chosen) onCell?.(chosen);
    },
    onPointerUp(event: PointerEvent) {
      // A mouse has already fired when it was pressed, so only touch counts here. The finger must
      // still have an aimed cell and be lifted over the sea.
      const chosen = event.pointerType === 'touch' && hovered && cellOf(event);
      if (chosen) onCell?.(chosen);
    },
  };
  return (
    <figure className="sea" style={{ '--cell': `${cell}px`, '--font': `${font}px` } as CSSProperties}>
      <figcaption className="felt-caps">
        {label}
        {target && ` · ${seaCellName(target)}`}
      </figcaption>
      <span className="letters" aria-hidden>
        {[...SEA_COLUMNS].map((letter) => (
          <span key={letter}>{letter}</span>
        ))}
      </span>
      <span className="numbers" aria-hidden>
        {[...SEA_COLUMNS].map((letter, row) => (
          <span key={letter}>{row + 1}</span>
        ))}
      </span>
      <svg
        viewBox="0 0 100 100"
        role="img"
        aria-label={label}
        data-own-moves
        className={joinClassNames({ aim, placing: placing && !placing.locked })}
        {...byPointer}
        {...keys}
      >
        <radialGradient id={water} cx=".5" cy=".2" r="1.1">
          <stop stopColor="#1f6f93" />
          <stop offset="1" stopColor="#0b3350" />
        </radialGradient>
        <rect width="100" height="100" rx="1" fill={`url("#${water}")`} />
        <path d={LINES} className="lines" />
        {placing?.zone}
        {ships.map((ship, index) => (
          <ShipShape key={`${ship.len} ${index}`} ship={ship} own={own} state={placing?.shipState(index)} />
        ))}
        {placing?.ghost}
        {[...marks].map(
          (kind, place) =>
            kind !== '.' && <SeaMark key={place} kind={kind} i={place} onShip={covered.has(place)} />,
        )}
        {target && isUnknown(cellAt(target.x, target.y)) && (
          <AimReticle i={cellAt(target.x, target.y)} className="hovered" />
        )}
        {pending !== null && isUnknown(pending) && <AimReticle i={pending} />}
        {lastShot && <ShotBurst key={lastShot.id} {...lastShot} />}
        {cursor && <rect x={10 * cursor.x} y={10 * cursor.y} width="10" height="10" className="cursor" />}
      </svg>
    </figure>
  );
}

/**
 * Places count along the rows: 27 is column 7 of row 2 and lands at 70 20.
 */
const cornerOf = (i: number): string => `translate(${10 * (i % SEA_SIZE)} ${10 * Math.floor(i / SEA_SIZE)})`;

interface SeaMarkProps {
  /**
   * An o is a miss and a star a smaller dot; any other kind is drawn as a hit. SeaGrid leaves out
   * the dots for unknown cells.
   */
  kind: string;
  i: number;
  /** On one of my own. */
  onShip: boolean;
}

/**
 * All props are plain values, so memo can skip the marks that stay the same when the pointer
 * moves.
 */
const SeaMark = memo(function SeaMark({ kind, i, onShip }: SeaMarkProps) {
  if (kind === 'o' || kind === '*') {
    const isMiss = kind === 'o';
    return (
      <circle
        transform={cornerOf(i)}
        cx="5"
        cy="5"
        r={isMiss ? 1.5 : 0.9}
        className={isMiss ? 'miss' : 'miss clear'}
      />
    );
  }
  return (
    <g transform={cornerOf(i)} className="hit">
      {!onShip && <rect x=".6" y=".6" width="8.8" height="8.8" />}
      <circle cx="5" cy="5" r="2.9" />
      <circle cx="5" cy="5" r="1.5" />
      <path d="M3.4 3.4l3.2 3.2M6.6 3.4 3.4 6.6" />
    </g>
  );
});

/**
 * Serves both the hovered cell and the pending shot; only the class tells them apart.
 */
const AimReticle = ({ i, className }: { i: number; className?: string }) => (
  <g transform={cornerOf(i)} className={joinClassNames('reticle', className)}>
    <rect x=".6" y=".6" width="8.8" height="8.8" rx="1.2" />
    <circle cx="5" cy="5" r="2.4" />
    <path d="M5 .6v2M5 7.4v2M.6 5h2M7.4 5h2" />
  </g>
);

/** The last shot has a frame, and bursts when it is new. */
function ShotBurst({ x, y, hit }: Point & { hit: boolean }) {
  // With reduced motion the rings are left out and only the frame marks the shot.
  return (
    <g transform={cornerOf(cellAt(x, y))} className={joinClassNames('shot', hit ? 'boom' : 'splash')}>
      <rect x=".5" y=".5" width="9" height="9" rx="1.5" />
      {!prefersReducedMotion() && (
        <>
          <circle cx="5" cy="5" r={hit ? 7 : 6} />
          <circle cx="5" cy="5" r={hit ? 4.5 : 3.6} />
        </>
      )}
    </g>
  );
}
