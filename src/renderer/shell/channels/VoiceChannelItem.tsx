/*
 * Renders a voice channel's entry, its status line and a row for each occupant, and takes people
 * dropped on it. A click can join, open the channel or do both, depending on permission, layout
 * and what is open already. Dragging runs through the shared voiceDragStore: the handlers here set
 * which channel the pointer is over, and the item with that id shows a ghost row. The drop ends
 * the drag and asks moveVoiceUser for the move.
 */
import { Lock } from 'lucide-react';
import { type DragEvent, type ReactNode, useEffect, useRef } from 'react';
import type { Channel, Id, User } from '../../../domain/records.ts';
import { useChannelMuted } from '../../core/notices/index.ts';
import { ClientStore, useDisplayName, useVoiceChannelMembers } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import { voiceFacade, voiceSessionStore, warmVoiceEngine } from '../../core/voice/index.ts';
import { Avatar, isNarrowLayout, MentionBadge, Tooltip } from '../kit/index.ts';
import { joinedChannel } from './channel-filter.ts';
import { ChannelEntry } from './ChannelEntry.tsx';
import { NO_VIEWERS, watchersOf } from './stream-watchers.ts';
import { endVoiceDrag, moveVoiceUser, voiceDragStore } from './voice-drag.ts';
import { VoiceStatusLine } from './VoiceStatusLine.tsx';
import { VoiceUserRow } from './VoiceUserRow.tsx';

interface VoiceChannelItemProps {
  channel: Channel;
  selected: boolean;
  /**
   * Without it a click just opens the channel, drops are refused and a lock is shown.
   */
  canConnect: boolean;
  /** I may say what we are doing there. */
  canStatus: boolean;
  onStatus(): void;
  tools?: ReactNode;
}

/** A voice channel, and the people in it. */
export function VoiceChannelItem({
  channel,
  selected,
  canConnect,
  canStatus,
  onStatus,
  tools,
}: VoiceChannelItemProps) {
  const { id, server_id: serverId } = channel;
  const joined = voiceSessionStore((session) => joinedChannel(session) === id);
  const muted = useChannelMuted(id);
  const unread = ClientStore((state) => Boolean(state.unread[id])) && !muted;
  const mentions = ClientStore((state) => state.mentions[id] ?? 0);
  const occupants = useVoiceChannelMembers(channel);
  const ghost = voiceDragStore(({ moving, over }) => (over === id ? moving : null));

  // What shows my own voice takes the end of the list, where the people are.
  const item = useRef<HTMLDivElement>(null);
  // Being joined isn't enough: the scroll waits until the session is connected.
  const isIn = voiceSessionStore(({ status }) => status === 'connected') && joined;
  useEffect(() => {
    // The last child is the bottom row of the item; 'nearest' leaves the list still when that row
    // is already in view.
    if (isIn) item.current!.lastElementChild!.scrollIntoView({ block: 'nearest' });
  }, [isIn]);

  /** How many tries to join are under way, also while the voice engine loads. It says itself what went wrong. */
  const joins = useRef(0);
  // A counter and not a flag, because tries can overlap: the first to end must not hide that a
  // second still runs. The catch lets a failed try reach the decrement as well.
  const join = async () => {
    joins.current += 1;
    await voiceFacade.join(serverId, id).catch(() => {});
    joins.current -= 1;
  };
  const open = () => {
    const { selectChannel } = ClientStore.getState();
    // Read before join() below raises the counter; otherwise a first click would already count as
    // joining and open the channel too.
    const isJoining = joined || joins.current > 0;
    // In a wide layout with a text channel open, the first click just joins and leaves that
    // channel on screen; a second one opens the voice channel. If a voice channel of this server
    // is open already, one click does both.
    if (!canConnect || isJoining || isNarrowLayout() || showsVoice(serverId)) selectChannel(serverId, id);
    if (canConnect) void join();
  };

  // NO_VIEWERS is one shared value, so rows of people who don't stream aren't rendered again for a
  // fresh empty list, VoiceUserRow being memoised.
  return (
    <div ref={item} {...dropHandlers(channel, canConnect)}>
      <ChannelEntry
        channel={channel}
        selected={selected}
        unread={unread}
        muted={muted}
        joined={joined}
        target={ghost !== null}
        marks={
          <>
            {mentions > 0 && <MentionBadge count={mentions} />}
            {!canConnect && <NoEntry />}
          </>
        }
        tools={tools}
        onClick={open}
        onPointerEnter={canConnect ? warmVoiceEngine : undefined}
      />
      <VoiceStatusLine channel={channel} canEdit={canStatus} onEdit={onStatus} />
      {occupants.map(({ user, state }) => (
        <VoiceUserRow
          key={user.id}
          user={user}
          state={state}
          live={joined}
          viewers={state.streaming ? watchersOf(occupants, user.id) : NO_VIEWERS}
        />
      ))}
      {ghost && <VoiceUserGhost user={ghost.user} serverId={serverId} />}
    </div>
  );
}

/** Whether the server's open channel is one of voice. */
function showsVoice(serverId: Id): boolean {
  // Reads the state at the moment of the click, without subscribing. A server whose details aren't
  // there gives false.
  const { lastChannel, details } = ClientStore.getState();
  return Boolean(
    details[serverId]?.channels.some(({ id, kind }) => id === lastChannel[serverId] && kind === 'voice'),
  );
}

function NoEntry() {
  return (
    <Tooltip label={translate('Bu ses kanalına bağlanma iznin yok')}>
      <span role="img" aria-label={translate('Bağlanma izni yok')} className="no-entry flex">
        <Lock size={14} aria-hidden />
      </span>
    </Tooltip>
  );
}

/** The place that a dragged person will have. */
function VoiceUserGhost({ user, serverId }: { user: User; serverId: Id }) {
  const name = useDisplayName(serverId, user);
  return (
    <div className="voice-person ghost" aria-hidden>
      <Avatar user={user} size={24} server={serverId} />
      <span className="truncate">{name}</span>
    </div>
  );
}

/** Takes people who are dragged over the item. */
function dropHandlers(channel: Channel, canConnect: boolean) {
  const { id } = channel;
  return {
    onDragOver(event: DragEvent) {
      const { moving, over } = voiceDragStore.getState();
      // Returning before preventDefault() makes the browser refuse the drop, here for foreign
      // drags, the person's own channel and a missing permission.
      if (!moving || moving.from === id || !canConnect) return;
      event.preventDefault();
      event.dataTransfer.dropEffect = 'move';
      // dragover fires again and again while the pointer rests, so the store is written just on a
      // change.
      if (over !== id) voiceDragStore.setState({ over: id });
    },
    onDragLeave(event: DragEvent) {
      const isInside =
        event.relatedTarget instanceof Node && event.currentTarget.contains(event.relatedTarget);
      // Moving between children also fires dragleave, which isInside filters out. The id check
      // keeps this item from clearing the mark that another one has set meanwhile.
      if (!isInside && voiceDragStore.getState().over === id) voiceDragStore.setState({ over: null });
    },
    onDrop(event: DragEvent) {
      // Taken before endVoiceDrag(), so that the move below works with the drag as it was at the
      // drop.
      const { moving } = voiceDragStore.getState();
      event.preventDefault();
      endVoiceDrag();
      if (moving && moving.from !== id) void moveVoiceUser(moving, channel);
    },
  };
}
