import type { SavedEntry } from '../../../domain/records.ts';
import { compareTexts } from '../../core/text.ts';
import { isDueReminder } from './saved-store.ts';

/** What has come due first, the latest on top; then what comes next. */
export function listReminders(entries: readonly SavedEntry[]): SavedEntry[] {
  const reminders = entries
    .filter(({ remind_at }) => remind_at)
    .toSorted((a, b) => compareTexts(a.remind_at!, b.remind_at!));
  return [
    ...reminders.filter(isDueReminder).toReversed(),
    ...reminders.filter((entry) => !isDueReminder(entry)),
  ];
}

/** The latest first. */
export const listSaved = (entries: readonly SavedEntry[]): SavedEntry[] =>
  entries.filter(({ saved }) => saved).toSorted((a, b) => compareTexts(b.saved_at ?? '', a.saved_at ?? ''));
