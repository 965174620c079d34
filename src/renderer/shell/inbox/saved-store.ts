/**
 * Messages that the user keeps for later, and those that remind of themselves. They belong to the account: every
 * device has them, and the server tells when a reminder has come due.
 */
import type { Id, Message, SavedEntry } from '../../../domain/records.ts';
import { ApiError, restApi } from '../../core/api/index.ts';
import { createStore } from '../../core/create-store.ts';
import { gateway } from '../../core/gateway/index.ts';
import { withOwnChange } from '../../core/own-changes.ts';
import { emptyOnSignOut } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';

type SavedMessages = Readonly<Record<Id, SavedEntry>>;

interface SavedState {
  /** By message. */
  saved: SavedMessages;
  /** The first load has ended, well or not. */
  savedLoaded: boolean;
  /** Why the last load failed, as shown. */
  savedError: string | null;
}

const NOTHING: SavedState = { saved: {}, savedLoaded: false, savedError: null };

export const savedStore = createStore<SavedState>(() => NOTHING);

/** Their time has come, and the user hasn't dealt with them yet. */
export const dueReminders = (saved: SavedMessages): SavedEntry[] =>
  Object.values(saved).filter(isDueReminder);

export const isDueReminder = ({ remind_at, reminded_at }: SavedEntry): boolean =>
  remind_at !== null && reminded_at !== null;

export async function loadSaved(): Promise<void> {
  const before = savedStore.getState().saved;
  try {
    const { items } = await restApi.saved();
    // What changed meanwhile may be newer than the answer.
    if (savedStore.getState().saved !== before) return await loadSaved();
    const saved = Object.fromEntries(items.map((entry) => [entry.message.id, entry]));
    savedStore.setState({ saved, savedLoaded: true, savedError: null });
  } catch (error) {
    const isUnknownToServer = error instanceof ApiError && error.status === 404;
    savedStore.setState({
      savedLoaded: true,
      savedError: isUnknownToServer ? null : translate('Kaydedilenler alınamadı.'),
    });
  }
}

type Kept = Omit<SavedEntry, 'message' | 'server_id'>;

export const NOT_SAVED = { saved: false, saved_at: null };
export const NO_REMINDER = { remind_at: null, reminded_at: null };

/** Takes an entry as the server tells it, but for what I have just chosen. */
export const putSaved = (entry: SavedEntry): void =>
  keep({ ...entry, ...withOwnChoice(entry.message.id, entry) });

function dropSaved(messageId: Id): void {
  // Also for an entry that I have taken away myself: the server's word of that has now come.
  const kept = withOwnChoice(messageId, { ...NOT_SAVED, ...NO_REMINDER });
  const entry = savedStore.getState().saved[messageId];
  if (entry) keep({ ...entry, ...kept });
}

const withOwnChoice = (messageId: Id, { saved, saved_at, remind_at, reminded_at }: Kept): Kept => ({
  ...withOwnChange(`saved ${messageId}`, { saved, saved_at }),
  ...withOwnChange(`reminder ${messageId}`, { remind_at, reminded_at }),
});

/** An entry stays as long as it is saved or reminds of something. */
const keep = (entry: SavedEntry): void =>
  savedStore.setState(({ saved }) => {
    const { [entry.message.id]: _, ...others } = saved;
    return { saved: entry.saved || entry.remind_at ? { ...saved, [entry.message.id]: entry } : others };
  });

/** The server sends updates to everybody alike, so what is mine in them comes from the copy that was kept. */
function refreshCopy(message: Message): void {
  const entry = savedStore.getState().saved[message.id];
  if (!entry) return;
  const { reactions: before = [], poll = message.poll } = entry.message;
  const mine = new Set(before.filter(({ me }) => me).map(({ emoji }) => emoji));
  const reactions = (message.reactions ?? before).map((reaction) => ({
    ...reaction,
    me: reaction.me || mine.has(reaction.emoji),
  }));
  savedStore.setState(({ saved }) => ({
    saved: { ...saved, [message.id]: { ...entry, message: { ...message, reactions, poll } } },
  }));
}

gateway.onFrame('ready', ({ user }) => {
  if (!user.bot) void loadSaved();
});
gateway.onFrame('saved_update', putSaved);
gateway.onFrame('reminder_due', putSaved);
gateway.onFrame('saved_delete', ({ message_id }) => dropSaved(message_id));
gateway.onFrame('message_update', refreshCopy);
gateway.onFrame('message_delete', ({ id }) => dropSaved(id));
gateway.onFrame('message_delete_bulk', ({ ids }) => ids.forEach(dropSaved));
// Messages that I can't see any more are no longer kept for me.
for (const type of ['channel_delete', 'server_remove'] as const) {
  gateway.onFrame(type, () => {
    if (Object.keys(savedStore.getState().saved).length) void loadSaved();
  });
}

emptyOnSignOut(() => savedStore.setState(NOTHING));
