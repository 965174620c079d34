/*
 * Connects a channel that isn't voice to its ChannelEntry: it gathers the unread, muted and
 * mention state and selects the channel on a click. Mentions take precedence over the unread
 * count, so one badge shows at most. For a forum, both numbers come from functions that take the
 * whole state, since its posts have counts of their own.
 */
import type { ReactNode } from 'react';
import type { Channel, Id } from '../../../domain/records.ts';
import { mentionCountWithPosts, useChannelMuted } from '../../core/notices/index.ts';
import { type ClientState, ClientStore } from '../../core/store/index.ts';
import { prefsStore } from '../../core/stores/index.ts';
import { MentionBadge } from '../kit/index.ts';
import { ChannelEntry } from './ChannelEntry.tsx';
import { UnreadCountPill } from './UnreadCountPill.tsx';

interface TextChannelItemProps {
  channel: Channel;
  selected: boolean;
  tools?: ReactNode;
}

/** A text, announcement or forum channel. */
export function TextChannelItem({ channel, selected, tools }: TextChannelItemProps) {
  const { id, server_id: serverId, kind } = channel;
  const isForum = kind === 'forum';
  const muted = useChannelMuted(id);
  // Muting hides the unread mark and, through it, the count below; mentions are still shown.
  const unread = ClientStore((state) => Boolean(state.unread[id])) && !muted;
  const mentions = ClientStore((state) =>
    isForum ? mentionCountWithPosts(state, id) : (state.mentions[id] ?? 0),
  );
  const showsCounts = prefsStore((prefs) => prefs.unreadCounts);
  const count = ClientStore((state) => {
    if (!showsCounts || !unread) return 0;
    return isForum ? forumUnreadCount(state, id) : (state.unreadCount[id] ?? 0);
  });

  return (
    <ChannelEntry
      channel={channel}
      selected={selected}
      unread={unread}
      muted={muted}
      marks={
        mentions > 0 ? <MentionBadge count={mentions} /> : count > 0 && <UnreadCountPill count={count} />
      }
      tools={tools}
      onClick={() => ClientStore.getState().selectChannel(serverId, id)}
    />
  );
}

/**
 * One more than UnreadCountPill spells out: 60 and 70 unread make 130, which becomes 100 and reads
 * "99+".
 */
const COUNT_MAX = 100;

/** Of a forum and all its posts. */
function forumUnreadCount(
  { unreadCount, knownChannels }: Pick<ClientState, 'unreadCount' | 'knownChannels'>,
  forumId: Id,
): number {
  // Posts are found by their forum field in knownChannels; a counted channel that isn't known
  // there is left out.
  const sum = Object.entries(unreadCount).reduce(
    (total, [id, count = 0]) =>
      id === forumId || knownChannels[id]?.forum === forumId ? total + count : total,
    0,
  );
  return Math.min(COUNT_MAX, sum);
}
