import { Tooltip as BaseTooltip } from '@base-ui/react/tooltip';
import { type FocusEvent, type ReactElement, type ReactNode, useEffect, useRef, useState } from 'react';
import { joinClassNames } from '../../core/classes.ts';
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

/** Until then a new tooltip opens without delay: the pointer goes from one tool to the next. */
let tooltipWarmUntil = 0;

/**
 * Base UI's tooltip is mounted only while it shows. A message list holds hundreds of targets, and one of its
 * triggers costs ten times as much as this wrapper.
 */
export function Tooltip({ label, side = 'top', children }: TooltipProps) {
  const wrapper = useRef<HTMLSpanElement>(null);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  const [shown, setShown] = useState<{ target: Element; isWarm: boolean }>();

  useEffect(() => () => clearTimeout(timer.current), []);

  const show = () => {
    clearTimeout(timer.current);
    const isWarm = Date.now() < tooltipWarmUntil;
    timer.current = setTimeout(
      () => {
        const target = wrapper.current?.firstElementChild;
        const { width, height } = target?.getBoundingClientRect() ?? new DOMRect();
        if (target && (width || height)) setShown({ target, isWarm });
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
      {shown && label && <Bubble {...shown} side={side} label={label} />}
    </span>
  );
}

interface BubbleProps {
  target: Element;
  side: TooltipSide;
  label: ReactNode;
  isWarm: boolean;
}

const Bubble = ({ target, side, label, isWarm }: BubbleProps) => (
  <BaseTooltip.Root open disableHoverablePopup onOpenChange={leaveKeysAlone}>
    <BaseTooltip.Portal container={portalRoot()}>
      <BaseTooltip.Positioner
        anchor={target}
        side={side}
        sideOffset={10}
        positionMethod="fixed"
        collisionAvoidance={{ side: 'shift', align: 'shift' }}
        collisionPadding={SIDEWAYS_ONLY}
        sticky
        className="z-100"
      >
        <BaseTooltip.Popup role="tooltip" className={joinClassNames('kit-tooltip', !isWarm && 'enters')}>
          {label}
        </BaseTooltip.Popup>
      </BaseTooltip.Positioner>
    </BaseTooltip.Portal>
  </BaseTooltip.Root>
);

/** It stays in the window sideways, and is never moved up or down. */
const SIDEWAYS_ONLY = { left: 8, right: 8, top: -10_000, bottom: -10_000 };

/** Escape belongs to the layers beneath; only the target hides its tooltip. */
function leaveKeysAlone(_open: boolean, details: BaseTooltip.Root.ChangeEventDetails) {
  details.cancel();
  details.allowPropagation();
}
