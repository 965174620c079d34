/** Cards grow when they have loaded. What grows above the view must not move what is being read. */

/** A card that begins this little below the top counts as above it. */
const EDGE_PX = 4;

const heights = new WeakMap<Element, number>();

const sizes = new ResizeObserver((entries) => {
  const shifts = new Map<Element, number>();
  const grown = entries.map(({ target }) => ({ target, top: target.getBoundingClientRect().top }));
  // From above: what follows has already been moved by what stands before it.
  for (const { target, top } of grown.toSorted((a, b) => a.top - b.top)) {
    const height = target.getBoundingClientRect().height;
    const growth = height - (heights.get(target) ?? height);
    heights.set(target, height);
    const list = target.closest('[data-chat-log]');
    if (!growth || !list) continue;
    const shift = shifts.get(list) ?? 0;
    if (top - shift < list.getBoundingClientRect().top + EDGE_PX) shifts.set(list, shift + growth);
  }
  for (const [list, shift] of shifts) list.scrollTop += shift;
});

/** From now on the view holds still when this element changes its height. Answers what ends that. */
export function holdViewFor(element: Element): () => void {
  heights.set(element, element.getBoundingClientRect().height);
  sizes.observe(element);
  return () => sizes.unobserve(element);
}
