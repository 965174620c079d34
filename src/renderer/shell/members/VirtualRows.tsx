import { defaultRangeExtractor, useVirtualizer } from '@tanstack/react-virtual';
import { type ReactNode, useCallback, useLayoutEffect, useRef, useState } from 'react';
import { joinClassNames } from '../../core/classes.ts';

interface Props<Item> {
  items: readonly Item[];
  /** The same function each time: with another one all rows are measured anew. */
  keyOf: (item: Item) => string;
  heightOf(item: Item): number;
  /** Rows may be higher than `heightOf` says. */
  measured?: boolean;
  /** Selects what scrolls around the list, where it doesn't scroll by itself. */
  within?: string;
  className?: string;
  children(item: Item): ReactNode;
}

/** Scrolls through any number of rows, and draws those near what is seen. */
export function VirtualRows<Item>({
  items,
  keyOf,
  heightOf,
  measured,
  within,
  className,
  children,
}: Props<Item>) {
  const list = useRef<HTMLDivElement>(null);
  const scroller = () => (within ? (list.current?.closest(within) ?? null) : list.current);
  /** What is scrolled through before the list begins. */
  const [above, setAbove] = useState(0);
  /** The row with the keyboard's focus stays, or the focus would be lost by scrolling. */
  const focused = useRef<string>(undefined);
  const getItemKey = useCallback((place: number) => keyOf(items[place]!), [items, keyOf]);
  // oxlint-disable-next-line react/incompatible-library -- no compiler memoizes this page
  const rows = useVirtualizer({
    count: items.length,
    getScrollElement: scroller,
    scrollMargin: above,
    estimateSize: (place) => heightOf(items[place]!),
    getItemKey,
    overscan: 3,
    rangeExtractor(range) {
      const shown = defaultRangeExtractor(range);
      const kept = focused.current ? items.findIndex((item) => keyOf(item) === focused.current) : -1;
      return kept < 0 || shown.includes(kept) ? shown : [...shown, kept].toSorted((a, b) => a - b);
    },
  });

  useLayoutEffect(() => {
    const outer = within ? list.current?.closest(within) : undefined;
    if (!outer?.firstElementChild) return;
    const observer = new ResizeObserver(() => {
      const { top = 0 } = list.current?.getBoundingClientRect() ?? {};
      setAbove(Math.round(top - outer.getBoundingClientRect().top + outer.scrollTop));
    });
    observer.observe(outer.firstElementChild);
    return () => observer.disconnect();
  }, [within]);

  return (
    <div ref={list} className={joinClassNames('virtual-rows', within && 'within', className)}>
      <div style={{ height: rows.getTotalSize() }}>
        {rows.getVirtualItems().map(({ key, index, start }) => (
          <div
            key={key}
            ref={measured ? rows.measureElement : undefined}
            data-index={index}
            style={{ top: start - above }}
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
