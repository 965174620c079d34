/*
 * Puts a user's new record in place of every copy of it that these steps reach: the own account,
 * friends, members, message authors and conversation recipients. Each helper returns only the part
 * of the state it deals with, and the handler spreads those parts into one change. Loading
 * messages runs the same step again over a fresh page, which is harmless because it sets the
 * record rather than adding to it.
 */
import type { Message, User } from '../../../../domain/records.ts';
import { put } from '../client-store.ts';
import type { ClientState } from '../types.ts';
import type { EventHandlers } from './event-handlers.ts';
import { updateMember } from './members.ts';
import { changeFriend } from './presence.ts';

/** People are named and pictured in many places. */
export const userEvents: EventHandlers = {
  user_update: (state, user) => ({
    ...(state.me?.id === user.id && { me: user }),
    ...changeFriend(state, user.id, (friend) => ({ ...friend, user })),
    ...updateMember(state, user.id, (member) => ({ ...member, user })),
    ...changeAuthor(state, user),
    ...changeRecipient(state, user),
  }),
};

function changeAuthor({ messages }: ClientState, user: User): Partial<ClientState> {
  // The entries are listed once, before the first round, so reassigning `messages` inside the loop
  // doesn't disturb the walk.
  for (const [channelId, window] of Object.entries(messages)) {
    const isTheirs = ({ author, reply_to }: Message) =>
      author.id === user.id || reply_to?.author.id === user.id;
    // A window where the user neither wrote nor was answered keeps its object, so views of it have
    // nothing to draw again.
    if (!window?.items.some(isTheirs)) continue;
    const items = window.items.map((message) => (isTheirs(message) ? rename(message, user) : message));
    messages = put(messages, channelId, { ...window, items });
  }
  return { messages };
}

/** A message names its author, and that of the message it answers. */
const rename = (message: Message, user: User): Message => ({
  ...message,
  author: message.author.id === user.id ? user : message.author,
  reply_to:
    message.reply_to?.author.id === user.id ? { ...message.reply_to, author: user } : message.reply_to,
});

function changeRecipient({ dms }: ClientState, user: User): Partial<ClientState> {
  for (const [id, dm] of Object.entries(dms)) {
    // With no conversation to change, `dms` goes back as the very object that came in.
    if (!dm?.recipients.some((recipient) => recipient.id === user.id)) continue;
    const recipients = dm.recipients.map((recipient) => (recipient.id === user.id ? user : recipient));
    dms = put(dms, id, { ...dm, recipients });
  }
  return { dms };
}
