import type { KeyboardEvent } from 'react';

/** Rows that the arrow keys reach, and the sliders and switches of custom rows, which Base UI doesn't know of. */
const MENU_FOCUSABLE = '[role^="menuitem"], input[type="range"], [role="switch"]';

export const menuStops = (menu: Element): HTMLElement[] => [
  ...menu.querySelectorAll<HTMLElement>(MENU_FOCUSABLE),
];

/** Arrows, Home and End of a menu, in the capture phase: a slider would take them for itself. */
export function moveInMenu(event: KeyboardEvent<HTMLElement>): void {
  if (!isOwn(event) || event.nativeEvent.isComposing) return;
  const target = stopFor(event, menuStops(event.currentTarget));
  if (!target) return;
  event.preventDefault();
  event.stopPropagation();
  target.focus();
}

/** Tab closes a menu; Escape, Enter and the search by first letter are Base UI's. */
export function handleMenuKey(
  event: KeyboardEvent<HTMLElement> & { preventBaseUIHandler(): void },
  onClose: () => void,
): void {
  if (!isOwn(event)) return;
  if (event.key === 'Tab') {
    event.preventBaseUIHandler();
    // A screen beneath would find the menu gone, and handle the key too.
    event.stopPropagation();
    onClose();
  } else if (isTyping(event) && event.key !== 'Escape') event.preventBaseUIHandler();
}

/** False for the keys of a menu or dialog that was opened from inside this one. */
const isOwn = ({ currentTarget, target }: KeyboardEvent) => currentTarget.contains(target as Node);

const isTyping = ({ target }: KeyboardEvent) => target instanceof HTMLInputElement && target.type !== 'range';

function stopFor(event: KeyboardEvent, stops: HTMLElement[]): HTMLElement | undefined {
  const place = stops.indexOf(document.activeElement as HTMLElement);
  switch (event.key) {
    case 'ArrowDown':
      return stops[(place + 1) % stops.length];
    case 'ArrowUp':
      return stops.at(place < 0 ? -1 : place - 1);
    case 'Home':
      return isTyping(event) ? undefined : stops[0];
    case 'End':
      return isTyping(event) ? undefined : stops.at(-1);
  }
}
