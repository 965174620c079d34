import { useEffect, useRef } from 'react';
import { canExtendMeld, canSwapJoker, type Meld, type Tile } from '../../../../domain/games/okey-tiles.ts';
import { joinClassNames } from '../../../core/classes.ts';
import { translate } from '../../../core/translate.ts';
import { type Size, useSize } from '../../kit/index.ts';
import { OkeyTile } from './OkeyTile.tsx';
import { tileLabel } from './tile-names.ts';

interface TableMeldsProps {
  melds: readonly Meld[];
  /** Of a tile, in pixels, as long as there is room for all. */
  widest: number;
  /** The tile that I drag or have selected, while it may go to the table. */
  tile: Tile | undefined;
  /** The meld under the dragged tile. */
  over: number | null;
  onAdd(tile: Tile, meld: Meld): void;
}

/** What lies open on the table. The melds that a tile fits light up. */
export function TableMelds(props: TableMeldsProps) {
  if (props.melds.length) return <Melds {...props} />;
  return <p className="no-melds">{translate('Açılan seri ve perler burada görünür.')}</p>;
}

function Melds({ melds, widest, tile, over, onAdd }: TableMeldsProps) {
  const table = useRef<HTMLDivElement>(null);
  const width = meldTileWidth(melds, useSize(table), widest);
  // Whoever throws a tile that fits pays for it: where one has to scroll, that meld comes into view.
  useEffect(() => {
    if (tile) table.current!.querySelector('.fits')?.scrollIntoView({ block: 'nearest' });
  }, [tile]);
  return (
    <div ref={table} className="melds">
      {melds.map((meld) => {
        const swaps = tile !== undefined && canSwapJoker(meld, tile);
        const fits = swaps || (tile !== undefined && canExtendMeld(meld, tile));
        const points = { n: meld.points };
        return (
          <button
            key={meld.id}
            type="button"
            data-meld={meld.id}
            aria-label={
              swaps ? translate('Okeyi al ({n} puanlık dizi)', points) : translate('{n} puanlık dizi', points)
            }
            aria-describedby={`meld-${meld.id}`}
            disabled={!fits}
            className={joinClassNames(fits && 'fits', swaps && 'swaps', meld.id === over && 'near')}
            onClick={() => tile && onAdd(tile, meld)}
          >
            <span id={`meld-${meld.id}`} className="sr-only">
              {meld.tiles.map(tileLabel).join(', ')}
            </span>
            {meld.tiles.map((each) => (
              <OkeyTile key={each.i} tile={each} width={width} />
            ))}
          </button>
        );
      })}
    </div>
  );
}

/** Smaller tiles can't be read. */
const LEAST_WIDTH = 13;
/** What a meld has around its tiles, and its distance to the next one. */
const MELD = { sides: 8, ends: 11, gap: 4 };

/** The largest tiles that all melds are in view with. */
function meldTileWidth(melds: readonly Meld[], room: Size, widest: number): number {
  for (let width = widest; width > LEAST_WIDTH; width--) {
    let rows = 1;
    let left = room.width - 8;
    for (const { tiles } of melds) {
      const needed = tiles.length * (width + 1) + MELD.sides;
      if (needed > left && left < room.width - 8) {
        rows++;
        left = room.width - 8;
      }
      left -= needed + MELD.gap;
    }
    const height = rows * (Math.round(1.38 * width) + MELD.ends + MELD.gap) - MELD.gap + 8;
    if (height <= room.height) return width;
  }
  return LEAST_WIDTH;
}
