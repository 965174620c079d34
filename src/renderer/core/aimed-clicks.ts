/**
 * A click is meant for what somebody has seen under the pointer. Lists move when others come and go, a dialog opens
 * over the button that asked for it, the next button takes the place of the last: what has come there by itself takes
 * no click for a moment.
 */

/** Nobody sees, understands and presses in less time. */
const MOMENT_MS = 400;
/** Two presses within this time are a double click. */
const DOUBLE_CLICK_MS = 500;
/** What the wheel moves goes on moving for so long, and what a key closes fades away. */
const OWN_MOVE_MS = 300;
/** Between its touches nobody knows where a finger is. */
const FINGER_MS = 1000;
/** A hand that clicks doesn't lie still, and a finger comes down beside where it was. */
const STILL = { hand: 6, finger: 20 };

/** What is pressed as a whole. Marked is what moves with one's own presses, such as the pieces on a board. */
const OWN_MOVES = '[data-own-moves]';
const THING = 'button, a, input, textarea, summary, [role^="menuitem"], [role="option"]';
const LAYERS = '[role="dialog"], [role="menu"]';

/** What was under the pointer, and where it was itself. */
interface Sight {
  at: number;
  x: number;
  y: number;
  thing: Element;
  box: DOMRect;
  isFinger: boolean;
}

interface Press extends Sight {
  isExpanded: boolean;
  layers: Set<Element>;
}

let seen: Sight | undefined;
let pressed: Press | undefined;
/** Where something else came under the pointer, and when. */
let change = { at: -Infinity, x: 0, y: 0 };
/** Browsers may tell of a change only with the next press. */
let pageChangedAt = 0;
/** Until then things move by the user's own wheel or key. */
let movedByUserUntil = 0;
let isRefused = false;

export function setupAimedClicks(): void {
  const changes = new MutationObserver(() => void (pageChangedAt = performance.now()));
  changes.observe(document, { childList: true, attributes: true, subtree: true });

  const scroll = () => moveByUser(performance.now() + OWN_MOVE_MS);
  window.addEventListener('wheel', scroll, { capture: true, passive: true });
  const on = <Type extends keyof WindowEventMap>(type: Type, see: (event: WindowEventMap[Type]) => void) =>
    window.addEventListener(type, see, true);
  // Escape has closed what lay there, say: that lasts until the hand is back. Letters move nothing, nor does a held key.
  on('keydown', ({ key, repeat }) => void (key.length > 1 && !repeat && moveByUser(Infinity)));
  // The finger scrolls.
  on('pointercancel', () => void (seen = undefined));
  // The finger has been at the letters since.
  on('input', (event) => void (event instanceof InputEvent && seen?.isFinger && (seen = undefined)));
  // Something else under a resting pointer is told by a `pointerover` without a movement.
  on('pointerover', (event) => event.pointerType !== 'touch' && look(event));
  on('pointermove', (event) => event.pointerType !== 'touch' && look(event));
  on('pointerdown', (event) => {
    look(event);
    isRefused = event.button === 0 && event.isPrimary && !isMeant(event);
  });
  for (const type of ['pointerdown', 'mousedown', 'pointerup', 'mouseup', 'click', 'dblclick'] as const) {
    on(type, refuse);
  }
}

function moveByUser(until: number): void {
  movedByUserUntil = until;
  pressed = undefined;
}

function look({ type, target, clientX: x, clientY: y, timeStamp: at, pointerType }: PointerEvent): void {
  if (!(target instanceof Element)) return;
  const thing = target.closest(OWN_MOVES) ?? target.closest(THING) ?? target;
  const isFinger = pointerType === 'touch';
  const isForgotten = !seen || (isFinger && at - seen.at > FINGER_MS);
  const isOwnMove = performance.now() < movedByUserUntil;
  if (!isForgotten && thing !== seen!.thing && isGone(seen!)) {
    change = { at: isOwnMove ? -Infinity : pageChangedAt, x: seen!.x, y: seen!.y };
  }
  seen = { at, x, y, thing, box: thing.getBoundingClientRect(), isFinger };
  if (type !== 'pointerover' && movedByUserUntil === Infinity) {
    movedByUserUntil = performance.now() + OWN_MOVE_MS;
  }
}

function isMeant({ clientX, clientY, pointerType }: PointerEvent): boolean {
  const still = pointerType === 'touch' ? STILL.finger : STILL.hand;
  const isNear = ({ x, y }: Pick<Sight, 'x' | 'y'>) => Math.hypot(clientX - x, clientY - y) <= still;
  if (!seen) return true;
  const { at, thing } = seen;
  if (at - change.at < MOMENT_MS && isNear(change)) return false;
  const layers = new Set(document.querySelectorAll(LAYERS));
  const isExpanded = thing.getAttribute('aria-expanded') === 'true';
  if (pressed && at - pressed.at < DOUBLE_CLICK_MS && isNear(pressed)) {
    // Its second press would close again what the first has opened.
    const { layers: before, isExpanded: wasExpanded } = pressed;
    if ((isExpanded && !wasExpanded) || [...layers].some((layer) => !before.has(layer))) return false;
  }
  pressed = { ...seen, layers, isExpanded };
  return true;
}

function refuse(event: MouseEvent): void {
  // Keys and screen readers click without a press.
  if (!isRefused || (event.type === 'click' && !event.detail)) return;
  event.preventDefault();
  event.stopImmediatePropagation();
}

/** It has vanished or moved away, or something has opened over it. */
function isGone({ thing, box, x, y }: Sight): boolean {
  if (!thing.isConnected) return true;
  const now = thing.getBoundingClientRect();
  if (Math.hypot(now.x - box.x, now.y - box.y) > STILL.hand) return true;
  const there = document.elementFromPoint(x, y);
  return there !== null && layerOf(there) !== layerOf(thing);
}

/** The page, or what floats over it. What shows by pointing at a row lies in the row. */
function layerOf(element: Element): Element {
  const parent = element instanceof HTMLElement ? element.offsetParent : element.parentElement;
  return parent ? layerOf(parent) : element;
}
