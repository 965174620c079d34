import type { Id } from '../../../domain/records.ts';
import type { MessageWindow } from '../../core/store/index.ts';
import type { ReadMark } from './unread-mark-store.ts';

export interface FirstUnread {
  /** The message above which the line stands. */
  id: Id | null;
  /** How many of the loaded messages are new. */
  count: number;
  /** The first new message is older than all that is loaded. */
  isBeyond: boolean;
}

const NONE: FirstUnread = { id: null, count: 0, isBeyond: false };

/** Finds the first message that is newer than the mark. */
export function findFirstUnread(
  { items, loaded, hasMore, hasNewer }: Pick<MessageWindow, 'items' | 'loaded' | 'hasMore' | 'hasNewer'>,
  mark: ReadMark | undefined,
): FirstUnread {
  if (!mark) return NONE;
  const readAt = mark.readAt ?? items.find(({ id }) => id === mark.readId)?.created_at;
  const newer = readAt ? items.findIndex(({ created_at }) => created_at > readAt) : 0;
  const first = newer < 0 ? items.length : newer;
  return {
    // The oldest loaded message may have unread ones before it.
    id: readAt && (first > 0 || !hasMore) ? (items[first]?.id ?? null) : null,
    count: items.length - first,
    isBeyond: loaded && items.length > 0 && first === 0 && hasMore && !hasNewer,
  };
}
