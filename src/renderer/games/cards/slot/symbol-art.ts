/** The pictures of the symbols. Each is an image of its own: the reels show many of them at once. */
const LEAF =
  '<linearGradient id="green" x2="0" y2="1"><stop stop-color="#86d44e"/><stop offset="1" stop-color="#2f8f3a"/></linearGradient><g id="leaf"><path d="M0 0C6-15 24-20 42-13 34 3 16 10 0 0z" fill="url(#green)" stroke="#1d5c2a" stroke-width="3" stroke-linejoin="round"/><path d="M7-2C15-5 23-8 32-10" fill="none" stroke="#1d5c2a" stroke-opacity=".55" stroke-width="2" stroke-linecap="round"/></g>';
/**
 * Runs from pale at the top to dark at the bottom, because x2 is 0 and y2 is 1; without those two
 * a linear gradient goes from left to right. It is measured by the box of whatever shape it
 * paints, so it stretches to fit. The three letters of the seventh picture are a single path, and
 * one run of gold therefore covers them all. The seventh, eighth and ninth pictures point to it by
 * the id "gold", for fills as well as strokes, so the id can't change here alone.
 */
const GOLD =
  '<linearGradient id="gold" x2="0" y2="1"><stop stop-color="#ffe9a8"/><stop offset="1" stop-color="#d8952a"/></linearGradient>';
/**
 * The centre lies at 36% of the width and 30% of the height of the painted shape, which puts the
 * highlight at the upper left. Past the radius of .78 the last, darkest stop simply goes on. The
 * two fruits of the first picture are separate paths, so each has a highlight of its own; joined
 * into one path they would share one. The eighth picture uses it too. The yellow, orange, plum and
 * grape gradients have the same centre and radius, so a change of the light here has to be made in
 * them as well.
 */
const RED =
  '<radialGradient id="red" cx=".36" cy=".3" r=".78"><stop stop-color="#ff7b78"/><stop offset=".5" stop-color="#dc2b3a"/><stop offset="1" stop-color="#8d0f22"/></radialGradient>';

/**
 * Puts the parts into the defs of a complete SVG and the art after them, then packs it all into a
 * data address. The encoding is needed because the art is full of "#", in colours and in
 * url(#gold) alike, and a bare "#" would end the address there. The xmlns is needed because an
 * image is read as a document by itself. For the same reason ids are found only within one
 * picture: a drawing that uses #leaf has to be given LEAF, and two drawings may both define
 * "green" without a clash.
 */
const draw = (art: string, ...parts: string[]): string =>
  `data:image/svg+xml,${encodeURIComponent(
    `<svg xmlns="http://www.w3.org/2000/svg" width="120" height="120" viewBox="0 0 120 120"><defs>${parts.join('')}</defs>${art}</svg>`,
  )}`;

/** In the order of their numbers. */
export const SLOT_SYMBOL_IMAGES: readonly string[] = [
  draw(
    '<g><path d="M66 17C49 30 40 43 38 62M66 17c10 13 17 29 18 48" fill="none" stroke="#1d5c2a" stroke-width="8" stroke-linecap="round"/><path d="M66 17C49 30 40 43 38 62M66 17c10 13 17 29 18 48" fill="none" stroke="#5fae3c" stroke-width="3.5" stroke-linecap="round"/><use href="#leaf" transform="translate(66 18) rotate(8)"/><g stroke="#6d0a1a" stroke-width="3"><path d="M38 63c6-6 25-4 25 17 0 15-11 25-24 25S13 95 13 80c0-20 18-23 25-17z" fill="url(#red)"/><path d="M84 66c6-6 24-4 24 16 0 14-11 24-24 24S60 96 60 82c0-20 18-22 24-16z" fill="url(#red)"/></g><path d="M31 66.5q7 5 14 0M77 69.5q7 5 14 0" fill="none" stroke="#6d0a1a" stroke-width="2.5" stroke-linecap="round"/><g fill="#fff" opacity=".8"><ellipse cx="26" cy="78" rx="4" ry="7.5" transform="rotate(24 26 78)"/><ellipse cx="72" cy="80" rx="3.8" ry="7" transform="rotate(24 72 80)"/></g></g>',
    LEAF,
    RED,
  ),
  draw(
    '<g><use href="#leaf" transform="translate(70 31) rotate(-24) scale(0.95)"/><g transform="rotate(-24 60 66)"><path d="M6 66c7-2 9-7 14-14 9-13 24-20 40-20s31 7 40 20c5 7 7 12 14 14 3 1 3 5 0 6-7 2-9 6-14 12-9 11-24 17-40 17s-31-6-40-17C15 78 13 74 6 72c-3-1-3-5 0-6z" fill="url(#yellow)" stroke="#a86e06" stroke-width="3" stroke-linejoin="round"/><path d="M31 56c6-9 14-13 25-14" fill="none" stroke="#fff" stroke-opacity=".85" stroke-width="6" stroke-linecap="round"/><path d="M44 87c16 5 34 3 46-8" fill="none" stroke="#b87a08" stroke-opacity=".4" stroke-width="4" stroke-linecap="round"/></g></g>',
    LEAF,
    '<radialGradient id="yellow" cx=".36" cy=".3" r=".78"><stop stop-color="#fff3a0"/><stop offset=".5" stop-color="#ffd531"/><stop offset="1" stop-color="#dd9a10"/></radialGradient>',
  ),
  draw(
    '<g><circle cx="60" cy="68" r="41" fill="url(#orange)" stroke="#9c4203" stroke-width="3"/><path d="M60 33v-14" stroke="#1d5c2a" stroke-width="6" stroke-linecap="round"/><use href="#leaf" transform="translate(61 27) rotate(4)"/><path d="M60 31l3.5 4.5 5.5-1-2 5 4 4-5.5 1-1.5 5.5-4-4-4 4-1.5-5.5-5.5-1 4-4-2-5 5.5 1z" fill="#3b8f35" stroke="#1d5c2a" stroke-width="1.5" stroke-linejoin="round"/><path d="M30 66c1-11 6-18 14-23" fill="none" stroke="#fff" stroke-opacity=".8" stroke-width="6" stroke-linecap="round"/><g fill="#a84a04" opacity=".45"><circle cx="80" cy="62" r="1.8"/><circle cx="88" cy="74" r="1.8"/><circle cx="74" cy="78" r="1.8"/><circle cx="82" cy="89" r="1.8"/><circle cx="66" cy="92" r="1.8"/><circle cx="52" cy="84" r="1.8"/><circle cx="62" cy="68" r="1.8"/></g></g>',
    LEAF,
    '<radialGradient id="orange" cx=".36" cy=".3" r=".78"><stop stop-color="#ffc861"/><stop offset=".5" stop-color="#ff9320"/><stop offset="1" stop-color="#d05c05"/></radialGradient>',
  ),
  draw(
    '<g><path d="M59 34c0-8 2-13 6-18" fill="none" stroke="#1d5c2a" stroke-width="6" stroke-linecap="round"/><use href="#leaf" transform="translate(62 26) rotate(2)"/><path d="M59 33c8-6 40-5 40 33 0 25-18 41-38 41S20 92 20 66c0-35 31-40 39-33z" fill="url(#plum)" stroke="#2c0e57" stroke-width="3"/><path d="M59 33c-9 15-11 46 2 73" fill="none" stroke="#2c0e57" stroke-opacity=".55" stroke-width="3" stroke-linecap="round"/><path d="M31 68c0-11 4-19 12-24" fill="none" stroke="#fff" stroke-opacity=".75" stroke-width="6" stroke-linecap="round"/></g>',
    LEAF,
    '<radialGradient id="plum" cx=".36" cy=".3" r=".78"><stop stop-color="#b98af2"/><stop offset=".5" stop-color="#7a3fc4"/><stop offset="1" stop-color="#43197e"/></radialGradient>',
  ),
  draw(
    '<g><path d="M60 38c0-10-2-15-7-22" fill="none" stroke="#6b4a1d" stroke-width="6" stroke-linecap="round"/><use href="#leaf" transform="translate(58 28) rotate(0) scale(1.05)"/><use href="#grape-one" x="42" y="45"/><use href="#grape-one" x="60" y="45"/><use href="#grape-one" x="78" y="45"/><use href="#grape-one" x="33" y="59"/><use href="#grape-one" x="51" y="59"/><use href="#grape-one" x="69" y="59"/><use href="#grape-one" x="87" y="59"/><use href="#grape-one" x="42" y="73"/><use href="#grape-one" x="60" y="73"/><use href="#grape-one" x="78" y="73"/><use href="#grape-one" x="51" y="87"/><use href="#grape-one" x="69" y="87"/><use href="#grape-one" x="60" y="101"/></g>',
    LEAF,
    '<radialGradient id="grape" cx=".36" cy=".3" r=".78"><stop stop-color="#e6f98a"/><stop offset=".5" stop-color="#9ed63c"/><stop offset="1" stop-color="#4f9324"/></radialGradient><g id="grape-one"><circle r="11" fill="url(#grape)" stroke="#3b7320" stroke-width="2.5"/><ellipse cx="-3.5" cy="-4" rx="3.4" ry="2.2" fill="#fff" opacity=".75" transform="rotate(-35 -3.5 -4)"/></g>',
  ),
  draw(
    '<g><circle cx="60" cy="18" r="7.5" fill="none" stroke="#7d4d0c" stroke-width="9"/><circle cx="60" cy="18" r="7.5" fill="none" stroke="#f2b632" stroke-width="4"/><circle cx="60" cy="97" r="11" fill="url(#brass)" stroke="#7d4d0c" stroke-width="3"/><path d="M60 25c20 0 29 14 30 33 1 15 4 20 13 26 3 2 2 8-3 8H20c-5 0-6-6-3-8 9-6 12-11 13-26 1-19 10-33 30-33z" fill="url(#brass)" stroke="#7d4d0c" stroke-width="3" stroke-linejoin="round"/><path d="M30 70c20 5 40 5 60 0M22 83c25 5 51 5 76 0" fill="none" stroke="#7d4d0c" stroke-opacity=".5" stroke-width="3" stroke-linecap="round"/><path d="M41 62c0-12 4-20 11-25" fill="none" stroke="#fff" stroke-opacity=".85" stroke-width="6" stroke-linecap="round"/></g>',
    '<linearGradient id="brass" x2="1"><stop stop-color="#ffe48c"/><stop offset=".45" stop-color="#f2b632"/><stop offset="1" stop-color="#b9741a"/></linearGradient>',
  ),
  draw(
    '<g><rect x="5" y="31" width="110" height="58" rx="11" fill="url(#gold)" stroke="#7d4d0c" stroke-width="3"/><rect x="13" y="39" width="94" height="42" rx="6" fill="url(#plate)" stroke="#7d4d0c" stroke-width="2"/><path d="M19 45h82" stroke="#fff" stroke-opacity=".2" stroke-width="3" stroke-linecap="round"/><path d="M27 47.5v25h9a6.7 6.7 0 0 0 0-13.400H27M27 47.500h8a5.8 5.8 0 0 1 0 11.600M51 73.500l9-26 9 26M54.5 65h11M81 73.500v-26h8a7.4 7.4 0 0 1 0 14.800h-8M89 62.500l7.5 11" fill="none" stroke="url(#gold)" stroke-width="7" stroke-linejoin="round"/></g>',
    GOLD,
    '<linearGradient id="plate" x2="0" y2="1"><stop stop-color="#3c3f4a"/><stop offset="1" stop-color="#14151a"/></linearGradient>',
  ),
  draw(
    '<g><path d="M24 17h74v21c-19 19-28 37-29 66H38c2-26 12-44 29-61H43v13H24z" fill="#7d4d0c" stroke="#7d4d0c" stroke-width="13" stroke-linejoin="round"/><path d="M24 17h74v21c-19 19-28 37-29 66H38c2-26 12-44 29-61H43v13H24z" fill="url(#red)" stroke="url(#gold)" stroke-width="8" stroke-linejoin="round"/><path d="M33 26h56" stroke="#fff" stroke-opacity=".6" stroke-width="5" stroke-linecap="round"/></g>',
    GOLD,
    RED,
  ),
  draw(
    '<circle cx="60" cy="54" r="58" fill="url(#shine)"/><g><path d="M25 75 15 33l24 16 21-32 21 32 24-16-10 42z" fill="url(#gold)" stroke="#7d4d0c" stroke-width="3.5" stroke-linejoin="round"/><g fill="#ffe9a8" stroke="#7d4d0c" stroke-width="2.5"><circle cx="15" cy="31" r="5"/><circle cx="60" cy="15" r="6"/><circle cx="105" cy="31" r="5"/></g><circle cx="60" cy="57" r="8" fill="#e0323e" stroke="#7d4d0c" stroke-width="2"/><g fill="#3f7be0" stroke="#7d4d0c" stroke-width="2"><circle cx="38" cy="61" r="5.5"/><circle cx="82" cy="61" r="5.5"/></g><path d="M4 76h112l-8 14 8 14H4l8-14z" fill="#6c3bb5" stroke="#33165f" stroke-width="3" stroke-linejoin="round"/><path d="M26 82l5.5 16 5.5-12 5.5 12L48 82M57 81v18M67 81v17h9M84 82v16h3.500a8 8 0 0 0 0-16z" fill="none" stroke="#fff" stroke-width="5" stroke-linejoin="round"/></g>',
    GOLD,
    '<radialGradient id="shine"><stop offset=".3" stop-color="#ffd257" stop-opacity=".75"/><stop offset="1" stop-color="#ffd257" stop-opacity="0"/></radialGradient>',
  ),
  draw(
    '<circle cx="60" cy="62" r="58" fill="url(#cyan)"/><g><path d="M32 26h56l22 27-50 54L10 53z" fill="#2f8df5" stroke="#0f3f9c" stroke-width="3.5" stroke-linejoin="round"/><path d="M32 26h56l-13 27H45z" fill="#bff0ff"/><path d="M32 26 10 53h35z" fill="#6cc7ff"/><path d="M88 26l22 27H75z" fill="#1f6fe0"/><path d="M45 53h30l-15 54z" fill="#58b8ff"/><path d="M10 53h35l15 54z" fill="#3f9df8"/><path d="M32 26h56l22 27-50 54L10 53zM10 53h100M32 26l13 27 15 54 15-54 13-27M45 53l15-27 15 27" fill="none" stroke="#0f3f9c" stroke-opacity=".45" stroke-width="1.8" stroke-linejoin="round"/><path d="M34 33c1.5 6 3 7.5 9 9-6 1.5-7.5 3-9 9-1.5-6-3-7.5-9-9 6-1.5 7.5-3 9-9zM86 58c1.2 5 2.5 6.2 7.5 7.5-5 1.3-6.3 2.5-7.5 7.5-1.2-5-2.5-6.2-7.5-7.5 5-1.3 6.3-2.5 7.5-7.5z" fill="#fff"/></g>',
    '<radialGradient id="cyan"><stop offset=".4" stop-color="#43d9ff" stop-opacity=".7"/><stop offset="1" stop-color="#43d9ff" stop-opacity="0"/></radialGradient>',
  ),
];
