/** An event as it stands in the editor's fields, and what becomes of it. */
import type { Channel, Id, ScheduledEvent, Time } from '../../../domain/records.ts';
import type { EventDraft } from '../../core/api/index.ts';
import { type LocalTime, localTime, momentOf } from '../../core/local-time.ts';
import { translate } from '../../core/translate.ts';

export interface EventFields {
  name: string;
  description: string;
  start: LocalTime;
  hasEnd: boolean;
  end: LocalTime;
  place: 'voice' | 'place';
  channelId: Id;
  location: string;
}

const HOUR_MS = 3_600_000;
/** Filling in the fields takes a moment. */
const GRACE_MS = 60_000;

export function eventFields(
  event: ScheduledEvent | undefined,
  voiceChannels: readonly Channel[],
  now: number,
): EventFields {
  const start = event ? Date.parse(event.starts_at) : new Date(now).setMinutes(0, 0, 0) + 2 * HOUR_MS;
  const end = event?.ends_at ? Date.parse(event.ends_at) : start + 2 * HOUR_MS;
  const isInVoice = event ? event.channel_id !== null : voiceChannels.length > 0;
  return {
    name: event?.name ?? '',
    description: event?.description ?? '',
    start: localTime(start),
    hasEnd: Boolean(event?.ends_at),
    end: localTime(end),
    place: isInVoice ? 'voice' : 'place',
    channelId: event?.channel_id ?? voiceChannels[0]?.id ?? '',
    location: event?.location ?? '',
  };
}

/** What is still wrong with it; nothing when it can be saved. */
export function eventProblem(fields: EventFields, isActive: boolean, now: number): string | undefined {
  const start = momentOf(fields.start);
  const end = momentOf(fields.end);
  const inVoice = fields.place === 'voice';
  if (!fields.name.trim()) return translate('Etkinliğe bir ad ver.');
  if (start === undefined) return translate('Başlangıç tarihini ve saatini seç.');
  if (!isActive && start < now - GRACE_MS) return translate('Başlangıç geçmişte olamaz.');
  if (fields.hasEnd && !(end !== undefined && end > start)) {
    return translate('Bitiş başlangıçtan sonra olmalı.');
  }
  if (inVoice && !fields.channelId) return translate('Bir ses kanalı seç.');
  if (!inVoice && !fields.location.trim()) return translate('Etkinliğin nerede olacağını yaz.');
  return undefined;
}

export const eventDraft = (fields: EventFields, cover: Id | null): EventDraft => ({
  name: fields.name.trim(),
  description: fields.description.trim(),
  starts_at: isoTime(fields.start),
  ends_at: fields.hasEnd ? isoTime(fields.end) : null,
  channel_id: fields.place === 'voice' ? fields.channelId : null,
  location: fields.place === 'place' ? fields.location.trim() : null,
  cover,
});

/** What belongs together: half of it would make no sense with the other half of somebody else's. */
const PARTS = [
  ['name'],
  ['description'],
  ['starts_at', 'ends_at'],
  ['channel_id', 'location'],
  ['cover'],
] as const;

/** What was changed in the editor since it was opened. The rest is as others have made it meanwhile. */
export function rebaseEvent(draft: EventDraft, opened: EventDraft, stored: EventDraft): EventDraft {
  const isSame = (field: keyof EventDraft) => draft[field] === opened[field];
  const unchanged = PARTS.filter((fields) => fields.every(isSame)).flat();
  return { ...draft, ...Object.fromEntries(unchanged.map((field) => [field, stored[field]])) };
}

const isoTime = (local: LocalTime): Time => new Date(momentOf(local)!).toISOString();
