/*
 * Saves messages and sets or removes their reminders, with the change shown in savedStore before
 * the server answers. Each action takes the present entry, and gives changeAtOnce the old and new
 * fields with the ways to show and to send them. Saving and reminding go under separate subjects,
 * so that undoing one leaves the other's fields alone.
 */
import type { Id, Message, SavedEntry } from '../../../domain/records.ts';
import { apiErrorText, restApi } from '../../core/api/index.ts';
import { changeAtOnce } from '../../core/own-changes.ts';
import { ClientStore } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import { toast } from '../kit/index.ts';
import { reminderLabel } from './reminder-label.ts';
import { NO_REMINDER, NOT_SAVED, putSaved, savedStore } from './saved-store.ts';

/** Keeps a message for later, or no longer. */
export async function toggleSavedMessage(message: Message): Promise<void> {
  const before = entryOf(message);
  try {
    const isNewest = await changeAtOnce({
      subject: `saved ${message.id}`,
      before: { saved: before.saved, saved_at: before.saved_at },
      value: before.saved ? NOT_SAVED : { saved: true, saved_at: new Date().toISOString() },
      // The entry is read again at each showing, so a reminder that changed in the meantime isn't
      // overwritten by an older copy.
      show: (shown) => putSaved({ ...entryOf(message), ...shown }),
      send: ({ saved }) => (saved ? restApi.save(message.id) : restApi.unsave(message.id)),
    });
    // A change that was overtaken by a later one isn't announced.
    if (!isNewest) return;
    if (before.saved) {
      toast(translate('Kaydedilenlerden kaldırıldı'), { duration: 1600 });
    } else {
      toast.success(translate('Mesaj kaydedildi'), {
        description: translate('Başlık çubuğundaki Kaydedilenler’de.'),
        duration: 2200,
      });
    }
  } catch (error) {
    toast.error(apiErrorText(error, translate('İşlem yapılamadı.')));
  }
}

/** Fails with the server's refusal. */
export async function setReminder(message: Message, at: number): Promise<void> {
  const { remind_at, reminded_at } = entryOf(message);
  const isNewest = await changeAtOnce({
    subject: `reminder ${message.id}`,
    before: { remind_at, reminded_at },
    value: { remind_at: new Date(at).toISOString(), reminded_at: null },
    show: (shown) => putSaved({ ...entryOf(message), ...shown }),
    // The time is null when the value to send is that of having no reminder, and that has a call
    // of its own.
    send: ({ remind_at: time }) => (time ? restApi.remind(message.id, time) : restApi.unremind(message.id)),
  });
  if (!isNewest) return;
  toast.success(translate('Hatırlatıcı kuruldu: {when}', { when: reminderLabel(at) }), { duration: 2400 });
}

export async function removeReminder(messageId: Id): Promise<void> {
  const before = savedStore.getState().saved[messageId];
  // Without an entry there is nothing to take back, and the server isn't asked.
  if (!before) return;
  const { message, remind_at, reminded_at } = before;
  await changeAtOnce({
    subject: `reminder ${messageId}`,
    before: { remind_at, reminded_at },
    value: NO_REMINDER,
    show: (shown) => putSaved({ ...before, ...entryOf(message), ...shown }),
    send: () => restApi.unremind(messageId),
  }).catch((error: unknown) => toast.error(apiErrorText(error, translate('Hatırlatıcı kaldırılamadı.'))));
}

/** What is kept of a message; an entry that keeps nothing when there is none. */
const entryOf = (message: Message): SavedEntry =>
  savedStore.getState().saved[message.id] ?? {
    message,
    server_id: ClientStore.getState().knownChannels[message.channel_id]?.server_id ?? null,
    ...NOT_SAVED,
    ...NO_REMINDER,
  };
