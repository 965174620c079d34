/*
 * Checks the two parts of the overlay that need no window: the place worked out for a corner and
 * the cleaning of the state that the page sends. Both are plain functions, so each case compares a
 * whole result with the expected one.
 */
import { expect, test } from 'vitest';
import { overlayRect } from './overlay-rect.ts';
import { checkOverlayState } from './overlay-state.ts';

const display = { x: 0, y: 0, width: 1920, height: 1080 };
const look = { opacity: 100, avatars: true };

// For 'br' and 'lg' the size is 280 × 1.25 = 350 by 420 × 1.25 = 525; then x is 1920 − 350 = 1570,
// and y is 1080 − 525 − 48 = 507.
test.each([
  ['br', { ...look, size: 'lg' }, { x: 1570, y: 507, width: 350, height: 525 }],
  ['tl', undefined, { x: 0, y: 48, width: 280, height: 420 }],
  ['tr', { ...look, size: 'sm' }, { x: 1682, y: 48, width: 238, height: 357 }],
] as const)('stands in the corner %s', (corner, size, place) =>
  expect(overlayRect(display, { corner, look: size })).toEqual(place),
);

test('checks every field that the page sends', () => {
  const good = { id: '1', name: 'Ayşe', avatar: 'https://x/a.png', color: '#12345678', initials: 'A' };
  const said = { speaking: true, muted: false, deafened: false };
  expect(checkOverlayState({ visible: true, members: 'x' })).toBeUndefined();
  expect(checkOverlayState(null)).toBeUndefined();
  // Values that are merely truthy, such as 1 or 'true', count as false, and the member without an
  // id disappears.
  expect(
    checkOverlayState({
      visible: 1,
      corner: 'xx',
      look: { opacity: 'x', size: 'xl' },
      display: 2,
      members: [
        { ...good, speaking: true, muted: 'true' },
        { name: 'no id' },
        { id: '2', avatar: 'data:x', color: 'red' },
      ],
    }),
  ).toEqual({
    visible: false,
    corner: 'tl',
    onlySpeaking: false,
    look: { opacity: 100, size: 'md', avatars: true },
    display: 'primary',
    members: [
      { ...good, ...said },
      { id: '2', name: '', avatar: null, color: '#5c6370', initials: '', ...said, speaking: false },
    ],
  });
  const many = Array.from({ length: 150 }, (_, at) => ({ id: String(at) }));
  expect(checkOverlayState({ members: many, display: '2' })).toMatchObject({ display: '2' });
  expect(checkOverlayState({ members: many })?.members).toHaveLength(99);
});
