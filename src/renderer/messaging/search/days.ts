/** Local calendar days as "2025-01-31", which sort as text. */

export const toDayKey = (date: Date): string =>
  [String(date.getFullYear()).padStart(4, '0'), pad(date.getMonth() + 1), pad(date.getDate())].join('-');

/** The midnight with which the day begins. */
export function parseDayKey(key: string): Date {
  const [year = 0, month = 1, day = 1] = key.split('-').map(Number);
  return new Date(year, month - 1, day);
}

/** By the calendar: some days have 23 or 25 hours. */
export function addDays(key: string, days: number): string {
  const date = parseDayKey(key);
  date.setDate(date.getDate() + days);
  return toDayKey(date);
}

const pad = (part: number) => String(part).padStart(2, '0');
