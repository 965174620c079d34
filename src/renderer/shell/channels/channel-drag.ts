/** Reordering channels and categories with the pointer. One thing is dragged at a time, in one list. */
import type { PointerEvent } from 'react';
import type { Id } from '../../../domain/records.ts';
import { createStore } from '../../core/create-store.ts';
import type { Point } from '../kit/index.ts';
import { type ChannelDragItem, type ChannelDropTarget, resolveChannelDrop } from './channel-order.ts';
import { dragGhost } from './drag-ghost.ts';
import { foldedStore, setCategoriesFolded } from './folded-categories.ts';
import { currentOrder, saveChannelLayout } from './layout-changes.ts';
import { startPointerDrag } from './pointer-drag.ts';

/**
 * What the list shows of a running drag: `drag` is the thing picked up, `drop` the place it would
 * go to if released now. `drop` is null while the pointer is over nothing that can take it.
 */
interface ChannelDragState {
  drag: ChannelDragItem | null;
  drop: ChannelDropTarget | null;
}

const IDLE: ChannelDragState = { drag: null, drop: null };
/**
 * Pixels from the upper or lower edge of the list within which a drag scrolls it.
 */
const EDGE = 36;
const SCROLL_STEP = 8;
const UNFOLD_MS = 500;

export const channelDragStore = createStore<ChannelDragState>(() => IDLE);

/** The press handler of a row or a category, for those who may reorder them. */
export function startChannelDrag(
  event: PointerEvent<HTMLElement>,
  serverId: Id,
  drag: ChannelDragItem,
): void {
  const { currentTarget: entry, target: pressed } = event;
  const area = entry.closest<HTMLElement>('[data-channel-scroll]');
  // People in voice are dragged in their own way, or not at all; what a menu sends up doesn't lie in the entry.
  const isOurs =
    pressed instanceof Element && entry.contains(pressed) && !pressed.closest('button[draggable]');
  // Touch is left out, and so is any button but the main one. Without a scroll area there would be
  // nothing to measure drop targets against.
  if (!area || !isOurs || event.button !== 0 || event.pointerType === 'touch') return;

  const button = entry.querySelector('button') ?? entry;
  const box = button.getBoundingClientRect();
  // Where the ghost is held. The cap keeps a wide row near the pointer: pressed 260 px from its
  // left edge, the ghost starts 200 px left of the pointer.
  const grab = { x: Math.min(200, event.clientX - box.left), y: event.clientY - box.top };
  let ghost: HTMLElement | undefined;
  let unfolding: ReturnType<typeof setTimeout> | undefined;

  startPointerDrag(event, {
    begin() {
      ghost = dragGhost(button);
      document.documentElement.classList.add('dnd-dragging');
      channelDragStore.setState({ drag, drop: null });
    },
    step(at) {
      ghost!.style.translate = `${at.x - grab.x}px ${at.y - grab.y}px`;
      const drop = dropTargetAt(area, drag, at);
      // Moves within the same target must not get past this check: each would restart the unfold
      // timer, and a folded category would open only under a pointer held still.
      if (!isSameTarget(drop, channelDragStore.getState().drop)) {
        channelDragStore.setState({ drop });
        clearTimeout(unfolding);
        if (drop?.where === 'into' && foldedStore.getState().folded.has(drop.id ?? ''))
          unfolding = setTimeout(() => setCategoriesFolded([drop.id!], false), UNFOLD_MS);
      }
      return scrollNear(area, at.y);
    },
    end(isDropped) {
      // Read before the store goes back to `IDLE`, which would wipe the target.
      const { drop } = channelDragStore.getState();
      clearTimeout(unfolding);
      ghost?.remove();
      document.documentElement.classList.remove('dnd-dragging');
      channelDragStore.setState(IDLE);
      if (!isDropped || !drop) return;
      // The order is taken at the drop, not at the press, so channels that came or went during the
      // drag are counted.
      void saveChannelLayout(serverId, resolveChannelDrop(currentOrder(serverId), drag, drop));
      // Unfolded so that the channel just dropped in can be seen. The zone has no id and nothing
      // to unfold.
      if (drop.where === 'into' && drop.id) setCategoriesFolded([drop.id], false);
    },
  });
}

/** The marked row, header or zone under the pointer, and which part of it. */
function dropTargetAt(area: HTMLElement, item: ChannelDragItem, { x, y }: Point): ChannelDropTarget | null {
  const element = document.elementFromPoint(x, y)?.closest<HTMLElement>('[data-dnd-type]');
  if (!element || !area.contains(element)) return null;
  const type = element.dataset.dndType as ChannelDropTarget['type'];
  const id = element.dataset.dndId ?? null;
  // A thing held over itself has no target, so letting go there changes nothing.
  if (type !== 'zone' && id === item.id) return null;
  if (item.type === 'category' && type !== 'category') return null;
  // A channel goes into a category as a whole, whichever half of the header is under the pointer.
  if (type === 'zone' || (type === 'category' && item.type === 'channel')) return { type, id, where: 'into' };
  // The middle decides: for a row at 100 with a height of 32, y 115 is before and y 116 is after.
  const { top, height } = element.getBoundingClientRect();
  return { type, id, where: y < top + height / 2 ? 'before' : 'after' };
}

/**
 * Two nulls count as the same target, since each side then compares as undefined.
 */
const isSameTarget = (a: ChannelDropTarget | null, b: ChannelDropTarget | null): boolean =>
  a?.type === b?.type && a?.id === b?.id && a?.where === b?.where;

function scrollNear(area: HTMLElement, y: number): boolean {
  const { top, bottom } = area.getBoundingClientRect();
  const before = area.scrollTop;
  if (y < top + EDGE) area.scrollTop -= SCROLL_STEP;
  else if (y > bottom - EDGE) area.scrollTop += SCROLL_STEP;
  // The browser keeps `scrollTop` within its range, so at either end of the list nothing moves and
  // this is false.
  return area.scrollTop !== before;
}
