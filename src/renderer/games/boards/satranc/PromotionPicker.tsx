/*
 * Lays four piece buttons in a column on the file of the target square and hands the choice, or a
 * cancel, to its parent. The square's view coordinates decide where the column stands and whether
 * it opens upward. Nothing here closes the picker: the parent must unmount it after onPick or
 * onCancel.
 */
import { useEffect, useRef } from 'react';
import { type ChessColor, chessSquareIndex, type PromotionPiece } from '../../../../domain/games/satranc.ts';
import { joinClassNames } from '../../../core/classes.ts';
import { translate } from '../../../core/translate.ts';
import { useBorrowedFocus } from '../../../shell/kit/index.ts';
import { chessViewCoords } from './board.ts';
import { ChessPiece } from './ChessPiece.tsx';
import { pieceName } from './piece-names.ts';

interface PromotionPickerProps {
  to: string;
  orient: ChessColor;
  white: boolean;
  onPick(piece: PromotionPiece): void;
  onCancel(): void;
}

/** From the target square on. */
const PIECES: readonly PromotionPiece[] = ['q', 'r', 'b', 'n'];

export function PromotionPicker({ to, orient, white, onPick, onCancel }: PromotionPickerProps) {
  const menu = useRef<HTMLDivElement>(null);
  // With white at the bottom, b8 gives column 1 and row 0, so the menu starts at 12.5% from the
  // left and opens downward; a row above 0 opens it upward.
  const { column, row } = chessViewCoords(chessSquareIndex(to), orient);
  useBorrowedFocus(menu);
  // The search starts at the menu, so it finds the queen and not the backdrop button. void keeps
  // the effect from returning a value that React would take for a cleanup.
  useEffect(() => void menu.current?.querySelector('button')?.focus({ preventScroll: true }), []);
  useEffect(() => {
    // Listens on the window, so Escape cancels wherever the focus is.
    const onKey = (event: KeyboardEvent) => event.key === 'Escape' && onCancel();
    window.addEventListener('keydown', onKey);
    return () => window.removeEventListener('keydown', onKey);
  }, [onCancel]);
  return (
    <div className="promotion">
      <button type="button" aria-label={translate('Vazgeç')} className="backdrop" onClick={onCancel} />
      <div
        ref={menu}
        role="menu"
        aria-label={translate('Terfi taşı seç')}
        className={joinClassNames('pieces', row > 0 && 'upward')}
        style={{ left: `${12.5 * column}%` }}
      >
        {PIECES.map((piece) => (
          <button
            key={piece}
            type="button"
            role="menuitem"
            aria-label={pieceName(piece)}
            onClick={() => onPick(piece)}
          >
            <ChessPiece piece={white ? piece.toUpperCase() : piece} size="88%" />
          </button>
        ))}
      </div>
    </div>
  );
}
