import { type CSSProperties, type ReactNode, useRef } from 'react';
import { joinClassNames } from '../../../core/classes.ts';
import { FeltTable, useSize } from '../../kit/index.ts';
import './wood.css';

interface BoardTableProps {
  wide: boolean;
  className: string;
  /** The board's width by its height. */
  ratio?: number;
  top: ReactNode;
  bottom: ReactNode;
  /** The board, and what lies over it. */
  children: ReactNode;
  /** What else belongs to the table. */
  more?: ReactNode;
}

/** What the players take of the height above and below the board, a line below them, and all of it beside the board. */
const BETWEEN = 96;
const LINE = 38;
const BESIDE = 206;

/** A board between its players. In a low panel they stand beside it where that leaves it more room. */
export function BoardTable({ wide, className, ratio = 1, top, bottom, children, more }: BoardTableProps) {
  const felt = useRef<HTMLDivElement>(null);
  const { width, height } = useSize(felt);
  const between = Math.min(width, (height - BETWEEN - (more ? LINE : 0)) * ratio);
  const isBeside = Math.min(width - BESIDE, height * ratio) > between;
  return (
    <FeltTable
      ref={felt}
      className={joinClassNames('board-table', wide ? 'wide' : isBeside && 'beside', className)}
      style={{ '--ratio': ratio } as CSSProperties}
    >
      <div className="column">
        {top}
        <div className="on-board">{children}</div>
        {bottom}
      </div>
      {more}
    </FeltTable>
  );
}
