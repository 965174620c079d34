/**
 * Safari lays nothing out anew when an element without a box of its own is removed, such as the wrapper of whatever has a
 * tooltip: its picture may stay, and what stands beside it keeps its place. It does so when something with a box comes
 * and goes there.
 */
export function redrawWhereThingsVanish(): void {
  if (!/AppleWebKit\/(?!.*Chrome\/)/.test(navigator.userAgent)) return;
  const observer = new MutationObserver((changes) => {
    const places = new Set(changes.filter(hasLostWrapper).map(({ target }) => target));
    const marks = [...places].map((place) => place.appendChild(document.createElement('i')));
    // Asking for a size lays out the page.
    void marks[0]?.offsetWidth;
    for (const mark of marks) mark.remove();
  });
  observer.observe(document.body, { childList: true, subtree: true });
}

const hasLostWrapper = ({ target, removedNodes }: MutationRecord): boolean =>
  target.isConnected &&
  [...removedNodes].some((node) => node instanceof Element && node.classList.contains('contents'));
