import { type RefObject, type SyntheticEvent, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { createPortal } from 'react-dom';
import { joinClassNames } from '../../core/classes.ts';
import { type Anchor, anchorRect } from './anchor.ts';
import { isUsingKeyboard } from './input-mode.ts';
import { containedEvents, portalRoot, useZIndex, ZLayer } from './layers.tsx';
import type { MenuItemRecord } from './menu-items.ts';
import { handleMenuKey, menuStops } from './menu-keys.ts';
import { placeMenu } from './menu-placement.ts';
import { MenuItem } from './MenuItem.tsx';
import { isNarrowLayout } from './narrow-layout.ts';
import { useDismiss } from './use-dismiss.ts';

export interface MenuProps {
  /** An element, or the point of a right click. */
  anchor: Anchor;
  /** Gets the focus back when the menu closes; the anchor itself when nothing is given. */
  trigger?: HTMLElement | null;
  onClose(): void;
  items: readonly MenuItemRecord[];
  align?: 'start' | 'end';
  side?: 'bottom' | 'left' | 'right';
  /** In pixels, or as wide as the anchor. */
  width?: number | 'anchor';
}

const WIDTH = 220;

/** Open as long as it is mounted: at its anchor, or as a sheet from below in a narrow window. */
export function Menu({ anchor, trigger, onClose, items, align, side, width = WIDTH }: MenuProps) {
  const [isSheet] = useState(isNarrowLayout);
  const z = useZIndex(90);
  const box = useRef<HTMLDivElement>(null);
  const menu = useRef<HTMLDivElement>(null);
  const opener = trigger ?? (anchor instanceof HTMLElement ? anchor : null);

  usePlacement(menu, !isSheet, { anchor, align, side, width });
  useMenuFocus(menu, opener);
  useMenuKeys(menu, onClose);
  useDismiss(isSheet ? box : menu, onClose, opener);

  const rows = (
    <div
      ref={menu}
      role="menu"
      tabIndex={-1}
      className={joinClassNames('kit-menu', isSheet ? 'sheet' : 'popover')}
      style={isSheet ? undefined : { zIndex: z }}
    >
      {items.map((item, place) => (
        <Entry key={place} item={item} onClose={onClose} />
      ))}
    </div>
  );

  return createPortal(
    <ZLayer z={z}>
      <div
        ref={box}
        className={isSheet ? 'fixed inset-0' : 'contents'}
        style={{ zIndex: z }}
        {...containedEvents}
        onContextMenu={swallow}
      >
        {isSheet && <div aria-hidden className="kit-scrim" onClick={onClose} />}
        {rows}
      </div>
    </ZLayer>,
    portalRoot(),
  );
}

/** No other menu opens over this one. */
const swallow = (event: SyntheticEvent) => {
  event.preventDefault();
  event.stopPropagation();
};

function Entry({ item, onClose }: { item: MenuItemRecord; onClose(): void }) {
  switch (item.kind) {
    case 'separator':
      return <div role="separator" className="line" />;
    case 'label':
      return <div className="heading">{item.label}</div>;
    case 'custom':
      return item.render();
    default:
      return <MenuItem item={item} onClose={onClose} />;
  }
}

type Placing = Pick<MenuProps, 'anchor' | 'align' | 'side' | 'width'>;

function usePlacement(
  menu: RefObject<HTMLElement | null>,
  isOn: boolean,
  { anchor, align, side, width }: Placing,
) {
  useLayoutEffect(() => {
    const element = menu.current;
    if (!element || !isOn) return;
    const place = () => placeElement(element, { anchor, align, side, width });
    place();
    const observer = new ResizeObserver(place);
    observer.observe(element);
    return () => observer.disconnect();
  }, [menu, isOn, anchor, align, side, width]);
}

/** Straight to the element: a menu may change its size with every key typed into its search field. */
function placeElement(element: HTMLElement, { anchor, align, side, width }: Placing) {
  const rect = anchorRect(anchor);
  const asked = width === 'anchor' ? ('width' in rect ? Math.round(rect.width) : WIDTH) : width;
  element.style.width = `${asked}px`;
  const size = { width: element.offsetWidth, height: element.offsetHeight };
  const room = { width: window.innerWidth, height: window.innerHeight };
  const { left, top, origin } = placeMenu(rect, size, room, side, align);
  Object.assign(element.style, { left: `${left}px`, top: `${top}px`, transformOrigin: origin });
}

/** Takes the focus before the first paint, and gives it back unless it has already moved on. */
function useMenuFocus(menu: RefObject<HTMLDivElement | null>, trigger: HTMLElement | null) {
  const [opener] = useState(trigger);
  useLayoutEffect(() => {
    const element = menu.current;
    if (!element) return;
    const before = document.activeElement;
    const field = element.querySelector<HTMLElement>('input:not([type="range"])');
    const target = field ?? (isUsingKeyboard() ? menuStops(element)[0] : undefined) ?? element;
    target.focus({ preventScroll: true });

    return () => {
      const focused = document.activeElement;
      if (focused && focused !== document.body && !element.contains(focused)) return;
      for (const next of [opener, before]) {
        if (next instanceof HTMLElement) next.focus({ preventScroll: true });
        if (next && document.activeElement === next) return;
      }
    };
  }, [menu, opener]);
}

function useMenuKeys(menu: RefObject<HTMLDivElement | null>, onClose: () => void) {
  const latest = useRef(onClose);
  useEffect(() => {
    latest.current = onClose;
  });

  useEffect(() => {
    const handle = (event: KeyboardEvent) => {
      // What handled the key must be the last to see it: a screen beneath would find the menu gone, and close.
      if (menu.current && handleMenuKey(event, menu.current, latest.current))
        event.stopImmediatePropagation();
    };
    window.addEventListener('keydown', handle);
    return () => window.removeEventListener('keydown', handle);
  }, [menu]);
}
