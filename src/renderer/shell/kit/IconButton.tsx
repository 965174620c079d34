import type { ComponentProps, ReactNode } from 'react';
import { joinClassNames } from '../../core/classes.ts';
import { LabelWithHint } from './LabelWithHint.tsx';
import { Tooltip, type TooltipSide } from './Tooltip.tsx';

interface IconButtonProps extends Omit<ComponentProps<'button'>, 'aria-label' | 'aria-pressed'> {
  /** The accessible name, and the tooltip. */
  label: string;
  /** The tooltip where it says what a click would do: the name of what is on or off stays the same. */
  tip?: string | false;
  hint?: ReactNode;
  /** For buttons that switch something: whether it is on. */
  active?: boolean;
  danger?: boolean;
  tooltipSide?: TooltipSide;
}

/** A 32 px square button around one 18 px glyph. Give it `aria-expanded` while its menu is open. */
export function IconButton({
  label,
  tip,
  hint,
  active,
  danger,
  tooltipSide = 'top',
  className,
  ...rest
}: IconButtonProps) {
  const shown = tip || label;
  return (
    <Tooltip label={hint ? <LabelWithHint label={shown} hint={hint} /> : shown} side={tooltipSide}>
      <button
        type="button"
        {...rest}
        aria-label={label}
        aria-pressed={active}
        className={joinClassNames('kit-icon-button', danger && 'danger', className)}
      />
    </Tooltip>
  );
}
