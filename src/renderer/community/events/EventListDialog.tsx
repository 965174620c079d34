/*
 * Lists the events of one server in a dialog, or says that there are none. The events come from
 * the event store and the permission from the client store, so the dialog itself holds no state;
 * creating one is handed to the editor through eventDialogStore.
 */
import { Calendar } from 'lucide-react';
import { hasPermission, PERMISSIONS } from '../../../domain/permissions.ts';
import type { Id } from '../../../domain/records.ts';
import { useNow } from '../../core/now.ts';
import { ClientStore, useServerPermissions } from '../../core/store/index.ts';
import { eventDialogStore } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { Button, EmptyState, Modal } from '../../shell/kit/index.ts';
import { useServerEvents } from './event-store.ts';
import { EventCard } from './EventCard.tsx';

interface EventListDialogProps {
  serverId: Id;
  open: boolean;
  onClose(): void;
}

export function EventListDialog({ serverId, open, onClose }: EventListDialogProps) {
  // Undefined when the server isn't in the store; the description then uses a general word
  // instead.
  const server = ClientStore(({ servers }) => servers.find(({ id }) => id === serverId)?.name);
  // Decides on the create buttons and the wording of the empty state, and is passed to each card
  // for its menu.
  const canManage = hasPermission(useServerPermissions(serverId), PERMISSIONS.MANAGE_EVENTS);
  const events = useServerEvents(serverId);
  // One value for all cards, so that their times agree with each other.
  const now = useNow(60_000, open);
  // No event is passed along, which makes the editor start a new one.
  const create = () => eventDialogStore.getState().openEditor(serverId);

  // The create button has two places but shows in one at a time: in the footer when there are
  // events, otherwise inside the empty state.
  return (
    <Modal
      open={open}
      onClose={onClose}
      width={600}
      title={translate('Etkinlikler')}
      description={
        events.length > 0 &&
        translate('{server} · {n} yaklaşan etkinlik', {
          server: server ?? translate('Sunucu'),
          n: events.length,
        })
      }
      footer={
        canManage && events.length > 0 && <Button onClick={create}>{translate('Etkinlik oluştur')}</Button>
      }
    >
      {events.length ? (
        <ul className="grid grid-cols-1 gap-3">
          {events.map((event) => (
            <li key={event.id}>
              <EventCard event={event} now={now} canManage={canManage} />
            </li>
          ))}
        </ul>
      ) : (
        <EmptyState
          icon={<Calendar size={32} aria-hidden />}
          title={translate('Yaklaşan etkinlik yok')}
          action={
            canManage && (
              <Button variant="secondary" size="sm" onClick={create}>
                {translate('Etkinlik oluştur')}
              </Button>
            )
          }
        >
          {canManage
            ? translate(
                'Bir turnuva, film gecesi ya da buluşma planla; ilgilenenlere başlarken haber verilir.',
              )
            : translate('Bir etkinlik planlandığında burada görünür.')}
        </EmptyState>
      )}
    </Modal>
  );
}
