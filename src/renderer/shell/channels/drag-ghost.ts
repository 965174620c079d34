const MAX_WIDTH = 220;

/** The copy of a row that follows the pointer. It starts at the window's top left corner. */
export function dragGhost(button: HTMLElement | Element): HTMLElement {
  const ghost = button.cloneNode(true) as HTMLElement;
  ghost.removeAttribute('aria-label');
  ghost.ariaHidden = 'true';
  ghost.classList.add('channel-ghost');
  ghost.style.width = `${Math.min(MAX_WIDTH, button.getBoundingClientRect().width)}px`;
  document.body.append(ghost);
  return ghost;
}
