/** Dragging servers and folders of the rail. */
import { type PointerEvent, type RefObject, useCallback, useEffect, useRef, useState } from 'react';
import type { Server } from '../../../domain/records.ts';
import { startPointerDrag } from '../channels/pointer-drag.ts';
import { moveRailItemAndSave } from './folders.ts';
import { railDragGhost } from './rail-drag-ghost.ts';
import {
  type RailBox,
  type RailBoxes,
  type RailDrop,
  type RailDropHint,
  railDropTarget,
  railScrollStep,
} from './rail-drop-target.ts';
import type { RailDragSource, RailEntry } from './rail-items.ts';
import { railLayoutStore } from './rail-layout-store.ts';

/**
 * Only what has to be drawn; `hint` is null while the pointer is over no valid place.
 */
interface RailDragState {
  src: RailDragSource;
  hint: RailDropHint | null;
}

const GHOST_SCALE = 1.06;

/** What is dragged now, and the press handler that begins it. */
export function useRailDrag(
  rail: RefObject<HTMLElement | null>,
  entries: readonly RailEntry[],
  servers: readonly Server[],
) {
  const [drag, setDrag] = useState<RailDragState | null>(null);
  // `press` is memoised on `rail` alone and a drag outlasts renders, so its callbacks read the
  // current entries and servers from here, not from the render in which it began.
  const latest = useRef({ entries, servers });
  const cancel = useRef<() => void>(undefined);
  useEffect(() => {
    latest.current = { entries, servers };
  });
  // Unmounting in the middle of a drag cancels it.
  useEffect(() => () => cancel.current?.(), []);

  const press = useCallback(
    (event: PointerEvent<HTMLElement>, src: RailDragSource) => {
      const isPlain = event.button === 0 && !event.ctrlKey && !event.metaKey && event.pointerType !== 'touch';
      const bar = rail.current;
      if (!bar || !isPlain) return;
      const tile = event.currentTarget;
      const start = tile.getBoundingClientRect();
      // Where in the tile it was grabbed. A tile at x 100 pressed at 130 gives 30, so with the
      // pointer at 200 the ghost is placed at 170.
      const grab = { x: event.clientX - start.left, y: event.clientY - start.top };
      let ghost: HTMLElement | undefined;
      // Kept outside React's state, because `end` needs the latest target at once and not after
      // the next render.
      let drop: RailDrop | null = null;

      cancel.current?.();
      cancel.current = startPointerDrag(event, {
        begin() {
          ghost = railDragGhost(tile, src, latest.current.entries);
          document.documentElement.classList.add('rail-dragging');
          setDrag({ src, hint: null });
        },
        step(at) {
          const before = bar.scrollTop;
          // Scrolls before measuring: the tiles move with the rail, and boxes taken earlier would
          // be off by this step.
          bar.scrollTop += railScrollStep(bar.getBoundingClientRect(), at.y);

          const { open } = railLayoutStore.getState();
          const next = railDropTarget(measure(bar), src, at.y, latest.current.entries, open);
          // Each step may give a new object, so id and mode are compared, and the rail renders
          // again only when the mark changes. `drop` is replaced either way.
          const isSame = next?.hint.id === drop?.hint.id && next?.hint.mode === drop?.hint.mode;
          drop = next;
          if (!isSame) setDrag({ src, hint: next?.hint ?? null });

          const way = `${at.x - grab.x}px, ${at.y - grab.y}px`;
          if (ghost) ghost.style.transform = `translate(${way}) scale(${GHOST_SCALE})`;
          // Compares the real position, since the browser clamps `scrollTop`: at either end of the
          // rail this is false even when a step was asked for.
          return bar.scrollTop !== before;
        },
        // The ghost, the class and the state are cleared however the drag ends; the move is saved
        // only after a drop on a valid target.
        end(isDropped) {
          ghost?.remove();
          document.documentElement.classList.remove('rail-dragging');
          setDrag(null);
          if (isDropped && drop) moveRailItemAndSave(latest.current.servers, src, drop.target);
        },
      });
    },
    [rail],
  );
  return { drag, press };
}

/**
 * Boxes are in window coordinates and so must be taken anew after scrolling. Anything inside an
 * `inert` part is left out and can't become a target. Matched elements need a `data-id` too, as
 * the assertions check nothing at run time.
 */
function measure(rail: HTMLElement): RailBoxes {
  const boxes = (selector: string, kindOf: (element: HTMLElement) => string | undefined) =>
    [...rail.querySelectorAll<HTMLElement>(selector)]
      .filter((element) => !element.closest('[inert]'))
      .map((element): RailBox => {
        const { top, bottom } = element.getBoundingClientRect();
        return { kind: kindOf(element) as RailBox['kind'], id: element.dataset.id!, top, bottom };
      });
  return {
    items: boxes('[data-top]', ({ dataset }) => dataset.top),
    tiles: boxes('[data-tile]', ({ dataset }) => dataset.tile),
  };
}
