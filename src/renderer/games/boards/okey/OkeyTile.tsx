import { type CSSProperties, type ReactNode, useLayoutEffect, useRef } from 'react';
import type { Tile } from '../../../../domain/games/okey-tiles.ts';
import { joinClassNames } from '../../../core/classes.ts';
import { offsetBetween, prefersReducedMotion, SNAP_EASING } from '../../kit/index.ts';
import './tiles.css';

interface OkeyTileProps {
  /** Without one its face is blank. */
  tile?: Tile | null;
  /** In pixels; without it what stands around gives `--w`. */
  width?: number;
  /** Face down. */
  back?: boolean;
  selected?: boolean;
  glow?: 'gold' | 'ember';
  dim?: boolean;
  className?: string;
  style?: CSSProperties;
}

/** Each colour has a mark of its own under the number. Whoever shows a tile names it. */
export function OkeyTile({ tile, width, back, selected, glow, dim, className, style }: OkeyTileProps) {
  const isOpen = tile && !back;
  return (
    <span
      aria-hidden
      className={joinClassNames(
        'okey-tile',
        back && 'back',
        isOpen && !tile.f && ['red', 'yellow', 'blue', 'black'][tile.c],
        isOpen && tile.j && 'okey',
        selected ? 'selected' : glow,
        dim && 'dim',
        className,
      )}
      style={{ ...(width && { '--w': `${width}px` }), ...style } as CSSProperties}
    >
      {isOpen && (tile.f ? <StarIcon size="1.07em" fill="#1f7a4c" /> : tile.n)}
      {isOpen && tile.j && <StarIcon size="0.45em" fill="#d6a83c" />}
    </span>
  );
}

export const StarIcon = ({ size, fill }: { size: number | string; fill: string }) => (
  <svg className="okey-star" width={size} height={size} viewBox="0 0 24 24" fill={fill} aria-hidden>
    <path d="m12 .5 2.9 8.2 8.6.2-6.9 5.3 2.5 8.3-7.1-4.9-7.1 4.9 2.5-8.3L.5 8.9l8.6-.2z" />
  </svg>
);

interface TileFlyInProps {
  /** Where it comes from; without a place it is simply there. */
  from(): Element | null | undefined;
  children: ReactNode;
}

/** A tile that arrives from elsewhere on the table, once. */
export function TileFlyIn({ from, children }: TileFlyInProps) {
  const ref = useRef<HTMLSpanElement>(null);
  const first = useRef(from);
  useLayoutEffect(() => {
    const source = prefersReducedMotion() ? null : first.current();
    if (!source) return;
    const { x, y } = offsetBetween(source, ref.current!);
    const start = { transform: `translate(${x}px, ${y}px) scale(0.8)`, opacity: 0.6 };
    ref.current!.animate([start, { transform: 'none', opacity: 1 }], { duration: 300, easing: SNAP_EASING });
  }, []);
  return (
    <span ref={ref} className="fly-in">
      {children}
    </span>
  );
}
