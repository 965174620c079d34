import { type FocusEvent, type ReactElement, type ReactNode, useEffect, useRef, useState } from 'react';
import { loadSoon } from '../../core/load-soon.ts';
import { steadyNow } from '../../core/server-time.ts';
import type { TooltipBubble } from './TooltipBubble.tsx';

export type TooltipSide = 'top' | 'right' | 'bottom' | 'left';

interface TooltipProps {
  label: ReactNode;
  side?: TooltipSide;
  /** Selects a text in the target: the tooltip shows only while it's cut. */
  whereCut?: string;
  /** Exactly one element. */
  children: ReactElement;
}

const DELAY_MS = 450;
const WARM_MS = 400;

/** Until then a new tooltip opens without delay: the pointer goes from one tool to the next. */
let tooltipWarmUntil = 0;

let Bubble: typeof TooltipBubble | undefined;
const loadBubble = async () => {
  Bubble = (await import('./TooltipBubble.tsx')).TooltipBubble;
};
loadSoon(loadBubble);

/**
 * Base UI's tooltip is mounted only while it shows. A message list holds hundreds of targets, and one of its
 * triggers costs ten times as much as this wrapper. What it shows is loaded apart.
 */
export function Tooltip({ label, side = 'top', whereCut, children }: TooltipProps) {
  const wrapper = useRef<HTMLSpanElement>(null);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  const [shown, setShown] = useState<{ target: Element; isWarm: boolean }>();

  useEffect(() => () => clearTimeout(timer.current), []);

  const show = () => {
    clearTimeout(timer.current);
    // It has until the delay is over; a tooltip less does no harm.
    if (!Bubble) loadBubble().catch(() => {});
    const isWarm = steadyNow() < tooltipWarmUntil;
    timer.current = setTimeout(
      () => {
        const target = wrapper.current?.firstElementChild;
        const { width, height } = target?.getBoundingClientRect() ?? new DOMRect();
        if (!target || !(width || height)) return;
        if (!whereCut || isCut(target.querySelector(whereCut))) setShown({ target, isWarm });
      },
      isWarm ? 0 : DELAY_MS,
    );
  };
  const hide = () => {
    clearTimeout(timer.current);
    if (!shown) return;
    tooltipWarmUntil = steadyNow() + WARM_MS;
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
      {shown && label && Bubble && <Bubble {...shown} side={side} label={label} onEscape={hide} />}
    </span>
  );
}

const isCut = (text: Element | null): boolean => text !== null && text.scrollWidth > text.clientWidth;
