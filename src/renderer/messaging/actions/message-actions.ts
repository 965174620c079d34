/** What can be done with a message, from its toolbar and from its menu. */
import { type LucideIcon, Pencil, Pin, PinOff, Reply, SmilePlus, Trash2 } from 'lucide-react';
import { createElement } from 'react';
import type { Message } from '../../../domain/records.ts';
import { apiErrorText, restApi } from '../../core/api/index.ts';
import { ClientStore, displayText } from '../../core/store/index.ts';
import { composerStore, uiStore } from '../../core/stores/index.ts';
import { toast } from '../../core/toast.ts';
import { translate } from '../../core/translate.ts';
import { leaveDeleted } from '../shared/leave-deleted.ts';
import { canEdit, type MessageRights } from './message-rights.ts';

export interface MessageAction {
  label: string;
  Icon: LucideIcon;
  danger?: boolean;
  /** Whoever is sure isn't asked. */
  run(isSure?: boolean): void;
}

/** What both offer; `false` is what I may not do. For reacting each opens the emoji picker in its own way. */
export function messageActions(message: Message, { mine, canPin, canDelete }: MessageRights) {
  const { setReply, setEditing } = composerStore.getState();
  const { id, channel_id, pinned } = message;
  return {
    react: { label: translate('Tepki ekle'), Icon: SmilePlus },
    reply: { label: translate('Yanıtla'), Icon: Reply, run: () => setReply(channel_id, message) },
    edit: canEdit(message, mine) && {
      label: translate('Düzenle'),
      Icon: Pencil,
      run: () => setEditing(id),
    },
    pin: canPin && {
      label: pinned ? translate('Sabitlemeyi kaldır') : translate('Sabitle'),
      Icon: pinned ? PinOff : Pin,
      run: () => void togglePin(message),
    },
    remove: canDelete && {
      label: translate('Mesajı sil'),
      Icon: Trash2,
      danger: true,
      run: (isSure?: boolean) => deleteMessageWithConfirm(message, isSure),
    },
  };
}

type Target = Pick<Message, 'id' | 'channel_id'>;

/** Fails with an `ApiError`. */
async function deleteMessageNow({ id, channel_id }: Target): Promise<void> {
  await restApi.deleteMessage(id);
  leaveDeleted(id);
  ClientStore.getState().handle({ t: 'message_delete', d: { id, channel_id } });
}

/** Asks first; whoever holds Shift is sure already. */
function deleteMessageWithConfirm(message: Target & Pick<Message, 'content'>, isSure = false): void {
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
async function togglePin({ id, pinned }: Pick<Message, 'id' | 'pinned'>): Promise<void> {
  try {
    await (pinned ? restApi.unpin(id) : restApi.pin(id));
    toast.info(pinned ? translate('Sabitleme kaldırıldı') : translate('Mesaj sabitlendi'));
  } catch (error) {
    toast.error(apiErrorText(error, translate('Sabitlenemedi.')));
  }
}
