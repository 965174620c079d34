/** What people were writing when they left. Kept on this device, for each account by itself. */
import type { Id } from '../../../domain/records.ts';
import { ClientStore, displayText } from '../../core/store/index.ts';
import {
  isPlainObject,
  readLocal,
  readLocalText,
  writeLocal,
  writeLocalText,
} from '../../core/stores/local-data.ts';
import { dropPending, outboxStore } from '../outbox/outbox-store.ts';
import { draftStore } from '../shared/draft-store.ts';

/** From before drafts were kept for each account. */
const OLD_KEY = 'korva.drafts';
const SAVE_DELAY_MS = 400;
const MAX_STORED = 100;

const keyOf = (userId: Id): string => `${OLD_KEY}.${userId}`;

type Drafts = Record<Id, string>;

/** Whose drafts the store holds. */
let owner: Id | undefined;
/** What isn't stored yet. Only that is written, so that two windows don't take each other's drafts away. */
const unsaved = new Map<Id, string>();
let timer: ReturnType<typeof setTimeout> | undefined;

export function setText(channelId: Id, text: string): void {
  const { [channelId]: before = '', ...others } = draftStore.getState().text;
  if (text === before) return;
  draftStore.setState({ text: text ? { ...others, [channelId]: text } : others });
  saveDraftsSoon(channelId, text);
}

function saveDraftsSoon(channelId: Id, text: string): void {
  unsaved.delete(channelId);
  unsaved.set(channelId, text);
  clearTimeout(timer);
  timer = setTimeout(saveDrafts, SAVE_DELAY_MS);
}

function saveDrafts(): void {
  clearTimeout(timer);
  if (owner && unsaved.size) {
    const stored = new Map(Object.entries(loadDrafts(owner)));
    for (const [channelId, text] of unsaved) {
      stored.delete(channelId);
      if (text.trim()) stored.set(channelId, text);
    }
    writeLocal(keyOf(owner), Object.fromEntries([...stored].slice(-MAX_STORED)));
  }
  unsaved.clear();
}

/** The outbox goes with the page. What couldn't be sent stands before the draft then, as if never sent. */
function takeBackUnsent(): void {
  for (const [channelId, list] of Object.entries(outboxStore.getState().items)) {
    const unsent = list!.filter(({ status, content }) => status === 'failed' && content);
    const texts = unsent.map(({ content }) => displayText(content, channelId));
    const draft = draftStore.getState().text[channelId];
    setText(channelId, [...texts, ...(draft ? [draft] : [])].join('\n'));
    for (const { nonce } of unsent) dropPending(channelId, nonce);
  }
}

/** The draft changed last is the last. */
export function loadDrafts(userId: Id): Drafts {
  const key = keyOf(userId);
  const old = readLocalText(OLD_KEY);
  if (old !== null) {
    if (readLocalText(key) === null) writeLocalText(key, old);
    // It may not have fitted; then it waits for better times.
    if (readLocalText(key) !== null) writeLocalText(OLD_KEY, null);
  }
  const stored = readLocal(key);
  return isPlainObject(stored)
    ? Object.fromEntries(
        Object.entries(stored).filter((entry): entry is [Id, string] => typeof entry[1] === 'string'),
      )
    : {};
}

function followAccount(userId: Id | undefined): void {
  if (userId === owner) return;
  saveDrafts();
  owner = userId;
  draftStore.setState({ text: userId ? loadDrafts(userId) : {} });
}

ClientStore.subscribe(({ me }) => followAccount(me?.id));
followAccount(ClientStore.getState().me?.id);
window.addEventListener('pagehide', () => {
  takeBackUnsent();
  saveDrafts();
});
