import { canExtendMeld, canSwapJoker, type Meld, type Tile } from '../../../../domain/games/okey-tiles.ts';
import { joinClassNames } from '../../../core/classes.ts';
import { translate } from '../../../core/translate.ts';
import { OkeyTile } from './OkeyTile.tsx';
import { tileLabel } from './tile-names.ts';

interface TableMeldsProps {
  melds: readonly Meld[];
  /** Of a tile, in pixels. */
  width: number;
  /** The tile that I drag or have selected, while it may go to the table. */
  tile: Tile | undefined;
  /** The meld under the dragged tile. */
  over: number | null;
  onAdd(tile: Tile, meld: Meld): void;
}

/** What lies open on the table. The melds that a tile fits light up. */
export function TableMelds({ melds, width, tile, over, onAdd }: TableMeldsProps) {
  if (!melds.length) return <p className="no-melds">{translate('Açılan seri ve perler burada görünür.')}</p>;
  return (
    <div className="melds">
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
