/*
 * Draws one result of the quick switcher as an option of its listbox. It holds no state: pointer
 * and click are reported to the switcher, which passes the selection back. A mention count takes
 * the place of the unread dot.
 */
import { translate } from '../../core/translate.ts';
import { KeyCap, MentionBadge, NameWithEmoji } from '../kit/index.ts';
import type { SwitcherItem } from './ranking.ts';

interface PlaceRowProps {
  id: string;
  item: SwitcherItem;
  isSelected: boolean;
  /**
   * Runs on pointer movement, and only while the row isn't selected, so rows that scroll beneath a
   * resting pointer don't take the selection from the arrow keys.
   */
  onSelect(): void;
  onGo(): void;
}

/** The keys belong to the field above, which keeps the focus. */
export const PlaceRow = ({ id, item, isSelected, onSelect, onGo }: PlaceRowProps) => (
  <button
    type="button"
    role="option"
    id={id}
    aria-selected={isSelected}
    tabIndex={-1}
    className="place"
    data-unread={item.unread || undefined}
    onPointerMove={isSelected ? undefined : onSelect}
    onClick={onGo}
  >
    <span className="icon">{item.icon()}</span>
    {item.key.startsWith('c:') ? (
      <NameWithEmoji name={item.label} className="label" />
    ) : (
      <span className="label truncate">{item.label}</span>
    )}
    {item.sub && <span className="sub truncate">{item.sub}</span>}
    <span className="marks">
      {item.mentions > 0 ? (
        <MentionBadge count={item.mentions} />
      ) : (
        item.unread && <i role="img" aria-label={translate('Okunmamış')} />
      )}
      {isSelected && <KeyCap>↵</KeyCap>}
    </span>
  </button>
);
