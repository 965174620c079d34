const CANDIDATES = 'a[href], button, input, textarea, select, [tabindex]';

/** Keeps Tab and Shift+Tab inside a container. */
export function trapTab(event: KeyboardEvent, container: HTMLElement): void {
  const stops = [...container.querySelectorAll<HTMLElement>(CANDIDATES)].filter(
    (element) =>
      element.tabIndex !== -1 && !element.matches(':disabled') && element.getClientRects().length > 0,
  );
  const focused = document.activeElement;
  const first = stops[0];
  const last = stops.at(-1);
  if (!first || !last) return;
  const isOutside = !focused || focused === container || !container.contains(focused);
  const target = event.shiftKey
    ? (isOutside || focused === first) && last
    : (isOutside || focused === last) && first;
  if (!target) return;
  event.preventDefault();
  target.focus();
}
