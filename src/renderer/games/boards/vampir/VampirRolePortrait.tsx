/*
 * Draws a role as a round SVG badge: a dark disc with a rim in the role's colour and a symbol on
 * top. The component creates a gradient for its own use and hands its reference to the symbol,
 * which inherits it as fill or applies it to its strokes.
 */
import { type ReactNode, useId } from 'react';
import type { VampirRole } from '../../../../domain/games/vampir.ts';
import { VAMPIR_ROLES } from './roles.ts';

/**
 * Also used inside the gozcu symbol, where circles in the colour of the disc look like holes.
 */
const NIGHT = '#221a33';

/** Each is filled with `ink`, which runs from white to the role's colour. */
const SYMBOLS: Record<VampirRole, (ink: string, color: string) => ReactNode> = {
  vampir: () => (
    <>
      <path d="M50 41c-2-6-5-9-8-10l1 8c-3-1-5-1-7 0C29 29 18 28 9 33c7 3 9 8 10 14 4-3 9-2 12 3 4-2 9-1 11 4 2 8 5 13 8 17 3-4 6-9 8-17 2-5 7-6 11-4 3-5 8-6 12-3 1-6 3-11 10-14-9-5-20-4-27 6-2-1-4-1-7 0l1-8c-3 1-6 4-8 10z" />
      <path d="M45.5 46.5l2.5 2M54.5 46.5l-2.5 2" stroke="#ff2438" strokeWidth="3.2" />
      <path d="M47 53l1 3 1-3M51 53l1 3 1-3" fill="#fff" />
    </>
  ),
  // The surrounding group sets just the fill, so a symbol made of lines must turn that off and use
  // ink as its stroke.
  koylu: (ink) => (
    <path fill="none" stroke={ink} strokeWidth="7" d="M50 19v63M32 20v16c0 9 7 13 18 13s18-4 18-13V20" />
  ),
  // The even-odd rule cuts the heart out of the cross, so the disc shows through.
  doktor: () => (
    <path
      fillRule="evenodd"
      d="M43 19h14q4 0 4 4v16h16q4 0 4 4v14q0 4-4 4H61v16q0 4-4 4H43q-4 0-4-4V61H23q-4 0-4-4V43q0-4 4-4h16V23q0-4 4-4zM50 63c9-7 14-11 14-17a7 7 0 0 0-14-3 7 7 0 0 0-14 3c0 6 5 10 14 17z"
    />
  ),
  gozcu: (_, color) => (
    <>
      <path d="M17 42c10-14 21-20 33-20s23 6 33 20C73 56 62 62 50 62S27 56 17 42zM42 67h16l4 9h6v6H32v-6h6z" />
      <circle cx="50" cy="42" r="13" fill={NIGHT} />
      <circle cx="50" cy="42" r="10" fill={color} />
      <circle cx="50" cy="42" r="4.5" fill={NIGHT} />
    </>
  ),
  avci: (ink) => (
    <>
      <g fill="none" stroke={ink}>
        <path strokeWidth="7" d="M38 17c24 6 34 18 34 33S62 77 38 83" />
        <path strokeWidth="2" d="M38 17v66" />
        <path strokeWidth="4.5" d="M18 50h54" />
      </g>
      <path d="M70 39l18 11-18 11 4-11zM22 50l-7-8h8l7 8-7 8h-8z" />
    </>
  ),
  soytari: () => (
    <>
      <path d="M28 64C29 48 25 40 15 45c4-16 22-18 28-3 0-8 2-13 7-19 5 6 7 11 7 19 6-15 24-13 28 3-10-5-14 3-13 19zM28 68h44v9q-22 7-44 0z" />
      <circle cx="15" cy="49" r="6" />
      <circle cx="50" cy="21" r="6" />
      <circle cx="85" cy="49" r="6" />
    </>
  ),
};

/** A role's badge. Many of them can stand on one screen. */
export function VampirRolePortrait({ role, size = 40 }: { role: VampirRole; size?: number }) {
  // Gradient ids are global to the page. With a fixed one, badges of different roles would all
  // refer to the same gradient and take its colour.
  const id = useId();
  const ink = `url(#${id})`;
  const { color } = VAMPIR_ROLES[role];
  // The gradient runs in user space from y 16 to 84, so all parts of a symbol share one ramp.
  // Measured by bounding box, it would fail on straight lines such as the bowstring, whose box has
  // no width.
  return (
    <svg className="vampir-portrait" width={size} height={size} viewBox="0 0 100 100" aria-hidden>
      <linearGradient id={id} gradientUnits="userSpaceOnUse" x1="0" y1="16" x2="0" y2="84">
        <stop stopColor="#fff" />
        <stop offset="1" stopColor={color} />
      </linearGradient>
      <circle cx="50" cy="50" r="46.5" fill={NIGHT} stroke={color} strokeWidth="5" />
      <g fill={ink} strokeLinecap="round">
        {SYMBOLS[role](ink, color)}
      </g>
    </svg>
  );
}
