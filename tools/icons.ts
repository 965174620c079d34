/** Draws the icons of the program, the tray and the web page from the mark. Run it when the mark changes. */
import path from 'node:path';
import { chromium } from 'playwright-core';
import { browserPath } from './browser.mjs';

/**
 * Drawn in a space of about 24 by 24 units. The box given to `drawing` decides how much room is
 * left around it.
 */
const mark = (colour: string) => `
  <g fill="none" stroke="${colour}" stroke-width="3" stroke-linecap="round" stroke-linejoin="round">
    <path d="M11.6 2.6c.2 4.2-7.1 6-7.1 11.7a7.5 7.5 0 0 0 15 0c0-2.7-1.3-4.8-3.1-6.7"/>
    <circle cx="12" cy="14.3" r="3.1" fill="${colour}" stroke="none"/>
  </g>`;
const drawing = (box: string, content: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="${box}" width="100%" height="100%">${content}</svg>`;

const EMBER = '#ff7a4d';
/**
 * The box is 40 units wide and the rounded tile 35, which leaves a transparent margin of 2.5 on
 * each side.
 */
const tile = drawing(
  '-8 -7.5 40 40',
  `<rect x="-5.5" y="-5" width="35" height="35" rx="8" fill="#18191e"/>${mark(EMBER)}`,
);
/** The web's launchers cut their own shape out of a full square. */
const square = drawing(
  '-7 -6.5 38 38',
  `<rect x="-7" y="-6.5" width="38" height="38" fill="#0a0b0d"/>${mark(EMBER)}`,
);
/**
 * Cropped close to the mark, to stay readable at 16 pixels. The box is taller than wide, so SVG
 * centres it in the square image and leaves clear strips left and right.
 */
const tray = drawing('1.5 .3 21 23.5', mark(EMBER));
/**
 * The mask cuts a gap 5 units wide through the mark, and the red stroke of 2.2 runs along its
 * middle: 1.4 units stay clear on either side.
 */
const muted = drawing(
  '1.5 .3 21 23.5',
  `<mask id="cut"><rect width="24" height="24" fill="#fff"/><path d="M3 3 21 21" stroke="#000" stroke-width="5"/></mask>
   <g mask="url(#cut)">${mark('#9aa0ac')}</g>
   <path d="M3 3 21 21" stroke="#f0475c" stroke-width="2.2" stroke-linecap="round"/>`,
);

const host = 'src/main/icons';
const web = 'src/renderer/app/public/web';
const icons: [file: string, size: number, svg: string][] = [
  [`${host}/program.png`, 1024, tile],
  ...[16, 20, 24, 32].flatMap((size): [string, number, string][] => [
    [`${host}/tray-${size}.png`, size, tray],
    [`${host}/tray-muted-${size}.png`, size, muted],
  ]),
  [`${web}/icon-192.png`, 192, square],
  [`${web}/icon-512.png`, 512, square],
];

const browser = await chromium.launch({ executablePath: browserPath() });
const page = await browser.newPage();
for (const [file, size, svg] of icons) {
  // The drawing fills the page, so the viewport alone sets the size of the image in pixels.
  // `omitBackground` keeps what isn't drawn transparent.
  await page.setViewportSize({ width: size, height: size });
  await page.setContent(`<style>body{margin:0}svg{display:block}</style>${svg}`);
  await page.screenshot({ path: path.join(import.meta.dirname, '..', file), omitBackground: true });
}
await browser.close();
