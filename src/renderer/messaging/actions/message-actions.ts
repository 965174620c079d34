/** Deleting and pinning messages. */
import { createElement } from 'react';
import { toast } from 'sonner';
import type { Message } from '../../../domain/records.ts';
import { apiErrorText, restApi } from '../../core/api/index.ts';
import { ClientStore, displayText } from '../../core/store/index.ts';
import { uiStore } from '../../core/stores/ui-store.ts';
import { translate } from '../../core/translate.ts';

type Target = Pick<Message, 'id' | 'channel_id'>;

/** Fails with an `ApiError`. */
export async function deleteMessageNow({ id, channel_id }: Target): Promise<void> {
  await restApi.deleteMessage(id);
  ClientStore.getState().handle({ t: 'message_delete', d: { id, channel_id } });
}

/** Asks first; whoever holds Shift is sure already. */
export function deleteMessageWithConfirm(message: Target & Pick<Message, 'content'>, isSure = false): void {
  if (isSure) {
    deleteMessageNow(message).catch((error: unknown) =>
      toast.error(apiErrorText(error, translate('Mesaj silinemedi.'))),
    );
    return;
  }
  const preview = displayText(message.content, message.channel_id);
  uiStore.getState().ask({
    title: translate('Mesaj silinsin mi?'),
    body: createElement('span', { className: 'line-clamp-3' }, preview ? `“${preview}”` : translate('Ek')),
    action: translate('Sil'),
    underWay: translate('Siliniyor…'),
    danger: true,
    run: () => deleteMessageNow(message),
  });
}

/** The store learns of it from the server's message update. */
export async function togglePin({ id, pinned }: Pick<Message, 'id' | 'pinned'>): Promise<void> {
  try {
    await (pinned ? restApi.unpin(id) : restApi.pin(id));
    toast.info(pinned ? translate('Sabitleme kaldırıldı') : translate('Mesaj sabitlendi'));
  } catch (error) {
    toast.error(apiErrorText(error, translate('Sabitlenemedi.')));
  }
}
