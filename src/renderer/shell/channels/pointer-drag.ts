import type { PointerEvent } from 'react';
import type { Point } from '../kit/index.ts';

interface PointerDrag {
  /** The pointer has travelled: this is no click. */
  begin(): void;
  /** Once in a frame at most. True asks for another one though the pointer may rest. */
  step(at: Point): boolean;
  /** Dropped, or given up. */
  end(isDropped: boolean): void;
}

const START_PX = 5;

/**
 * Follows a press of the mouse or a pen until its release; a finger scrolls instead. Escape and a window that
 * loses the focus give the drag up, and so does the function that this returns.
 */
export function startPointerDrag(event: PointerEvent<HTMLElement>, drag: PointerDrag): () => void {
  const { currentTarget: element, pointerId } = event;
  const from = { x: event.clientX, y: event.clientY };
  const listening = new AbortController();
  let at = from;
  let frame = 0;
  let isDragging = false;

  const step = () => {
    frame = 0;
    if (drag.step(at)) frame = requestAnimationFrame(step);
  };
  const end = (isDropped: boolean) => {
    // A quick release comes before the frame that would have looked where it is.
    if (isDropped && frame) drag.step(at);
    listening.abort();
    cancelAnimationFrame(frame);
    if (!isDragging) return;
    isDragging = false;
    drag.end(isDropped);
  };
  const cancel = () => end(false);

  const on = <Type extends keyof WindowEventMap>(type: Type, handle: (event: WindowEventMap[Type]) => void) =>
    window.addEventListener(type, handle, { signal: listening.signal, capture: true });

  on('pointermove', (move) => {
    if (move.pointerId !== pointerId) return;
    at = { x: move.clientX, y: move.clientY };
    if (!isDragging) {
      if (Math.hypot(at.x - from.x, at.y - from.y) < START_PX) return;
      isDragging = true;
      capture(element, pointerId);
      drag.begin();
    }
    move.preventDefault();
    frame ||= requestAnimationFrame(step);
  });
  on('pointerup', (up) => {
    if (up.pointerId !== pointerId) return;
    if (isDragging) swallowClick();
    end(true);
  });
  on('pointercancel', (lost) => lost.pointerId === pointerId && cancel());
  on('blur', (blur) => blur.target === window && cancel());
  on('keydown', (key) => {
    if (key.key !== 'Escape' || !isDragging) return;
    key.preventDefault();
    key.stopImmediatePropagation();
    cancel();
    // The button is still down.
    window.addEventListener('pointerup', swallowClick, { once: true, capture: true });
  });
  return cancel;
}

/** Keeps the pointer's events coming while it is outside of the window. */
function capture(element: HTMLElement, pointerId: number): void {
  try {
    element.setPointerCapture(pointerId);
  } catch {
    // The pointer is gone already; its end follows.
  }
}

/** The click that comes with a release belongs to the drag, not to what lies under it. */
function swallowClick(): void {
  const swallow = (click: MouseEvent) => {
    click.preventDefault();
    click.stopPropagation();
  };
  window.addEventListener('click', swallow, { capture: true, once: true });
  setTimeout(() => window.removeEventListener('click', swallow, true));
}
