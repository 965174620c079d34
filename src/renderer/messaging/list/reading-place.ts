/**
 * Where the reader is in the list of one channel, and what keeps them there: at the bottom the list follows what
 * is new; further up everything that is read stays where it is, whatever comes, grows or goes above it.
 */
import type { Id } from '../../../domain/records.ts';
import { ClientStore, setChannelAtBottom } from '../../core/store/index.ts';
import { findRow, flashRow } from '../shared/find-row.ts';
import { canGlide, glide } from '../shared/glide.ts';
import { markUserScroll, userScrolledRecently } from '../shared/user-scroll.ts';
import { type Anchor, anchorsInView, offset, shiftOf } from './anchors.ts';
import { moveAmongRows } from './row-keys.ts';

/** Less than this from the end is the bottom. */
const BOTTOM_PX = 40;
/** The next page is loaded when its edge comes this near. */
const PAGE_TRIGGER_PX = 800;
/** The pause after a page that couldn't be loaded: the list moves when its place closes, and would ask again at once. */
const PAGE_RETRY_MS = 3000;
/** In list heights. */
const FAR = 1.5;
const SMOOTH_WITHIN = 3;
const REPLY_CLEARANCE_PX = 8;

export class ReadingPlace {
  /** Null while the list isn't in the page. */
  list: HTMLElement | null = null;
  isAtBottom = true;
  /** What is read, while that isn't the bottom. */
  private anchors: readonly Anchor[] = [];
  /** How far down the list was scrolled when the place was last taken. */
  private scrollTop = 0;
  /** The oldest message when a page was last asked for to fill the list. */
  private filledFrom: Id | undefined;
  private isWaitingToRetry = false;
  private isPointerHeld = false;
  /** A smooth way to the end is under way. */
  private isReturning = false;
  private readonly channelId: Id;
  private readonly showFar: (isFar: boolean) => void;

  constructor(channelId: Id, showFar: (isFar: boolean) => void) {
    this.channelId = channelId;
    this.showFar = showFar;
  }

  /** For the list's `ref`: from now on the place is kept, until the function that it returns is called. */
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
    list.addEventListener('keydown', moveAmongRows, { signal });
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

    // Also for what changes by itself: pictures and cards that arrive, or don't.
    const sizes = new ResizeObserver(() => this.hold());
    sizes.observe(list);
    if (list.firstElementChild) sizes.observe(list.firstElementChild);

    return () => {
      listening.abort();
      sizes.disconnect();
      this.list = null;
      setChannelAtBottom(this.channelId, true);
    };
  };

  /**
   * To be called on every scroll event, with whether all rows are there: until then the edge is nearer than it will be.
   * Returns whether the reader just came back to the bottom.
   */
  onMessageListScroll(isDrawn: boolean): boolean {
    const { list } = this;
    if (!list) return false;
    const distance = distanceToEnd(list);
    const hasNewer = this.hasNewer();
    if (distance >= BOTTOM_PX && this.follows()) {
      if (this.isReturning) return false;
      // The content grew; nobody scrolled up. A click or a key may just have opened an editor there.
      const isHigher = list.scrollTop < this.scrollTop;
      // While the end stays where it is, somebody has: the browser's search and screen readers press no keys here.
      const hasEndMoved = Math.abs(list.scrollTop + distance - this.scrollTop) >= 1;
      if (!isHigher || (hasEndMoved && !this.isPointerHeld && !userScrolledRecently())) {
        this.toEnd();
        return false;
      }
    }
    this.isReturning = false;
    // The list went to its end by itself: nobody is on the way to what is older.
    const isLed = this.follows() && list.scrollTop === this.scrollTop;
    const isAtBottom = distance < BOTTOM_PX && !hasNewer;
    const cameBack = isAtBottom && !this.isAtBottom;
    this.setAtBottom(isAtBottom);
    if (isAtBottom) this.showFar(false);
    else this.hold();
    if (!isLed && isDrawn) this.loadNearEdge(distance);
    return cameBack;
  }

  /** Stays where the reader is. To be called after the rows have changed, before the page is painted. */
  hold(): void {
    const { list } = this;
    if (!list) return;
    if (this.follows()) {
      this.toEnd();
      this.stayWithEditor(list);
    } else {
      const shift = shiftOf(this.anchors, list);
      // Where the content has become too short, the browser has already pulled the view up.
      const wasPulled = list.scrollTop < this.scrollTop && distanceToEnd(list) < 1;
      if (shift) list.scrollTop = (wasPulled ? this.scrollTop : list.scrollTop) + shift;
      this.anchor(list);
    }
    this.fill(list);
  }

  setAtBottom(isAtBottom: boolean): void {
    if (isAtBottom === this.isAtBottom) return;
    this.isAtBottom = isAtBottom;
    this.anchors = [];
    setChannelAtBottom(this.channelId, isAtBottom);
  }

  /** Back to the newest message that is loaded. */
  returnToEnd(): void {
    const { list } = this;
    this.setAtBottom(true);
    this.showFar(false);
    if (!list || this.hasNewer()) return;
    if (!canGlide() || distanceToEnd(list) >= SMOOTH_WITHIN * list.clientHeight) {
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
    this.anchor(list);
    flashRow(row);
    return true;
  }

  /** Leaves the bottom for an element, which then stands this far below the top of the list. */
  showBelowTop(element: HTMLElement, gap: number, isSmooth: boolean): void {
    const { list } = this;
    if (!list) return;
    this.setAtBottom(false);
    markUserScroll();
    const go = (behavior: ScrollBehavior) => list.scrollBy({ top: offset(element, list) - gap, behavior });
    if (isSmooth) glide(list, go);
    else go('instant');
    this.anchor(list);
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
    this.anchor(list);
  }

  private anchor(list: HTMLElement): void {
    this.anchors = anchorsInView(list);
    this.scrollTop = list.scrollTop;
    this.showFar(distanceToEnd(list) > FAR * list.clientHeight);
  }

  /** Whoever writes in a message sees it: the list follows only until that would go out at the top. */
  private stayWithEditor(list: HTMLElement): void {
    const editor = list.querySelector('.message-editor :focus');
    const above = editor ? offset(editor, list) - REPLY_CLEARANCE_PX : 0;
    if (above >= 0) return;
    this.setAtBottom(false);
    list.scrollTop += above;
    this.anchor(list);
  }

  private toEnd(): void {
    if (!this.list || this.isReturning) return;
    this.list.scrollTop = this.list.scrollHeight;
    this.scrollTop = this.list.scrollTop;
  }

  /** Where nothing can be scrolled, nobody could ask for more. Once for each page: it may fail. */
  private fill(list: HTMLElement): void {
    const window = ClientStore.getState().messages[this.channelId];
    const oldest = window?.items[0]?.id;
    if (!oldest || window.loading || window.hasNewer || oldest === this.filledFrom) return;
    if (list.scrollHeight > list.clientHeight) return;
    this.filledFrom = oldest;
    this.loadNearEdge(0);
  }

  private loadNearEdge(distance: number): void {
    const { messages, loadMessages } = ClientStore.getState();
    const window = messages[this.channelId];
    // The newest ones are being loaded again: that moves nothing, and nobody may scroll once more after it.
    if (window?.loading === 'latest' && !this.follows())
      void loadMessages(this.channelId).then(() => this.lookAgain());
    if (!window || window.loading || this.isWaitingToRetry) return;
    const loaded = () => {
      if (ClientStore.getState().messages[this.channelId]?.items === window.items) this.retryLater();
    };
    if (this.list!.scrollTop < PAGE_TRIGGER_PX && window.hasMore)
      void loadMessages(this.channelId, 'older').then(loaded);
    else if (distance < PAGE_TRIGGER_PX && window.hasNewer)
      void loadMessages(this.channelId, 'newer').then(loaded);
  }

  private retryLater(): void {
    this.isWaitingToRetry = true;
    setTimeout(() => {
      this.isWaitingToRetry = false;
      this.lookAgain();
    }, PAGE_RETRY_MS);
  }

  private lookAgain(): void {
    if (this.list) this.loadNearEdge(distanceToEnd(this.list));
  }

  private follows = (): boolean => this.isAtBottom && !this.hasNewer();

  private hasNewer = (): boolean => Boolean(ClientStore.getState().messages[this.channelId]?.hasNewer);
}

export const distanceToEnd = (list: HTMLElement): number =>
  list.scrollHeight - list.scrollTop - list.clientHeight;
