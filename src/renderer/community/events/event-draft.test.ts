/*
 * Follows an event from the editor's proposal through its checks to the draft that is saved, and
 * ends with how its start is put into words. The same fixed moment is passed in throughout, late
 * on the last day of a month, so that two hours later is already another day and month.
 */
import { expect, test } from 'vitest';
import { channel } from '../../core/store/records-for-tests.ts';
import { eventDraft, eventFields, type EventFields, eventProblem, rebaseEvent } from './event-draft.ts';
import { eventStartText } from './event-start-text.ts';

/**
 * A date and time without a zone is read as local time, so the clock times expected here don't
 * depend on the machine's zone.
 */
const at = (text: string) => new Date(text).getTime();
const now = at('2025-01-31T22:10');
const lobby = channel('lobi', { kind: 'voice' });

test('a new event is proposed for two hours later, for two hours, in the first voice channel', () => {
  // 22:10 is cut to 22:00 and two hours are added, which gives midnight on 1 February. The end is
  // filled in as well, though hasEnd is off.
  expect(eventFields(undefined, [lobby], now)).toMatchObject({
    start: { date: '2025-02-01', time: '00:00' },
    end: { date: '2025-02-01', time: '02:00' },
    hasEnd: false,
    place: 'voice',
    channelId: 'lobi',
  });
  expect(eventFields(undefined, [], now).place).toBe('place');
});

const fine = { ...eventFields(undefined, [lobby], now), name: 'Turnuva' };
/**
 * Minutes before now: 1 gives 22:09, exactly the grace of 60,000 ms and still accepted, while 2
 * gives 22:08 and is too late.
 */
const started = (minutes: number) => ({
  date: '2025-01-31',
  time: `22:${String(10 - minutes).padStart(2, '0')}`,
});

// The third value says that the event is already going on, which lifts the check on a past start.
// An end equal to the start is refused, but an empty end doesn't matter while hasEnd is off.
test.each<[Partial<EventFields>, string | undefined, boolean?]>([
  [{}, undefined],
  [{ name: '  ' }, 'Etkinliğe bir ad ver.'],
  [{ start: { date: '2025-02-01', time: '' } }, 'Başlangıç tarihini ve saatini seç.'],
  [{ start: started(1) }, undefined],
  [{ start: started(2) }, 'Başlangıç geçmişte olamaz.'],
  [{ start: started(2) }, undefined, true],
  [{ hasEnd: true, end: fine.start }, 'Bitiş başlangıçtan sonra olmalı.'],
  [{ end: { date: '', time: '' } }, undefined],
  [{ channelId: '' }, 'Bir ses kanalı seç.'],
  [{ place: 'place', location: ' ' }, 'Etkinliğin nerede olacağını yaz.'],
])('with %j it says %j', (change, problem, isActive = false) => {
  expect(eventProblem({ ...fine, ...change }, isActive, now)).toBe(problem);
});

test('only what counts is saved', () => {
  const draft = eventDraft({ ...fine, name: ' Turnuva ', location: 'Ankara' }, null);
  expect(draft).toMatchObject({
    name: 'Turnuva',
    starts_at: new Date(2025, 1, 1).toISOString(),
    ends_at: null,
    channel_id: 'lobi',
    location: null,
  });
});

test('what others change in an event meanwhile stays as they made it', () => {
  const opened = eventDraft(fine, null);
  // Others have moved the start and the place. The draft has changed the channel, so channel and
  // location both stay as drafted and 'Ankara' isn't taken, whereas the untouched start comes from
  // here.
  const stored = { ...opened, starts_at: '2025-02-02T20:00:00.000Z', channel_id: null, location: 'Ankara' };
  const draft = { ...opened, description: 'Getirin: çay', channel_id: 'salon' };
  expect(rebaseEvent(draft, opened, stored)).toEqual({ ...draft, starts_at: stored.starts_at });
  expect(rebaseEvent(opened, opened, stored)).toEqual(stored);
});

// These sit at the edges: 60 minutes ahead is no longer counted in minutes, six days ahead still
// gets a weekday, and seven days ahead gets a date.
test.each([
  ['2025-01-31T22:09', 'Başlamak üzere'],
  ['2025-01-31T22:40', '30 dk sonra'],
  ['2025-01-31T23:10', 'Bugün 23:10'],
  ['2025-02-01T10:00', 'Yarın 10:00'],
  ['2025-02-06T10:00', 'Perşembe 10:00'],
  ['2025-02-07T10:00', '7 Şubat 10:00'],
  ['2026-02-07T10:00', '7 Şubat 2026 10:00'],
])('what starts at %s reads “%s”', (start, text) => {
  expect(eventStartText({ status: 'scheduled', starts_at: new Date(start).toISOString() }, now)).toBe(text);
});
