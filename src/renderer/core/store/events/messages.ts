/*
 * Applies edits and deletions to the messages that are loaded of a channel, and takes deleted ones
 * out of its marks. Both paths go through updateWindow, which gives undefined when the channel
 * isn't loaded or its window came back as the same object; spreading that adds nothing. Reactions
 * and polls change a single message through updateMessage, on the same path.
 */
import type { Id, Message } from '../../../../domain/records.ts';
import { put } from '../client-store.ts';
import { withMentions, withoutDeleted } from '../marks.ts';
import { changeItems, changeMessage, withNewVersion, withoutMessages } from '../message-windows.ts';
import type { ClientState, MessageWindow } from '../types.ts';
import type { EventHandlers } from './event-handlers.ts';

/** New messages do more than this: `message-arrival.ts`. */
export const messageEvents: EventHandlers = {
  message_update: (state, message) =>
    updateItems(state, message.channel_id, (items) => withNewVersion(items, message)),
  message_delete: (state, { channel_id, id, mentions }) => dropMessages(state, channel_id, [id], mentions),
  message_delete_bulk: (state, { channel_id, ids, mentions }) =>
    dropMessages(state, channel_id, ids, mentions),
};

/**
 * Marks are handled even where no messages are loaded. The mention count starts from the old state
 * and is spread last: with 5 mentions and 2 among the deleted, withMentions gets 3. Without
 * `mentions`, the 0 spreads to nothing.
 */
const dropMessages = (
  state: ClientState,
  channelId: Id,
  ids: readonly Id[],
  mentions = 0,
): Partial<ClientState> => ({
  ...updateItems(state, channelId, (items) => withoutMessages(items, ids)),
  ...withoutDeleted(state, channelId, ids),
  ...(mentions && withMentions(state, channelId, (state.mentions[channelId] ?? 0) - mentions)),
});

export const updateMessage = (
  state: ClientState,
  channelId: Id,
  messageId: Id,
  update: (message: Message) => Message,
): Partial<ClientState> | undefined =>
  updateItems(state, channelId, (items) => changeMessage(items, messageId, update));

const updateItems = (state: ClientState, channelId: Id, change: (items: Message[]) => Message[]) =>
  updateWindow(state, channelId, (window) => changeItems(window, change));

/** Changes the messages that are loaded of a channel, if there are any. */
export function updateWindow(
  { messages }: ClientState,
  channelId: Id,
  update: (window: MessageWindow) => MessageWindow,
): Partial<ClientState> | undefined {
  const before = messages[channelId];
  const after = before && update(before);
  return !after || after === before ? undefined : { messages: put(messages, channelId, after) };
}
