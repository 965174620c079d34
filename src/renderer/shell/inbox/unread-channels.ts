/** Which channels wait to be read, the most urgent first. */
import { useState } from 'react';
import { useShallow } from 'zustand/react/shallow';
import type { Id } from '../../../domain/records.ts';
import {
  isPlaceMuted,
  mentionCountWithPosts,
  type NotifySettings,
  notifyStore,
} from '../../core/notices/index.ts';
import { type ClientState, ClientStore } from '../../core/store/index.ts';
import { serversInRailOrder } from '../rail/index.ts';

const MAX_CHANNELS = 30;

type Marks = Pick<ClientState, 'unread' | 'mentions' | 'knownChannels' | 'dms'>;
type Mutes = Pick<NotifySettings, 'servers' | 'channels'>;

/**
 * As they were when the inbox opened: what is read since goes, and nothing comes, so that no row moves away from
 * under the pointer.
 */
export function useInboxUnreadChannels(): Id[] {
  const [atOpening] = useState(() => {
    const state = ClientStore.getState();
    return inboxUnreadChannels(
      state,
      notifyStore.getState(),
      serversInRailOrder(state.servers).map(({ id }) => id),
    );
  });
  return ClientStore(
    useShallow(({ unread, mentions }) => atOpening.filter((id) => unread[id] || mentions[id])),
  );
}

export function inboxUnreadChannels(state: Marks, mutes: Mutes, serverOrder: readonly Id[]): Id[] {
  const { unread, mentions, knownChannels, dms } = state;
  return [...new Set([...Object.keys(unread), ...Object.keys(mentions)])]
    .flatMap((id) => {
      const known = knownChannels[id];
      // A post stands in the group of its forum.
      if (!known || known.voice || dms[id] || (known.forum && unread[known.forum])) return [];
      const calls = known.isForum ? mentionCountWithPosts(state, id) : (mentions[id] ?? 0);
      if (!calls && isPlaceMuted(id, known, mutes)) return [];
      return [{ id, calls, place: Math.max(0, serverOrder.indexOf(known.server_id)) }];
    })
    .toSorted((a, b) => b.calls - a.calls || a.place - b.place)
    .slice(0, MAX_CHANNELS)
    .map(({ id }) => id);
}
