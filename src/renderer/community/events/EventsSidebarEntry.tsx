/*
 * Shows a server's events in the channel list: a row that opens the full list and carries a count,
 * and beneath it a card for one event. The events come from the event store already filtered and
 * in order, so the card has only to pick the first that is going on or close enough. The clock is
 * read once, where the event is picked, and handed down, so that the choice and the texts on the
 * card rest on the same moment.
 */
import { Calendar } from 'lucide-react';
import { hasPermission, PERMISSIONS } from '../../../domain/permissions.ts';
import type { Id, ScheduledEvent } from '../../../domain/records.ts';
import { useNow } from '../../core/now.ts';
import { useServerPermissions } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import { Button } from '../../shell/kit/index.ts';
import { eventDialogStore } from '../../core/stores/index.ts';
import { eventStartText } from './event-start-text.ts';
import { useServerEvents } from './event-store.ts';
import { joinEventChannel } from './join-event-channel.ts';
import { EventPlace, EventTime, useEventChannel } from './pieces.tsx';

const DAY_MS = 86_400_000;

/** In the channel list: the way to the server's events, and the one that comes next. */
export function EventsSidebarEntry({ serverId }: { serverId: Id }) {
  const events = useServerEvents(serverId);
  const canManage = hasPermission(useServerPermissions(serverId), PERMISSIONS.MANAGE_EVENTS);
  // This return stands after both hooks because React needs the same hooks in the same order at
  // each render. Without events, whoever may manage them still gets the row, but no count and no
  // card.
  if (!events.length && !canManage) return null;
  return (
    <>
      <button
        type="button"
        className="side-row"
        onClick={() => eventDialogStore.getState().openList(serverId)}
      >
        <Calendar size={18} aria-hidden />
        <span className="truncate">{translate('Etkinlikler')}</span>
        {events.length > 0 && (
          <span className="end">
            <span role="img" aria-label={translate('{n} etkinlik', { n: events.length })}>
              {events.length}
            </span>
          </span>
        )}
      </button>
      {events.length > 0 && <UpcomingEventCard events={events} />}
    </>
  );
}

function UpcomingEventCard({ events }: { events: readonly ScheduledEvent[] }) {
  const now = useNow(60_000);
  // A scheduled event whose start has just passed gives a negative difference and still matches.
  // One exactly 86,400,000 ms ahead does not.
  const event = events.find(
    ({ status, starts_at }) => status === 'active' || Date.parse(starts_at) - now < DAY_MS,
  );
  return event ? <NextEventCard event={event} now={now} /> : null;
}

function NextEventCard({ event, now }: { event: ScheduledEvent; now: number }) {
  const { name, status } = event;
  // The hook comes first in the condition on purpose: behind the status check it would be skipped
  // in some renders, which breaks React's order of hooks. An event at a place, or in a channel
  // that the client doesn't know, gets no join button.
  const canJoin = useEventChannel(event) !== undefined && status === 'active';
  // The join button stands beside the card's button, as HTML allows no button inside another.
  return (
    <div className="relative mt-1 rounded-md bg-main ring-1 ring-line hover:bg-sheet-2">
      <button
        type="button"
        aria-label={translate('{name}, {when}. Etkinlikleri aç', { name, when: eventStartText(event, now) })}
        className="grid w-full grid-cols-1 gap-0.5 rounded-md px-3 py-2.5 text-left"
        onClick={() => eventDialogStore.getState().openList(event.server_id)}
      >
        <EventTime event={event} now={now} />
        <strong className="truncate font-semibold text-fg">{name}</strong>
        <span className="text-small text-muted">
          <EventPlace event={event} />
        </span>
      </button>
      {canJoin && (
        <Button size="sm" className="mx-3 mb-2.5" onClick={() => joinEventChannel(event)}>
          {translate('Katıl')}
        </Button>
      )}
    </div>
  );
}
