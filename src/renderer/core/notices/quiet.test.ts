/*
 * Puts tables of plain values through the quiet hours and the keywords, with no store or timer to
 * set up. `inQuietHours` takes its settings and its moment as arguments, so fixed dates can stand
 * in for the running clock.
 */
import { expect, test } from 'vitest';
import { matchesKeyword, normalizeKeyword } from './keywords.ts';
import { inQuietHours } from './quiet.ts';

const MONDAY = 1;
/**
 * Minute 1380 to minute 480 of the next day, begun on Mondays only. Tuesday 07:59 is minute 479
 * and counts through yesterday; Monday 07:59 would need Sunday among the days.
 */
const night = { enabled: true, start: 23 * 60, end: 8 * 60, days: [MONDAY], dnd: false };

test.each([
  ['the evening', night, 'Mon 23:30', true],
  ['the next morning', night, 'Tue 07:59', true],
  ['not the morning after the day before', night, 'Mon 07:59', false],
  ['not the next evening', night, 'Tue 23:30', false],
  ['not from the end on', night, 'Tue 08:00', false],
  ['within one day', { ...night, start: 60, end: 120 }, 'Mon 01:59', true],
  ['equal ends: the whole day', { ...night, end: night.start }, 'Mon 12:00', true],
  ['equal ends: no other day', { ...night, end: night.start }, 'Tue 12:00', false],
  ['switched off', { ...night, enabled: false }, 'Mon 23:30', false],
])('quiet hours: %s', (_, hours, moment, expected) => {
  const [day, time] = moment.split(' ');
  // 6 January 2025 was a Monday.
  expect(inQuietHours(hours, new Date(`2025-01-0${day === 'Mon' ? 6 : 7}T${time}`))).toBe(expected);
});

test.each([
  ['maç', 'Akşam MAÇ!', true],
  ['maç', 'mac var mi', true],
  ['maç', 'maçlar bitti', false],
  ['ISPARTA', 'ısparta yolunda', true],
  ['c++ dersi', 'C++ dersi kaçta?', true],
  ['ayşe', '_ayse_', false],
])('the keyword “%s” in “%s”', (keyword, text, expected) => {
  // The second keyword is in none of the texts, so a hit shows that one of several is enough.
  expect(matchesKeyword(text, [keyword, 'başka'])).toBe(expected);
});

test('keywords are short and have no stray blanks', () => {
  expect(normalizeKeyword('  akşam \n maçı ')).toBe('akşam maçı');
  expect(normalizeKeyword('x'.repeat(49))).toBeNull();
  expect(normalizeKeyword(' ')).toBeNull();
});
