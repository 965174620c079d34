/*
 * Builds the menu for one event from its status, and carries out what is chosen. A change of
 * status goes through takeAnswer, which decides whether the answer may still enter the store;
 * deleting first asks, then removes the event from the store itself.
 */
import type { ScheduledEvent } from '../../../domain/records.ts';
import { apiErrorText, communityApi } from '../../core/api/index.ts';
import { eventDialogStore, uiStore } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { type MenuItemRecord, toast } from '../../shell/kit/index.ts';
import { removeEvent, takeAnswer } from './event-store.ts';

/** What the managers of events can do with one. */
export function eventMenuItems(event: ScheduledEvent): MenuItemRecord[] {
  // Returns a handler rather than acting at once. The promise can be dropped with `void` because
  // changeStatus catches its own errors.
  const becomes = (status: ScheduledEvent['status']) => () => void changeStatus(event, status);
  const items: MenuItemRecord[] = [
    {
      label: translate('Düzenle'),
      onSelect: () => eventDialogStore.getState().openEditor(event.server_id, event),
    },
  ];
  if (event.status === 'scheduled') {
    items.push(
      {
        label: translate('Şimdi başlat'),
        description: translate('İlgilenenlere hemen haber verilir.'),
        onSelect: becomes('active'),
      },
      { label: translate('İptal et'), onSelect: becomes('canceled') },
    );
  } else {
    // Any status but 'scheduled' ends up here, so an event that is going on can be ended but not
    // canceled.
    items.push({ label: translate('Etkinliği bitir'), onSelect: becomes('completed') });
  }
  items.push(
    { kind: 'separator' },
    { label: translate('Etkinliği sil'), danger: true, onSelect: () => askToDelete(event) },
  );
  return items;
}

async function changeStatus(event: ScheduledEvent, status: ScheduledEvent['status']): Promise<void> {
  try {
    // The promise is passed on unawaited, so that takeAnswer can note the stored event before the
    // answer comes. A failed request rejects through it into the catch below.
    await takeAnswer(event, communityApi.updateEvent(event.id, { status }));
  } catch (error) {
    toast.error(apiErrorText(error, translate('Etkinlik güncellenemedi.')));
  }
}

const askToDelete = ({ id, server_id, name }: ScheduledEvent): void =>
  uiStore.getState().ask({
    title: translate('{name} silinsin mi?', { name }),
    body: translate('İlgilenenlerin listesi de silinir. Bu geri alınamaz.'),
    action: translate('Etkinliği sil'),
    underWay: translate('Siliniyor…'),
    danger: true,
    async run() {
      // Must succeed before the event leaves the store: if it throws, the next line isn't reached
      // and the event stays listed.
      await communityApi.deleteEvent(id);
      removeEvent(server_id, id);
    },
  });
