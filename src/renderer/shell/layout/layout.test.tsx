/*
 * Tests the narrow layout in a real browser: resizing the viewport sets off the media queries, and
 * the checks read the stores, the focus or the events that arrive. `setupLayout` runs once for all
 * tests, as it adds listeners and gives no way to remove them. The stores keep their values from
 * one test to the next.
 */
import { cleanup, render } from '@testing-library/react';
import { afterEach, beforeAll, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { ClientStore } from '../../core/store/index.ts';
import { uiStore } from '../../core/stores/index.ts';
import { NavButton, navDrawerStore, NavDrawer, setupLayout } from './index.ts';
import { isSwipe } from './swipe.ts';

beforeAll(async () => {
  await page.viewport(1280, 700);
  setupLayout();
});

afterEach(async () => {
  cleanup();
  await page.viewport(1280, 700);
});

// A travel of 60 sideways allows up to 33 up or down, as 1.8 × 30 is 54 but 1.8 × 40 is 72. The
// time has to stay under 600 ms.
test.each([
  ['far and level', 60, 30, 400, true],
  ['too steep', 60, 40, 400, false],
  ['too slow', 60, 30, 700, false],
  ['the other way', -60, 30, 400, false],
])('a swipe to the right: %s', (_, dx, dy, ms, expected) => {
  expect(isSwipe('right', dx, dy, ms)).toBe(expected);
});

test('narrowing hides the member list for good', async () => {
  expect(uiStore.getState().showMembers).toBe(true);
  await page.viewport(400, 700);
  await expect.poll(() => uiStore.getState().showMembers).toBe(false);
  // Widening runs the same rule again, but it only ever switches the list off.
  await page.viewport(1280, 700);
  expect(uiStore.getState().showMembers).toBe(false);
});

test('the drawer stays open for another server and closes on a channel, the shown one included', async () => {
  uiStore.setState({ showMembers: true });
  await page.viewport(400, 700);
  // The rules hear of the new width a little later, and close the drawer.
  await expect.poll(() => uiStore.getState().showMembers).toBe(false);
  ClientStore.setState({ currentServerId: 'a', lastChannel: { a: '1', b: '2' } });
  const show = (server: string, channel: string) => () =>
    ClientStore.setState({ currentServerId: server, lastChannel: { a: '1', b: '2', [server]: channel } });
  const { getByText } = render(
    <NavDrawer>
      <button onClick={show('b', '2')}>server</button>
      <button onClick={show('b', '3')}>channel</button>
      <button aria-current="page">current</button>
    </NavDrawer>,
  );
  // The order of the clicks matters: server goes from a to b, channel then stays within b and
  // changes the place, and current changes nothing but is marked as the shown page.
  const clicked = async (name: string) => {
    navDrawerStore.getState().setOpen(true);
    getByText(name).click();
    // The drawer compares the places in a timeout after the click, so its answer isn't there at
    // once.
    await new Promise((resolve) => setTimeout(resolve, 20));
    return navDrawerStore.getState().open;
  };
  expect(await clicked('server')).toBe(true);
  expect(await clicked('channel')).toBe(false);
  expect(await clicked('current')).toBe(false);
});

test('a drawer that a click opened gives the focus back when Escape closes it', async () => {
  await page.viewport(400, 700);
  // Opening the drawer before the rules have heard of the new width would let them close it again.
  await expect.poll(() => uiStore.getState().showMembers).toBe(false);
  const { getByRole } = render(
    <>
      <NavButton />
      <NavDrawer>
        <button>channel</button>
      </NavDrawer>
    </>,
  );
  const opener = getByRole('button', { name: 'Sunucular ve kanallar' });
  await userEvent.click(opener);
  expect(navDrawerStore.getState().open).toBe(true);
  await userEvent.keyboard('{Escape}');
  expect(navDrawerStore.getState().open).toBe(false);
  expect(document.activeElement).toBe(opener);
});

test('a long press opens the context menu and swallows the click that follows', () => {
  // Has to come before the first touch, or the timer of the press would be a real one.
  vi.useFakeTimers();
  const { getByText } = render(<button>row</button>);
  const row = getByText('row');
  const seen: string[] = [];
  for (const type of ['contextmenu', 'click']) row.addEventListener(type, () => seen.push(type));
  const touch = (type: string, clientX: number) => {
    const point = new Touch({ identifier: 1, target: row, clientX, clientY: 10 });
    const touches = type === 'touchend' ? [] : [point];
    row.dispatchEvent(
      new TouchEvent(type, { touches, changedTouches: [point], bubbles: true, cancelable: true }),
    );
  };
  touch('touchstart', 10);
  // A drift of 12 is more than the 10 allowed, so the press is called off and 500 ms bring no
  // menu.
  touch('touchmove', 22);
  vi.advanceTimersByTime(500);
  expect(seen).toEqual([]);

  touch('touchstart', 10);
  vi.advanceTimersByTime(500);
  touch('touchend', 10);
  // The first click is stopped on its way down from the document and uses up the swallowing; the
  // second one reaches the row.
  row.click();
  row.click();
  expect(seen).toEqual(['contextmenu', 'click']);
  vi.useRealTimers();
});
