/** What the servers have planned: only what is to come or going on, in order. */
import type { GatewayFrame } from '../../../domain/frames.ts';
import type { Id, ScheduledEvent } from '../../../domain/records.ts';
import { compareEvents, isUpcomingEvent } from '../../core/api/index.ts';
import { createStore } from '../../core/create-store.ts';
import { gateway } from '../../core/gateway/index.ts';
import { ClientStore } from '../../core/store/index.ts';
import { emptyOnSignOut } from '../../core/stores/index.ts';
import { announceEventStart } from './announce-start.ts';

const eventStore = createStore<{ events: Record<Id, ScheduledEvent[]> }>(() => ({ events: {} }));

emptyOnSignOut(() => eventStore.setState({ events: {} }));

const NO_EVENTS: ScheduledEvent[] = [];

export const useServerEvents = (serverId: Id): ScheduledEvent[] =>
  eventStore(({ events }) => events[serverId] ?? NO_EVENTS);

export const setEvents = (serverId: Id, list: ScheduledEvent[]): void =>
  eventStore.setState(({ events }) => ({
    events: { ...events, [serverId]: list.filter(isUpcomingEvent).sort(compareEvents) },
  }));

const eventsOf = (serverId: Id): ScheduledEvent[] => eventStore.getState().events[serverId] ?? NO_EVENTS;

/** What everybody is sent doesn't tell whether I am interested: `keepInterest` holds on to what I said. */
export function upsertEvent(event: ScheduledEvent, keepInterest = true): void {
  const known = eventsOf(event.server_id);
  const before = known.find(({ id }) => id === event.id);
  const interested = keepInterest && before ? before.interested : event.interested;
  setEvents(event.server_id, [...known.filter((other) => other !== before), { ...event, interested }]);
}

/** Takes the answer to a change, unless a frame has told of the event meanwhile: it may even be over. */
export async function takeAnswer(
  { server_id, id }: ScheduledEvent,
  answer: Promise<ScheduledEvent>,
): Promise<void> {
  const known = () => eventsOf(server_id).find((event) => event.id === id);
  const before = known();
  const changed = await answer;
  if (known() === before) upsertEvent(changed, false);
}

export const removeEvent = (serverId: Id, eventId: Id): void =>
  setEvents(
    serverId,
    eventsOf(serverId).filter(({ id }) => id !== eventId),
  );

/** From now on the store is as the servers have it. */
export const followEvents = (): (() => void) =>
  gateway.on((frame) => {
    takeEventFrame(frame);
    if (frame.t === 'event_start') announceEventStart(frame.d);
  });

export function takeEventFrame({ t, d }: GatewayFrame): void {
  switch (t) {
    case 'event_create':
    case 'event_update':
      return upsertEvent(d);
    case 'event_start':
      return upsertEvent(d, false);
    case 'event_delete':
      return removeEvent(d.server_id, d.id);
    case 'event_interest': {
      const event = eventsOf(d.server_id).find(({ id }) => id === d.event_id);
      if (!event) return;
      const isMine = d.user_id === ClientStore.getState().me?.id;
      const interested = isMine ? d.interested : event.interested;
      return upsertEvent({ ...event, interested, interested_count: d.interested_count }, false);
    }
  }
}
