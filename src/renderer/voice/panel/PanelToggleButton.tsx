/*
 * Draws a panel button that is either a switch or the opener of a menu: with `expanded` given it
 * announces a menu and whether it is open, without it whether it is pressed. When disabled it
 * merely loses its click handler, so its tooltip can still say why.
 */
import type { MouseEventHandler, ReactNode } from 'react';
import { Tooltip } from '../../shell/kit/index.ts';

interface PanelToggleButtonProps {
  label: string;
  on?: boolean;
  disabled?: boolean;
  /** For a button with a menu: whether it is open. */
  expanded?: boolean;
  onClick: MouseEventHandler<HTMLButtonElement>;
  /** A 16 px glyph and a word. */
  children: ReactNode;
}

export const PanelToggleButton = ({
  label,
  on,
  disabled,
  expanded,
  onClick,
  children,
}: PanelToggleButtonProps) => (
  <Tooltip label={label}>
    <button
      type="button"
      aria-label={label}
      aria-pressed={expanded === undefined ? on : undefined}
      aria-disabled={disabled}
      aria-haspopup={expanded === undefined ? undefined : 'menu'}
      aria-expanded={expanded}
      data-on={on || undefined}
      className="panel-toggle"
      onClick={disabled ? undefined : onClick}
    >
      {children}
    </button>
  </Tooltip>
);
