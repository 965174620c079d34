/*
 * Checks in a real browser how the sidebar's width is loaded, limited by the window and changed
 * with the keyboard. The viewport is set before each test, because the limits asserted here follow
 * from its 1000 pixels.
 */
import { cleanup, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import {
  loadSidebarWidth,
  setSidebarWidth,
  SidebarResizeSlot,
  sidebarMaxWidth,
  sidebarWidthStore,
} from './index.ts';

beforeEach(() => page.viewport(1000, 700));
afterEach(cleanup);

test.each([
  ['500', 340],
  ['wide', 248],
  ['0', 248],
  ['-5', 248],
  [null, 248],
])('a stored width of %s loads as %s', (stored, width) => {
  localStorage.clear();
  if (stored) localStorage.setItem('korva.sidebarWidth', stored);
  expect(loadSidebarWidth()).toBe(width);
});

test('a narrow window shows less than what is kept, and the keys start from what is shown', async () => {
  // The rail and the main view take 708 pixels: 900 leaves 192, raised to 216; 1000 leaves 292;
  // 2000 leaves 1292, cut to 340.
  expect([900, 1000, 2000].map(sidebarMaxWidth)).toEqual([216, 292, 340]);
  setSidebarWidth(300);
  render(<SidebarResizeSlot />);
  const handle = screen.getByRole('separator');
  expect(handle.getAttribute('aria-valuenow')).toBe('292');
  // Looking at it changes nothing.
  await userEvent.click(handle);
  expect(sidebarWidthStore.getState().width).toBe(300);

  const widths = [];
  for (const keys of ['{ArrowRight}', '{Enter}', '{Shift>}{ArrowLeft}{/Shift}', '{End}']) {
    await userEvent.keyboard(keys);
    widths.push(sidebarWidthStore.getState().width);
  }
  // The right arrow starts from the 292 shown, not the 300 kept, and is already at the limit.
  // Enter restores the default.
  expect(widths).toEqual([292, 248, 216, 292]);
});
