import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import {
  eventWeekLabel,
  formatClock,
  formatDayLabel,
  formatElapsed,
  formatFullDateTime,
  formatRelative,
  formatTimestamp,
  setClock12h,
} from './index.ts';

const MINUTE = 60_000;
const HOUR = 60 * MINUTE;
const now = new Date(2025, 2, 31, 9, 5).getTime();

beforeEach(() => {
  vi.useFakeTimers({ now });
});
afterEach(() => {
  vi.useRealTimers();
  setClock12h(false);
});

test('days by the calendar, not by 24 hours', () => {
  const midnight = new Date(2025, 2, 31).getTime();
  expect(
    [midnight, midnight - 1, new Date(2025, 2, 29, 22).getTime(), new Date(2025, 3, 1, 9, 5).getTime()].map(
      formatTimestamp,
    ),
  ).toEqual(['Bugün 00:00', 'Dün 23:59', '29 Mart 2025 22:00', '1 Nisan 2025 09:05']);
  expect(formatDayLabel(midnight - 1)).toBe('Dün');
});

test('the 12-hour clock', () => {
  setClock12h(true);
  expect(formatClock(new Date(2025, 0, 1, 0, 30).getTime())).toBe('ÖÖ 12:30');
  expect(formatFullDateTime(new Date(2025, 0, 1, 21, 5).getTime())).toMatch(/ÖS 0?9:05$/);
  setClock12h(false);
  expect(formatFullDateTime(new Date(2025, 0, 1, 0, 5).getTime())).toContain('00:05');
});

test.each([
  [MINUTE / 3, '1 dk', 'Az önce'],
  [MINUTE, '1 dk', '1 dk önce'],
  [HOUR, '1 sa', '1 sa önce'],
  [61 * MINUTE, '1 sa 1 dk', '1 sa önce'],
  [6 * HOUR - MINUTE, '5 sa 59 dk', '5 sa önce'],
  [6 * HOUR, '6 sa', 'Bugün 03:05'],
])('%i ms ago', (ms, elapsed, relative) => {
  expect(formatElapsed(now - ms)).toBe(elapsed);
  expect(formatRelative(now - ms)).toBe(relative);
});

test('an event within a week has its weekday', () => {
  const at = (day: number) => eventWeekLabel({ starts_at: new Date(2025, 3, day, 1).toISOString() });
  expect([at(6), at(7)]).toEqual(['6 Nisan Pazar', null]);
});
