/** Changing and deleting messages that were sent. */
import { PERMISSIONS } from '../../domain/permissions.ts';
import type { Message } from '../../domain/records.ts';
import { route, type Area, type Call } from '../area.ts';
import { audit } from '../communities/audit-log.ts';
import { forbidden, invalid } from '../core/errors.ts';
import { isSeen } from '../core/names.ts';
import { now } from '../core/times.ts';
import { deleteMessages } from './deleting.ts';
import { sendForumPost } from './forum-posts.ts';
import { storeMentions } from './mentions.ts';
import { requireMessage } from './message-places.ts';
import { getMessage, readContent, sendMessageUpdate } from './messages.ts';
import { indexMessage } from './search-index.ts';
import { recountCalled } from './unread-counts.ts';
import { requireTakingPart } from './writing.ts';

/**
 * Both handlers begin with requireMessage and finish their checks before they change anything.
 */
export const editing: Area = {
  name: 'editing',
  routes: [
    route('PATCH /api/messages/:message', editMessage),
    route('DELETE /api/messages/:message', deleteMessage),
  ],
};

/**
 * Only the author may edit, and only a message of kind "default"; moderators get no exception
 * here.
 */
function editMessage({ korva, user, params, body }: Call<'PATCH /api/messages/:message'>): Message {
  const place = requireMessage(korva, params.message, user.id);
  const { id, author_id, channel_id, kind } = place;
  if (author_id !== user.id) throw forbidden('Yalnızca kendi mesajını düzenleyebilirsin.');
  if (kind !== 'default') throw invalid('Bu mesaj düzenlenemez.');
  requireTakingPart(korva, place, user.id);
  const content = readContent(korva, body);
  const { attachments, poll } = getMessage(korva, id, null);
  // Text may be emptied as long as an attachment or a poll still gives the message something to
  // show.
  if (!isSeen(content) && !attachments.length && !poll)
    throw invalid('Mesaj boş olamaz. İstersen silebilirsin.');
  // The new content is stored first because the calls below get the message by its id.
  korva.db.update('messages', id, { content, edited_at: now() });
  // storeMentions is handed over as a function, so recountCalled can look at the mentions on both
  // sides of the change.
  recountCalled(korva, id, channel_id, () => storeMentions(korva, id, channel_id, content));
  indexMessage(korva, id);
  sendMessageUpdate(korva, id);
  // The list of posts shows how each begins.
  const opens = 'SELECT 1 FROM forum_posts WHERE id = ? AND opening_id = ?';
  if (korva.db.get(opens, channel_id, id)) sendForumPost(korva, channel_id);
  return getMessage(korva, id, user.id);
}

function deleteMessage({ korva, user, params }: Call<'DELETE /api/messages/:message'>): void {
  const { id, author_id, channel_id, parent_id, server_id, held } = requireMessage(
    korva,
    params.message,
    user.id,
  );
  if (author_id !== user.id) {
    // In conversations everybody's messages are their own business.
    if (!server_id || !(held & PERMISSIONS.MANAGE_MESSAGES)) throw forbidden();
    // The channel's name and the author's name are read before the deletion, while the message is
    // still there to be found.
    const { name } = korva.db.get<{ name: string }>('SELECT name FROM channels WHERE id = ?', channel_id)!;
    const target = getMessage(korva, id, null).author.display_name;
    // A message in a forum post is logged under its forum, with the post's title as channel_name;
    // elsewhere parent_id is null and the channel itself is named.
    const channelId = parent_id ?? channel_id;
    audit(korva, server_id, user.id, 'message_delete', {
      target,
      channelId,
      details: { channel_name: name },
    });
  }
  // A single id goes out as "message_delete", not as the bulk event.
  deleteMessages(korva, [id]);
}
