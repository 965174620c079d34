import { useLayoutEffect, useRef } from 'react';
import { joinClassNames } from '../../../core/classes.ts';
import { translate } from '../../../core/translate.ts';

/** Beside a wide board, else a line under it; the latest half-move is always in view. */
export function ChessMoveList({ moves, wide }: { moves: string[]; wide: boolean }) {
  const list = useRef<HTMLOListElement>(null);
  useLayoutEffect(() => {
    list.current?.scrollTo(list.current.scrollWidth, list.current.scrollHeight);
  }, [moves.length, wide]);
  const pairs = Array.from({ length: Math.ceil(moves.length / 2) }, (_, pair) => pair);
  const ply = (place: number) => (
    <span className={joinClassNames('ply', place === moves.length - 1 && 'latest')}>{moves[place]}</span>
  );
  return (
    <div className={joinClassNames('chess-moves', wide && 'wide')}>
      {wide && <h3 className="felt-caps">{translate('HAMLELER')}</h3>}
      {moves.length ? (
        <ol ref={list}>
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
  );
}
