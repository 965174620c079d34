/** My private notes on people, and what I call them. */
import type { Id, User, UserNote } from '../../../domain/records.ts';
import { restApi } from '../api/index.ts';
import { invalidateProfile } from '../caches/profiles.ts';
import { createStore } from '../create-store.ts';
import { emptyOnSignOut } from '../stores/sign-out.ts';

/** Only people with a note or a nickname are in it. */
export const notesStore = createStore<{ notes: Record<Id, UserNote> }>(() => ({ notes: {} }));

/** Numbers the loads: the answer of an older one is late, or belongs to another account. */
let lastLoad = 0;

export async function loadNotes(): Promise<void> {
  const load = ++lastLoad;
  // Without an answer the notes of before are better than none.
  const list = await restApi.notes().catch(() => null);
  if (!list || load !== lastLoad) return;
  notesStore.setState({ notes: Object.fromEntries(list.map((record) => [record.user_id, record])) });
}

export function clearNotes(): void {
  lastLoad += 1;
  notesStore.setState({ notes: {} });
}

emptyOnSignOut(clearNotes);

/** The cached profile holds the old note, so it goes. */
export function applyNote(record: UserNote): void {
  invalidateProfile(record.user_id);
  const { [record.user_id]: _, ...others } = notesStore.getState().notes;
  notesStore.setState({
    notes: record.note || record.nickname ? { ...others, [record.user_id]: record } : others,
  });
}

/** A field that isn't given stays as it is. Fails with an `ApiError`. */
export async function saveNote(userId: Id, fields: { note?: string; nickname?: string }): Promise<UserNote> {
  const record = await restApi.putNote(userId, fields);
  applyNote(record);
  return record;
}

export const noteNickname = (userId: Id): string | undefined =>
  notesStore.getState().notes[userId]?.nickname || undefined;
export const useNoteNickname = (userId: Id): string | undefined =>
  notesStore(({ notes }) => notes[userId]?.nickname || undefined);
export const useUserNote = (userId: Id): UserNote | undefined => notesStore(({ notes }) => notes[userId]);

/** What I call a person. */
export const displayNameWithNote = (user: Pick<User, 'id' | 'display_name'>): string =>
  noteNickname(user.id) ?? user.display_name;
