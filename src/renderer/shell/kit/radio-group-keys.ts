import type { KeyboardEvent } from 'react';

const STEPS: Partial<Record<string, number>> = { ArrowRight: 1, ArrowDown: 1, ArrowLeft: -1, ArrowUp: -1 };

/** Key handler of an element with the role "radiogroup", or of its radios: the arrows choose the next or previous. */
export function radioGroupKeys(event: KeyboardEvent<HTMLElement>): void {
  const step = STEPS[event.key];
  if (!step || event.defaultPrevented || event.altKey || event.ctrlKey || event.metaKey) return;
  const group = event.currentTarget.closest('[role="radiogroup"]');
  const radios = [...(group?.querySelectorAll<HTMLElement>('[role="radio"]:not(:disabled)') ?? [])];
  const place = radios.findIndex((radio) => radio.contains(document.activeElement));
  const next = radios.at((place + step) % radios.length);
  if (place < 0 || !next) return;
  event.preventDefault();
  next.focus();
  next.click();
}
