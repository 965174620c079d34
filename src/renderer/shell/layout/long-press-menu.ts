import { TEXT_FIELD } from '../../core/hands.ts';
/** A long press opens what a right click would: components only have to handle the context menu. */
const LONG_PRESS_MS = 480;
const MAX_DRIFT = 10;
/** The click of the lifted finger comes within this time. */
const SWALLOW_MS = 400;

export function installLongPressMenu(): void {
  let timer: ReturnType<typeof setTimeout> | undefined;
  let origin = { x: 0, y: 0 };
  /** The press has opened a menu: its click must not reach what lies under the finger. */
  let swallows = false;

  const cancel = () => {
    clearTimeout(timer);
    timer = undefined;
  };

  const openMenu = (target: Element) => {
    timer = undefined;
    if (!target.isConnected) return;
    swallows = true;
    target.dispatchEvent(
      new MouseEvent('contextmenu', {
        bubbles: true,
        cancelable: true,
        button: 2,
        clientX: origin.x,
        clientY: origin.y,
      }),
    );
    navigator.vibrate?.(8);
  };

  document.addEventListener(
    'touchstart',
    ({ touches, target }) => {
      swallows = false;
      cancel();
      const [touch] = touches;
      if (
        touches.length !== 1 ||
        !touch ||
        !(target instanceof Element) ||
        target.closest(`input, ${TEXT_FIELD}`)
      )
        return;
      origin = { x: touch.clientX, y: touch.clientY };
      timer = setTimeout(() => openMenu(target), LONG_PRESS_MS);
    },
    { passive: true },
  );
  document.addEventListener(
    'touchmove',
    ({ touches: [touch] }) => {
      if (touch && Math.hypot(touch.clientX - origin.x, touch.clientY - origin.y) > MAX_DRIFT) cancel();
    },
    { passive: true },
  );
  document.addEventListener(
    'touchend',
    (event) => {
      cancel();
      if (!swallows) return;
      if (event.cancelable) event.preventDefault();
      setTimeout(() => (swallows = false), SWALLOW_MS);
    },
    { passive: false },
  );
  document.addEventListener('touchcancel', cancel);
  // The platform's own long-press menu came first: ours must not follow.
  document.addEventListener('contextmenu', (event) => {
    if (!event.isTrusted || timer === undefined) return;
    cancel();
    swallows = true;
  });
  document.addEventListener(
    'click',
    (event) => {
      if (!swallows) return;
      swallows = false;
      event.preventDefault();
      event.stopPropagation();
    },
    { capture: true },
  );
}
