import { Menu } from '@base-ui/react/menu';
import { Check } from 'lucide-react';
import { joinClassNames } from '../../core/classes.ts';
import type { MenuAction } from './menu-items.ts';

/** One row of a `Menu`, which makes it from its record. */
export function MenuItem({ item, onClose }: { item: MenuAction; onClose(): void }) {
  const isCheckbox = item.checked !== undefined;
  const isRadio = !isCheckbox && item.selected !== undefined;

  // The menu goes first: what is chosen may open another one at the same place.
  const choose = () => {
    if (!item.keepOpen) onClose();
    item.onSelect();
  };

  return (
    <Menu.Item
      nativeButton
      render={(props) => <button type="button" {...props} />}
      role={isCheckbox ? 'menuitemcheckbox' : isRadio ? 'menuitemradio' : 'menuitem'}
      aria-checked={isCheckbox ? item.checked : isRadio ? item.selected : undefined}
      disabled={item.disabled}
      closeOnClick={false}
      className={joinClassNames('kit-menu-row', item.danger && 'danger')}
      onClick={choose}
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
    </Menu.Item>
  );
}
