import type { Id } from '../../../domain/records.ts';
import { ClientStore } from '../../core/store/index.ts';
import type { ReadMark } from './unread-mark-store.ts';

const UNREAD_LOAD_MAX_PAGES = 20;

/** Loads history until the first unread message is there. False when it can't be reached. */
export async function loadUntilUnread(channelId: Id, { readId, readAt }: ReadMark): Promise<boolean> {
  const { loadAround, loadMessages } = ClientStore.getState();
  if (await loadAround(channelId, readId)) return true;
  // The message is gone; its time still tells the place.
  if (!readAt) return false;
  for (let page = 0; page < UNREAD_LOAD_MAX_PAGES; page += 1) {
    const window = ClientStore.getState().messages[channelId];
    if (!window?.loaded) return false;
    const oldest = window.items[0];
    if (!oldest || oldest.created_at <= readAt || !window.hasMore) return true;
    // A load that runs already is joined, whatever it loads.
    const wasLoading = window.loading;
    await loadMessages(channelId, 'older');
    const after = ClientStore.getState().messages[channelId];
    if (!wasLoading && after?.items[0]?.id === oldest.id && after.hasMore) return false;
  }
  return false;
}
