import { defaultRangeExtractor, useVirtualizer } from '@tanstack/react-virtual';
import {
  createContext,
  type KeyboardEvent,
  type ReactNode,
  useCallback,
  useLayoutEffect,
  useRef,
  useState,
} from 'react';
import { flushSync } from 'react-dom';
import { joinClassNames } from '../../core/classes.ts';

interface Props<Item> {
  items: readonly Item[];
  /** Must be the same function each time: with another one all rows are measured anew. */
  keyOf: (item: Item) => string;
  heightOf(item: Item): number;
  /** Rows may be higher than `heightOf` says. */
  measured?: boolean;
  /** Selects what scrolls around the list, where it doesn't scroll by itself. */
  within?: string;
  className?: string;
  /** Which rows have a `MemberButton`: these are one stop for Tab then, and the arrows lead to the others. */
  isStop?(item: Item): boolean;
  children(item: Item): ReactNode;
}

/** Of the button in a row; undefined where every row is a stop. */
export const RowTabIndex = createContext<0 | -1 | undefined>(undefined);

/** Scrolls through any number of rows, and draws those near what is seen. */
export function VirtualRows<Item>({
  items,
  keyOf,
  heightOf,
  measured,
  within,
  className,
  isStop,
  children,
}: Props<Item>) {
  const list = useRef<HTMLDivElement>(null);
  const scroller = () => (within ? (list.current?.closest(within) ?? null) : list.current);
  /** What is scrolled through before the list begins. */
  const [above, setAbove] = useState(0);
  /** Where Tab goes in. It stays drawn, wherever the list is scrolled. */
  const [lastStop, setLastStop] = useState<string>();
  const last = lastStop === undefined ? -1 : items.findIndex((item) => keyOf(item) === lastStop);
  const stop = last < 0 && isStop ? items.findIndex(isStop) : last;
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
      const kept = focused.current ? items.findIndex((item) => keyOf(item) === focused.current) : stop;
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

  const goOn = (event: KeyboardEvent<HTMLElement>) => {
    const row = event.target instanceof Element && event.target.closest<HTMLElement>('[data-index]');
    // What a row has opened sends its keys too.
    if (!isStop || !row || !event.currentTarget.contains(row)) return;
    const place = Number(row.dataset.index);
    const targets: Partial<Record<string, number>> = {
      ArrowUp: items.findLastIndex((item, at) => at < place && isStop(item)),
      ArrowDown: items.findIndex((item, at) => at > place && isStop(item)),
      Home: items.findIndex(isStop),
      End: items.findLastIndex(isStop),
    };
    const target = targets[event.key] ?? -1;
    if (target < 0) return;
    event.preventDefault();
    // It may not be drawn yet.
    focused.current = undefined;
    flushSync(() => setLastStop(keyOf(items[target]!)));
    const button = event.currentTarget.querySelector<HTMLElement>(`[data-index="${target}"] button`);
    button?.focus({ preventScroll: true });
    button?.scrollIntoView({ block: 'nearest' });
  };

  return (
    // Its rows have the roles.
    // oxlint-disable-next-line jsx-a11y/no-static-element-interactions
    <div
      ref={list}
      onKeyDown={goOn}
      className={joinClassNames('virtual-rows', within && 'within', className)}
    >
      <div style={{ height: rows.getTotalSize() }}>
        {rows.getVirtualItems().map(({ key, index, start }) => (
          <div
            key={key}
            ref={measured ? rows.measureElement : undefined}
            data-index={index}
            style={{ top: start - above }}
            onFocus={() => {
              focused.current = String(key);
              if (isStop) setLastStop(focused.current);
            }}
            onBlur={() => {
              focused.current = undefined;
            }}
          >
            {isStop ? (
              <RowTabIndex value={index === stop ? 0 : -1}>{children(items[index]!)}</RowTabIndex>
            ) : (
              children(items[index]!)
            )}
          </div>
        ))}
      </div>
    </div>
  );
}
