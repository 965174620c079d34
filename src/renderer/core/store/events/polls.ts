import type { Poll } from '../../../../domain/records.ts';
import { withOwnChange, withoutOwnChange } from '../../own-changes.ts';
import type { EventHandlers } from './event-handlers.ts';
import { updateMessage } from './messages.ts';

export const pollEvents: EventHandlers = {
  poll_update: (state, { channel_id, message_id, poll, user_id, choices }) =>
    updateMessage(state, channel_id, message_id, (message) => {
      // It never opens again: what says so is older.
      if (!message.poll || (message.poll.ended && !poll.ended)) return message;
      const subject = `vote ${message_id}` as const;
      const isMine = user_id !== null && user_id === state.me?.id && choices !== null;
      const mine = isMine ? withOwnChange(subject, choices) : myChoices(message.poll);
      // The server counts what it has of me, which may differ from what I have just chosen.
      return { ...message, poll: withMyVote(poll, withoutOwnChange(subject, mine), mine) };
    }),
};

/** Ascending, as they are sent. */
export const myChoices = ({ options }: Poll): number[] => options.filter(({ me }) => me).map(({ id }) => id);

/** The poll with other choices of mine; `counted` are those that its numbers hold. */
export const withMyVote = (poll: Poll, counted: readonly number[], mine: readonly number[]): Poll => ({
  ...poll,
  voters: poll.voters + Math.sign(mine.length) - Math.sign(counted.length),
  options: poll.options.map((option) => ({
    ...option,
    me: mine.includes(option.id),
    votes: option.votes + Number(mine.includes(option.id)) - Number(counted.includes(option.id)),
  })),
});
