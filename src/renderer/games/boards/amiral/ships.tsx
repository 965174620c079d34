/*
 * Draws ships at ten units for each cell and names them by their length. ShipArt makes a ship that
 * lies at the origin; ShipShape moves and turns it and sets the classes for its state. The icons
 * in the fleet list go through ShipShape too, so they share the drawing used in the sea.
 */
import './ships.css';
import type { Ship } from '../../../../domain/games/amiral.ts';
import { joinClassNames } from '../../../core/classes.ts';
import { translate } from '../../../core/translate.ts';

/**
 * Any length other than 5, 4 or 3 gets the last name.
 */
export function shipName(len: number): string {
  if (len === 5) return translate('Uçak gemisi');
  if (len === 4) return translate('Savaş gemisi');
  return len === 3 ? translate('Kruvazör') : translate('Muhrip');
}

/**
 * The straight side ends 6 units before the end and the bow 0.4 before it: for length 20 at 14 and
 * 19.6.
 */
const HULL = (length: number) =>
  `M2 2.2C.9 2.2.6 3.5.6 5s.3 2.8 1.4 2.8H${length - 6}c3 0 5-1.4 5.6-2.8-.6-1.4-2.6-2.8-5.6-2.8z`;

/** Ten units for each cell, its bow to the right. */
function ShipArt({ len }: { len: number }) {
  const length = 10 * len;
  // A fifth of the length, but at least 4.4, which only a ship of 2 needs, as it would get 4.
  const bridge = Math.max(4.4, 0.2 * length);
  // Fractions of the length: a ship of 4 gets two, those of 3 and 2 one each. The false entries
  // are skipped when drawing.
  const turrets = [len > 2 && 0.2, len > 3 && 0.72, len === 2 && 0.66];
  return (
    <>
      <path d={HULL(length)} className="hull" />
      {len === 5 ? (
        <>
          <path d={`M3 5h${length - 9}`} className="deck" />
          <rect x={0.6 * length - 3} y="2.9" width="6" height="1.8" rx=".5" className="part" />
        </>
      ) : (
        <>
          <rect
            x={(len === 2 ? 0.3 : 0.42) * length - bridge / 2}
            y="3.2"
            width={bridge}
            height="3.6"
            rx="1"
            className="bridge"
          />
          {turrets.map(
            (place) =>
              place && (
                <g key={place} className="part">
                  <circle cx={place * length} cy="5" r="1.3" />
                  <path d={`M${place * length} 5h3`} />
                </g>
              ),
          )}
        </>
      )}
    </>
  );
}

export type ShipState = 'ghost' | 'bad' | 'selected' | 'drag';

interface ShipShapeProps {
  ship: Ship;
  own: boolean;
  state?: ShipState;
}

/**
 * Rotating by 90 degrees swings the ship to the left of its origin, so a vertical one starts a
 * cell further right: at 8, 2 it moves to 90 20 and then covers column 8, bow down.
 */
export const ShipShape = ({ ship: { x, y, len, dir, sunk }, own, state }: ShipShapeProps) => (
  <g
    transform={
      dir === 'h' ? `translate(${10 * x} ${10 * y})` : `translate(${10 * (x + 1)} ${10 * y}) rotate(90)`
    }
    className={joinClassNames('ship', { own, sunk }, state)}
  >
    <ShipArt len={len} />
  </g>
);

/** A ship beside its name. */
export const ShipIcon = ({ len, sunk = false, height }: { len: number; sunk?: boolean; height: number }) => (
  <svg width={len * height} height={height} viewBox={`0 0 ${10 * len} 10`} className="ship-icon" aria-hidden>
    <ShipShape ship={{ x: 0, y: 0, len, dir: 'h', sunk }} own />
  </svg>
);

/** All ships of a fleet; those that are sunk are struck out. */
export function FleetList({ fleet, sunk }: { fleet: readonly number[]; sunk: readonly number[] }) {
  // A copy, since matches are taken out of it below and the caller's list must stay whole.
  const left = [...sunk];
  return (
    <ul className="fleet">
      {fleet.map((len, place) => {
        const found = left.indexOf(len);
        // Each sunken length strikes out one ship only: with two ships of 3 and one 3 sunk, the
        // first is struck out and the second stays.
        if (found >= 0) left.splice(found, 1);
        return (
          <li key={place} className={joinClassNames(found >= 0 && 'lost')}>
            <ShipIcon len={len} sunk={found >= 0} height={9} />
            <span>{shipName(len)}</span>
            <b>{len}</b>
          </li>
        );
      })}
    </ul>
  );
}
