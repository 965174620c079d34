/** For boards that are drawn: their size, where the pointer is on them, and pieces that are dragged. */
import { type KeyboardEvent, type PointerEvent, useEffect, useRef, useState } from 'react';
import { isUsingKeyboard } from '../../core/hands.ts';
import { say } from '../../core/say.ts';
import { usePending } from './hooks.ts';

export interface Point {
  x: number;
  y: number;
}

/** Where a pointer is, in the units of the drawing. */
export function toSvgPoint(drawing: SVGSVGElement, clientX: number, clientY: number): Point {
  const matrix = drawing.getScreenCTM();
  if (!matrix) return { x: 0, y: 0 };
  const { x, y } = new DOMPoint(clientX, clientY).matrixTransform(matrix.inverse());
  return { x, y };
}

interface DragRules<Held> {
  /** A press becomes a drag after so many pixels. */
  threshold?: number;
  /** Only the primary button. Returns what is held from now on, if anything. */
  press(event: PointerEvent): Held | undefined;
  /** With every movement of a drag; `isFirst` when it has just become one. */
  drag(held: Held, event: PointerEvent, isFirst: boolean): void;
  /** Let go after a drag. */
  drop(held: Held, event: PointerEvent): void;
  /** Let go without one. */
  click?(held: Held): void;
  /** The system has taken the pointer away. */
  cancel?(held: Held): void;
}

interface Press<Held> extends Point {
  held: Held;
  isMoving: boolean;
}

const DRAG_PIXELS = 5;

/** Tells a click from a drag. The result belongs on the board; the pointer stays with it until it is let go. */
export function usePressAndDrag<Held>(rules: DragRules<Held>) {
  const press = useRef<Press<Held> | null>(null);
  const end = () => {
    const ended = press.current;
    press.current = null;
    return ended;
  };
  return {
    onPointerDown(event: PointerEvent) {
      if (event.button !== 0 || !event.isPrimary) return;
      const held = rules.press(event);
      if (held === undefined) return;
      event.currentTarget.setPointerCapture(event.pointerId);
      press.current = { held, x: event.clientX, y: event.clientY, isMoving: false };
    },
    onPointerMove(event: PointerEvent) {
      const { current } = press;
      if (!current) return;
      const isFirst = !current.isMoving;
      const way = Math.hypot(event.clientX - current.x, event.clientY - current.y);
      if (isFirst && way < (rules.threshold ?? DRAG_PIXELS)) return;
      current.isMoving = true;
      rules.drag(current.held, event, isFirst);
    },
    onPointerUp(event: PointerEvent) {
      const ended = end();
      if (ended?.isMoving) rules.drop(ended.held, event);
      else if (ended) rules.click?.(ended.held);
    },
    onPointerCancel() {
      const ended = end();
      if (ended) rules.cancel?.(ended.held);
    },
  };
}

/**
 * The place that a piece is dragged from. Once its move is sent the piece stays where it was dropped, until the answer
 * comes or none does. `moment` is another one after each move.
 */
export function useDraggedFrom(moment: number) {
  const [lifted, setLifted] = useState<number | null>(null);
  const [sent, setSent] = usePending<number>(moment);
  return {
    dragged: lifted ?? sent,
    isSent: lifted === null && sent !== null,
    lift: (from: number) => setLifted(from),
    leaveThere(from: number) {
      setLifted(null);
      setSent(from);
    },
    putBack: () => setLifted(null),
  };
}

const ARROWS: Record<string, readonly [x: number, y: number]> = {
  ArrowLeft: [-1, 0],
  ArrowRight: [1, 0],
  ArrowUp: [0, -1],
  ArrowDown: [0, 1],
};

/** "e2, white pawn, chosen": of what there is to say. */
export const fieldName = (...parts: (string | false | null)[]): string => parts.filter(Boolean).join(', ');

interface FieldRules {
  /** Where it is and what is there, for screen readers. */
  nameOf(field: Point): string;
  choose(field: Point): void;
}

/**
 * For who plays by keyboard: arrows go from field to field, Enter and Space choose one. Fields count from the top left.
 * `cursor` is where they are, null while the keyboard is elsewhere. Once there it stays between my turns.
 */
export function useBoardKeys(
  columns: number,
  rows: number,
  canChoose: boolean,
  { nameOf, choose }: FieldRules,
) {
  const [field, setField] = useState({ x: Math.floor(columns / 2), y: rows - 1 });
  const [isHere, setHere] = useState(false);
  const name = isHere && nameOf(field);
  useEffect(() => {
    if (name) say(name);
  }, [name]);
  const keys = (canChoose || isHere) && {
    // Screen readers leave the arrow keys to it.
    role: 'application',
    tabIndex: 0,
    onFocus: () => setHere(isUsingKeyboard()),
    onBlur: () => setHere(false),
    onKeyDown(event: KeyboardEvent) {
      if (event.ctrlKey || event.altKey || event.metaKey) return;
      const arrow = ARROWS[event.key];
      if (arrow) {
        const [x, y] = [field.x + arrow[0], field.y + arrow[1]];
        setField({ x: Math.min(columns - 1, Math.max(0, x)), y: Math.min(rows - 1, Math.max(0, y)) });
      } else if (event.key === 'Enter' || event.key === ' ') {
        if (canChoose) choose(field);
      } else return;
      setHere(true);
      event.preventDefault();
    },
  };
  return { cursor: isHere ? field : null, keys };
}
