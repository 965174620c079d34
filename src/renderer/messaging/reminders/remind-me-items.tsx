/*
 * Builds the reminder part of a message's menu in three groups: the preset times, the way to the
 * dialog for any other time, and the removal of a reminder that is set.
 */
import { CalendarClock, X } from 'lucide-react';
import type { Message } from '../../../domain/records.ts';
import { formatClock } from '../../core/tokens/index.ts';
import { translate } from '../../core/translate.ts';
import { reminderLabel } from '../../shell/inbox/reminder-label.ts';
import { removeReminder, setReminder } from '../../shell/inbox/saved-actions.ts';
import { savedStore } from '../../shell/inbox/saved-store.ts';
import { type MenuItemRecord, menuOfGroups } from '../../shell/kit/index.ts';
import { openChatDialog } from '../shared/chat-dialog-store.ts';
import { toastApiError } from '../shared/toast-api-error.ts';
import { reminderPresets } from './reminder-times.ts';

/** What the menu of a message turns into. */
export function remindMeItems(message: Message): MenuItemRecord[] {
  // Read once while the menu is built, without a subscription. A message with no saved entry gives
  // undefined, and the removal item is then left out.
  const remindAt = savedStore.getState().saved[message.id]?.remind_at;
  const set = (at: number) =>
    void setReminder(message, at).catch(toastApiError(translate('Hatırlatıcı kurulamadı.')));
  return menuOfGroups(
    [
      { kind: 'label', label: translate('Bana hatırlat') },
      ...reminderPresets().map(({ label, at }) => ({
        label,
        hint: formatClock(at),
        // The time was fixed when the items were built, so the hint shows the very minute that is
        // set, however long the menu stays open.
        onSelect: () => set(at),
      })),
    ],
    [
      {
        label: translate('Özel tarih ve saat…'),
        icon: <CalendarClock size={16} />,
        onSelect: () => openChatDialog({ kind: 'remind', message }),
      },
    ],
    [
      !!remindAt && {
        label: translate('Hatırlatıcıyı kaldır'),
        description: reminderLabel(remindAt),
        icon: <X size={16} />,
        danger: true,
        onSelect: () => void removeReminder(message.id),
      },
    ],
  );
}
