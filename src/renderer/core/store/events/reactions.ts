import type { ServerFrames } from '../../../../domain/frames.ts';
import type { Id, Message, Reaction } from '../../../../domain/records.ts';
import type { EventHandlers } from './event-handlers.ts';
import { updateMessage } from './messages.ts';

type ReactionChange = ServerFrames['reaction_add'];

export const reactionEvents: EventHandlers = {
  reaction_add: (state, change) =>
    updateMessage(state, change.channel_id, change.message_id, (message) =>
      changeReaction(message, change, state.me?.id, 1),
    ),
  reaction_remove: (state, change) =>
    updateMessage(state, change.channel_id, change.message_id, (message) =>
      changeReaction(message, change, state.me?.id, -1),
    ),
};

function changeReaction(message: Message, change: ReactionChange, myId: Id | undefined, by: 1 | -1): Message {
  const { reactions = [] } = message;
  const mine = change.user_id === myId;
  const place = reactions.findIndex(({ emoji }) => emoji === change.emoji);
  const old: Reaction = reactions[place] ?? { emoji: change.emoji, count: 0, me: false };
  const me = mine ? by > 0 : old.me;
  // My own reaction shows before the server confirms it: the echo must not count twice.
  const count = change.count ?? (mine && old.me === me ? old.count : old.count + by);
  if (count < 0 || (count === old.count && me === old.me)) return message;
  const next = { ...old, count, me };
  if (place < 0) return { ...message, reactions: [...reactions, next] };
  return { ...message, reactions: count ? reactions.with(place, next) : reactions.toSpliced(place, 1) };
}
