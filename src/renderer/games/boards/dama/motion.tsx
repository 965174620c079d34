/** The last move, as it happens. The position is drawn at once; pieces come from where they were. */
import { type RefObject, useLayoutEffect, useRef, useState } from 'react';
import { type DamaState, pieceOwner } from '../../../../domain/games/dama.ts';
import { gameSoundRecipes, prefersReducedMotion, SNAP_EASING, useTimers } from '../../kit/index.ts';
import { DamaPiece } from './DamaPiece.tsx';
import { damaSquareCenter } from './geometry.ts';

const DAMA_HOP_MS = 170;

/** Moves the pieces. Returns what to call when one was dropped on a square: it is there already. */
export function useDamaMoveAnimation(
  { plies, last }: DamaState,
  drawing: RefObject<SVGSVGElement | null>,
  flip: boolean,
): (square: number) => void {
  // Where the player let a piece go, until the next move arrives and is compared with it.
  const dropped = useRef<number | null>(null);
  const seen = useRef(plies);
  const later = useTimers();
  // Runs after each render, and before painting, so the piece is not first seen at its
  // destination. A repeated render with the same plies stops at the isNext check, as do the first
  // render and a gap.
  useLayoutEffect(() => {
    const isNext = plies === seen.current + 1;
    seen.current = plies;
    if (!isNext || !last) return;
    // A piece dropped on 33 already stands there when a path ending on 33 arrives, so it gets its
    // sound and no slide.
    const isThere = dropped.current === last.path.at(-1);
    dropped.current = null;
    const hops = last.path.length - 1;
    // One hop takes 240 ms, two take 410.
    const duration = Math.max(240, hops * DAMA_HOP_MS + 70);
    const sound = last.caps.length ? gameSoundRecipes.hit : gameSoundRecipes.checker;
    if (isThere || prefersReducedMotion()) return sound();
    later(sound, 0.85 * duration);
    const end = damaSquareCenter(flip, last.path.at(-1)!);
    const piece = drawing.current?.querySelector(`[data-square="${last.path.at(-1)}"]`);
    // Offsets from the final square, where the piece is already drawn. Seen from seat 0, the path
    // 26, 42, 44 gives (-200, 200), (-200, 0) and (0, 0), and the piece is slightly larger at the
    // stop between.
    const frames = last.path.map((square, place) => {
      const { x, y } = damaSquareCenter(flip, square);
      const isBetween = place > 0 && place < hops;
      return { transform: `translate(${x - end.x}px, ${y - end.y}px) scale(${isBetween ? 1.06 : 1})` };
    });
    piece?.animate(frames, { duration, easing: hops > 1 ? 'cubic-bezier(0.4, 0, 0.2, 1)' : SNAP_EASING });
  });
  return (square) => void (dropped.current = square);
}

interface Ghost {
  square: number;
  piece: number;
  /** Milliseconds, so that a piece fades as the other one passes it. */
  delay: number;
}

/** Pieces that have just been taken. */
export function CapturedFade({ state, flip }: { state: DamaState; flip: boolean }) {
  const { plies, board, last } = state;
  // The previous board is kept because the new one no longer holds the taken pieces.
  const seen = useRef({ plies, board });
  const [ghosts, setGhosts] = useState<Ghost[]>([]);
  useLayoutEffect(() => {
    const before = seen.current;
    seen.current = { plies, board };
    if (plies === before.plies) return;
    const isShown = plies === before.plies + 1 && last && !prefersReducedMotion();
    const taken = isShown ? last.caps : [];
    setGhosts(
      taken.flatMap((square, hop) => {
        const piece = before.board[square]!;
        // Zero is an empty square and leaves no ghost. The second piece taken starts to fade after
        // 1.55 × 170 = 263.5 ms.
        return piece ? { square, piece, delay: (hop + 0.55) * DAMA_HOP_MS } : [];
      }),
    );
  }, [plies, board, last]);
  const { length } = ghosts;
  useLayoutEffect(() => {
    if (!length) return;
    // Two ghosts are removed after 840 ms. A new capture clears this timer first, so an old one
    // cannot cut the new fade short.
    const timer = setTimeout(() => setGhosts([]), length * DAMA_HOP_MS + 500);
    return () => clearTimeout(timer);
  }, [ghosts, length]);
  // Plies are part of the key so that a capture on the same square one move later mounts anew and
  // its animation starts again.
  return ghosts.map((ghost) => <CapturedPiece key={`${plies} ${ghost.square}`} {...ghost} flip={flip} />);
}

function CapturedPiece({ square, piece, delay, flip }: Ghost & { flip: boolean }) {
  const { x, y } = damaSquareCenter(flip, square);
  return (
    <g transform={`translate(${x} ${y})`}>
      <g className="captured" style={{ animationDelay: `${delay}ms` }}>
        <DamaPiece seat={pieceOwner(piece)!} king={Math.abs(piece) === 2} />
      </g>
    </g>
  );
}
