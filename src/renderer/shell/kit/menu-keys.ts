/** Rows that the arrow keys reach, and the sliders and switches of custom rows. */
const FOCUSABLE = '[role^="menuitem"], input[type="range"], [role="switch"]';

export const menuStops = (menu: Element): HTMLElement[] => [...menu.querySelectorAll<HTMLElement>(FOCUSABLE)];

/** Handles a key for an open menu; says whether the key was the menu's. */
export function handleMenuKey(event: KeyboardEvent, menu: Element, onClose: () => void): boolean {
  if (event.isComposing) return false;
  if (event.key === 'Escape' || event.key === 'Tab') {
    onClose();
    return true;
  }
  const target = stopFor(event, menuStops(menu));
  if (!target) return false;
  event.preventDefault();
  target.focus();
  return true;
}

function stopFor({ key, target }: KeyboardEvent, stops: HTMLElement[]): HTMLElement | undefined {
  const place = stops.indexOf(document.activeElement as HTMLElement);
  const isTyping = target instanceof HTMLInputElement;
  switch (key) {
    case 'ArrowDown':
      return stops[(place + 1) % stops.length];
    case 'ArrowUp':
      return stops.at(place < 0 ? -1 : place - 1);
    case 'Home':
      return isTyping ? undefined : stops[0];
    case 'End':
      return isTyping ? undefined : stops.at(-1);
  }
}
