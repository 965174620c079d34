/** What the sidebar and the list show alike of an event. */
import { Calendar, MapPin, Volume2 } from 'lucide-react';
import type { ReactNode } from 'react';
import type { Channel, ScheduledEvent } from '../../../domain/records.ts';
import { ClientStore } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import { NameWithEmoji } from '../../shell/kit/index.ts';
import { eventStartText } from './event-start-text.ts';

/** The voice channel that it takes place in, while there is one. */
export const useEventChannel = ({ server_id, channel_id }: ScheduledEvent): Channel | undefined =>
  ClientStore(({ details }) => details[server_id]?.channels.find(({ id }) => id === channel_id));

/**
 * While the event is active, `now` and `more` have no effect: a fixed text takes the place of the
 * start, and `more` is shown only behind a start time.
 */
export const EventTime = ({ event, now, more }: { event: ScheduledEvent; now: number; more?: ReactNode }) => (
  <span className="flex items-center gap-1.5 text-meta font-medium text-muted">
    {event.status === 'active' ? (
      <>
        <i aria-hidden className="mx-0.75 size-2 flex-none rounded-full bg-speak" />
        {translate('Şimdi sürüyor')}
      </>
    ) : (
      <>
        <Calendar size={14} aria-hidden />
        {eventStartText(event, now)}
        {more}
      </>
    )}
  </span>
);

export function EventPlace({ event, missing }: { event: ScheduledEvent; missing?: string }) {
  const channel = useEventChannel(event);
  // The channel wins over the location. An event in a voice channel is drafted with a null
  // location, so when its channel can't be found, `missing` is what remains. An empty location is
  // passed over too.
  const place = channel ? <NameWithEmoji name={channel.name} /> : event.location || missing;
  // Without a channel, a location or a `missing` text there is nothing to put beside an icon, so
  // the icon goes as well.
  if (!place) return null;
  // The icon follows the channel found, not the event's channel_id, so the `missing` text gets the
  // pin.
  return (
    <span className="flex min-w-0 items-center gap-1.5">
      {channel ? (
        <Volume2 size={14} aria-hidden className="flex-none" />
      ) : (
        <MapPin size={14} aria-hidden className="flex-none" />
      )}
      <span className="truncate">{place}</span>
    </span>
  );
}
