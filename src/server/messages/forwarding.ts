/** Sending a message on to other places. */
import { MAX_FORWARD_TARGETS } from '../../domain/limits.ts';
import type { ForwardInfo, Message } from '../../domain/records.ts';
import { route, type Area, type Call } from '../area.ts';
import { invalid } from '../core/errors.ts';
import { requireMessage } from './message-places.ts';
import { getMessage, postMessage, readContent } from './messages.ts';
import { requireWriting } from './writing.ts';

export const forwarding: Area = {
  name: 'forwarding',
  routes: [route('POST /api/messages/:message/forward', forward)],
};

function forward({ korva, user, params, body }: Call<'POST /api/messages/:message/forward'>): {
  messages: Message[];
} {
  const { id, server_id } = requireMessage(korva, params.message, user.id);
  const original = getMessage(korva, id, user.id);
  // Files that are gone leave nothing to forward.
  const isEmpty = !original.content.trim() && original.attachments.every((file) => file.expired);
  if (original.kind !== 'default' || original.poll || isEmpty) throw invalid('Bu mesaj iletilemez.');
  const targets = body.ids('channel_ids', MAX_FORWARD_TARGETS);
  if (!targets.length) throw invalid('İletilecek yeri seç.');
  const note = body.raw('note') ? readContent(korva, body, 'note') : '';
  for (const target of targets) requireWriting(korva, target, user);

  // What was forwarded before keeps naming where it was first written.
  const forwarded: ForwardInfo = original.forwarded ?? {
    server_id,
    channel_id: original.channel_id,
    message_id: id,
    author: { display_name: original.author.display_name },
    created_at: original.created_at,
  };
  const messages = targets.map((channelId) => {
    const copy = postMessage(korva, {
      channelId,
      author: user,
      content: original.content,
      filesOf: id,
      forwarded,
      isSentOn: true,
    });
    if (note) postMessage(korva, { channelId, author: user, content: note, isSentOn: true });
    return copy;
  });
  return { messages };
}
