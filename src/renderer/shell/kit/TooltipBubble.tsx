import { Tooltip as BaseTooltip } from '@base-ui/react/tooltip';
import type { ReactNode } from 'react';
import { joinClassNames } from '../../core/classes.ts';
import { portalRoot } from './layers.tsx';
import type { TooltipSide } from './Tooltip.tsx';

interface BubbleProps {
  target: Element;
  side: TooltipSide;
  label: ReactNode;
  isWarm: boolean;
  onEscape(): void;
}

/** The box that a `Tooltip` shows. */
export const TooltipBubble = ({ target, side, label, isWarm, onEscape }: BubbleProps) => (
  <BaseTooltip.Root
    open
    disableHoverablePopup
    onOpenChange={(_open, details) => {
      // Only the target hides its tooltip, and Escape, which belongs to the layers beneath all the same.
      details.cancel();
      details.allowPropagation();
      if (details.reason === 'escape-key') onEscape();
    }}
  >
    <BaseTooltip.Portal container={portalRoot(target)}>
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
