import { OkeyTile } from './OkeyTile.tsx';

/** Its picture in the picker. */
export const Okey101Preview = () => (
  <span className="okey-fan-preview" aria-hidden>
    {[7, 8, 9].map((n) => (
      <OkeyTile key={n} tile={{ i: n, c: 0, n, j: n === 9 }} width={30} />
    ))}
  </span>
);
