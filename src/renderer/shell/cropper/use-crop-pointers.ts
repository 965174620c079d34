/*
 * Turns pointers and the wheel into changes of the view. Pressed pointers are kept in a map that
 * outlives renders; each move compares their positions before and after, and `cropperPointerMove`
 * makes a shift and a zoom out of the difference. Positions on screen are taken from the centre of
 * the stage and divided by `unit`, because views are measured in heights of the frame.
 */
import { type PointerEvent, type RefObject, useEffect, useEffectEvent, useRef, useState } from 'react';
import type { Point } from '../kit/index.ts';
import { type CropView, zoomAbout } from './crop-view.ts';
import type { CropViewControl } from './use-crop-view.ts';

const LINE_PX = 33;

/** One pointer moves the picture, two zoom it as well, and so does the wheel. `unit` is the frame's height. */
export function useCropPointers(
  stage: RefObject<HTMLElement | null>,
  unit: number,
  { change, settle }: CropViewControl,
) {
  // A map keeps the order of insertion, so the first two entries are the fingers that have been
  // down longest.
  const pointers = useRef(new Map<number, Point>());
  const [isHeld, setHeld] = useState(false);

  const press = (event: PointerEvent<HTMLElement>) => {
    if (event.pointerType === 'mouse' && event.button !== 0) return;
    // Moves keep coming to the stage even when the pointer leaves it.
    event.currentTarget.setPointerCapture(event.pointerId);
    pointers.current.set(event.pointerId, pointOf(event));
    settle();
    setHeld(true);
  };
  const move = (event: PointerEvent<HTMLElement>) => {
    // Copied before the new position is stored, otherwise both lists would be the same and nothing
    // would move.
    const before = [...pointers.current.values()];
    if (!pointers.current.has(event.pointerId)) return;
    pointers.current.set(event.pointerId, pointOf(event));
    const now = [...pointers.current.values()];
    const centre = centreOf(event.currentTarget);
    change((view) => cropperPointerMove(view, before, now, centre, unit));
  };
  const release = ({ pointerId }: PointerEvent) => {
    // A lifted pointer can get here twice, by its release and by its lost capture; the second time
    // there is nothing left to delete.
    pointers.current.delete(pointerId);
    setHeld(pointers.current.size > 0);
  };

  // An effect event sees the latest `unit` and `change`, so the listener below needn't be attached
  // again for each render.
  const zoom = useEffectEvent((event: WheelEvent, element: HTMLElement) => {
    const delta = event.deltaMode === WheelEvent.DOM_DELTA_LINE ? event.deltaY * LINE_PX : event.deltaY;
    // With Ctrl it is the pinch of a touchpad, whose steps are small.
    const factor = Math.exp(-delta * (event.ctrlKey ? 0.01 : 0.002));
    const { x, y } = centreOf(element);
    const at = { x: (event.clientX - x) / unit, y: (event.clientY - y) / unit };
    change((view) => zoomAbout(view, view.z * factor, at.x, at.y));
  });
  useEffect(() => {
    const element = stage.current!;
    const onWheel = (event: WheelEvent) => {
      event.preventDefault();
      zoom(event, element);
    };
    // React's own listener couldn't keep the page from scrolling.
    element.addEventListener('wheel', onWheel, { passive: false });
    return () => element.removeEventListener('wheel', onWheel);
  }, [stage]);

  return {
    isHeld,
    handlers: {
      onPointerDown: press,
      onPointerMove: move,
      onPointerUp: release,
      onPointerCancel: release,
      onLostPointerCapture: release,
    },
  };
}

/** The first two pointers count. Their middle carries the picture, their distance zooms it. */
export function cropperPointerMove(
  view: CropView,
  before: readonly Point[],
  now: readonly Point[],
  centre: Point,
  unit: number,
): CropView {
  const [from, to] = [middle(before), middle(now)];
  const moved = { ...view, x: view.x + (to.x - from.x) / unit, y: view.y + (to.y - from.y) / unit };
  const distance = apart(before);
  // A single pointer is its own partner, so its distance is 0: it only moves the picture, and the
  // division below is avoided.
  if (!distance) return moved;
  const zoom = (view.z * apart(now)) / distance;
  // The shift comes first, so what was under the old middle is already under the new one when the
  // zoom holds that point still.
  return zoomAbout(moved, zoom, (to.x - centre.x) / unit, (to.y - centre.y) / unit);
}

const middle = ([a, b = a]: readonly Point[]): Point => ({ x: (a!.x + b!.x) / 2, y: (a!.y + b!.y) / 2 });
const apart = ([a, b = a]: readonly Point[]): number => Math.hypot(a!.x - b!.x, a!.y - b!.y);
const pointOf = ({ clientX: x, clientY: y }: PointerEvent): Point => ({ x, y });

function centreOf(element: Element): Point {
  const { left, top, width, height } = element.getBoundingClientRect();
  return { x: left + width / 2, y: top + height / 2 };
}
