/*
 * Draws the history of one channel and keeps the reader's place while messages come, go and change
 * their height. Loaded messages and those still being sent are joined into one list, `listEntries`
 * adds separators and folds to it, and `drawnOf` picks what is drawn for now. One `ReadingPlace`
 * is shared by the hooks and the scroll handler. Their order counts, as React runs layout effects
 * in the order of the calls: my own message first claims the bottom, then `hold` settles the
 * place, and a message that is jumped to is centred after that.
 */
import { useEffect, useLayoutEffect, useMemo, useRef, useState } from 'react';
import { PERMISSIONS } from '../../../domain/permissions.ts';
import {
  ClientStore,
  EMPTY_MESSAGE_WINDOW,
  type MessageWindow,
  openChannel,
  setChannelAtBottom,
  useChannelPermissions,
} from '../../core/store/index.ts';
import { composerStore, prefsStore } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import type { ChatChannel } from '../shared/chat-channel.ts';
import { MessageRow } from '../row/MessageRow.tsx';
import { MarkdownContext } from '../shared/markdown-context.ts';
import { outboxStore } from '../outbox/outbox-store.ts';
import { pendingRows } from '../outbox/server-copies.ts';
import { useAuthorLook, useMarkdownLookups } from './authors.ts';
import { BlockedMessagesBar } from './BlockedMessagesBar.tsx';
import { ChannelStart } from './ChannelStart.tsx';
import { type ListedMessage, listEntries } from './entries.ts';
import { HistoryBar } from './HistoryBar.tsx';
import { MessageSkeleton, MessagesLoadError } from './placeholders.tsx';
import { ReadingPlace } from './reading-place.ts';
import { DaySeparator, NewMessagesDivider } from './separators.tsx';
import { UnreadBar } from './UnreadBar.tsx';
import { useBlockedGroups } from './use-blocked-groups.ts';
import { useDrawnRows } from './use-drawn-rows.ts';
import { useHighlights } from './use-highlights.ts';
import { useUnreadDivider } from './use-unread-divider.ts';
import './list.css';

/** The history of a channel, a forum post or a conversation. Everything that it remembers goes with the channel. */
export const MessageList = ({ channel }: { channel: ChatChannel }) => (
  <ListOfChannel key={channel.id} channel={channel} />
);

function ListOfChannel({ channel }: { channel: ChatChannel }) {
  const { id } = channel;
  const { jumpToPresent } = ClientStore.getState();
  const me = ClientStore((state) => state.me);
  // The fallback is one shared object, so `isMissing` below can tell it by identity from a window
  // that is merely empty.
  const history = ClientStore((state) => state.messages[id]) ?? EMPTY_MESSAGE_WINDOW;
  const { items, loading, hasMore, hasNewer, loaded, unseen, error } = history;
  const pending = outboxStore((outbox) => outbox.items[id]);
  // What is still being sent belongs after the newest message. While newer ones aren't loaded, it
  // would stand right below an old one, so it is left out.
  const messages = useMemo(
    (): ListedMessage[] => [
      ...items.map((message) => ({ message })),
      ...(hasNewer ? [] : pendingRows(pending, items, me)),
    ],
    [items, pending, hasNewer, me],
  );

  const [isFar, setFar] = useState(false);
  // Made once by the initialiser and then kept, so that all effects work on the same place.
  const [place] = useState(() => new ReadingPlace(id, setFar));
  useFollowOwnMessages(place, history, pending?.length ?? 0, me?.id);
  const focus = composerStore(({ focus: target }) =>
    target?.channelId === id ? target.messageId : undefined,
  );
  const { isOpened, nearerHalf, drawnOf } = useDrawnRows(
    { items, count: messages.length, isAtBottom: place.isAtBottom },
    focus,
  );
  // An editor is higher than the text in its place.
  const editing = composerStore((composer) => composer.editing);
  // Runs before the browser paints, after whatever can change the height of the list. A new cause
  // of such changes has to join the dependencies, or the view jumps.
  useLayoutEffect(() => place.hold(), [place, messages, loading, isOpened, nearerHalf, editing]);
  const divider = useUnreadDivider(id, history, place);
  const blocked = useBlockedGroups(messages, me?.id, focus);
  useFocusedMessage(place, focus, messages);
  useWayIn(place, messages);
  const historyBar = useRef<HTMLDivElement>(null);
  useRevealedReply(place, id, historyBar);

  // Also what nobody has chosen, but stands in for a channel that is gone.
  const isMissing = history === EMPTY_MESSAGE_WINDOW;
  // `isMissing` is a dependency because a window can vanish from the store while its channel stays
  // mounted; the change opens the channel again.
  useEffect(() => openChannel(id), [isMissing, id]);

  // On the way back from the history the bottom was reached before the newest messages came: now they are read.
  useEffect(() => {
    if (!hasNewer && place.isAtBottom) setChannelAtBottom(id, true);
  }, [hasNewer, place, id]);

  const lookOf = useAuthorLook(channel);
  const lookups = useMarkdownLookups(channel);
  const isCall = useHighlights(channel, lookups.usernames);
  const compact = prefsStore((prefs) => prefs.compact);
  const embeds = prefsStore((prefs) => prefs.inviteEmbeds);
  const canManage = (useChannelPermissions(channel) & PERMISSIONS.MANAGE_MESSAGES) !== 0;

  const entries = listEntries(messages, { firstUnreadId: divider.firstId, ...blocked });
  const drawn = drawnOf(entries);
  // `drawnOf` may hold rows back. Until all are drawn the upper edge isn't the real one, so the
  // channel's start waits for this too.
  const isDrawn = drawn.length === entries.length;
  const rows = drawn.map((entry) => {
    if (entry.kind === 'day') return <DaySeparator key={entry.key} iso={entry.message.created_at} />;
    if (entry.kind === 'new') return <NewMessagesDivider key={entry.key} />;
    if (entry.kind === 'blocked') {
      return (
        <BlockedMessagesBar
          key={entry.key}
          count={entry.group.messageIds.length}
          isOpen={entry.isOpen}
          onToggle={() => blocked.toggle(entry.group)}
        />
      );
    }
    const { message, outgoing, isGrouped } = entry;
    // Before `me` is known this compares with `undefined`, so no message counts as mine.
    const mine = message.author.id === me?.id;
    return (
      <MessageRow
        key={entry.key}
        message={message}
        pending={outgoing}
        isGrouped={isGrouped}
        compact={compact}
        embeds={embeds}
        mention={isCall(message)}
        mine={mine}
        canDelete={mine || canManage}
        canPin={!channel.server_id || canManage}
        {...lookOf(message.author.id)}
      />
    );
  });

  // The divider goes and the place turns to the end before the newest messages are asked for, so
  // the list is already set to follow them when they come.
  const jumpToPresentAction = () => {
    divider.dismiss();
    place.returnToEnd();
    void jumpToPresent(id);
  };

  // Any one reason is enough: newer messages not loaded, a place far from the end, or something
  // unseen. Before the first load none of them counts.
  const showsHistoryBar = loaded && (hasNewer || isFar || unseen > 0);
  const isEmpty = !loaded && !items.length;
  return (
    <div className="chat-frame">
      {divider.count && <UnreadBar count={divider.count} onJump={divider.jump} onRead={divider.markRead} />}
      <div
        ref={place.attach}
        role="log"
        // What comes is told by name (core/notices/spoken-messages.ts).
        aria-live="off"
        aria-label={translate('Mesajlar')}
        aria-busy={loading !== false}
        data-chat-log
        className="chat-log"
        onScroll={isOpened ? () => divider.onScroll(place.onMessageListScroll(isDrawn)) : undefined}
      >
        <div className="chat-rows" data-covered={showsHistoryBar || undefined}>
          {loaded && !hasMore && isDrawn && <ChannelStart channel={channel} />}
          {error && !loading ? (
            <MessagesLoadError onRetry={() => openChannel(id)} />
          ) : (
            (loading === 'older' || isEmpty) && <MessageSkeleton />
          )}
          <MarkdownContext value={lookups}>{rows}</MarkdownContext>
          {loading === 'newer' && <MessageSkeleton />}
        </div>
      </div>
      {showsHistoryBar && (
        <HistoryBar ref={historyBar} unseen={unseen} isPast={hasNewer} onJump={jumpToPresentAction} />
      )}
    </div>
  );
}

/** The keyboard gets into the list at its newest message. Not a prop of the rows: a new one would draw two of them. */
function useWayIn(place: ReadingPlace, messages: readonly ListedMessage[]): void {
  // Separators aren't articles, so the selector finds the last message even if something else
  // follows it. The cleanup runs before the next choice, which leaves a single row with `tabIndex`
  // 0.
  useLayoutEffect(() => {
    const row = place.list?.querySelector<HTMLElement>('.chat-rows > article:last-of-type');
    if (!row) return;
    row.tabIndex = 0;
    return () => void (row.tabIndex = -1);
  }, [place, messages]);
}

/** What I write always comes into view. */
function useFollowOwnMessages(
  place: ReadingPlace,
  { items, loading }: MessageWindow,
  pending: number,
  myId: string | undefined,
): void {
  const newest = items.at(-1);
  // Holds the values of the previous run. `isPaging` has to come from there: when a newer page
  // arrives, `loading` may already be reset, and only the earlier value tells that the messages
  // came by paging.
  const before = useRef({ newest, pending, isPaging: false });
  useLayoutEffect(() => {
    const last = before.current;
    // After a deletion the newest message is an older one, and a page of the history can end with one of mine:
    // those are no reasons to move.
    const isNew = !last.isPaging && last.newest && newest && newest.created_at > last.newest.created_at;
    const isMine = newest?.author.id === myId && newest?.kind !== 'crosspost';
    if ((isNew && isMine) || pending > last.pending) place.setAtBottom(true);
    before.current = { newest, pending, isPaging: loading === 'newer' };
  }, [place, newest, loading, pending, myId]);
}

/** Goes where `jumpToMessage` points, once the message is there. */
function useFocusedMessage(
  place: ReadingPlace,
  messageId: string | undefined,
  messages: readonly ListedMessage[],
): void {
  // As long as the row isn't there, `centre` reports no success, the focus stays set and the next
  // change of `messages` tries again. After success it is cleared, so that later messages don't
  // pull the reader back.
  useLayoutEffect(() => {
    if (messageId && place.centre(messageId)) composerStore.getState().setFocus(null);
  }, [place, messageId, messages]);
}

/** The message that is being answered stays visible above the reply bar. */
function useRevealedReply(
  place: ReadingPlace,
  channelId: string,
  cover: { readonly current: HTMLElement | null },
): void {
  const replyId = composerStore(({ replyTo }) => replyTo[channelId]?.id);
  useEffect(() => {
    if (!replyId) return;
    // Waits a frame and reads `cover.current` only then, when the bar's element is up to date.
    // Another reply or an unmount cancels it.
    const frame = requestAnimationFrame(() => place.uncover(replyId, cover.current));
    return () => cancelAnimationFrame(frame);
  }, [place, replyId, cover]);
}
