import type { Id, Message } from '../../../../domain/records.ts';
import { put } from '../client-store.ts';
import { changeMessage, dropMessages, mergeMessage } from '../message-windows.ts';
import type { ClientState, MessageWindow } from '../types.ts';
import type { EventHandlers } from './event-handlers.ts';

/** New messages do more than this: `message-arrival.ts`. */
export const messageEvents: EventHandlers = {
  message_update: (state, message) =>
    updateMessage(state, message.channel_id, message.id, (before) => mergeMessage(before, message)),
  message_delete: (state, { channel_id, id }) =>
    updateWindow(state, channel_id, (window) => dropMessages(window, [id])),
  message_delete_bulk: (state, { channel_id, ids }) =>
    updateWindow(state, channel_id, (window) => dropMessages(window, ids)),
};

export const updateMessage = (
  state: ClientState,
  channelId: Id,
  messageId: Id,
  update: (message: Message) => Message,
): Partial<ClientState> | undefined =>
  updateWindow(state, channelId, (window) => changeMessage(window, messageId, update));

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
