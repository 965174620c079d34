import type { KeyboardEvent } from 'react';

const COLUMNS = 8;
const STEPS: Partial<Record<string, number>> = {
  ArrowLeft: -1,
  ArrowRight: 1,
  ArrowUp: -COLUMNS,
  ArrowDown: COLUMNS,
};

/** The arrows go from the search field down into the grid, about in it, and back from its first row. */
export function moveAmongEmoji(event: KeyboardEvent<HTMLElement>): void {
  const { key, currentTarget: picker, target } = event;
  const field = picker.querySelector('input');
  const buttons = [...picker.querySelectorAll<HTMLElement>('.emoji-grid button')];
  const place = buttons.findIndex((button) => button === target);
  const step = STEPS[key];
  if (!step) return;
  const inGrid = () => buttons[place + step] ?? (key === 'ArrowUp' ? field : undefined);
  const next = place >= 0 ? inGrid() : target === field && key === 'ArrowDown' ? buttons[0] : undefined;
  if (!next) return;
  event.preventDefault();
  next.focus();
}
