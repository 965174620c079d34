import type { Message } from '../../../domain/records.ts';
import { restApi } from '../../core/api/index.ts';
import { ClientStore } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import { toastApiError } from '../shared/toast-api-error.ts';

/** Adds my reaction or takes it back: here at once, then on the server. */
export async function toggleReaction(
  message: Pick<Message, 'id' | 'channel_id' | 'reactions'>,
  emoji: string,
): Promise<void> {
  const { me, handle } = ClientStore.getState();
  if (!me) return;
  const { id, channel_id, reactions = [] } = message;
  const isMine = reactions.some((reaction) => reaction.emoji === emoji && reaction.me);
  const show = (isThere: boolean) =>
    handle({
      t: isThere ? 'reaction_add' : 'reaction_remove',
      d: { message_id: id, channel_id, emoji, user_id: me.id },
    });
  show(!isMine);
  try {
    await (isMine ? restApi.unreact(id, emoji) : restApi.react(id, emoji));
  } catch (error) {
    show(isMine);
    toastApiError(translate('Tepki eklenemedi.'))(error);
  }
}
