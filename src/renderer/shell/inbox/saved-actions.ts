import type { Id, Message, SavedEntry } from '../../../domain/records.ts';
import { apiErrorText, restApi } from '../../core/api/index.ts';
import { thisSession } from '../../core/store/account-session.ts';
import { translate } from '../../core/translate.ts';
import { toast } from '../kit/index.ts';
import { dropSaved, putSaved, savedStore } from './saved-store.ts';

/** Keeps a message for later, or no longer. */
export async function toggleSavedMessage(message: Message): Promise<void> {
  const isCurrent = thisSession();
  const before = entryOf(message.id);
  try {
    if (before?.saved) {
      keepOrDrop({ ...before, saved: false, saved_at: null });
      await restApi.unsave(message.id);
      if (isCurrent()) toast(translate('Kaydedilenlerden kaldırıldı'), { duration: 1600 });
    } else {
      const entry = await restApi.save(message.id);
      if (!isCurrent()) return;
      putSaved(entry);
      toast.success(translate('Mesaj kaydedildi'), {
        description: translate('Başlık çubuğundaki Kaydedilenler’de.'),
        duration: 2200,
      });
    }
  } catch (error) {
    if (!isCurrent()) return;
    if (before) putSaved(before);
    toast.error(apiErrorText(error, translate('İşlem yapılamadı.')));
  }
}

export async function removeReminder(messageId: Id): Promise<void> {
  const isCurrent = thisSession();
  const before = entryOf(messageId);
  if (before) keepOrDrop({ ...before, remind_at: null, reminded_at: null });
  try {
    await restApi.unremind(messageId);
  } catch (error) {
    if (!isCurrent()) return;
    if (before) putSaved(before);
    toast.error(apiErrorText(error, translate('Hatırlatıcı kaldırılamadı.')));
  }
}

const entryOf = (messageId: Id): SavedEntry | undefined => savedStore.getState().saved[messageId];

/** An entry stays as long as it is saved or reminds of something. */
const keepOrDrop = (entry: SavedEntry): void =>
  entry.saved || entry.remind_at ? putSaved(entry) : dropSaved(entry.message.id);
