/**
 * Keeps the settings the same on all devices of an account. Changes go out a moment after they were made, and
 * never before the account's own copy is known: an old device would overwrite what a newer one has set.
 */
import type { Id, SettingsCopy } from '../../../domain/records.ts';
import { inThisSession } from '../api/account-session.ts';
import { ApiError, isMissingFeature, restApi } from '../api/index.ts';
import { createStore } from '../create-store.ts';
import { gateway } from '../gateway/index.ts';
import { isPlainObject, type PlainObject, readLocal, writeLocal } from '../stores/local-data.ts';
import { emptyOnSignOut } from '../stores/sign-out.ts';
import { toast } from '../toast.ts';
import { translate } from '../translate.ts';
import {
  applyValues,
  fingerprint,
  isApplyingSettings,
  SYNCED_SETTING_GROUPS,
  type SyncedGroup,
  syncedValues,
  usableValues,
} from './groups.ts';

const SYNC_STATE_KEY = 'korva.settingsSync';
/** With a user's id behind it: what they have left here, while somebody else uses the device. */
const KEPT_KEY = 'korva.settings.';
const SYNC_PUSH_DELAY_MS = 1500;
/** After a pull or an import: the changes are complete already. Devices that come back together take turns. */
const pushSoonMs = () => 300 * (1 + 3 * Math.random());
const RETRY_MS = 15_000;
const SYNC_RATE_LIMIT_RETRY_MS = 20_000;

interface SettingsSyncState {
  enabled: boolean;
  /** False once the server has shown that it has no such thing. */
  supported: boolean;
  /** Of the account's copy seen last. */
  syncedAt: string | null;
}

export const settingsSyncStore = createStore<SettingsSyncState>(() => ({
  enabled: readSyncState().enabled,
  supported: true,
  syncedAt: null,
}));

/** Whose settings these are; null while nobody is signed in. */
let syncUserId: Id | null = null;
/** Since the page was loaded. */
let wasSomebodyHere = false;
/** Of the account's copy that was last taken or sent here. Stored only for the next start: tabs share the storage. */
let knownRev = 0;
/** By group, what was the same here and in the account when that was last known. */
const syncSnapshots = new Map<string, PlainObject>();
/** By group, what is being sent, and what the account had before. */
const underWay = new Map<string, { sent: PlainObject; before: PlainObject }>();
/** For groups without a snapshot: what was here before the account was first asked. */
let valuesAtStart = new Map<string, PlainObject>();
/** The account's copy was seen since the last connect. */
let isPulled = false;
/** Numbers the pulls: the answer of an overtaken one doesn't count. */
let lastPull = 0;
let isPulling = false;
let isPushing = false;
/** The newest copy that was announced before there was one here to compare it with. */
let announcedRev = 0;
let pushTimer: ReturnType<typeof setTimeout> | undefined;

function schedulePush(delay = SYNC_PUSH_DELAY_MS): void {
  clearTimeout(pushTimer);
  pushTimer = setTimeout(() => void pushSettings(), delay);
}

/** Off: only what is always synced still is. On: the account's copy replaces what is here. */
export function setSettingsSyncEnabled(enabled: boolean): void {
  writeLocal(SYNC_STATE_KEY, { ...readSyncState(), enabled });
  turn(enabled);
}

/**
 * Another window that went on would bring back here what the account has. What isn't synced comes from here alone: the
 * next mute or volume set in this window would otherwise drop those set in the other.
 */
function followOtherWindow({ key }: StorageEvent): void {
  // Somebody else has signed in there.
  if (syncUserId && !(syncUserId in readSyncState().revs)) return;
  turn(readSyncState().enabled);
  const group = SYNCED_SETTING_GROUPS.find((candidate) => candidate.key === key);
  if (!group || takesPart(group)) return;
  const stored = readLocal(group.key);
  if (isPlainObject(stored)) applyValues(group, stored);
}

function turn(enabled: boolean): void {
  if (enabled === settingsSyncStore.getState().enabled) return;
  settingsSyncStore.setState({ enabled });
  if (!enabled || !syncUserId) return;
  startOver();
  rememberRev(0);
  void pullSettings();
}

const changedSettingGroups = (): SyncedGroup[] => participants().filter(hasUnsentChange);

/** Gets the account's copy, takes what is newer there, and sends what is newer here. */
async function pullSettings(): Promise<void> {
  if (!syncUserId) return;
  const pull = ++lastPull;
  isPulled = false;
  isPulling = true;
  let copy: SettingsCopy;
  try {
    copy = await restApi.userSettings().catch(emptyIfNotFound);
  } catch (error) {
    if (pull !== lastPull) return;
    isPulling = false;
    if (isMissingFeature(error)) settingsSyncStore.setState({ supported: false });
    // A lost connection brings a pull by itself when it returns.
    else if (gateway.status === 'open') schedulePush(RETRY_MS);
    return;
  }
  if (pull !== lastPull) return;
  isPulling = false;
  isPulled = true;
  settingsSyncStore.setState({ supported: true, syncedAt: copy.updated_at });
  const isNewer = copy.rev > knownRev;
  for (const group of participants()) {
    const remote = copy.values[group.key];
    if (!isPlainObject(remote)) syncSnapshots.delete(group.key);
    else if (isNewer) applyGroupValues(group, remote);
    else syncSnapshots.set(group.key, usableValues(group, remote));
  }
  rememberRev(copy.rev);
  if (announcedRev > copy.rev) return pullSettings();
  if (changedSettingGroups().length) schedulePush(pushSoonMs());
}

/** Sends the groups that changed here. */
async function pushSettings(): Promise<void> {
  if (!syncUserId || isPushing || isPulling) return;
  if (!settingsSyncStore.getState().supported) return;
  if (!isPulled) return pullSettings();
  const groups = changedSettingGroups();
  if (!groups.length) return;

  const sent = groups.map((group) => [group.key, syncedValues(group)] as const);
  const takeAsSent = () => sent.forEach(([key, values]) => syncSnapshots.set(key, values));
  for (const [key, values] of sent) underWay.set(key, { sent: values, before: syncSnapshots.get(key) ?? {} });
  let retry: number | undefined;
  isPushing = true;
  try {
    const { rev, updated_at } = await restApi.putUserSettings(Object.fromEntries(sent));
    settingsSyncStore.setState({ syncedAt: updated_at });
    // Another device may have written just before or after, and what it has changed is still on the way.
    if (!(await inThisSession(gateway.caughtUp()))) isPulled = false;
    else if (rev > knownRev) {
      takeAsSent();
      rememberRev(rev);
    }
  } catch (error) {
    const status = error instanceof ApiError ? error.status : 0;
    if (isMissingFeature(error)) settingsSyncStore.setState({ supported: false });
    else if (status === 413) {
      takeAsSent();
      toast.error(translate('Ayarlar hesaba kaydedilemedi'), {
        description: translate('Ayarlar 64 KB sınırını aşıyor; bu cihazda kaldı.'),
      });
    } else retry = status === 429 ? SYNC_RATE_LIMIT_RETRY_MS : RETRY_MS;
  } finally {
    isPushing = false;
    underWay.clear();
    if (retry !== undefined) schedulePush(retry);
    // Changed during the request, or held back by it.
    else if (syncUserId && changedSettingGroups().length) schedulePush();
  }
}

/** Before the session ends: what was changed a moment ago would not reach the account any more. */
export function sendLastChanges(): void {
  const groups = isPulled ? changedSettingGroups() : [];
  if (!groups.length) return;
  const values = groups.map((group) => [group.key, syncedValues(group)] as const);
  restApi.putUserSettings(Object.fromEntries(values)).catch(() => {});
}

/** Another device has changed something. What was changed here and isn't sent yet stays, and goes out next. */
function applyRemoteSettings({ values, rev, updated_at }: SettingsCopy): void {
  if (!syncUserId) return;
  if (!isPulled) {
    announcedRev = Math.max(announcedRev, rev);
    return;
  }
  if (rev <= knownRev) return;
  for (const group of participants()) {
    applyGroupValues(group, values[group.key]);
  }
  rememberRev(rev);
  settingsSyncStore.setState({ syncedAt: updated_at });
}

/**
 * Takes the account's values of one group, but leaves what was changed here and isn't sent yet. The same goes for what
 * is being sent, when another device that didn't know of it has put back what was there before.
 */
function applyGroupValues(group: SyncedGroup, remote: unknown): void {
  if (!isPlainObject(remote)) return;
  const own = syncedValues(group);
  const usable = usableValues(group, remote);
  const base = syncSnapshots.get(group.key) ?? valuesAtStart.get(group.key) ?? own;
  const { sent, before } = underWay.get(group.key) ?? {};
  // My own values that come back are no news: what has come from elsewhere since they were sent stays.
  const isEcho = sent && isSame(usable, sent);
  const isTakenBack = (field: string) =>
    sent && before && isSame(usable[field], before[field]) && !isSame(sent[field], before[field]);
  const edits = Object.entries(own).filter(
    ([field, value]) => isEcho || !isSame(value, base[field]) || isTakenBack(field),
  );
  applyValues(group, { ...usable, ...Object.fromEntries(edits) });
  syncSnapshots.set(group.key, { ...base, ...usable });
}

/** Takes values that the account doesn't have yet, and sends them. */
export function applyAndSend(group: SyncedGroup, values: PlainObject): void {
  applyValues(group, values);
  syncSnapshots.delete(group.key);
  if (syncUserId) schedulePush(pushSoonMs());
}

/** Sends what changes here, and takes what changes elsewhere. Returns what ends it. */
export function setupSettingsSync(): () => void {
  window.addEventListener('storage', followOtherWindow);
  const ends = [
    () => window.removeEventListener('storage', followOtherWindow),
    gateway.onFrame('ready', ({ user }) => {
      if (user.bot) return;
      if (user.id !== syncUserId) {
        forgetUser();
        syncUserId = user.id;
        takeOwnSettings(user.id);
        startOver();
      }
      void pullSettings();
    }),
    gateway.onFrame('user_settings_update', applyRemoteSettings),
    emptyOnSignOut(forgetUser),
    ...SYNCED_SETTING_GROUPS.map((group) =>
      group.store.subscribe(() => {
        if (!isApplyingSettings() && syncUserId && takesPart(group)) schedulePush();
      }),
    ),
  ];
  return () => ends.forEach((end) => end());
}

/**
 * Not everything is in the account: each finds here again what it has left on this device, and nothing of whoever was
 * here since.
 */
function takeOwnSettings(userId: Id): void {
  const { enabled, revs } = readSyncState();
  const [owner = userId] = Object.keys(revs);
  let own: KeptSettings = { enabled, values: storedSettings() };
  if (owner !== userId) {
    writeLocal(KEPT_KEY + owner, own);
    own = (readLocal(KEPT_KEY + userId) as KeptSettings | null) ?? { enabled: true, values: {} };
  }
  // The page begins with what is stored.
  if (owner !== userId || wasSomebodyHere) {
    for (const group of SYNCED_SETTING_GROUPS)
      applyValues(group, { ...group.usual, ...own.values[group.key] });
  }
  wasSomebodyHere = true;
  knownRev = revs[userId] ?? 0;
  settingsSyncStore.setState({ enabled: own.enabled });
  writeLocal(SYNC_STATE_KEY, { enabled: own.enabled, revs: { [userId]: knownRev } });
}

const storedSettings = (): KeptSettings['values'] =>
  Object.fromEntries(
    SYNCED_SETTING_GROUPS.map((group) => [
      group.key,
      syncedValues(group, Object(readLocal(group.key)) as object),
    ]),
  );

function forgetUser(): void {
  syncUserId = null;
  lastPull += 1;
  isPulled = isPulling = isPushing = false;
  announcedRev = 0;
  underWay.clear();
  syncSnapshots.clear();
  clearTimeout(pushTimer);
}

function startOver(): void {
  syncSnapshots.clear();
  valuesAtStart = new Map(SYNCED_SETTING_GROUPS.map((group) => [group.key, syncedValues(group)]));
}

const isSame = (one: unknown, other: unknown): boolean => fingerprint(one) === fingerprint(other);

const takesPart = (group: SyncedGroup): boolean =>
  Boolean(group.always) || settingsSyncStore.getState().enabled;
const participants = () => SYNCED_SETTING_GROUPS.filter(takesPart);

function hasUnsentChange(group: SyncedGroup): boolean {
  const snapshot = syncSnapshots.get(group.key);
  return !snapshot || !isSame(syncedValues(group), snapshot);
}

/** The account has no copy yet. */
function emptyIfNotFound(error: unknown): SettingsCopy {
  if (error instanceof ApiError && error.status === 404 && error.code === 'not_found') {
    return { values: {}, rev: 0, updated_at: null };
  }
  throw error;
}

interface KeptSettings {
  enabled: boolean;
  values: Record<string, PlainObject>;
}

interface SyncState {
  enabled: boolean;
  /** The last copy known here, of the last user only: what is stored on this device is theirs. */
  revs: Record<Id, number>;
}

function readSyncState(): SyncState {
  const stored = readLocal(SYNC_STATE_KEY);
  if (!isPlainObject(stored)) return { enabled: true, revs: {} };
  const revs = isPlainObject(stored.revs) ? (stored.revs as SyncState['revs']) : {};
  return { enabled: stored.enabled !== false, revs };
}

function rememberRev(rev: number): void {
  knownRev = rev;
  const state = readSyncState();
  // In another window somebody else may have signed in since.
  if (syncUserId! in state.revs) writeLocal(SYNC_STATE_KEY, { ...state, revs: { [syncUserId!]: rev } });
}
