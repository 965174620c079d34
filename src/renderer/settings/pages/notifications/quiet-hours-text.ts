import { translate } from '../../../core/translate.ts';

/** Monday first; `day` as the calendar counts, where 0 is Sunday. */
export const WEEKDAYS: readonly { day: number; short: string; long: string }[] = [
  { day: 1, short: translate('Pzt'), long: translate('Pazartesi') },
  { day: 2, short: translate('Sal'), long: translate('Salı') },
  { day: 3, short: translate('Çar'), long: translate('Çarşamba') },
  { day: 4, short: translate('Per'), long: translate('Perşembe') },
  { day: 5, short: translate('Cum'), long: translate('Cuma') },
  { day: 6, short: translate('Cmt'), long: translate('Cumartesi') },
  { day: 0, short: translate('Paz'), long: translate('Pazar') },
];

const twoDigits = (n: number) => String(n).padStart(2, '0');

export const minutesToClock = (minutes: number): string =>
  `${twoDigits(Math.floor(minutes / 60))}:${twoDigits(minutes % 60)}`;

/** Minutes after midnight; undefined while the text is no time. */
export function parseClock(text: string): number | undefined {
  const [, hours, minutes] = (/^(\d{1,2}):(\d{2})/.exec(text) ?? []).map(Number);
  return hours! < 24 && minutes! < 60 ? hours! * 60 + minutes! : undefined;
}

export function describeDays(days: readonly number[]): string {
  const chosen = WEEKDAYS.filter(({ day }) => days.includes(day));
  const set = chosen.map(({ day }) => day).join('');
  if (set === '1234560') return translate('Her gün');
  if (set === '12345') return translate('Hafta içi');
  if (set === '60') return translate('Hafta sonu');
  return chosen.map(({ short }) => short).join(', ');
}
