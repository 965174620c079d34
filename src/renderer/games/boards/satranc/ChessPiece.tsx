/*
 * Draws one chess piece as an SVG, from its letter. All pieces share the shadow, the gradient and
 * the two parts of the base; only the figure on top is looked up, and its body ends at y 77, where
 * the base begins. Letter case doesn't matter for the figure, while `pieceColor` decides between
 * the light and the dark look.
 */
import { type ReactNode, useId } from 'react';
import { joinClassNames } from '../../../core/classes.ts';
import { pieceColor } from './board.ts';

/**
 * Kept apart from the others because it is also drawn for a letter that has no figure. Later
 * shapes cover earlier ones, so the head lies over the collar and the shine over the head.
 */
const PAWN = (
  <>
    <path d="M43 43c1 13-4 24-10 34h34c-6-10-11-21-10-34z" />
    <path d="M36.5 45.5c0-3 2.5-4.5 5-4.5h17c2.5 0 5 1.5 5 4.5z" />
    <circle cx="50" cy="29" r="13" />
    <path className="shine" d="M42 27c.6-4 3-6.6 6.5-7.2" />
  </>
);

/** In a box of 100 by 100, on the base that all have. */
const FIGURES: Record<string, ReactNode> = {
  p: PAWN,
  n: (
    <>
      <path d="M33 77c0-15 15-18 15-30-5 4-9 3.5-12 6.5-3 3.5-5 6-9 5.5-5-.6-8-5-6.5-9.5 1.2-4 5.5-7 7-12 1.5-4.5 3-9 7.5-12.5L35 13l10.5 7C66 20 76 38 74 58c-.6 7-3 13-3 19z" />
      <path className="line" d="M58 27c8 7 10 18 8 30" />
      <circle className="eye" cx="39.5" cy="33" r="2.6" />
      <path className="line" d="M25.5 50.5l2.5 1" />
    </>
  ),
  b: (
    <>
      <path d="M41 57h18c0 8 3 14 7 20H34c4-6 7-12 7-20z" />
      <path d="M50 22c9 6 16 14 16 23.5 0 6-4 10.5-9 12H43c-5-1.5-9-6-9-12C34 36 41 28 50 22z" />
      <circle cx="50" cy="17.5" r="5" />
      <path className="line" d="M52 33l8 10.5" />
      <path className="line" d="M40 57.5h20" />
      <path className="shine" d="M39 45c.5-5 3-9 6.5-12.5" />
    </>
  ),
  r: (
    <>
      <path d="M36 40h28l3 37H33z" />
      <path d="M29 19.5h10v7h6.5v-7h9v7H61v-7h10v14L65 40H35l-6-6.5z" />
      <path className="line" d="M36 49h28" />
      <path className="shine" d="M41 54l-1.5 18" />
    </>
  ),
  q: (
    <>
      <path d="M37 58h26c0 7 3 13 7 19H30c4-6 7-12 7-19z" />
      <path d="M22 29l12 16 4-22 12 20 12-20 4 22 12-16-10 29H32z" />
      <circle cx="21" cy="26.5" r="4.6" />
      <circle cx="37.5" cy="19.5" r="4.6" />
      <circle cx="62.5" cy="19.5" r="4.6" />
      <circle cx="79" cy="26.5" r="4.6" />
      <path className="line" d="M34 52h32" />
    </>
  ),
  k: (
    <>
      <path d="M46.5 6.5h7v6h6v7h-6v8h-7v-8h-6v-7h6z" />
      <path d="M37 59h26c0 7 3 12 7 18H30c4-6 7-11 7-18z" />
      <path d="M50 38c-3-11-27-11-27 5 0 7 5 12 10 16h34c5-4 10-9 10-16 0-16-24-16-27-5z" />
      <path d="M50 38c-5-5-5-10 0-14.5 5 4.5 5 9.5 0 14.5z" />
      <path className="line" d="M33 53.5c10-3 24-3 34 0" />
    </>
  ),
};

interface ChessPieceProps {
  /**
   * One letter: p, n, b, r, q or k, in either case.
   */
  piece: string;
  /** Pixels, or a share of the box around it. */
  size: number | string;
  /**
   * Added to the classes set here, not put in their place.
   */
  className?: string;
}

export function ChessPiece({ piece, size, className }: ChessPieceProps) {
  // Gradient ids count for the whole page, and a board holds many pieces. With one shared id,
  // pieces of both colours could take their fill from the same gradient.
  const id = useId();
  const isWhite = pieceColor(piece) === 'w';
  // The two ends of the gradient. The fill is inherited from the group, so it spans each shape
  // separately, not the piece as a whole.
  const [from, to] = isWhite ? ['#fffaf0', '#d9bf92'] : ['#5a5048', '#1d1916'];
  // Hidden from screen readers, so whoever uses it has to give the name, as the board does with
  // the label of each square.
  return (
    <svg
      viewBox="0 0 100 100"
      width={size}
      height={size}
      className={joinClassNames('chess-piece', !isWhite && 'black', className)}
      aria-hidden
    >
      <linearGradient id={id} x2="1" y2="0.3">
        <stop stopColor={from} />
        <stop offset="1" stopColor={to} />
      </linearGradient>
      <ellipse cx="50" cy="93" rx="31" ry="4.2" className="shadow" />
      <g fill={`url(#${id})`}>
        <path d="M33 77h34c4 0 6.5 3 6.5 6.5H26.5C26.5 80 29 77 33 77z" />
        <path d="M26 83.5h48c4 0 7 3 7 7.5H19c0-4.5 3-7.5 7-7.5z" />
        {FIGURES[piece.toLowerCase()] ?? PAWN}
        <path className="shine" d="M26 87.5h20" />
      </g>
    </svg>
  );
}
