/*
 * Stacks header, board and tools, and in the wide layout gives the column the largest width at
 * which the board still fits the height. The parts are measured before the browser paints and
 * again whenever one of them changes its size; otherwise the width is left to the styles.
 */
import { type ReactNode, useLayoutEffect, useRef, useState } from 'react';

const LEAST_WIDTH = 240;
/** Between header, board and tools. */
const GAPS = 16;

interface CizBoardFitProps {
  /** The panel has the room of the main area: the board is as large as its height lets it be. */
  wide: boolean;
  header: ReactNode;
  board: ReactNode;
  tools: ReactNode;
}

export function CizBoardFit({ wide, header, board, tools }: CizBoardFitProps) {
  const space = useRef<HTMLDivElement>(null);
  const above = useRef<HTMLDivElement>(null);
  const below = useRef<HTMLDivElement>(null);
  const [width, setWidth] = useState<number>();
  useLayoutEffect(() => {
    if (!wide) return;
    const parts = [space.current!, above.current!, below.current!] as const;
    const fit = () => {
      const [{ clientWidth, clientHeight }, { offsetHeight: header }, { offsetHeight: tools }] = parts;
      // The board counts as 4:3. With 616 px of height, 60 for the header and 100 for the tools,
      // 440 are left, which makes 586 wide.
      const byHeight = ((clientHeight - header - tools - GAPS) * 4) / 3;
      const next = Math.floor(Math.max(LEAST_WIDTH, Math.min(clientWidth, byHeight)));
      // A new width can alter the measured heights and call the observer again; ignoring steps
      // below 2 px lets that settle.
      setWidth((known) => (known !== undefined && Math.abs(next - known) < 2 ? known : next));
    };
    fit();
    const observer = new ResizeObserver(fit);
    for (const part of parts) observer.observe(part);
    return () => observer.disconnect();
  }, [wide]);
  return (
    <div ref={space} className="space">
      <div className="column" style={wide ? { width } : undefined}>
        <div ref={above}>{header}</div>
        <div className="easel">{board}</div>
        <div ref={below}>{tools}</div>
      </div>
    </div>
  );
}
