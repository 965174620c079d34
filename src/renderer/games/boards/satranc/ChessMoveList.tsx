/*
 * Lists the half-moves in numbered pairs and scrolls the list to its start position whenever their
 * number changes.
 */
import { useLayoutEffect, useRef } from 'react';
import { joinClassNames } from '../../../core/classes.ts';
import { translate } from '../../../core/translate.ts';

/** The latest half-move is always in view. */
export function ChessMoveList({ moves }: { moves: string[] }) {
  const list = useRef<HTMLDivElement>(null);
  // It begins at its end.
  useLayoutEffect(() => void list.current!.scrollTo(0, 0), [moves.length]);
  // Rounded up, so an odd count keeps a row for the move without an answer: 5 half-moves give 3
  // rows.
  const pairs = Array.from({ length: Math.ceil(moves.length / 2) }, (_, pair) => pair);
  // Past the end the text is undefined, which leaves the second place of the last row empty.
  const ply = (place: number) => (
    <span className={joinClassNames('ply', place === moves.length - 1 && 'latest')}>{moves[place]}</span>
  );
  return (
    <div ref={list} className="chess-moves">
      <div>
        <h3 className="felt-caps">{translate('HAMLELER')}</h3>
        {moves.length ? (
          <ol>
            {pairs.map((pair) => (
              <li key={pair}>
                <span className="number">{pair + 1}.</span>
                {ply(2 * pair)}
                {ply(2 * pair + 1)}
              </li>
            ))}
          </ol>
        ) : (
          <p>{translate('Henüz hamle yok.')}</p>
        )}
      </div>
    </div>
  );
}
