/** Days and times of the user's own clock, as the fields for them hold them: "2025-01-31", "09:05". */

export interface LocalTime {
  date: string;
  time: string;
}

export const localTime = (at: number): LocalTime => {
  const local = new Date(at);
  return { date: toDayKey(local), time: `${pad(local.getHours())}:${pad(local.getMinutes())}` };
};

/** In milliseconds; nothing while a field is empty. */
export function momentOf({ date, time }: LocalTime): number | undefined {
  const at = date && time ? Date.parse(`${date}T${time}`) : Number.NaN;
  return Number.isNaN(at) ? undefined : at;
}

/** Sorts as text. */
export const toDayKey = (date: Date): string =>
  [pad(date.getFullYear(), 4), pad(date.getMonth() + 1), pad(date.getDate())].join('-');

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

const pad = (part: number, length = 2) => String(part).padStart(length, '0');
