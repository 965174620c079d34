/*
 * Draws the draughts board and turns presses, drags and keys into whole move paths. The legal
 * paths come with the state; the viewer builds a prefix of one square by square, and pick either
 * lengthens it or, once the path is whole, sends it as one move. Pointer and keyboard both end in
 * pick, so the same rules hold for both. A dragged piece is shown by a ghost that is moved
 * directly in the DOM, and the markers show how the prefix can go on.
 */
import { useMemo, useRef, useState } from 'react';
import { type DamaState, pieceOwner } from '../../../../domain/games/dama.ts';
import { translate } from '../../../core/translate.ts';
import {
  type Act,
  fieldName,
  type Point,
  toSvgPoint,
  useBoardKeys,
  useDraggedFrom,
  usePressAndDrag,
} from '../../kit/index.ts';
import { discName, WoodBoard } from '../wood/index.ts';
import { DamaPiece } from './DamaPiece.tsx';
import {
  DAMA_BOARD_SIZE,
  DAMA_CELL,
  DAMA_MARGIN,
  damaSquareAt,
  damaSquareCenter,
  damaSquareName,
} from './geometry.ts';
import { CapturedFade, useDamaMoveAnimation } from './motion.tsx';
import { candidatesFor, chooseSquare, keepPrefix, markedPieces, startsOf } from './path-choice.ts';

interface DamaBoardProps {
  state: DamaState;
  act: Act;
  /**
   * Handed to the geometry both for drawing and for finding the square under the pointer; the two
   * must agree, or a press would hit another square than the one seen.
   */
  flip: boolean;
}

const NOTHING: number[][] = [];

export function DamaBoard({ state, act, flip }: DamaBoardProps) {
  const { board, me, turn, phase, last } = state;
  const drawing = useRef<SVGSVGElement>(null);
  const setDropped = useDamaMoveAnimation(state, drawing, flip);

  const isOnTurn = me.seat !== null && phase === 'playing' && turn === me.seat;
  // Empty when it isn't my turn, so nothing can be chosen and a prefix from before doesn't
  // survive.
  const legal = (isOnTurn && me.legal) || NOTHING;
  const [prefix, setPrefix] = usePrefix(legal);
  const { dragged, isSent, lift, leaveThere, putBack } = useDraggedFrom(state.plies);
  const ghost = useRef<SVGGElement>(null);
  const pointAt = (event: { clientX: number; clientY: number }): Point =>
    toSvgPoint(drawing.current!, event.clientX, event.clientY);

  /** The only piece that can move stays chosen. */
  const choose = (chosen: number[]) => setPrefix(keepPrefix(legal, chosen));
  /** Whether that was the whole path, and is sent. */
  const pick = (square: number, from = prefix): boolean => {
    // The keyboard comes here without passing the press handler, so the turn is checked again.
    if (!isOnTurn) return false;
    const choice = chooseSquare(legal, from, square);
    if ('send' in choice) act({ op: 'move', path: choice.send });
    // A sent path leaves nothing chosen. The result tells a drop whether the piece may stay where
    // it was let go.
    if ('send' in choice) setPrefix([]);
    else choose(choice.prefix);
    return 'send' in choice;
  };

  const centre = (square: number) => damaSquareCenter(flip, square);
  const handlers = usePressAndDrag<{ square: number; isToggle: boolean }>({
    press(event) {
      if (!isOnTurn) return undefined;
      const square = damaSquareAt(flip, pointAt(event));
      if (square === null) return void choose([]);
      // Inside a longer path, or on a square where no path starts, a press is the next step and
      // not the start of a drag, so nothing is returned to be dragged.
      if (prefix.length > 1 || !startsOf(legal).includes(square)) return void pick(square);
      setPrefix([square]);
      // `prefix` is still that of this render, before the line above takes effect. So the second
      // press on a chosen piece is the one that counts as a toggle, and a click then lets go of
      // it.
      return { square, isToggle: prefix[0] === square };
    },
    drag({ square }, event, isFirst) {
      // Without drawing the board again.
      const { x, y } = pointAt(event);
      // The ghost's transform isn't in the JSX, so later renders leave it as it is set here.
      ghost.current!.setAttribute('transform', `translate(${x} ${y}) scale(1.08)`);
      // After the transform, so that the piece appears under the pointer and not where the ghost
      // was last.
      if (isFirst) lift(square);
    },
    drop({ square }, event) {
      const target = damaSquareAt(flip, pointAt(event));
      // The path starts from the dragged piece whatever the prefix says. The order counts, because
      // pick may send. If the target is just a step on a longer path, pick keeps it as the prefix
      // and the piece goes back until the path is whole.
      if (target === null || target === square || !pick(target, [square])) return putBack();
      // The ghost snaps to the middle of the square and covers the time until the move arrives;
      // the real piece is meanwhile hidden on its old square.
      const { x, y } = centre(target);
      ghost.current!.setAttribute('transform', `translate(${x} ${y})`);
      setDropped(target);
      leaveThere(square);
    },
    click: ({ isToggle }) => isToggle && choose([]),
    cancel: putBack,
  });

  // Goes through the middle of the field, so the flip is handled in one place: field 0 gives 0.5 *
  // 100 + 26 = 76. A middle always lies on a square, hence no null.
  const squareAt = ({ x, y }: Point) =>
    damaSquareAt(flip, { x: (x + 0.5) * 100 + 26, y: (y + 0.5) * 100 + 26 })!;
  const { cursor, keys } = useBoardKeys(8, 8, isOnTurn, {
    nameOf(field) {
      const square = squareAt(field);
      const piece = board[square]!;
      // The next step of a path is at index `prefix.length`: after [8], the path [8, 16] offers
      // 16.
      const isNext = candidatesFor(legal, prefix).some((path) => path[prefix.length] === square);
      return fieldName(
        damaSquareName(square),
        piece !== 0 && discName(pieceOwner(piece)!),
        Math.abs(piece) === 2 && translate('dama'),
        prefix.includes(square) && translate('seçili'),
        prefix.length > 0 && isNext && translate('gidebilirsin'),
      );
    },
    choose: (field) => pick(squareAt(field)),
  });

  // The piece in the hand, or 0. It falls to 0 as soon as the turn is over, which also takes the
  // ghost away.
  const held = isOnTurn && dragged !== null ? board[dragged]! : 0;
  return (
    <WoodBoard
      ref={drawing}
      width={DAMA_BOARD_SIZE}
      height={DAMA_BOARD_SIZE}
      role="img"
      aria-label={translate('Dama tahtası')}
      cursor={isOnTurn ? 'pointer' : undefined}
      {...handlers}
      {...keys}
    >
      <DamaSquares flip={flip} />
      {[...new Set(last?.path)].map((square) => (
        <Tint key={square} {...centre(square)} className="moved" />
      ))}
      <rect {...AREA} className="area" />
      {isOnTurn && !isSent && <DamaMarkers board={board} legal={legal} prefix={prefix} centre={centre} />}
      {board.map((piece, square) => {
        if (!piece) return null;
        const { x, y } = centre(square);
        return (
          <g key={square} transform={`translate(${x} ${y})`}>
            <g data-square={square} opacity={held && square === dragged ? (isSent ? 0 : 0.3) : undefined}>
              <DamaPiece seat={pieceOwner(piece)!} king={Math.abs(piece) === 2} />
            </g>
          </g>
        );
      })}
      <CapturedFade state={state} flip={flip} />
      {cursor && <Tint {...centre(squareAt(cursor))} className="cursor" />}
      <g ref={ghost} className="ghost">
        {held !== 0 && <DamaPiece seat={me.seat!} king={Math.abs(held) === 2} />}
      </g>
    </WoodBoard>
  );
}

/** What is chosen so far; it outlives states that offer the same paths. */
function usePrefix(legal: number[][]): [number[], (prefix: number[]) => void] {
  // Each state may bring new arrays, so paths are compared as text: [[8, 16], [9, 18]] becomes
  // '8-16|9-18'.
  const offer = legal.map((path) => path.join('-')).join('|');
  const [chosen, setChosen] = useState(() => ({ offer, prefix: keepPrefix(legal, []) }));
  const now = chosen.offer === offer ? chosen : { offer, prefix: keepPrefix(legal, chosen.prefix) };
  // Setting state while rendering makes React render again at once. The stored offer then equals
  // the new one, so this happens once and doesn't loop, and no old prefix is painted in between.
  if (now !== chosen) setChosen(now);
  return [now.prefix, (prefix) => setChosen({ offer, prefix })];
}

const AREA = { x: DAMA_MARGIN, y: DAMA_MARGIN, width: 8 * DAMA_CELL, height: 8 * DAMA_CELL };

/**
 * x and y are the middle of the square, so half a cell of 100 is taken off.
 */
const Tint = ({ x, y, className }: Point & { className: string }) => (
  <rect x={x - 50} y={y - 50} width={DAMA_CELL} height={DAMA_CELL} className={className} />
);

function DamaSquares({ flip }: { flip: boolean }) {
  // The squares and labels depend on the flip alone, so they aren't built again while a move is
  // being chosen.
  return useMemo(() => {
    // Row and column are the upper and lower three bits. Square 0 is dark, 8 is light (1 + 0), 9
    // is dark again (1 + 1).
    const dark = Array.from({ length: 64 }, (_, square) => square).filter(
      (square) => ((square >> 3) + (square & 7)) % 2 === 0,
    );
    const places = [0, 1, 2, 3, 4, 5, 6, 7];
    return (
      <>
        <rect {...AREA} fill="#ecd3a4" />
        <path
          fill="#b07c49"
          d={dark
            .map((square) => {
              const { x, y } = damaSquareCenter(flip, square);
              // Each dark square is a closed piece of one path, which saves 32 elements.
              return `M${x - 50} ${y - 50}h100v100h-100z`;
            })
            .join('')}
        />
        <g className="edge" fontSize="18">
          {places.map((place) => (
            <text key={place} x={damaSquareCenter(flip, place).x} y="846">
              {'abcdefgh'[place]}
            </text>
          ))}
          {places.map((place) => (
            <text key={place} x="13" y={damaSquareCenter(flip, 8 * place).y + 6}>
              {place + 1}
            </text>
          ))}
        </g>
      </>
    );
  }, [flip]);
}

interface DamaMarkersProps {
  board: number[];
  legal: number[][];
  prefix: number[];
  /**
   * Has the flip built in, so the markers needn't know of it.
   */
  centre(square: number): Point;
}

/** What may be played: gold; what would be taken: coral. */
function DamaMarkers({ board, legal, prefix, centre }: DamaMarkersProps) {
  const ring = (square: number, r: number, className: string) => {
    const { x, y } = centre(square);
    return (
      <g key={`${className}${square}`} className={className}>
        <circle cx={x} cy={y} r={r} />
        <circle cx={x} cy={y} r={r} />
      </g>
    );
  };
  // With nothing chosen, just the pieces that can move are ringed; the lines below rely on a first
  // square in the prefix.
  if (!prefix.length)
    return <g className="marks">{startsOf(legal).map((square) => ring(square, 42, 'start'))}</g>;
  const candidates = candidatesFor(legal, prefix);
  const finals = new Set(candidates.map((path) => path.at(-1)!));
  // Steps on the way, without the last one: after [8], the path [8, 10, 26] gives 10 here and 26
  // as an end, while [8, 16] gives an end alone. A square that is both is ringed as an end.
  const nexts = new Set(
    candidates.flatMap((path) => (path.length >= prefix.length + 2 ? path[prefix.length]! : [])),
  );
  return (
    <g className="marks">
      {[...finals].map((square) => (
        <Tint key={square} {...centre(square)} className="final" />
      ))}
      {ring(prefix[0]!, 42, 'origin')}
      {prefix.slice(1).map((square) => ring(square, 14, 'chosen'))}
      {[...markedPieces(board, candidates, prefix.length)].map((square) => ring(square, 41, 'marked'))}
      {[...nexts].flatMap((square) => (finals.has(square) ? [] : ring(square, 18, 'next')))}
      {[...finals].map((square) => ring(square, 15, 'end'))}
    </g>
  );
}
