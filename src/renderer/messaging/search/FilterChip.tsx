/*
 * Draws a filter as a pill that works either as a toggle or as the opener of a menu, depending on
 * whether expanded is given. Clearing needs a second button beside the first, since buttons can't
 * be nested, and that button takes the place of the arrow.
 */
import { ChevronDown, X } from 'lucide-react';
import type { MouseEvent, ReactNode } from 'react';
import { joinClassNames } from '../../core/classes.ts';
import { translate } from '../../core/translate.ts';

interface FilterChipProps {
  /**
   * Sets the look in both uses, but is announced as pressed only when expanded is left out.
   */
  active: boolean;
  /** Given when a click opens a menu: whether that is open. */
  expanded?: boolean;
  onClick(event: MouseEvent<HTMLButtonElement>): void;
  /** With it a small button stands at the end. */
  onClear?: () => void;
  children: ReactNode;
}

export const FilterChip = ({ active, expanded, onClick, onClear, children }: FilterChipProps) => (
  <span className={joinClassNames('kit-chip', active && 'on')}>
    <button
      type="button"
      {...(expanded === undefined
        ? { 'aria-pressed': active }
        : { 'aria-haspopup': 'menu', 'aria-expanded': expanded })}
      onClick={onClick}
    >
      {children}
      {expanded !== undefined && !onClear && <ChevronDown size={14} aria-hidden />}
    </button>
    {onClear && (
      <button type="button" aria-label={translate('Süzgeci kaldır')} onClick={onClear}>
        <X size={14} aria-hidden />
      </button>
    )}
  </span>
);
