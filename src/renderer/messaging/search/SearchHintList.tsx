/*
 * Draws the hints of the search field as a list in a portal, placed against the field. It keeps no
 * state: the marked place comes in as a prop, and pointer moves and clicks go back through onHover
 * and onPick. The focus has to stay in the field, whose blur would hide the list before a click
 * arrives; hence the prevented mouse press and the rows that Tab skips.
 */
import { type RefObject, useLayoutEffect, useRef } from 'react';
import { createPortal } from 'react-dom';
import { joinClassNames } from '../../core/classes.ts';
import { translate } from '../../core/translate.ts';
import { Avatar, containedEvents, portalRoot, useZIndex } from '../../shell/kit/index.ts';
import { placeMenu } from '../../shell/kit/menu-placement.ts';
import type { SearchHint } from './search-hints.ts';

interface SearchHintListProps {
  /**
   * Each row's id is this plus its place, and the field's aria-activedescendant is put together
   * the same way, so the two must change together.
   */
  id: string;
  /** The search field, which keeps the focus and has the keys. */
  box: RefObject<HTMLElement | null>;
  /**
   * A hint without an insert is a row to read: it is marked disabled and ignores pointer and
   * click.
   */
  hints: readonly SearchHint[];
  /**
   * -1 when no row is marked.
   */
  active: number;
  onHover(place: number): void;
  onPick(hint: SearchHint): void;
}

export function SearchHintList({ id, box, hints, active, onHover, onPick }: SearchHintListProps) {
  const list = useRef<HTMLDivElement>(null);
  const z = useZIndex(60);

  // The list must be in the document before its size can be measured, and a layout effect moves it
  // before the browser paints, so it isn't seen in the wrong spot first.
  useLayoutEffect(() => {
    const { offsetWidth: width, offsetHeight: height } = list.current!;
    const room = { width: window.innerWidth, height: window.innerHeight };
    const place = placeMenu(box.current!.getBoundingClientRect(), { width, height }, room, 'bottom', 'end');
    list.current!.style.left = `${place.left}px`;
    list.current!.style.top = `${place.top}px`;
  }, [box]);

  return createPortal(
    <div
      ref={list}
      id={id}
      role="listbox"
      tabIndex={-1}
      aria-label={translate('Arama süzgeçleri')}
      className="kit-menu popover search-hints"
      style={{ zIndex: z }}
      {...containedEvents}
      onMouseDown={(event) => event.preventDefault()}
    >
      <div className="heading" aria-hidden>
        {translate('Süzgeçler')}
      </div>
      {hints.map((hint, place) => (
        <button
          key={hint.insert ?? hint.label}
          type="button"
          id={`${id}-${place}`}
          role="option"
          tabIndex={-1}
          aria-selected={place === active}
          aria-disabled={!hint.insert}
          className="kit-menu-row"
          onPointerMove={() => hint.insert && place !== active && onHover(place)}
          onClick={() => hint.insert && onPick(hint)}
        >
          {hint.user && <Avatar user={hint.user} size={20} />}
          <span className={joinClassNames('label truncate', hint.insert && 'font-semibold')}>
            {hint.label}
          </span>
          <span className="hint truncate">{hint.sub}</span>
        </button>
      ))}
    </div>,
    portalRoot(),
  );
}
