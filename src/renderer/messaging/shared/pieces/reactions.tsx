/** Stands in for `messaging/reactions/`. */
import type { ReactionBarProps } from '../../contract.ts';

export const ReactionBar = ({ message }: ReactionBarProps) =>
  message.reactions?.length ? (
    <p>{message.reactions.map(({ emoji, count }) => `${emoji} ${count}`).join(' ')}</p>
  ) : null;
