/**
 * Where `zoom` draws something smaller or larger, Safari tells its box in its own pixels, and other browsers in those of
 * the screen and the pointer. From now on Safari does so too: tooltips stand beside their buttons, and lines are drawn
 * under the pen.
 */
export function tellBoxesOnScreen(): void {
  if (Object.hasOwn(Element.prototype, 'currentCSSZoom') || !CSS.supports('zoom', '1')) return;
  const boxInOwnPixels = Element.prototype.getBoundingClientRect;
  Object.defineProperties(Element.prototype, {
    currentCSSZoom: {
      get(this: Element) {
        return zoomOf(this);
      },
    },
    getBoundingClientRect: {
      value(this: Element) {
        const { x, y, width, height } = boxInOwnPixels.call(this);
        const zoom = zoomOf(this);
        return new DOMRect(x * zoom, y * zoom, width * zoom, height * zoom);
      },
    },
  });
}

const zoomOf = (element: Element | null): number =>
  element ? (Number(getComputedStyle(element).zoom) || 1) * zoomOf(element.parentElement) : 1;
