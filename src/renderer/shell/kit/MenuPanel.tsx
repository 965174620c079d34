import { Menu as BaseMenu } from '@base-ui/react/menu';
import { type RefObject, type SyntheticEvent, useLayoutEffect, useMemo, useRef, useState } from 'react';
import { createPortal } from 'react-dom';
import { joinClassNames } from '../../core/classes.ts';
import { isUsingKeyboard } from '../../core/hands.ts';
import { type Anchor, anchorRect } from './anchor.ts';
import { containedEvents, portalRoot, useZIndex, ZLayer } from './layers.tsx';
import type { MenuItemRecord } from './menu-items.ts';
import { handleMenuKey, menuStops, moveInMenu } from './menu-keys.ts';
import { placeMenu } from './menu-placement.ts';
import type { MenuProps } from './Menu.tsx';
import { MenuItem } from './MenuItem.tsx';
import { isNarrowLayout } from './narrow-layout.ts';
import { placeToReturn, returnFocus } from './return-focus.ts';
import { useWindowLeave } from './use-dismiss.ts';

const WIDTH = 220;

/** The whole of a `Menu`. */
export function MenuPanel(props: MenuProps) {
  const { anchor, trigger, onClose } = props;
  const z = useZIndex(90);
  const opener = trigger ?? (anchor instanceof HTMLElement ? anchor : null);
  useWindowLeave(onClose);

  const dismiss = (_open: boolean, { reason, event, cancel }: BaseMenu.Root.ChangeEventDetails) => {
    // A press on the opener closes the menu by itself, and focus that something else takes is no reason to go.
    const isOpenerPress = reason === 'outside-press' && opener?.contains(event.target as Node);
    if (isOpenerPress || reason === 'focus-out') cancel();
    else onClose();
  };

  // A portal around Base UI's own, which leaves helper elements where it stands: not among the opener's siblings.
  const root = portalRoot();
  return createPortal(
    <ZLayer z={z}>
      <BaseMenu.Root open modal={false} onOpenChange={dismiss}>
        <BaseMenu.Portal container={root}>
          <Panel {...props} opener={opener} z={z} />
        </BaseMenu.Portal>
      </BaseMenu.Root>
    </ZLayer>,
    root,
  );
}

interface PanelProps extends MenuProps {
  opener: HTMLElement | null;
  z: number;
}

function Panel({ anchor, onClose, items, align, side, width = WIDTH, opener, z }: PanelProps) {
  const [isSheet] = useState(isNarrowLayout);
  const menu = useRef<HTMLDivElement>(null);
  const place = usePlace(menu, { anchor, align, side });
  useMenuFocus(menu, opener);

  return (
    <BaseMenu.Positioner
      {...containedEvents}
      onContextMenu={swallow}
      anchor={place}
      align="start"
      collisionAvoidance={{ side: 'none', align: 'none' }}
      positionMethod="fixed"
      style={isSheet ? { zIndex: z, inset: 0, transform: 'none' } : { zIndex: z }}
    >
      {isSheet && <div aria-hidden className="kit-scrim" onClick={onClose} />}
      <BaseMenu.Popup
        data-under-toasts
        ref={menu}
        className={joinClassNames('kit-menu', isSheet ? 'sheet' : 'popover')}
        style={isSheet ? undefined : { width: width === 'anchor' ? anchorWidth(anchor) : width }}
        finalFocus={false}
        onKeyDownCapture={moveInMenu}
        onKeyDown={(event) => handleMenuKey(event, onClose)}
      >
        {items.map((item, place) => (
          <Entry key={place} item={item} onClose={onClose} />
        ))}
      </BaseMenu.Popup>
    </BaseMenu.Positioner>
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
      return <BaseMenu.Separator className="line" />;
    case 'label':
      return <div className="heading">{item.label}</div>;
    case 'custom':
      return item.render();
    default:
      return <MenuItem item={item} onClose={onClose} />;
  }
}

const anchorWidth = (anchor: Anchor): number => {
  const rect = anchorRect(anchor);
  return 'width' in rect ? Math.round(rect.width) : WIDTH;
};

/**
 * Base UI can flip a menu or keep it in the window, not both one after the other. So it gets the finished
 * place as its anchor, and asks again whenever the menu changes its size.
 */
function usePlace(
  menu: RefObject<HTMLElement | null>,
  { anchor, align, side }: Pick<MenuProps, 'anchor' | 'align' | 'side'>,
) {
  return useMemo(() => {
    // A menu whose rows grow fewer stays where it is: its search field must not move while somebody types.
    let height = 0;
    return {
      getBoundingClientRect() {
        const element = menu.current;
        if (!element) return new DOMRect();
        height = Math.max(height, element.offsetHeight);
        const size = { width: element.offsetWidth, height };
        const room = { width: window.innerWidth, height: window.innerHeight };
        const { left, top, origin } = placeMenu(anchorRect(anchor), size, room, side, align);
        element.style.setProperty('transform-origin', origin);
        return new DOMRect(left, top);
      },
    };
  }, [menu, anchor, align, side]);
}

/** At once, where Base UI would wait for a frame: keys pressed until then would go to the page. */
function useMenuFocus(menu: RefObject<HTMLElement | null>, trigger: HTMLElement | null) {
  const [home] = useState(() => placeToReturn(trigger));
  const [before] = useState(() => document.activeElement);

  useLayoutEffect(() => {
    const element = menu.current;
    if (!element) return;
    const field = element.querySelector<HTMLElement>('input:not([type="range"])');
    const target = field ?? (isUsingKeyboard() ? menuStops(element)[0] : undefined) ?? element;
    target.focus({ preventScroll: true });
    return () => {
      const goBack = () => returnFocus(element, home, before);
      goBack();
      // What was chosen may have moved the opener to another place in its list, which takes the focus from it.
      queueMicrotask(goBack);
    };
  }, [menu, home, before]);
}
