/*
 * Counts reactions up or down on a loaded message, and squares the server's count with a choice of
 * mine that it may not have yet. Adding and removing share changeReaction and differ only in the
 * sign they pass.
 */
import type { ServerFrames } from '../../../../domain/frames.ts';
import type { Id, Message, Reaction } from '../../../../domain/records.ts';
import { withOwnChange, withoutOwnChange } from '../../own-changes.ts';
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
  const isMine = change.user_id === myId;
  const place = reactions.findIndex(({ emoji }) => emoji === change.emoji);
  const old: Reaction = reactions[place] ?? { emoji: change.emoji, count: 0, me: false };
  const subject = `reaction ${message.id} ${change.emoji}` as const;
  const me = isMine ? withOwnChange(subject, by > 0) : old.me;
  // The server counts what it has of me, which may differ from what I have just chosen.
  const isCounted = withoutOwnChange(subject, me);
  // Told 4 while my new reaction isn't in it yet, this gives 4 + 1 - 0 = 5. Without a told count,
  // mine adds only the difference to what is shown already, so it isn't counted twice.
  const count =
    change.count === undefined
      ? old.count + (isMine ? Number(me) - Number(old.me) : by)
      : change.count + Number(me) - Number(isCounted);
  // Somebody else's removal of an unknown reaction gives 0 - 1 = -1, and is dropped.
  if (count < 0 || (count === old.count && me === old.me)) return message;
  const next = { ...old, count, me };
  if (place < 0) return { ...message, reactions: [...reactions, next] };
  return { ...message, reactions: count ? reactions.with(place, next) : reactions.toSpliced(place, 1) };
}
