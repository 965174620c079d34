/*
 * Sends real key presses through a list that uses `useOneTabStop`, with a plain button after it,
 * and reads the text of whatever has the focus then. The steps build on each other: a press starts
 * from where the one before left the focus.
 */
import { act, cleanup, render } from '@testing-library/react';
import { useRef } from 'react';
import { afterEach, expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import { useOneTabStop } from './index.ts';

afterEach(cleanup);

function List({ rows, current }: { rows: string[]; current: string }) {
  const list = useRef<HTMLDivElement>(null);
  useOneTabStop(list);
  return (
    <div ref={list}>
      {rows.map((row) => (
        <div key={row}>
          <button aria-current={row === current ? 'page' : undefined}>{row}</button>
          <button data-beside>{row} ayarları</button>
        </div>
      ))}
    </div>
  );
}

test('Tab goes to the current place, what stands beside it, and on; the arrows go to the others', async () => {
  const page = (rows: string[], current: string) => (
    <>
      <List rows={rows} current={current} />
      <button>sonra</button>
    </>
  );
  const { rerender } = render(page(['bir', 'iki', 'üç'], 'iki'));
  const press = async (keys: string) => {
    await userEvent.keyboard(keys);
    return document.activeElement?.textContent;
  };
  expect(await press('{Tab}')).toBe('iki');
  expect(await press('{ArrowDown}')).toBe('üç');
  expect(await press('{Tab}')).toBe('üç ayarları');
  // A side button counts as its row, so the arrow leaves from üç at place 2 and lands on iki at
  // place 1.
  expect(await press('{ArrowUp}')).toBe('iki');
  expect(await press('{Tab}{Tab}')).toBe('sonra');

  // Rows that come later are no stops of their own.
  await act(async () => rerender(page(['bir', 'iki', 'üç', 'dört'], 'dört')));
  // The focus is on sonra, outside the list, so the stop is the current place, dört, with its side
  // button.
  expect(await press('{Shift>}{Tab}{/Shift}')).toBe('dört ayarları');
  expect(await press('{Shift>}{Tab}{/Shift}')).toBe('dört');
});
