const STEPS: Record<string, number | undefined> = { ArrowUp: -1, ArrowDown: 1 };

/** For a list: the arrow keys go from message to message, and what has the focus shows its tools. */
export function moveAmongRows(event: KeyboardEvent): void {
  const { key, target, altKey, ctrlKey, metaKey, shiftKey } = event;
  const step = STEPS[key];
  if (!step || altKey || ctrlKey || metaKey || shiftKey || !(target instanceof Element)) return;
  // Text fields and players have a use of their own for these keys.
  const row = target.matches('article, a, button') && target.closest('[data-mid]');
  if (!row) return;
  const rows = [...(event.currentTarget as Element).querySelectorAll<HTMLElement>('[data-mid]')];
  const next = rows[rows.findIndex((other) => other === row) + step];
  if (!next) return;
  event.preventDefault();
  next.focus();
}
