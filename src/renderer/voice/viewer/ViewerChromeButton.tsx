import type { MouseEventHandler, ReactNode } from 'react';
import { Tooltip, type TooltipSide } from '../../shell/kit/index.ts';

export interface ViewerChromeButtonProps {
  label: string;
  /** The tooltip where it says what a click would do: the name of what is on or off stays the same. */
  tip?: string | false;
  /** For a button with a menu: whether it is open. */
  expanded?: boolean;
  /** For a button that switches something: whether it is on. */
  pressed?: boolean;
  /** Where its tooltip has room. */
  side?: TooltipSide;
  onClick: MouseEventHandler<HTMLButtonElement>;
  /** An 18 px glyph. */
  children: ReactNode;
}

/** A button over a stream. */
export const ViewerChromeButton = ({
  label,
  tip,
  expanded,
  pressed,
  side = 'bottom',
  onClick,
  children,
}: ViewerChromeButtonProps) => (
  <Tooltip label={tip || label} side={side}>
    <button
      type="button"
      aria-label={label}
      aria-haspopup={expanded === undefined ? undefined : 'menu'}
      aria-expanded={expanded}
      aria-pressed={pressed}
      className="veil tool"
      onClick={onClick}
    >
      {children}
    </button>
  </Tooltip>
);
