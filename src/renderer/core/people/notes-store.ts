/** My private notes on people, and what I call them. */
import type { Id, User, UserNote } from '../../../domain/records.ts';
import { restApi } from '../api/index.ts';
import { invalidateProfile } from '../caches/profiles.ts';
import { createStore } from '../create-store.ts';
import { emptyOnSignOut } from '../stores/sign-out.ts';

interface Notes {
  /** Only people with a note or a nickname are in it. */
  notes: Record<Id, UserNote>;
  /** Whoever isn't in it has no note. Until then that's sure only of those whose note I have changed. */
  isLoaded: boolean;
  changed: ReadonlySet<Id>;
}

const NOTHING: Notes = { notes: {}, isLoaded: false, changed: new Set() };

export const notesStore = createStore<Notes>(() => NOTHING);

/** Numbers the loads: the answer of an older one is late, or belongs to another account. */
let lastLoad = 0;
let isLoading = false;

export async function loadNotes(): Promise<void> {
  const load = ++lastLoad;
  isLoading = true;
  // Without an answer the notes of before are better than none.
  const list = await restApi.notes().catch(() => null);
  if (load !== lastLoad) return;
  isLoading = false;
  if (!list) return;
  const notes = Object.fromEntries(list.map((record) => [record.user_id, record]));
  notesStore.setState({ notes, isLoaded: true });
}

function clearNotes(): void {
  lastLoad += 1;
  isLoading = false;
  notesStore.setState(NOTHING);
}

emptyOnSignOut(clearNotes);

/** The cached profile holds the old note, so it goes. */
export function applyNote(record: UserNote): void {
  invalidateProfile(record.user_id);
  const { notes, changed } = notesStore.getState();
  const { [record.user_id]: _, ...others } = notes;
  notesStore.setState({
    notes: record.note || record.nickname ? { ...others, [record.user_id]: record } : others,
    changed: new Set([...changed, record.user_id]),
  });
  // What is on its way may be older.
  if (isLoading) void loadNotes();
}

/** A field that isn't given stays as it is. Fails with an `ApiError`. */
export async function saveNote(
  userId: Id,
  fields: { note?: string; nickname?: string | null },
): Promise<UserNote> {
  const record = await restApi.putNote(userId, fields);
  applyNote(record);
  return record;
}

const noteNickname = (userId: Id): string | undefined =>
  notesStore.getState().notes[userId]?.nickname || undefined;
export const useNoteNickname = (userId: Id): string | undefined =>
  notesStore(({ notes }) => notes[userId]?.nickname || undefined);
export const useUserNote = (userId: Id): UserNote | undefined => notesStore(({ notes }) => notes[userId]);

/** What I noted on a person. What their profile carried counts only until my notes themselves are known. */
export const useNoteText = (userId: Id, carried = ''): string =>
  notesStore(({ notes, isLoaded, changed }) =>
    isLoaded || changed.has(userId) ? (notes[userId]?.note ?? '') : carried,
  );

/** What I call a person. */
export const displayNameWithNote = (user: Pick<User, 'id' | 'display_name'>): string =>
  noteNickname(user.id) ?? user.display_name;
