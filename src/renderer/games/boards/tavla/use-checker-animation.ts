/*
 * Animates checkers from their former places after the board has been drawn in its new state. The
 * hook keeps the last state it saw and, when another arrives, asks for the steps between the two.
 * New steps are played in order and give the times for the sounds, while undone ones slide back
 * silently. All slots and positions are worked out from the new state, so the drawing must already
 * show it when the animation starts.
 */
import { type RefObject, useLayoutEffect, useRef } from 'react';
import { TAVLA_BAR, TAVLA_OFF, type TavlaState, type TavlaStep } from '../../../../domain/games/tavla.ts';
import {
  gameSoundRecipes,
  type Point,
  prefersReducedMotion,
  SNAP_EASING,
  useTimers,
} from '../../kit/index.ts';
import {
  barCheckerPosition,
  checkerPosition,
  checkersOf,
  offCheckerPosition,
  type TavlaViewpoint,
} from './geometry.ts';
import { changeBetween, chainsOf } from './steps.ts';

interface Drop {
  from: number;
  to: number;
}

/**
 * Checkers are drawn where they are now; those that have moved come there from where they were. Returns what to call
 * when one was dropped on its place: it is there already.
 */
export function useCheckerAnimation(
  state: TavlaState,
  drawing: RefObject<SVGSVGElement | null>,
  view: TavlaViewpoint,
): (drop: Drop) => void {
  // Set by the returned function before the new state comes, and kept in a ref so that setting it
  // causes no render.
  const dropped = useRef<Drop | null>(null);
  const seen = useRef<TavlaState>(state);
  const later = useTimers();
  // It has no dependency list and runs after each render, so an unchanged state must return early.
  // As a layout effect it starts the slides before the browser paints; otherwise checkers would
  // flash at their new places first.
  useLayoutEffect(() => {
    const before = seen.current;
    // Remembered before the early returns, so that a change that was not animated is not replayed
    // with the next one.
    seen.current = state;
    if (before === state || !drawing.current || prefersReducedMotion()) return;
    const change = changeBetween(state, before);
    if (!change) return;
    const table = new Checkers(state, drawing.current, view);
    const drop = dropped.current;
    dropped.current = null;
    for (const { at, isHit } of table.play(change.owner, change.forward, drop)) {
      later(isHit ? gameSoundRecipes.hit : gameSoundRecipes.checker, at);
    }
    table.undo(change.owner, change.undone);
  });
  return (drop) => void (dropped.current = drop);
}

class Checkers {
  readonly #state: TavlaState;
  readonly #drawing: SVGSVGElement;
  readonly #view: TavlaViewpoint;

  constructor(state: TavlaState, drawing: SVGSVGElement, view: TavlaViewpoint) {
    this.#state = state;
    this.#drawing = drawing;
    this.#view = view;
  }

  /** Moves checkers one after the other. Returns when each sounds. */
  play(owner: number, steps: readonly TavlaStep[], drop: Drop | null): { at: number; isHit: boolean }[] {
    const other = 1 - owner;
    const chains = chainsOf(steps);
    let hitsLeft = steps.filter(({ hit }) => hit).length;
    let cursor = 0;
    return chains.map(({ places, hits }, index) => {
      const end = places.at(-1)!;
      // Checkers that arrive at the same place later lie above this one. With three there at the
      // end and two chains arriving, the first gets slot 1 and the second slot 2.
      const later = chains.slice(index + 1).filter((chain) => chain.places.at(-1) === end).length;
      const slot = this.#count(end, owner) - 1 - later;
      const isThere = places[0] === drop?.from && end === drop?.to;
      // One step takes 260 ms, two joined steps 350, and three would take 440 but are cut to 420.
      // A dropped checker takes no time.
      const duration = isThere ? 0 : Math.min(420, 260 + (places.length - 2) * 90);
      const way = places.slice(0, -1).map((place) => this.#above(place, owner));
      if (!isThere) this.#slide(end, owner, slot, way, { duration, delay: cursor });
      for (const point of hits) {
        hitsLeft--;
        const from = checkerPosition(this.#view, point, 0, 1);
        // Works like the slot above: with two hits and two checkers then on the bar, the first
        // flies to slot 0 and the second to slot 1.
        const onBar = this.#count(TAVLA_BAR, other) - 1 - hitsLeft;
        this.#slide(TAVLA_BAR, other, onBar, [from], { duration: 300, delay: cursor + 0.7 * duration });
      }
      const at = cursor + 0.8 * duration;
      // The next chain starts before this one has ended: after a 260 ms slide at 221 ms, with the
      // sound at 208 and a hit checker leaving at 182.
      cursor += 0.85 * duration;
      return { at, isHit: hits.length > 0 };
    });
  }

  /** The last step goes back first, and what it had hit after it. */
  undo(owner: number, steps: readonly TavlaStep[]): void {
    for (const [index, { from, to, hit }] of steps.toReversed().entries()) {
      // Each step back starts 120 ms after the previous one, and a hit checker returns 60 ms after
      // the one that had hit it.
      const delay = 120 * index;
      const top = this.#count(from, owner) - 1;
      this.#slide(from, owner, top, [this.#above(to, owner)], { duration: 240, delay });
      if (!hit) continue;
      const other = 1 - owner;
      this.#slide(to, other, 0, [this.#above(TAVLA_BAR, other)], { duration: 260, delay: delay + 60 });
    }
  }

  #count(place: number, seat: number): number {
    const { board, bar, off } = this.#state;
    if (place === TAVLA_BAR) return bar[seat]!;
    return place === TAVLA_OFF ? off[seat]! : checkersOf(board, place, seat);
  }

  #position(place: number, seat: number, slot: number, count: number): Point {
    if (place === TAVLA_BAR) return barCheckerPosition(this.#view, seat, slot, count);
    if (place === TAVLA_OFF) return offCheckerPosition(this.#view, seat, slot);
    return checkerPosition(this.#view, place, slot, count);
  }

  /** Where one more checker would lie on top. */
  #above(place: number, seat: number): Point {
    const count = this.#count(place, seat);
    return this.#position(place, seat, count, count + 1);
  }

  #slide(
    place: number,
    seat: number,
    slot: number,
    way: readonly Point[],
    timing: KeyframeAnimationOptions,
  ): void {
    // Must match the data-checker attribute in the drawing. If no element has the tag, nothing is
    // animated.
    const tag = place < TAVLA_BAR ? `${place}:${slot}` : `${place}:${seat}:${slot}`;
    const checker = this.#drawing.querySelector(`[data-checker="${tag}"]`);
    const end = this.#position(place, seat, slot, this.#count(place, seat));
    // Offsets are relative to the final place, so the last frame is zero: from x 764 to x 644 it
    // starts at 120px.
    const frames = [...way, end].map(({ x, y }) => ({
      transform: `translate(${x - end.x}px, ${y - end.y}px)`,
    }));
    for (const older of checker?.getAnimations() ?? []) older.cancel();
    // The backwards fill holds a delayed checker at its start until its turn comes; without it, it
    // would wait at its end and then jump back.
    checker?.animate(frames, { ...timing, easing: SNAP_EASING, fill: 'backwards' });
  }
}
