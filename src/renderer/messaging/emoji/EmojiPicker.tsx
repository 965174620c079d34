/*
 * Opens the emoji picker in a portal, with a second tab for GIFs when the caller takes them and
 * they are on offer. It holds no open state: each way out calls `onClose`, and the caller must
 * unmount it. Layout effects move the focus and set the position before the first paint, and
 * unmounting hands the focus back.
 */
import { Tabs } from '@base-ui/react/tabs';
import { type RefObject, useLayoutEffect, useRef, useState } from 'react';
import { createPortal } from 'react-dom';
import { joinClassNames } from '../../core/classes.ts';
import { hasScreenKeyboard } from '../../core/hands.ts';
import { uiStore } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import {
  type Anchor,
  anchorRect,
  containedEvents,
  isNarrowLayout,
  OPEN_DIALOG,
  portalRoot,
  returnFocus,
  useDismiss,
  useZIndex,
  ZLayer,
} from '../../shell/kit/index.ts';
import { placeMenu } from '../../shell/kit/menu-placement.ts';
import { useModalKeys } from '../../shell/kit/modal-focus.ts';
import type { Slots } from '../../shell/slot-types.ts';
import { pushRecentEmoji } from '../reactions/recent-emoji.ts';
import './emoji-picker.css';
import { EmojiTab } from './EmojiTab.tsx';
import { gifOfferStore } from './gif-offer.ts';
import { GifTab } from './GifTab.tsx';

/** Open as long as it is mounted: at its anchor, or as a sheet from below in a narrow window. */
export function EmojiPicker({ anchor, unicodeOnly = false, onPick, onGif, onClose }: Slots['emojiPicker']) {
  const layer = useRef<HTMLDivElement>(null);
  const box = useRef<HTMLDivElement>(null);
  const z = useZIndex(60);
  // Read once at mount, so resizing the window doesn't turn an open sheet into a popover or back.
  const [isSheet] = useState(isNarrowLayout);
  const hasGifs = gifOfferStore(({ gifs }) => gifs);
  // The anchor may also be a bare point, which has no element to pass on as the opener.
  const opener = anchor instanceof Element ? anchor : null;
  useDismiss(layer, onClose, opener);
  useModalKeys(box, true, onClose);
  useFocus(box);
  usePlace(box, anchor, isSheet);

  // Only emoji enter the recent list; a picked GIF goes straight to `onGif`.
  const pickEmoji = (emoji: string) => {
    pushRecentEmoji(emoji);
    onPick(emoji);
    onClose();
  };
  const openManager = () => {
    onClose();
    uiStore.getState().openSettings('emojis');
  };
  // The settings would open behind a dialog.
  const canManage = !opener?.closest(OPEN_DIALOG);
  // Made once and used in either layout below, so the emoji tab behaves the same with and without
  // the tab bar.
  const emojiTab = (
    <EmojiTab unicodeOnly={unicodeOnly} onPick={pickEmoji} onManage={canManage ? openManager : undefined} />
  );

  return createPortal(
    <ZLayer z={z}>
      <div
        ref={layer}
        className={joinClassNames('fixed', isSheet && 'inset-0')}
        style={{ zIndex: z }}
        {...containedEvents}
      >
        {isSheet && <div aria-hidden className="kit-scrim" onClick={onClose} />}
        <div
          ref={box}
          role="dialog"
          aria-modal
          tabIndex={-1}
          aria-label={translate('Emoji seç')}
          data-emoji-picker
          data-under-toasts
          className={joinClassNames('emoji-picker kit-menu', isSheet ? 'sheet' : 'popover')}
        >
          {onGif && hasGifs ? (
            <Tabs.Root defaultValue="emoji" className="contents">
              <Tabs.List activateOnFocus aria-label={translate('Seçici')} className="kit-segmented">
                <Tabs.Tab value="emoji">{translate('Emoji')}</Tabs.Tab>
                <Tabs.Tab value="gif">GIF</Tabs.Tab>
              </Tabs.List>
              <Tabs.Panel value="emoji" tabIndex={-1}>
                {emojiTab}
              </Tabs.Panel>
              <Tabs.Panel value="gif" tabIndex={-1}>
                <GifTab
                  onPick={({ url }) => {
                    onGif(url);
                    onClose();
                  }}
                />
              </Tabs.Panel>
            </Tabs.Root>
          ) : (
            emojiTab
          )}
        </div>
      </div>
    </ZLayer>,
    portalRoot(),
  );
}

/** Begins in the search field, except on a phone. */
function useFocus(box: RefObject<HTMLElement | null>): void {
  // `box` is a stable ref, so this runs once per mount. Run again, it would take `before` from
  // inside the picker and lose the place to return to.
  useLayoutEffect(() => {
    const element = box.current!;
    // A menu that has turned into the picker gave the focus back just now: so not asked any earlier.
    const before = document.activeElement;
    // With a screen keyboard the box itself takes the focus, which its `tabIndex` of -1 allows.
    // `preventScroll` keeps the page still, since the box isn't placed yet: `usePlace` runs after
    // this.
    const field = hasScreenKeyboard() ? null : element.querySelector('input');
    (field ?? element).focus({ preventScroll: true });
    return () => returnFocus(element, before);
  }, [box]);
}

/** Under the anchor, their right edges in line; above it where there is no room. */
function usePlace(box: RefObject<HTMLElement | null>, anchor: Anchor, isSheet: boolean): void {
  useLayoutEffect(() => {
    const element = box.current;
    // A sheet gets no inline position, which leaves its place to the style sheet.
    if (!element || isSheet) return;
    // Offset sizes ignore transforms, so a scaling animation on opening wouldn't falsify the
    // measure.
    const { offsetWidth: width, offsetHeight: height } = element;
    // A point becomes a rectangle without width or height: at 300, 200 its left and right edges
    // are both 300, so the picker's right edge is lined up with the point itself.
    const rect = anchor instanceof Element ? anchorRect(anchor) : new DOMRect(anchor.x, anchor.y);
    const room = { width: window.innerWidth, height: window.innerHeight };
    const { left, top, origin } = placeMenu(rect, { width, height }, room, 'bottom', 'end');
    Object.assign(element.style, { left: `${left}px`, top: `${top}px`, transformOrigin: origin });
  }, [box, anchor, isSheet]);
}
