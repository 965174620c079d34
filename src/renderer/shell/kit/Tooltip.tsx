import {
  type FocusEvent,
  type ReactElement,
  type ReactNode,
  useEffect,
  useLayoutEffect,
  useRef,
  useState,
} from 'react';
import { createPortal } from 'react-dom';
import type { Point } from './anchor.ts';
import { portalRoot } from './layers.tsx';

export type TooltipSide = 'top' | 'right' | 'bottom' | 'left';

export interface TooltipProps {
  label: ReactNode;
  side?: TooltipSide;
  /** Exactly one element. */
  children: ReactElement;
}

const DELAY_MS = 450;
const WARM_MS = 400;
const GAP = 10;
const EDGE = 8;

/** Until then a new tooltip opens without delay: the pointer goes from one tool to the next. */
let tooltipWarmUntil = 0;

export function Tooltip({ label, side = 'top', children }: TooltipProps) {
  const wrapper = useRef<HTMLSpanElement>(null);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  const [shown, setShown] = useState<{ at: Point; isWarm: boolean }>();

  useEffect(() => () => clearTimeout(timer.current), []);

  const show = () => {
    clearTimeout(timer.current);
    const isWarm = Date.now() < tooltipWarmUntil;
    timer.current = setTimeout(
      () => {
        const target = wrapper.current?.firstElementChild?.getBoundingClientRect();
        if (target && (target.width || target.height)) setShown({ at: besideTarget(target, side), isWarm });
      },
      isWarm ? 0 : DELAY_MS,
    );
  };
  const hide = () => {
    clearTimeout(timer.current);
    if (!shown) return;
    tooltipWarmUntil = Date.now() + WARM_MS;
    setShown(undefined);
  };
  const showForKeyboard = (event: FocusEvent) => {
    if (event.target.matches(':focus-visible')) show();
  };

  return (
    <span
      ref={wrapper}
      className="contents"
      onPointerEnter={show}
      onPointerLeave={hide}
      onPointerDown={hide}
      onFocus={showForKeyboard}
      onBlur={hide}
    >
      {children}
      {shown && label && createPortal(<Bubble {...shown} side={side} label={label} />, portalRoot())}
    </span>
  );
}

function Bubble({
  at,
  side,
  label,
  isWarm,
}: {
  at: Point;
  side: TooltipSide;
  label: ReactNode;
  isWarm: boolean;
}) {
  const box = useRef<HTMLDivElement>(null);

  useLayoutEffect(() => {
    const { left, right } = box.current!.getBoundingClientRect();
    const shift = Math.max(EDGE - left, Math.min(0, window.innerWidth - EDGE - right));
    if (shift) box.current!.style.left = `${at.x + shift}px`;
  }, [at]);

  return (
    <div ref={box} role="tooltip" className="kit-tooltip" data-side={side} style={{ left: at.x, top: at.y }}>
      <div className={isWarm ? undefined : 'enters'}>{label}</div>
    </div>
  );
}

function besideTarget({ left, right, top, bottom }: DOMRect, side: TooltipSide): Point {
  const middle = { x: (left + right) / 2, y: (top + bottom) / 2 };
  if (side === 'left') return { x: left - GAP, y: middle.y };
  if (side === 'right') return { x: right + GAP, y: middle.y };
  return { x: middle.x, y: side === 'top' ? top - GAP : bottom + GAP };
}
