const CANDIDATES = 'a[href], button, input, textarea, select, [tabindex]';

const candidatesIn = (container: Element) => [...container.querySelectorAll<HTMLElement>(CANDIDATES)];

/** What stands around the element in a dialog that had the focus last. It may have gone since, with its row say. */
let around: { before: HTMLElement[]; after: HTMLElement[] } = { before: [], after: [] };

document.addEventListener('focusin', ({ target }) => {
  const box = (target as Element).closest('[role="dialog"]');
  const all = box ? candidatesIn(box) : [];
  const place = all.indexOf(target as HTMLElement);
  around = { before: all.slice(0, Math.max(0, place)).toReversed(), after: all.slice(place + 1) };
});

/** Keeps Tab and Shift+Tab inside a container. */
export function trapTab(event: KeyboardEvent, container: HTMLElement): void {
  const stops = candidatesIn(container).filter(
    (element) =>
      element.tabIndex !== -1 && !element.matches(':disabled') && element.getClientRects().length > 0,
  );
  const focused = document.activeElement;
  const first = stops[0];
  const last = stops.at(-1);
  if (!first || !last) return;
  const isOutside = !focused || focused === container || !container.contains(focused);
  const target =
    (focused === document.body && nearestOf(stops, event.shiftKey)) ||
    (event.shiftKey ? (isOutside || focused === first) && last : (isOutside || focused === last) && first);
  if (!target) return;
  event.preventDefault();
  target.focus();
}

/** Where the keys go on when what they were on is no longer there. */
function nearestOf(stops: readonly HTMLElement[], isBackwards: boolean): HTMLElement | undefined {
  const { before, after } = around;
  const order = isBackwards ? [...before, ...after] : [...after, ...before];
  return order.find((element) => stops.includes(element));
}
