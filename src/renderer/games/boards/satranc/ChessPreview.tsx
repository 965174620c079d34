/*
 * Draws a small piece of a chess board, four squares wide and three high, with a few pieces on it.
 */
import './satranc.css';
import { ChessPiece } from './ChessPiece.tsx';

/**
 * Keyed by place, counted row by row: 6 is row 1, column 2.
 */
const PIECES: Record<number, string> = { 1: 'k', 4: 'p', 6: 'N', 9: 'Q', 11: 'R' };

/** Its picture in the picker. */
export const ChessPreview = () => (
  <span className="chess-preview">
    {Array.from({ length: 12 }, (_, place) => {
      const isDark = ((place % 4) + Math.floor(place / 4)) % 2 === 1;
      return (
        <span key={place} className={isDark ? 'dark' : undefined}>
          {PIECES[place] && <ChessPiece piece={PIECES[place]} size={28} />}
        </span>
      );
    })}
  </span>
);
