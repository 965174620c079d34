/** The line above the first new message: where it stands, how to get there, and when the reader has seen it. */
import { useCallback, useEffect, useLayoutEffect, useMemo, useRef, useState } from 'react';
import { ClientStore, isPlaceSeen, type MessageWindow } from '../../core/store/index.ts';
import { coverStore } from '../../core/stores/index.ts';
import { say } from '../../core/say.ts';
import { translate } from '../../core/translate.ts';
import { toast } from '../../shell/kit/index.ts';
import type { ReadMark } from './unread-mark-store.ts';
import { findFirstUnread, type FirstUnread } from './first-unread.ts';
import { loadUntilUnread } from './load-until-unread.ts';
import { offset } from './anchors.ts';
import type { ReadingPlace } from './reading-place.ts';
import { unreadMarkStore } from './unread-mark-store.ts';

/** Space kept above the line when the list goes there. */
const UNREAD_DIVIDER_OFFSET = 12;
const EDGE_PX = 4;

interface UnreadDivider {
  /** The message above which the line stands. */
  firstId: string | null;
  /** What the bar at the top says; null: no bar. */
  count: string | null;
  jump(): void;
  markRead(): void;
  onScroll(cameToBottom: boolean): void;
  dismiss(): void;
}

export function useUnreadDivider(
  channelId: string,
  history: MessageWindow,
  place: ReadingPlace,
): UnreadDivider {
  const mark = unreadMarkStore(({ marks }) => marks[channelId]);
  const first = useMemo(() => findFirstUnread(history, mark), [history, mark]);
  const [seenMark, setSeenMark] = useState<ReadMark>();
  const [isAbove, setAbove] = useState(false);
  const wasOpened = useRef(false);
  const jumping = useRef({ isLoading: false, isArriving: false });

  const dismiss = useCallback(() => {
    setSeenMark(mark);
    // Whoever goes elsewhere meanwhile isn't fetched back.
    jumping.current.isArriving = false;
  }, [mark]);

  const look = useCallback(() => {
    const line = findDivider(place.list);
    if (!line) return setAbove(false);
    const { top, bottom } = line.getBoundingClientRect();
    const box = place.list!.getBoundingClientRect();
    setAbove(bottom < box.top + EDGE_PX);
    if (top >= box.top && bottom <= box.bottom && isPlaceSeen()) dismiss();
  }, [place, dismiss]);

  const isSettled = history.loaded && !history.loading;
  useLayoutEffect(() => {
    if (!isSettled) return;
    const line = findDivider(place.list);
    const isFirstTime = !wasOpened.current;
    // At the start of the page the messages may be there before anybody knows what was read.
    wasOpened.current = line !== null || ClientStore.getState().readStatesLoaded;
    if (isFirstTime && (line || first.isBeyond)) {
      say(translate('{count} yeni mesaj', { count: countText(first), n: first.count }));
    }
    const isHidden = line && offset(line, place.list!) < UNREAD_DIVIDER_OFFSET;
    if (line && (jumping.current.isArriving || (isFirstTime && isHidden))) {
      jumping.current.isArriving = false;
      place.showBelowTop(line, UNREAD_DIVIDER_OFFSET, false);
    }
    // Whether the line is out of sight shows only once it is there.
    // oxlint-disable-next-line react/set-state-in-effect
    look();
  }, [isSettled, history.items, first, place, look]);

  useEffect(() => {
    addEventListener('focus', look);
    const stop = coverStore.subscribe(look);
    return () => {
      removeEventListener('focus', look);
      stop();
    };
  }, [look]);

  async function jump(): Promise<void> {
    const line = findDivider(place.list);
    if (line) return place.showBelowTop(line, UNREAD_DIVIDER_OFFSET, true);
    if (!mark || jumping.current.isLoading) return;
    jumping.current = { isLoading: true, isArriving: true };
    const isFound = await loadUntilUnread(channelId, mark);
    jumping.current.isLoading = false;
    if (isFound) return;
    jumping.current.isArriving = false;
    toast(translate('Okunmamışların başı bulunamadı.'));
    unreadMarkStore.getState().clear(channelId);
  }

  const isShown = mark && mark !== seenMark && ((first.id && isAbove) || first.isBeyond);
  return {
    firstId: first.id,
    count: isShown ? countText(first) : null,
    jump: () => void jump(),
    markRead() {
      unreadMarkStore.getState().clear(channelId);
      ClientStore.getState().releaseUnread(channelId);
    },
    onScroll(cameToBottom) {
      if (cameToBottom) dismiss();
      look();
    },
    dismiss,
  };
}

const countText = ({ count, isBeyond }: FirstUnread): string => `${count}${isBeyond ? '+' : ''}`;

const findDivider = (list: HTMLElement | null): HTMLElement | null =>
  list?.querySelector<HTMLElement>('[data-new-messages]') ?? null;
