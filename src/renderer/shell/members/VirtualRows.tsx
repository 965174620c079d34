import { defaultRangeExtractor, useVirtualizer } from '@tanstack/react-virtual';
import { type ReactNode, useCallback, useRef } from 'react';
import { joinClassNames } from '../../core/classes.ts';

interface Props<Item> {
  items: readonly Item[];
  /** The same function each time: with another one all rows are measured anew. */
  keyOf: (item: Item) => string;
  heightOf(item: Item): number;
  /** Rows may be higher than `heightOf` says. */
  measured?: boolean;
  className?: string;
  children(item: Item): ReactNode;
}

/** Scrolls through any number of rows, and draws those near what is seen. */
export function VirtualRows<Item>({ items, keyOf, heightOf, measured, className, children }: Props<Item>) {
  const scroller = useRef<HTMLDivElement>(null);
  /** The row with the keyboard's focus stays, or the focus would be lost by scrolling. */
  const focused = useRef<string>(undefined);
  const getItemKey = useCallback((place: number) => keyOf(items[place]!), [items, keyOf]);
  // oxlint-disable-next-line react/incompatible-library -- no compiler memoizes this page
  const rows = useVirtualizer({
    count: items.length,
    getScrollElement: () => scroller.current,
    estimateSize: (place) => heightOf(items[place]!),
    getItemKey,
    overscan: 3,
    rangeExtractor(range) {
      const shown = defaultRangeExtractor(range);
      const kept = focused.current ? items.findIndex((item) => keyOf(item) === focused.current) : -1;
      return kept < 0 || shown.includes(kept) ? shown : [...shown, kept].toSorted((a, b) => a - b);
    },
  });

  return (
    <div ref={scroller} className={joinClassNames('virtual-rows', className)}>
      <div style={{ height: rows.getTotalSize() }}>
        {rows.getVirtualItems().map(({ key, index, start }) => (
          <div
            key={key}
            ref={measured ? rows.measureElement : undefined}
            data-index={index}
            style={{ top: start }}
            onFocus={() => {
              focused.current = String(key);
            }}
            onBlur={() => {
              focused.current = undefined;
            }}
          >
            {children(items[index]!)}
          </div>
        ))}
      </div>
    </div>
  );
}
