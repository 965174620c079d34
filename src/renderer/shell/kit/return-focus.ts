/** When a layer closes: the focus goes to the first of the targets that takes it, unless it has already moved on. */
export function returnFocus(layer: Element, ...targets: (Element | null)[]): void {
  const focused = document.activeElement;
  if (focused && focused !== document.body && !layer.contains(focused)) return;
  for (const target of targets) {
    if (!(target instanceof HTMLElement)) continue;
    target.focus({ preventScroll: true });
    if (document.activeElement === target) return;
  }
}
