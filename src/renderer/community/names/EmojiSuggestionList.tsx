/*
 * Draws the emoji suggestions in a popover that is placed by hand against the field. It keeps no
 * state: the active place comes in as a prop, and hovering or clicking only reports a place back.
 * Its size is computed from the number of items, so the side is settled before anything is
 * painted.
 */
import { useLayoutEffect, useRef } from 'react';
import { joinClassNames } from '../../core/classes.ts';
import { translate } from '../../core/translate.ts';
import type { EmojiShortcode } from '../../messaging/composer/emoji-shortcodes.ts';

interface EmojiSuggestionListProps {
  id: string;
  /** The field that it belongs to. */
  anchor: Element;
  items: readonly EmojiShortcode[];
  active: number;
  onHover(place: number): void;
  onPick(place: number): void;
}

/**
 * Pixel heights for that computation. `ROW` has to agree with the `h-9` of the options, and
 * `AROUND_ROWS` allows for the heading and the padding. If they drift apart, the list may be put
 * below where it doesn't fit.
 */
const ROW = 36;
const AROUND_ROWS = 40;
const GAP = 6;

/**
 * Used for the options here and for the field's `aria-activedescendant`, so the two can't
 * disagree.
 */
export const suggestionId = (listId: string, place: number): string => `${listId}-${place}`;

/**
 * Under the field, or above it where there is no room. The browser's top layer shows it whole, although it stands
 * in a dialog that cuts off what sticks out.
 */
export function EmojiSuggestionList({
  id,
  anchor,
  items,
  active,
  onHover,
  onPick,
}: EmojiSuggestionListProps) {
  const box = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => {
    const element = box.current!;
    const { left, top, bottom, width } = anchor.getBoundingClientRect();
    const height = items.length * ROW + AROUND_ROWS;
    // Six items need 6 * 36 + 40 = 256 pixels. In a window 800 high, a field that ends at 500 has
    // room below, as 500 + 6 + 256 = 762. One that ends at 600 comes to 862, and the list goes
    // above.
    const isBelow = bottom + GAP + height <= innerHeight;
    // Sets each property for either side, so nothing is left of the former one when the number of
    // items changes. Above the field the height is capped at the space there, and the rest
    // scrolls.
    Object.assign(element.style, {
      left: `${left}px`,
      width: `${width}px`,
      top: isBelow ? `${bottom + GAP}px` : 'auto',
      bottom: isBelow ? 'auto' : `${innerHeight - top + GAP}px`,
      maxHeight: isBelow ? 'none' : `${top - 2 * GAP}px`,
    });
    element.showPopover();
  }, [anchor, items.length]);

  return (
    <div
      ref={box}
      popover="manual"
      data-esc-layer
      className="fixed m-0 overflow-y-auto rounded-lg bg-elev p-1.5 text-fg shadow-float"
    >
      <h3 aria-hidden className="px-2 pt-1 pb-1 text-meta font-semibold text-muted">
        {translate('Emoji')}
      </h3>
      <div id={id} role="listbox" aria-label={translate('Emoji önerileri')}>
        {items.map(({ name, emoji }, place) => (
          <div
            key={name}
            id={suggestionId(id, place)}
            role="option"
            aria-selected={place === active}
            tabIndex={-1}
            className={joinClassNames(
              'flex h-9 cursor-default items-center gap-3 rounded-sm px-2 font-medium',
              place === active && 'bg-ember text-ember-ink',
            )}
            // The field keeps the focus.
            onMouseDown={(event) => event.preventDefault()}
            onPointerMove={() => place !== active && onHover(place)}
            onClick={() => onPick(place)}
            onKeyDown={undefined}
          >
            <span className="w-6 text-center text-[18px]">{emoji}</span>
            <span className="truncate">:{name}:</span>
          </div>
        ))}
      </div>
    </div>
  );
}
