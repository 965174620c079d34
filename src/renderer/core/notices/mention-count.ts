import type { Id } from '../../../domain/records.ts';

interface Marks {
  mentions: Readonly<Record<Id, number | undefined>>;
  knownChannels: Readonly<Record<Id, { forum?: Id } | undefined>>;
}

/** How often I was mentioned in a channel, the posts of a forum included. */
export function mentionCountWithPosts({ mentions, knownChannels }: Marks, channelId: Id): number {
  // From the mentions: they are few, the known channels many.
  return Object.entries(mentions).reduce(
    (sum, [id, count = 0]) =>
      id === channelId || knownChannels[id]?.forum === channelId ? sum + count : sum,
    0,
  );
}
