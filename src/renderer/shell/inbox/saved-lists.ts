import type { SavedEntry, Time } from '../../../domain/records.ts';
import { isDueReminder } from './saved-store.ts';

/** What has come due first, the latest on top; then what comes next. */
export function listReminders(entries: readonly SavedEntry[]): SavedEntry[] {
  const reminders = entries
    .filter(({ remind_at }) => remind_at)
    .toSorted((a, b) => compareTimes(a.remind_at, b.remind_at));
  return [
    ...reminders.filter(isDueReminder).toReversed(),
    ...reminders.filter((entry) => !isDueReminder(entry)),
  ];
}

/** The latest first. */
export const listSaved = (entries: readonly SavedEntry[]): SavedEntry[] =>
  entries.filter(({ saved }) => saved).toSorted((a, b) => compareTimes(b.saved_at, a.saved_at));

const compareTimes = (a: Time | null, b: Time | null): number =>
  (a ?? '') < (b ?? '') ? -1 : (a ?? '') > (b ?? '') ? 1 : 0;
