import { type CSSProperties, type RefObject, useEffect, useRef, useState } from 'react';
import type { OkeySeatBase } from '../../../../domain/games/okey-normal.ts';
import type { Tile } from '../../../../domain/games/okey-tiles.ts';
import { joinClassNames } from '../../../core/classes.ts';
import { translate, translateWithContext } from '../../../core/translate.ts';
import { Tooltip } from '../../../shell/kit/index.ts';
import { OkeyTile, TileFlyIn } from './OkeyTile.tsx';
import { seatElement } from './places.ts';
import { tileLabel } from './tile-names.ts';

interface DiscardSlotProps {
  seatIndex: number;
  seat: Pick<OkeySeatBase, 'discard' | 'discards' | 'history'>;
  mine: boolean;
  /** I may take its top tile. */
  takeable: boolean;
  /** I may throw a tile there. */
  dropZone: boolean;
  /** One hangs over it. */
  isOver: boolean;
  /** Of a tile, in pixels. */
  width: number;
  felt: RefObject<HTMLElement | null>;
  onTake(): void;
}

/** The corner where a seat's thrown tiles lie. */
export function DiscardSlot({
  seatIndex,
  seat: { discard, discards, history },
  mine,
  takeable,
  dropZone,
  isOver,
  width,
  felt,
  onTake,
}: DiscardSlotProps) {
  const place = useRef<HTMLDivElement>(null);
  const [isOpen, setOpen] = useState(false);
  // One that comes to light when the tile above it is taken doesn't fly.
  const lay = useRef(discards);
  // Nor does one that I have dropped here myself.
  const wasOver = useRef(false);
  useEffect(() => {
    if (isOver) wasOver.current = true;
  }, [isOver]);
  useEffect(() => {
    lay.current = discards;
    wasOver.current = false;
  }, [discards]);
  const getSource = () =>
    discards > lay.current && !wasOver.current ? seatElement(felt.current, seatIndex) : null;
  const canTake = takeable && discard !== null;
  const hasHistory = !canTake && !dropZone && history.length >= 2;
  if (isOpen && !hasHistory) setOpen(false);
  const box = {
    className: joinClassNames('corner-box', canTake && 'takeable', dropZone && 'zone', isOver && 'near'),
    'data-discard': mine || undefined,
    children: (
      <>
        {discard ? (
          <TileFlyIn key={discard.i} from={getSource}>
            <OkeyTile tile={discard} width={width} />
          </TileFlyIn>
        ) : (
          mine && translateWithContext('okey', 'At')
        )}
        {discards > 1 && <small>{discards}</small>}
      </>
    ),
  };
  return (
    <div ref={place} className="corner" style={{ '--w': `${width}px` } as CSSProperties}>
      {canTake ? (
        <Tooltip label={translate('{tile} al', { tile: tileLabel(discard) })}>
          <button
            type="button"
            {...box}
            aria-label={translate('{tile} al', { tile: tileLabel(discard) })}
            onClick={onTake}
          />
        </Tooltip>
      ) : hasHistory ? (
        <button
          type="button"
          {...box}
          aria-label={translate('Atılan taşlar ({n})', { n: history.length })}
          aria-expanded={isOpen}
          onClick={() => setOpen(!isOpen)}
        />
      ) : (
        <div {...box} {...(discard && { role: 'img', 'aria-label': tileLabel(discard) })} />
      )}
      {hasHistory && isOpen && (
        <DiscardHistory tiles={history} place={place} onClose={() => setOpen(false)} />
      )}
    </div>
  );
}

interface DiscardHistoryProps {
  tiles: readonly Tile[];
  /** A press outside of it closes the list. */
  place: RefObject<HTMLElement | null>;
  onClose(): void;
}

function DiscardHistory({ tiles, place, onClose }: DiscardHistoryProps) {
  useEffect(() => {
    const closeOutside = (event: Event) => {
      const isEscape = event instanceof KeyboardEvent && event.key === 'Escape';
      const isOutside = event.type === 'pointerdown' && !place.current?.contains(event.target as Node);
      if (isEscape || isOutside) onClose();
    };
    document.addEventListener('pointerdown', closeOutside);
    document.addEventListener('keydown', closeOutside);
    return () => {
      document.removeEventListener('pointerdown', closeOutside);
      document.removeEventListener('keydown', closeOutside);
    };
  }, [place, onClose]);
  return (
    <div className="glass discard-history">
      <span className="felt-caps">{translate('ATILAN TAŞLAR')}</span>
      <TileRow tiles={tiles} width={18} />
    </div>
  );
}

interface TileRowProps {
  tiles: readonly Tile[];
  width: number;
  label?: string;
}

/** Small tiles side by side, read out by their names. */
export const TileRow = ({ tiles, width, label }: TileRowProps) => (
  <span
    className="tile-row"
    role="img"
    aria-label={[label, tiles.map(tileLabel).join(', ')].filter(Boolean).join(': ')}
  >
    {tiles.map((tile) => (
      <OkeyTile key={tile.i} tile={tile} width={width} />
    ))}
  </span>
);
