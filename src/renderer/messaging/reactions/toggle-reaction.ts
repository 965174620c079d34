import type { Message } from '../../../domain/records.ts';
import { restApi } from '../../core/api/index.ts';
import { ClientStore } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import { toastApiError } from '../shared/toast-api-error.ts';

/** By message and emoji: the last request, and whether the server has my reaction after it. */
const requests = new Map<string, Promise<boolean>>();

/**
 * Adds my reaction or takes it back: here at once, then on the server. Fast clicks go there one after the other:
 * the last one counts, and when it is refused the page shows what the server has.
 */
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

  const key = `${id} ${emoji}`;
  const before = requests.get(key) ?? Promise.resolve(isMine);
  const request = before.then(async (isThere) => {
    try {
      await (isMine ? restApi.unreact(id, emoji) : restApi.react(id, emoji));
      return !isMine;
    } catch (error) {
      if (requests.get(key) === request) show(isThere);
      toastApiError(translate('Tepki eklenemedi.'))(error);
      return isThere;
    }
  });
  requests.set(key, request);
  await request;
  if (requests.get(key) === request) requests.delete(key);
}
