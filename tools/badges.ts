/** Draws the pictures of the achievements. Run it when there are new families. */
import { mkdirSync } from 'node:fs';
import path from 'node:path';
import {
  Bird,
  CircleQuestionMark,
  Coffee,
  Dices,
  Gamepad2,
  House,
  type LucideIcon,
  MoonStar,
  PartyPopper,
  Radio,
} from 'lucide-react';
import { createElement } from 'react';
import { renderToStaticMarkup } from 'react-dom/server';
import sharp from 'sharp';

/**
 * Draws each badge as an SVG string and saves it as WebP in the app's public folder, working from
 * top to bottom. The table gives a family its hue, glyph and rims; badge joins one combination
 * into a drawing, and the loops at the end have sharp render it in two sizes. Six families with
 * three rims and four with one make 22 badges, so 44 files.
 */
const COPPER = '#c58a63';
const SILVER = '#c6ccd8';
const GOLD = '#e6b94f';
const ONE = [COPPER];
/**
 * The order matters: a rim's place in the list becomes the number in the file name.
 */
const THREE = [COPPER, SILVER, GOLD];

const wing = 'M12 10.5C10 5 3 3 3 7.7c0 3.6 3.4 5.1 6.2 5-3.4.6-4.4 7.2-.8 6.8 2.3-.3 3.6-3 3.6-5.5';
/**
 * Drawn in a box 24 units wide, like Lucide's icons, so badge can scale both alike. The second
 * wing is the first one mirrored: x becomes 24 - x, so 3 lands on 21 and the middle, 12, stays.
 */
const butterfly = `<path d="${wing}"/><path d="${wing}" transform="matrix(-1 0 0 1 24 0)"/><path d="M12 10.5v7M12 8.5 10.4 5M12 8.5 13.6 5"/>`;

const badges: [family: string, hue: string, glyph: LucideIcon | string, rims: string[]][] = [
  ['chatter', '#4da3ff', Bird, THREE],
  ['voice', '#2fc2b0', Radio, THREE],
  ['butterfly', '#ff6fb5', butterfly, THREE],
  ['gamer', '#3ddc84', Gamepad2, THREE],
  ['versatile', '#f5b83d', Dices, THREE],
  ['loyal', '#ff7a4d', Coffee, THREE],
  ['host', '#7c8cff', House, ONE],
  ['night_owl', '#b57cff', MoonStar, ONE],
  ['new_year', '#f0475c', PartyPopper, ONE],
  ['mystery', '#8b909c', CircleQuestionMark, ONE],
];

/** A night sky in the family's colour, with a rim for the tier. */
const badge = (hue: string, glyph: LucideIcon | string, rim: string) => `
  <svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 64 64" fill="none" stroke-linecap="round" stroke-linejoin="round">
    <radialGradient id="sky" cx=".5" cy="1" r="1">
      <stop stop-color="${hue}" stop-opacity=".62"/><stop offset="1" stop-color="${hue}" stop-opacity=".24"/>
    </radialGradient>
    <circle cx="32" cy="32" r="31" fill="${rim}"/>
    <circle cx="32" cy="32" r="27" fill="#0a0b0d"/>
    <circle cx="32" cy="32" r="27" fill="url(#sky)"/>
    <ellipse cx="32" cy="32" rx="25" ry="9" transform="rotate(-24 32 32)" stroke="${hue}" stroke-width="1.5" opacity=".45"/>
    <path stroke="#f2f3f5" stroke-width="2" opacity=".7" d="M18 17h.01M46 15h.01M50 42h.01M15 42h.01M38 52h.01"/>
    <g transform="translate(18 18) scale(1.1667)" stroke="#f2f3f5" stroke-width="1.8">
      ${typeof glyph === 'string' ? glyph : renderToStaticMarkup(createElement(glyph, { stroke: 'inherit', strokeWidth: 'inherit' }))}
    </g>
  </svg>`;

const folder = path.join(import.meta.dirname, '../src/renderer/app/public/achievements');
mkdirSync(folder, { recursive: true });
for (const [family, hue, glyph, rims] of badges) {
  for (const [step, rim] of rims.entries()) {
    const svg = Buffer.from(badge(hue, glyph, rim));
    // The first step gets no number: chatter, chatter_2, chatter_3.
    const name = `${family}${step ? `_${step + 1}` : ''}`;
    // Twice as large as they are shown, for fine screens.
    for (const [end, size] of [['', 288] as const, ['-small', 176] as const]) {
      // At a density of 72 the 64 units give 64 pixels. For 288 pixels it is 72 × 288 / 64 = 324,
      // for 176 it is 198, so the lines are drawn at full size and not blown up from a small
      // picture.
      const drawn = sharp(svg, { density: (72 * size) / 64 }).resize(size, size);
      await drawn.webp({ quality: 84, effort: 6 }).toFile(path.join(folder, `${name}${end}.webp`));
    }
  }
}
