import { translate } from '../../core/translate.ts';
import { serverNow } from '../../core/server-time.ts';

const MINUTE = 60_000;
const HOUR = 60 * MINUTE;
const YEAR = 365 * 24 * HOUR;

/** The quarter of an hour that follows in an hour. */
export const proposedTime = (now: number): number => Math.ceil((now + HOUR) / (15 * MINUTE)) * 15 * MINUTE;

/** Why nobody can be reminded then. */
export function reminderProblem(moment: number | undefined, now: number): string | undefined {
  if (moment === undefined) return translate('Tarih ve saat seç.');
  if (moment < now + MINUTE) return translate('Gelecekte bir zaman seç.');
  if (moment > now + YEAR) return translate('En geç bir yıl sonrası seçilebilir.');
  return undefined;
}

/** What the menu of a message offers. */
export const reminderPresets = (now = serverNow()): { label: string; at: number }[] => [
  { label: translate('30 dakika sonra'), at: now + 30 * MINUTE },
  { label: translate('1 saat sonra'), at: now + HOUR },
  { label: translate('3 saat sonra'), at: now + 3 * HOUR },
  { label: translate('Yarın sabah'), at: tomorrowMorning(now) },
];

function tomorrowMorning(now: number): number {
  const date = new Date(now);
  date.setDate(date.getDate() + 1);
  return date.setHours(9, 0, 0, 0);
}
