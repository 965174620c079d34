import { Check } from 'lucide-react';
import type { PointerEvent } from 'react';
import { joinClassNames } from '../../core/classes.ts';
import type { MenuAction } from './menu-items.ts';

/** One row of a `Menu`, which makes it from its record. */
export function MenuItem({ item, onClose }: { item: MenuAction; onClose(): void }) {
  const isCheckbox = item.checked !== undefined;
  const isRadio = !isCheckbox && item.selected !== undefined;

  const choose = () => {
    if (item.disabled) return;
    if (!item.keepOpen) onClose();
    item.onSelect();
  };

  return (
    <button
      type="button"
      role={isCheckbox ? 'menuitemcheckbox' : isRadio ? 'menuitemradio' : 'menuitem'}
      aria-checked={isCheckbox ? item.checked : isRadio ? item.selected : undefined}
      aria-disabled={item.disabled || undefined}
      tabIndex={-1}
      className={joinClassNames('kit-menu-row', item.danger && 'danger')}
      onClick={choose}
      onPointerMove={focusRow}
      onPointerLeave={leaveRow}
    >
      {item.lead && <span className="lead">{item.lead}</span>}
      <span className="label">
        <span className="block truncate">{item.label}</span>
        {item.description && <small>{item.description}</small>}
      </span>
      {item.hint && <span className="hint">{item.hint}</span>}
      {isCheckbox ? (
        <span className="kit-check">
          <Check size={13} aria-hidden />
        </span>
      ) : isRadio ? (
        item.selected && <Check size={16} className="chosen" aria-hidden />
      ) : (
        item.icon && <span className="icon">{item.icon}</span>
      )}
    </button>
  );
}

const focusRow = ({ pointerType, currentTarget: row }: PointerEvent<HTMLElement>) => {
  if (pointerType !== 'touch' && document.activeElement !== row) row.focus({ preventScroll: true });
};

/** The focus goes to the menu itself, so that no row looks chosen. */
const leaveRow = ({ currentTarget: row }: PointerEvent<HTMLElement>) => {
  if (document.activeElement === row)
    row.closest<HTMLElement>('[role="menu"]')?.focus({ preventScroll: true });
};
