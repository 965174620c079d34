/** The drawn things of the village. */
import type { CSSProperties } from 'react';
import { joinClassNames } from '../../../core/classes.ts';

/**
 * Computed from the index instead of at random, so the sky looks the same each time. Star 3 lands
 * at x 41 and y 32. As 47 and 100 share no factor, the 34 values of `cx` all differ, which lets
 * `cx` serve as the key. `cy` stays below 55, in the upper part.
 */
const STARS = Array.from({ length: 34 }, (_, star) => ({
  cx: (47 * star) % 100,
  cy: (29 * star) % 55,
  r: ((star % 3) * 0.35 + 0.5) * 0.35,
  opacity: 0.35 + ((13 * star) % 50) / 100,
}));

/**
 * The stars remain in the page by day, and just the class changes. Without a kept aspect ratio the
 * square drawing stretches over the whole area, whatever its shape.
 */
export const VampirSky = ({ on }: { on: boolean }) => (
  <svg
    className={joinClassNames('sky', on && 'on')}
    viewBox="0 0 100 100"
    preserveAspectRatio="none"
    fill="#fff"
    aria-hidden
  >
    {STARS.map((star) => (
      <circle key={star.cx} {...star} />
    ))}
  </svg>
);

/**
 * The drawing fills its box and is cropped if the shapes differ, but its bottom edge stays, so the
 * houses keep standing on the ground. The lit windows are drawn at night alone.
 */
export const VillageSkyline = ({ night = true, style }: { night?: boolean; style?: CSSProperties }) => (
  <svg
    className="skyline"
    viewBox="0 0 400 90"
    preserveAspectRatio="xMidYMax slice"
    style={style}
    aria-hidden
  >
    <path
      fill={night ? '#060918' : '#2a160c'}
      d="M0 90V62l16-14 16 14v-6l20-18 20 18v10h10V50l14-13 14 13v12h12V40h6V26l6-18 6 18v14h6v26h10V54l18-16 18 16v12h14V48l16-15 16 15v16h12V52l20-17 20 17v12h10V56l15-13 15 13v8h10V54l18-15 18 15v12h8V56l16-13V90z"
    />
    {night && <path fill="#ffc861" d="M62 64h4v6h-4zM150 46h4v6h-4zM300 62h4v6h-4zM376 64h4v6h-4z" />}
  </svg>
);

/** The fire that all sit around. */
export const VampirEmblem = ({ dim }: { dim: boolean }) => (
  <svg className={joinClassNames('fire', dim && 'dim')} viewBox="0 0 100 100" aria-hidden>
    <radialGradient id="vampir-fire">
      <stop stopColor="#ff9a3d" stopOpacity="0.7" />
      <stop offset="1" stopColor="#ff9a3d" stopOpacity="0" />
    </radialGradient>
    <circle cx="50" cy="56" r="44" fill="url(#vampir-fire)" />
    <g className="flame">
      <path
        fill="#ff8a3d"
        d="M50 14c4 14 20 20 20 40 0 13-9 22-20 22s-20-9-20-22c0-9 5-14 9-20 1 6 3 9 6 10 2-11 0-20 5-30z"
      />
      <path fill="#ffd866" d="M51 42c2 8 9 11 9 20 0 8-5 13-10 13s-10-5-10-12c0-8 8-11 11-21z" />
    </g>
    <path d="M24 88l52-14M24 74l52 14" stroke="#6b4226" strokeWidth="8" strokeLinecap="round" />
  </svg>
);
