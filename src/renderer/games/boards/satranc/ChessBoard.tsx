/*
 * Draws the chess board and turns presses, drags and keys into moves. All three ways of input end
 * in `tryMove`, which checks the target and either reports the move through `onMove` or first
 * opens the promotion picker. The board never changes its own position: the new one arrives
 * through the props. When `sig` changes with it, `useSlide` animates the moved piece, unless the
 * player has just dragged it there.
 */
import {
  type CSSProperties,
  type PointerEvent,
  type RefObject,
  useLayoutEffect,
  useRef,
  useState,
} from 'react';
import {
  type ChessColor,
  type ChessTargets,
  chessSquareIndex,
  chessSquareName,
  type PromotionPiece,
} from '../../../../domain/games/satranc.ts';
import { joinClassNames } from '../../../core/classes.ts';
import { translate } from '../../../core/translate.ts';
import {
  fieldName,
  type Point,
  prefersReducedMotion,
  SNAP_EASING,
  useBoardKeys,
  usePressAndDrag,
  zoomOf,
} from '../../kit/index.ts';
import {
  castleByRookDrop,
  chessSquareAt,
  chessViewCoords,
  isLastRank,
  pieceColor,
  rookMove,
} from './board.ts';
import { ChessPiece } from './ChessPiece.tsx';
import { pieceWithColor } from './piece-names.ts';
import { PromotionPicker } from './PromotionPicker.tsx';

export interface ChessBoardProps {
  /**
   * One character for each square, found with `chessSquareIndex`; a dot is an empty square.
   */
  board: string;
  /** The colour at the bottom. */
  orient: ChessColor;
  /** Empty when I can't move. */
  legal: ChessTargets;
  /**
   * Both squares are marked, and a slide runs between them. Null means there is nothing to slide.
   */
  last: { from: string; to: string } | null;
  check: string | null;
  /** Another text is another half-move, which slides. */
  sig: string;
  /**
   * `promo` is given only when the picker was used.
   */
  onMove(from: string, to: string, promo?: PromotionPiece): void;
  big: boolean;
}

interface Squares {
  from: string;
  to: string;
}

/**
 * Places on the screen from the top left, not squares: cell 19 is column 3, row 2. Which square
 * lies there depends on `orient`.
 */
const CELLS = Array.from({ length: 64 }, (_, cell) => ({ column: cell & 7, row: cell >> 3 }));
const DRAG_PIXELS = 4;

export function ChessBoard({ board, orient, legal, last, check, sig, onMove, big }: ChessBoardProps) {
  const grid = useRef<HTMLDivElement>(null);
  const setDropped = useSlide(grid, { board, orient, last, sig });
  const [chosen, select] = useState<string | null>(null);
  const [hovered, hover] = useState<string | null>(null);
  const [promotion, setPromotion] = useState<Squares | null>(null);
  // A choice counts only while its square still has legal moves, so one left over from an earlier
  // position can't be used.
  const selected = chosen !== null && chosen in legal ? chosen : null;
  // Setting state while rendering makes React render again at once. It can't loop, because after
  // it both values are null.
  if (chosen !== selected) select(null);
  // The time may run out before a piece is chosen.
  if (promotion && !(promotion.from in legal)) setPromotion(null);
  const targets = selected ? legal[selected]! : [];
  // With the picker open nothing else can be moved, so its two squares stay the pending move.
  const canMove = Object.keys(legal).length > 0 && !promotion;

  // Returns whether the square was accepted as a target. That is also true for a promotion, though
  // nothing is sent until a piece is picked.
  const tryMove = (from: string, square: string, isDragged = false): boolean => {
    // The answer can differ from the square pressed, so everything below uses `to`. Without one,
    // nothing has been changed yet.
    const to = castleByRookDrop(board, legal, from, square);
    if (!to) return false;
    // Has to be noted before `onMove`, so that `useSlide` knows of it when the new position comes.
    // A move by click clears an older note and will slide.
    setDropped(isDragged ? { from, to } : null);
    if (board[chessSquareIndex(from)]!.toLowerCase() === 'p' && isLastRank(to)) setPromotion({ from, to });
    else {
      select(null);
      onMove(from, to);
    }
    return true;
  };

  // The pointer and the box are both in window pixels, so no zoom is needed here. On a board 400
  // wide, a pointer 130 from the left gives floor(2.6), column 2. Off the board the numbers fall
  // outside 0 to 7, and callers must expect null.
  const squareAt = (event: PointerEvent): string | null => {
    const box = grid.current!.getBoundingClientRect();
    const cell = (place: number, size: number) => Math.floor((8 * place) / size);
    const column = cell(event.clientX - box.x, box.width);
    return chessSquareAt({ column, row: cell(event.clientY - box.y, box.height) }, orient);
  };
  const pieceOn = (square: string) =>
    grid.current!.querySelector<SVGSVGElement>(`[data-square="${square}"] > .chess-piece`);

  const press = (square: string | null): { square: string; wasSelected: boolean } | undefined => {
    // The move is tried before a new choice. Returning undefined after it leaves nothing to drag.
    if (square && selected && square !== selected && tryMove(selected, square)) return undefined;
    const isMine = square !== null && square in legal;
    select(isMine ? square : null);
    // `selected` is still the value from before this press. That tells a second press on a piece,
    // which lets go of it, from the first.
    return isMine ? { square, wasSelected: square === selected } : undefined;
  };
  const start = useRef({ x: 0, y: 0 });
  const handlers = usePressAndDrag<{ square: string; wasSelected: boolean }>({
    threshold: DRAG_PIXELS,
    press(event) {
      start.current = { x: event.clientX, y: event.clientY };
      // Undefined means that no press or drag is followed.
      return canMove ? press(squareAt(event)) : undefined;
    },
    drag({ square }, event) {
      const piece = pieceOn(square);
      if (piece) {
        piece.classList.add('dragged');
        // Without drawing the board again.
        const zoom = zoomOf(piece);
        // The pointer moves in window pixels, the transform works in the board's own: at a zoom of
        // 2, a way of 50 becomes 25.
        const [x, y] = [event.clientX - start.current.x, event.clientY - start.current.y];
        piece.style.transform = `translate(${x / zoom}px, ${y / zoom}px) scale(1.12)`;
      }
      // This may render the board again, but React leaves the transform and the `dragged` class
      // alone, as neither is among the props it compares.
      hover(squareAt(event));
    },
    drop({ square }, event) {
      hover(null);
      const target = squareAt(event);
      // `canMove` is asked again because the legal moves may have gone while the piece was in the
      // air.
      const isMoved = target !== null && target !== square && canMove && tryMove(square, target, true);
      putDown(pieceOn(square), !isMoved);
    },
    click: ({ wasSelected }) => wasSelected && select(null),
    cancel({ square }) {
      hover(null);
      putDown(pieceOn(square), true);
    },
  });
  const nameOf = (square: string): string => {
    const piece = board[chessSquareIndex(square)]!;
    return fieldName(
      square,
      piece !== '.' && pieceWithColor(piece),
      square === selected && translate('seçili'),
      targets.includes(square) && translate('gidebilirsin'),
    );
  };
  const squareOf = ({ x, y }: Point) => chessSquareAt({ column: x, row: y }, orient)!;
  const { cursor, keys } = useBoardKeys(8, 8, canMove, {
    nameOf: (field) => nameOf(squareOf(field)),
    choose(field) {
      // A key has no separate click, so choosing the selected field again lets go of it here.
      // After a move `press` returns undefined and nothing more happens.
      if (press(squareOf(field))?.wasSelected) select(null);
    },
  });
  const cursorSquare = cursor && squareOf(cursor);

  return (
    <div data-own-moves className={joinClassNames('chess-board', big && 'big')}>
      <div
        ref={grid}
        aria-label={translate('Satranç tahtası')}
        className="squares"
        {...handlers}
        {...keys}
        role="grid"
      >
        {CELLS.map(({ column, row }) => {
          const name = chessSquareAt({ column, row }, orient)!;
          const piece = board[chessSquareIndex(name)]!;
          const isTarget = targets.includes(name);
          return (
            <div
              key={name}
              role="gridcell"
              aria-label={nameOf(name)}
              aria-selected={name === selected}
              data-square={name}
              className={joinClassNames((column + row) % 2 && 'dark', {
                last: name === last?.from || name === last?.to,
                selected: name === selected,
                check: name === check,
                target: isTarget && piece === '.',
                prey: isTarget && piece !== '.',
                over: name === hovered && isTarget,
                cursor: name === cursorSquare,
                movable: canMove && name in legal,
              })}
              style={{ '--x': `${(column / 7) * 100}%`, '--y': `${(row / 7) * 100}%` } as CSSProperties}
            >
              {column === 0 && <span className="rank">{name[1]}</span>}
              {row === 7 && <span className="file">{name[0]}</span>}
              {piece !== '.' && <ChessPiece piece={piece} size="92%" />}
            </div>
          );
        })}
      </div>
      {promotion && (
        <PromotionPicker
          to={promotion.to}
          orient={orient}
          white={pieceColor(board[chessSquareIndex(promotion.from)]!) === 'w'}
          onPick={(promo) => {
            // The picker is closed and the choice cleared before the move goes out with the
            // squares kept in `promotion`.
            setPromotion(null);
            select(null);
            onMove(promotion.from, promotion.to, promo);
          }}
          onCancel={() => {
            setPromotion(null);
            // Forgets the drag that led here; otherwise the same move made later by click would
            // not slide. The piece stays selected.
            setDropped(null);
          }}
        />
      )}
    </div>
  );
}

/** Back to its square, or at once to where the move has taken it. */
function putDown(piece: SVGSVGElement | null, isBack: boolean): void {
  if (!piece) return;
  // Read before it is cleared, as the way back starts from where the piece was let go.
  const { transform } = piece.style;
  piece.style.transform = '';
  piece.classList.remove('dragged');
  if (!isBack || prefersReducedMotion()) return;
  piece.animate([{ transform }, { transform: 'none' }], { duration: 160, easing: SNAP_EASING });
}

type Slide = Pick<ChessBoardProps, 'board' | 'orient' | 'last' | 'sig'>;

/**
 * A new half-move: its piece comes from where it stood, when castling with its rook. Returns what to call with a move
 * that was made by dragging: that piece is there already.
 */
function useSlide(
  grid: RefObject<HTMLElement | null>,
  { board, orient, last, sig }: Slide,
): (move: Squares | null) => void {
  // A ref, not state: setting it must not draw the board again.
  const dropped = useRef<Squares | null>(null);
  // Starts with the current text, so the first drawing doesn't slide.
  const seen = useRef(sig);
  // Runs after each render, before the browser paints, so the piece isn't seen on its new square
  // first. Mostly it ends at the next line.
  useLayoutEffect(() => {
    if (sig === seen.current) return;
    // My move was refused: what slid before it doesn't slide again.
    const isBack = Number.parseInt(sig) < Number.parseInt(seen.current);
    // Noted before the checks below, so a change that doesn't slide isn't taken up again later.
    seen.current = sig;
    if (!sig || !last || isBack || prefersReducedMotion()) return;
    const { current: drop } = dropped;
    // A note serves one new move only. If that move is another one, such as the opponent's, it
    // slides as usual.
    dropped.current = null;
    if (drop?.from === last.from && drop.to === last.to) return;
    const slide = (from: number, to: number, delay: number) => {
      const square = grid.current!.querySelector(`[data-square="${chessSquareName(to)}"]`)!;
      const [a, b] = [chessViewCoords(from, orient), chessViewCoords(to, orient)];
      const width = square.getBoundingClientRect().width / zoomOf(square);
      // The piece already stands on its new square, so it is first moved back. From column 4, row
      // 6 to column 4, row 4 with squares of 50, it starts at 0px, 100px and slides up.
      const start = `translate(${(a.column - b.column) * width}px, ${(a.row - b.row) * width}px)`;
      square.querySelector('.chess-piece')?.animate([{ transform: start }, { transform: 'none' }], {
        duration: 220,
        delay,
        easing: SNAP_EASING,
        fill: 'backwards',
      });
    };
    const [from, to] = [chessSquareIndex(last.from), chessSquareIndex(last.to)];
    slide(from, to, 0);
    // The board already holds the position after the move, so the moved piece is read at its
    // target. The rook starts 40 ms later, and the backwards fill holds it on its old square until
    // then.
    const rook = rookMove(board[to]!, from, to);
    if (rook) slide(rook.from, rook.to, 40);
  });
  return (move) => (dropped.current = move);
}
