/** What is being written: replies, edits, and who else is typing. */
import type { Id, Message } from '../../../domain/records.ts';
import { createStore } from '../create-store.ts';
import { emptyOnSignOut } from './sign-out.ts';

export interface ComposerState {
  /** The message being answered, by channel. */
  replyTo: Record<Id, Message | null>;
  /** The message being edited. */
  editing: Id | null;
  /**
   * By channel and user: until when it counts, in milliseconds. People type all the time, so this changes in place:
   * compare what is in it, not the records.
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
    const until = Date.now() + TYPING_TTL_MS;
    (typing[channelId] ??= {})[userId] = until;
    set({ typing });
    sweepTyping();
  },
  typingStop(channelId, userId) {
    const { typing } = get();
    if (typing[channelId]?.[userId] === undefined) return;
    delete typing[channelId][userId];
    set({ typing });
  },
}));

emptyOnSignOut(() => composerStore.setState(empty()));

let sweep: ReturnType<typeof setTimeout> | undefined;

/** Removes who stopped typing without saying so, each second while anybody is typing. */
export function sweepTyping(): void {
  sweep ??= setTimeout(() => {
    sweep = undefined;
    const now = Date.now();
    const { typing } = composerStore.getState();
    const people = Object.values(typing).flatMap((channel = {}) => Object.values(channel));
    if (people.some((until) => until <= now)) {
      composerStore.setState({
        typing: Object.fromEntries(
          Object.entries(typing).map(([channelId, channel = {}]) => [
            channelId,
            Object.fromEntries(Object.entries(channel).filter(([, until]) => until > now)),
          ]),
        ),
      });
    }
    if (people.some((until) => until > now)) sweepTyping();
  }, SWEEP_MS);
}
