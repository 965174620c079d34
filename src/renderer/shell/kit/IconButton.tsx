import type { ComponentProps, ReactNode } from 'react';
import { joinClassNames } from '../../core/classes.ts';
import { LabelWithHint } from './LabelWithHint.tsx';
import { Tooltip, type TooltipSide } from './Tooltip.tsx';

interface IconButtonProps extends Omit<ComponentProps<'button'>, 'aria-label' | 'aria-pressed'> {
  /** The accessible name, and the tooltip. */
  label: string;
  hint?: ReactNode;
  /** For buttons that switch something: whether it is on. */
  active?: boolean;
  danger?: boolean;
  tooltipSide?: TooltipSide;
}

/** A 32 px square button around one 18 px glyph. Give it `aria-expanded` while its menu is open. */
export function IconButton({
  label,
  hint,
  active,
  danger,
  tooltipSide = 'top',
  className,
  ...rest
}: IconButtonProps) {
  return (
    <Tooltip label={hint ? <LabelWithHint label={label} hint={hint} /> : label} side={tooltipSide}>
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
