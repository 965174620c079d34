/*
 * Sets the friends page beside the column of what friends do now, and drops the column when the
 * area is narrower than TWO_COLUMNS. The width is taken from the element and not from the window,
 * so a neighbour that grows or shrinks counts too.
 */
import { type RefObject, useLayoutEffect, useRef, useState } from 'react';
import { MainSheet } from '../../shell/layout/index.ts';
import { ActiveNowColumn } from './ActiveNowColumn.tsx';
import './friends.css';
import { FriendsPage } from './FriendsPage.tsx';

/** Narrower, the friends themselves would have no room beside what they do. */
const TWO_COLUMNS = 860;

export function FriendsView() {
  const area = useRef<HTMLDivElement>(null);
  const isWide = useIsWide(area, TWO_COLUMNS);
  return (
    <div ref={area} className="friends-view">
      <MainSheet>
        <FriendsPage />
      </MainSheet>
      {isWide && <ActiveNowColumn />}
    </div>
  );
}

function useIsWide(box: RefObject<HTMLElement | null>, width: number): boolean {
  const [isWide, setWide] = useState(false);
  // The state begins as false, but a layout effect measures before the first paint, so a wide area
  // doesn't flash without its column.
  useLayoutEffect(() => {
    const element = box.current!;
    const measure = () => setWide(element.offsetWidth >= width);
    measure();
    const observer = new ResizeObserver(measure);
    observer.observe(element);
    return () => observer.disconnect();
  }, [box, width]);
  return isWide;
}
