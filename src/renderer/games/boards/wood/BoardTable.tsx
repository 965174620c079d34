import { type CSSProperties, type ReactNode, useRef } from 'react';
import { joinClassNames } from '../../../core/classes.ts';
import { FeltTable, usePanelRoom, useSquareFit } from '../../kit/index.ts';
import './wood.css';

interface BoardTableProps {
  wide: boolean;
  /** The board's width by its height. */
  ratio?: number;
  top: ReactNode;
  bottom: ReactNode;
  /** The board, and what lies over it. */
  children: ReactNode;
}

/**
 * A board between its players. Beside a stream it takes the panel's width, else all the room there is. In a low panel the
 * players stand beside it.
 */
export function BoardTable({ wide, ratio = 1, top, bottom, children }: BoardTableProps) {
  const room = useRef<HTMLDivElement>(null);
  const column = useRef<HTMLDivElement>(null);
  const board = useRef<HTMLDivElement>(null);
  const { isFlat, felt } = usePanelRoom();
  const width = useSquareFit(room, column, board, wide, ratio);
  return (
    <FeltTable {...felt} className={joinClassNames('wood board-table', wide ? 'wide' : isFlat && 'flat')}>
      <div ref={room} className="room">
        <div
          ref={column}
          className="column"
          style={
            wide
              ? { width, visibility: width === undefined ? 'hidden' : undefined }
              : ({ '--ratio': ratio } as CSSProperties)
          }
        >
          {top}
          <div ref={board} className="on-board">
            {children}
          </div>
          {bottom}
        </div>
      </div>
    </FeltTable>
  );
}
