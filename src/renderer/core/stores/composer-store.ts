/** What is being written: replies, edits, and who else is typing. */
import { useMemo } from 'react';
import type { Id, Message } from '../../../domain/records.ts';
import { createStore } from '../create-store.ts';
import { KeyedListeners, useKeyed } from '../keyed-listeners.ts';
import { steadyNow } from '../server-time.ts';
import { holdWork } from '../unfinished.ts';
import { emptyOnSignOut } from './sign-out.ts';

interface ComposerState {
  /** The message being answered, by channel. */
  replyTo: Record<Id, Message | null>;
  /** The message being edited. */
  editing: Id | null;
  /**
   * By channel and user: until when it counts, in milliseconds. People type all the time, so this changes in place and
   * tells only `useTyping`.
   */
  typing: Record<Id, Record<Id, number> | undefined>;
  /** The message that the chat shall jump to. */
  focus: { channelId: Id; messageId: Id } | null;
  setFocus(focus: ComposerState['focus']): void;
  setReply(channelId: Id, message: Message | null): void;
  setEditing(messageId: Id | null): void;
  typingStart(channelId: Id, userId: Id): void;
  typingStop(channelId: Id, userId: Id): void;
}

/** By channel. */
const typingListeners = new KeyedListeners();

/** The ids of who is typing in a channel, in the order in which they began. */
export function useTyping(channelId: Id): readonly Id[] {
  const ids = useKeyed(typingListeners, channelId, () =>
    Object.keys(composerStore.getState().typing[channelId] ?? {}).join(' '),
  );
  return useMemo(() => (ids ? ids.split(' ') : []), [ids]);
}

export const TYPING_TTL_MS = 8000;
const SWEEP_MS = 1000;

const empty = () => ({ replyTo: {}, editing: null, typing: {}, focus: null });

export const composerStore = createStore<ComposerState>((set, get) => ({
  ...empty(),
  setFocus: (focus) => set({ focus }),
  setReply: (channelId, message) => set(({ replyTo }) => ({ replyTo: { ...replyTo, [channelId]: message } })),
  setEditing: (messageId) => set({ editing: messageId }),
  typingStart(channelId, userId) {
    const { typing } = get();
    const until = steadyNow() + TYPING_TTL_MS;
    (typing[channelId] ??= {})[userId] = until;
    typingListeners.tell([channelId]);
    sweepTyping();
  },
  typingStop(channelId, userId) {
    const { typing } = get();
    if (typing[channelId]?.[userId] === undefined) return;
    delete typing[channelId][userId];
    typingListeners.tell([channelId]);
  },
}));

emptyOnSignOut(() => {
  composerStore.setState(empty());
  typingListeners.tellAll();
});

holdWork(() => {
  const { editing, replyTo } = composerStore.getState();
  return editing !== null || Object.values(replyTo).some(Boolean);
});

let sweep: ReturnType<typeof setTimeout> | undefined;

/** Removes who stopped typing without saying so, each second while anybody is typing. */
function sweepTyping(): void {
  sweep ??= setTimeout(() => {
    sweep = undefined;
    const now = steadyNow();
    const { typing } = composerStore.getState();
    let isAnybodyLeft = false;
    for (const [channelId, people = {}] of Object.entries(typing)) {
      const gone = Object.keys(people).filter((userId) => people[userId]! <= now);
      for (const userId of gone) delete people[userId];
      if (gone.length) typingListeners.tell([channelId]);
      if (Object.keys(people).length) isAnybodyLeft = true;
      else delete typing[channelId];
    }
    if (isAnybodyLeft) sweepTyping();
  }, SWEEP_MS);
}
