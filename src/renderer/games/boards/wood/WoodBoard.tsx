/*
 * Draws the shell that a board's own drawing goes into: the gradients and grain pattern, a frame
 * of three stacked rectangles, and the children painted last so that they lie on top. The paints
 * are published as custom properties on the svg, so children and stylesheets can use them without
 * knowing the generated ids. The caller's props are spread first, which means that a className,
 * viewBox or style passed in gives way to the one set here.
 */
import { type ComponentProps, type CSSProperties, useId } from 'react';

/**
 * Each name needs an element in the defs whose id is the component's id followed by that name. A
 * name without one would give a url that points at nothing.
 */
const PAINTS = ['frame', 'grain', 'ivory', 'ebony', 'cloth', 'light', 'dark', 'bone'];

interface WoodBoardProps extends ComponentProps<'svg'> {
  /**
   * In units of the viewBox, not pixels. Both are taken out of the rest props, so the svg itself
   * gets no width or height attribute.
   */
  width: number;
  height: number;
}

/** The drawing of a board in its frame. Its paints have names of their own: `var(--ivory)` and so on. */
export function WoodBoard({ width, height, children, ...rest }: WoodBoardProps) {
  // Ids count for the whole page, so two boards shown at once need different ones to keep their
  // paints apart.
  const id = useId();
  const paints = Object.fromEntries(PAINTS.map((paint) => [`--${paint}`, `url("#${id}${paint}")`]));
  return (
    <svg
      {...rest}
      data-own-moves
      className="wood-board"
      viewBox={`0 0 ${width} ${height}`}
      style={paints as CSSProperties}
    >
      <defs>
        <linearGradient id={`${id}frame`} x2="1" y2="1">
          <stop stopColor="#7a4a28" />
          <stop offset="1" stopColor="#4d2c15" />
        </linearGradient>
        <pattern id={`${id}grain`} width="240" height="22" patternUnits="userSpaceOnUse">
          <path
            d="M0 5c40-4 80 4 120 0s80-4 120 0M0 16c40 4 80-4 120 0s80 4 120 0"
            fill="none"
            stroke="#1b0f07"
            strokeOpacity="0.16"
            strokeWidth="1.6"
          />
        </pattern>
        <radialGradient id={`${id}ivory`} cx="0.35" cy="0.28" r="0.8">
          <stop stopColor="#fffaf0" />
          <stop offset="1" stopColor="#dcc59a" />
        </radialGradient>
        <radialGradient id={`${id}ebony`} cx="0.35" cy="0.28" r="0.8">
          <stop stopColor="#5b5048" />
          <stop offset="1" stopColor="#1e1916" />
        </radialGradient>
        <linearGradient id={`${id}cloth`} x2="0" y2="1">
          <stop stopColor="#1c5542" />
          <stop offset="0.5" stopColor="#236650" />
          <stop offset="1" stopColor="#1c5542" />
        </linearGradient>
        <linearGradient id={`${id}light`} x2="0" y2="1">
          <stop stopColor="#f0d7a8" />
          <stop offset="1" stopColor="#d9b67c" />
        </linearGradient>
        <linearGradient id={`${id}dark`} x2="0" y2="1">
          <stop stopColor="#9a5f36" />
          <stop offset="1" stopColor="#7b4524" />
        </linearGradient>
        <linearGradient id={`${id}bone`} x2="0" y2="1">
          <stop stopColor="#fffdf6" />
          <stop offset="1" stopColor="#e9dcc2" />
        </linearGradient>
      </defs>
      <g className="frame">
        <rect width={width} height={height} rx="18" />
        <rect width={width} height={height} rx="18" />
        <rect x="1.5" y="1.5" width={width - 3} height={height - 3} rx="17" />
      </g>
      {children}
    </svg>
  );
}
