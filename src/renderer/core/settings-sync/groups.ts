/** The settings that follow the user: which stores hold them, and which of their fields belong to this device. */
import { DEFAULT_NOTIFY, NOTIFY_KEY, NOTIFY_READERS, notifyStore } from '../notices/notify-store.ts';
import { AUDIO_KEY, AUDIO_READERS, audioStore, DEFAULT_AUDIO } from '../stores/audio-store.ts';
import {
  isPlainObject,
  type PlainObject,
  readLocal,
  withoutActions,
  writeLocal,
} from '../stores/local-data.ts';
import { DEFAULT_PREFS, PREFS_KEY, PREFS_READERS, prefsStore } from '../stores/prefs-store.ts';
import { type FieldReaders, storedOver } from '../stores/stored-fields.ts';
import { translate } from '../translate.ts';

export interface SyncedGroup {
  /** Its storage key, and its name in the account. */
  key: string;
  label: string;
  store: {
    getState(): object;
    setState(change: object): void;
    subscribe(listener: () => void): () => void;
  };
  /** What somebody begins with. */
  usual: object;
  /** These stay on the device. */
  excluded: readonly string[];
  /** Read what comes from the account, as they do what is stored at the start of the page. */
  readers: FieldReaders<PlainObject>;
  /** Kept the same even while the user has switched sync off. */
  always?: boolean;
}

export const SYNCED_SETTING_GROUPS: SyncedGroup[] = [
  {
    key: PREFS_KEY,
    label: translate('Görünüm, erişilebilirlik ve etkinlik gizliliği'),
    store: prefsStore,
    usual: DEFAULT_PREFS,
    excluded: ['zoom', 'lastVoice', 'onboardingDone', 'customGames', 'hiddenGames', 'overlayDisplay'],
    readers: PREFS_READERS,
  },
  {
    key: NOTIFY_KEY,
    label: translate('Bildirimler ve sessize alınanlar'),
    store: notifyStore,
    usual: DEFAULT_NOTIFY,
    excluded: ['tick'],
    readers: NOTIFY_READERS,
  },
  {
    key: AUDIO_KEY,
    label: translate('Ses, kişi başı ses düzeyleri ve tuş atamaları'),
    store: audioStore,
    usual: DEFAULT_AUDIO,
    excluded: [
      'inputDeviceId',
      'outputDeviceId',
      'cameraDeviceId',
      'inputVolume',
      'outputVolume',
      'vadAuto',
      'vadThreshold',
      'rev',
    ],
    readers: AUDIO_READERS,
  },
];

/** Adds a store of a later subject, before sync starts. */
export function registerSyncedGroup(group: SyncedGroup): void {
  SYNCED_SETTING_GROUPS.push(group);
}

/** Without what belongs to the device, and without actions. */
export const syncedValues = (group: SyncedGroup, values: object = group.store.getState()): PlainObject =>
  Object.fromEntries(
    Object.entries(withoutActions(values)).filter(([field]) => !group.excluded.includes(field)),
  );

/** What can be used of values from outside. Of a field that can't be, the value here stays. */
export function usableValues(group: SyncedGroup, values: object): PlainObject {
  const accepted = withoutNulls(syncedValues(group, values));
  const whole = storedOver(withoutActions(group.store.getState()), accepted, group.readers);
  return Object.fromEntries(Object.keys(accepted).map((field) => [field, whole[field]]));
}

let applying = false;

/** Whether a store changes now because of what came from outside. */
export const isApplyingSettings = (): boolean => applying;

/** Takes values from outside into the store and its storage; what they don't name stays. */
export function applyValues(group: SyncedGroup, values: PlainObject): void {
  const usable = usableValues(group, values);
  const kept = readLocal(group.key);
  const before = isPlainObject(kept) ? kept : withoutActions(group.store.getState());
  writeLocal(group.key, { ...before, ...usable });
  applying = true;
  try {
    group.store.setState(usable);
  } finally {
    applying = false;
  }
}

/** No synced setting is null, nor holds one, except that a server's mute may have no end because there is none. */
export const withoutNulls = (values: PlainObject): PlainObject =>
  Object.fromEntries(Object.entries(values).filter(([, value]) => !holdsNull(value)));

const holdsNull = (value: unknown): boolean =>
  value === null ||
  (typeof value === 'object' &&
    Object.entries(value).some(([field, inner]) => field !== 'mutedUntil' && holdsNull(inner)));

/** A text that is the same for the same values, in whatever order their fields were set. */
export const fingerprint = (value: unknown): string =>
  JSON.stringify(value, (_, inner: unknown) =>
    isPlainObject(inner)
      ? Object.fromEntries(Object.entries(inner).toSorted(([a], [b]) => (a < b ? -1 : 1)))
      : inner,
  );
