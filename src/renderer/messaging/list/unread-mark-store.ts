/**
 * Up to where the open channel was read when it was opened: opening it marks it read at once, and the line above
 * the new messages has to stay. Only the open channel has a mark.
 */
import type { Id, Time } from '../../../domain/records.ts';
import { createStore } from '../../core/create-store.ts';
import {
  ClientStore,
  type ClientState,
  openChannelId,
  openChannelIdOf,
  registerStoreHooks,
} from '../../core/store/index.ts';

/** Up to where a channel was read when it was opened. */
export interface ReadMark {
  readId: Id;
  readAt: Time | null;
}

interface UnreadMarkState {
  marks: Record<Id, ReadMark | undefined>;
  clear(channelId: Id): void;
}

export const unreadMarkStore = createStore<UnreadMarkState>((set, get) => ({
  marks: {},
  clear(channelId) {
    if (get().marks[channelId]) set({ marks: {} });
  },
}));

/** The open channel, and whether its mark is settled: that takes the read states. */
let tracked: { channelId: Id | null; isDecided: boolean } = { channelId: null, isDecided: false };

ClientStore.subscribe((now, before) => {
  const channelId = openChannelIdOf(now);
  const isSame = channelId === tracked.channelId;
  if (isSame && tracked.isDecided) {
    // Nobody is looking: what comes from here on is new.
    if (channelId && now.readStatesLoaded && !isUnread(before, channelId) && isUnread(now, channelId)) {
      setMark(channelId, now);
    }
    return;
  }
  if (isSame && !now.readStatesLoaded) return;
  if (!isSame) unreadMarkStore.setState({ marks: {} });
  const isDecided = Boolean(channelId) && now.readStatesLoaded;
  tracked = { channelId, isDecided };
  if (!channelId || !isDecided) return;
  // The state from before the opening still knows that something was unread. Up to where it was read, both tell.
  if (isUnread(before, channelId) || isUnread(now, channelId)) setMark(channelId, now);
});

registerStoreHooks({
  markedUnread(channelId, readId, readAt) {
    if (channelId === openChannelId()) publish(channelId, { readId, readAt });
  },
});

function setMark(channelId: Id, { readStates, readAt }: ClientState): void {
  const readId = readStates[channelId];
  if (readId) publish(channelId, { readId, readAt: readAt[channelId] ?? (null as Time | null) });
}

const publish = (channelId: Id, mark: ReadMark): void =>
  unreadMarkStore.setState({ marks: { [channelId]: mark } });

const isUnread = ({ unread, dms }: ClientState, channelId: Id): boolean =>
  Boolean(unread[channelId] || dms[channelId]?.unread);
