/**
 * Where the reader is in the list of one channel, and what keeps them there: at the bottom the list follows what
 * is new; further up the first visible message stays where it is, whatever comes above it.
 */
import type { Id } from '../../../domain/records.ts';
import { ClientStore, setChannelAtBottom } from '../../core/store/index.ts';
import { findRow, flashRow } from '../shared/find-row.ts';
import { isReducedMotion } from '../shared/reduced-motion.ts';
import { markUserScroll, userScrolledRecently } from '../shared/user-scroll.ts';

/** Less than this from the end is the bottom. */
const BOTTOM_PX = 40;
/** The next page is loaded when its edge comes this near. */
const PAGE_TRIGGER_PX = 800;
/** In list heights. */
const FAR = 1.5;
const SMOOTH_WITHIN = 3;
const REPLY_CLEARANCE_PX = 8;

interface VisibleRow {
  id: Id;
  /** Pixels below the top of the list. */
  top: number;
}

export class ReadingPlace {
  /** Null while the list isn't in the page. */
  list: HTMLElement | null = null;
  isAtBottom = true;
  /** Seen after the last scrolling, and right before the rows last changed. */
  private scrolledTo: VisibleRow | undefined;
  private before: VisibleRow | undefined;
  private frame = 0;
  private isPointerHeld = false;
  /** A smooth way to the end is under way. */
  private isReturning = false;
  private readonly channelId: Id;
  private readonly showFar: (isFar: boolean) => void;

  constructor(channelId: Id, showFar: (isFar: boolean) => void) {
    this.channelId = channelId;
    this.showFar = showFar;
  }

  /** For the list's `ref`: from now on the place is kept, until the function that it answers is called. */
  readonly attach = (list: HTMLElement | null): (() => void) | undefined => {
    if (!list) return undefined;
    this.list = list;
    setChannelAtBottom(this.channelId, true);
    const listening = new AbortController();
    const { signal } = listening;
    const userScrolls = () => {
      this.isReturning = false;
      markUserScroll();
    };
    const letGo = () => {
      if (!this.isPointerHeld) return;
      this.isPointerHeld = false;
      markUserScroll();
    };
    list.addEventListener('wheel', userScrolls, { passive: true, signal });
    list.addEventListener('touchmove', userScrolls, { passive: true, signal });
    list.addEventListener('keydown', userScrolls, { signal });
    list.addEventListener(
      'pointerdown',
      () => {
        this.isPointerHeld = true;
        userScrolls();
      },
      { signal },
    );
    list.addEventListener(
      'scrollend',
      () => {
        if (!this.isReturning) return;
        this.isReturning = false;
        // More may have come meanwhile.
        if (this.follows()) this.toEnd();
      },
      { signal },
    );
    window.addEventListener('pointerup', letGo, { signal });
    window.addEventListener('pointercancel', letGo, { signal });

    let size = '';
    const sizes = new ResizeObserver(() => {
      const nextSize = `${list.clientWidth} ${list.clientHeight}`;
      if (this.follows()) this.toEnd();
      else if (size && size !== nextSize) this.restore(this.scrolledTo);
      size = nextSize;
    });
    sizes.observe(list);
    if (list.firstElementChild) sizes.observe(list.firstElementChild);

    return () => {
      listening.abort();
      sizes.disconnect();
      cancelAnimationFrame(this.frame);
      this.frame = 0;
      this.list = null;
      setChannelAtBottom(this.channelId, true);
    };
  };

  /** To be called on every scroll event. Answers whether the reader just came back to the bottom. */
  scrolled(): boolean {
    const { list } = this;
    if (!list) return false;
    const distance = distanceToEnd(list);
    const hasNewer = this.hasNewer();
    if (distance >= BOTTOM_PX && this.follows()) {
      if (this.isReturning) return false;
      // The content grew; nobody scrolled.
      if (!this.isPointerHeld && !userScrolledRecently()) {
        this.toEnd();
        return false;
      }
    }
    this.isReturning = false;
    const isAtBottom = distance < BOTTOM_PX && !hasNewer;
    const cameBack = isAtBottom && !this.isAtBottom;
    this.setAtBottom(isAtBottom);
    if (!isAtBottom) this.rememberSoon();
    this.showFar(distance > FAR * list.clientHeight);
    this.loadNearEdge(distance);
    return cameBack;
  }

  /** To be called right before the rows change. */
  look(): void {
    this.before = this.list && !this.isAtBottom ? firstVisibleRow(this.list) : undefined;
  }

  /** To be called after the rows have changed, before the page is painted. */
  settle(): void {
    if (this.follows()) this.toEnd();
    else this.restore(this.before);
  }

  setAtBottom(isAtBottom: boolean): void {
    if (isAtBottom === this.isAtBottom) return;
    this.isAtBottom = isAtBottom;
    setChannelAtBottom(this.channelId, isAtBottom);
  }

  /** Back to the newest message that is loaded. */
  returnToEnd(): void {
    const { list } = this;
    this.setAtBottom(true);
    this.showFar(false);
    if (!list || this.hasNewer()) return;
    if (isReducedMotion() || distanceToEnd(list) >= SMOOTH_WITHIN * list.clientHeight) {
      this.toEnd();
      return;
    }
    this.isReturning = true;
    list.scrollTo({ top: list.scrollHeight, behavior: 'smooth' });
  }

  /** Shows the row in the middle and lights it up; false when it isn't there. */
  centre(messageId: Id): boolean {
    const { list } = this;
    const row = list && findRow(messageId, list);
    if (!row) return false;
    list.scrollTop += offset(row, list) - (list.clientHeight - row.offsetHeight) / 2;
    this.setAtBottom(distanceToEnd(list) < BOTTOM_PX && !this.hasNewer());
    this.rememberSoon();
    flashRow(row);
    return true;
  }

  /** Leaves the bottom for an element, which then stands this far below the top of the list. */
  showBelowTop(element: HTMLElement, gap: number, isSmooth: boolean): void {
    const { list } = this;
    if (!list) return;
    this.setAtBottom(false);
    markUserScroll();
    const top = list.scrollTop + offset(element, list) - gap;
    list.scrollTo({ top, behavior: isSmooth && !isReducedMotion() ? 'smooth' : 'instant' });
  }

  /** Scrolls a message out from under what covers the end of the list. */
  uncover(messageId: Id, cover: HTMLElement | null): void {
    const { list } = this;
    const row = list && !this.isAtBottom && findRow(messageId, list);
    if (!row) return;
    const edge = (cover ?? list).getBoundingClientRect();
    const overlap = row.getBoundingClientRect().bottom - (cover ? edge.top : edge.bottom);
    if (overlap <= 0) return;
    list.scrollTop += overlap + REPLY_CLEARANCE_PX;
    this.scrolledTo = firstVisibleRow(list);
  }

  private toEnd(): void {
    if (this.list && !this.isReturning) this.list.scrollTop = this.list.scrollHeight;
  }

  private restore(place: VisibleRow | undefined): void {
    const row = place && this.list && findRow(place.id, this.list);
    if (row) this.list!.scrollTop += offset(row, this.list!) - place.top;
  }

  private rememberSoon(): void {
    this.frame ||= requestAnimationFrame(() => {
      this.frame = 0;
      if (this.list && !this.isAtBottom) this.scrolledTo = firstVisibleRow(this.list);
    });
  }

  private loadNearEdge(distance: number): void {
    const { messages, loadMessages } = ClientStore.getState();
    const window = messages[this.channelId];
    if (!window || window.loading) return;
    if (this.list!.scrollTop < PAGE_TRIGGER_PX && window.hasMore) void loadMessages(this.channelId, 'older');
    else if (distance < PAGE_TRIGGER_PX && window.hasNewer) void loadMessages(this.channelId, 'newer');
  }

  private follows = (): boolean => this.isAtBottom && !this.hasNewer();

  private hasNewer = (): boolean => Boolean(ClientStore.getState().messages[this.channelId]?.hasNewer);
}

export const distanceToEnd = (list: HTMLElement): number =>
  list.scrollHeight - list.scrollTop - list.clientHeight;

/** How far an element's top is below the top of the list. */
export const offset = (element: Element, list: Element): number =>
  element.getBoundingClientRect().top - list.getBoundingClientRect().top;

function firstVisibleRow(list: HTMLElement): VisibleRow | undefined {
  const top = list.getBoundingClientRect().top;
  for (const row of list.querySelectorAll<HTMLElement>('[data-mid]')) {
    const box = row.getBoundingClientRect();
    if (box.bottom > top) return { id: row.dataset.mid!, top: box.top - top };
  }
  return undefined;
}
