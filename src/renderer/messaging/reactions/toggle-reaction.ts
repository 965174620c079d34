import type { Message } from '../../../domain/records.ts';
import { restApi } from '../../core/api/index.ts';
import { changeAtOnce } from '../../core/own-changes.ts';
import { ClientStore } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import { toastApiError } from '../shared/toast-api-error.ts';

/** Adds my reaction or takes it back. */
export async function toggleReaction(
  message: Pick<Message, 'id' | 'channel_id' | 'reactions'>,
  chosen: string,
): Promise<void> {
  const { me, handle } = ClientStore.getState();
  if (!me) return;
  const { id, channel_id, reactions = [] } = message;
  // Some keyboards write a heart with a sign behind it that says to show it in colours.
  const bare = (text: string) => text.replaceAll('\ufe0f', '');
  // The spelling already on the message wins. A heart chosen with U+FE0F thus joins a plain heart,
  // and isMine, the local event and the request all use the same string.
  const emoji = reactions.find((reaction) => bare(reaction.emoji) === bare(chosen))?.emoji ?? chosen;
  const isMine = reactions.some((reaction) => reaction.emoji === emoji && reaction.me);
  await changeAtOnce({
    subject: `reaction ${id} ${emoji}`,
    before: isMine,
    value: !isMine,
    show: (isThere) =>
      handle({
        t: isThere ? 'reaction_add' : 'reaction_remove',
        d: { message_id: id, channel_id, emoji, user_id: me.id },
      }),
    send: (isThere) => (isThere ? restApi.react(id, emoji) : restApi.unreact(id, emoji)),
  }).catch(toastApiError(translate('Tepki eklenemedi.')));
}
