/** Settings as a file: to keep, or to take to another account. */
import type { TextKey } from '../../catalog/index.ts';
import { saveFile } from '../save-file.ts';
import { isPlainObject, type PlainObject } from '../stores/local-data.ts';
import {
  fingerprint,
  SYNCED_SETTING_GROUPS,
  type SyncedGroup,
  syncedValues,
  usableValues,
  withoutNulls,
} from './groups.ts';
import { applyAndSend } from './sync.ts';

interface SettingsExport {
  app: 'KORVA';
  kind: 'settings';
  version: 1;
  exported_at: string;
  values: Record<string, PlainObject>;
}

export interface SettingsImport {
  /**
   * Known fields only, but with the values as the file has them; just the count in `groups` is
   * made from usable ones.
   */
  values: Record<string, PlainObject>;
  /** What would change, for the question before it. */
  groups: { key: string; label: string; changed: number }[];
}

/** Characters. */
const SETTINGS_IMPORT_MAX_LENGTH = 256 * 1024;

/** Why a file can't be taken. The message is Turkish: the page translates it. */
class SettingsImportError extends Error {
  override readonly name = 'SettingsImportError';
  /**
   * Only narrows the type. A real field could reset to undefined what `super` has just set.
   */
  declare readonly message: TextKey;

  constructor(message: TextKey) {
    super(message);
  }
}

/**
 * Takes the stores as they are now, whether sync is on or off. What belongs to the device, such as
 * `zoom`, doesn't get in.
 */
export const buildSettingsExport = (): SettingsExport => ({
  app: 'KORVA',
  kind: 'settings',
  version: 1,
  exported_at: new Date().toISOString(),
  values: Object.fromEntries(SYNCED_SETTING_GROUPS.map((group) => [group.key, syncedValues(group)])),
});

/** Offers the file as a download. */
export function exportSettings(): void {
  const content = buildSettingsExport();
  const file = new Blob([JSON.stringify(content, null, 2)], { type: 'application/json' });
  // The first ten characters of an ISO time are its date in UTC, so just after midnight the name
  // may bear the day before.
  saveFile(file, `korva-ayarlar-${content.exported_at.slice(0, 10)}.json`);
}

/** What of a file can be taken here. Changes nothing; fails with a `SettingsImportError`. */
export function parseSettingsImport(text: string): SettingsImport {
  // Comes before parsing, so that a huge text costs nothing. 262,144 characters still pass; one
  // more doesn't.
  if (text.length > SETTINGS_IMPORT_MAX_LENGTH) {
    throw new SettingsImportError('Dosya çok büyük (en çok 256 KB).');
  }
  const file = parse(text);
  if (
    !isPlainObject(file) ||
    file.app !== 'KORVA' ||
    file.kind !== 'settings' ||
    !isPlainObject(file.values)
  ) {
    throw new SettingsImportError('Bu bir KORVA ayar dosyası değil.');
  }
  const found: SettingsImport = { values: {}, groups: [] };
  for (const group of SYNCED_SETTING_GROUPS) {
    const values = file.values[group.key];
    // A group that the file lacks, or holds in another form, is passed over and doesn't spoil the
    // others.
    if (!isPlainObject(values)) continue;
    const own = syncedValues(group);
    const accepted = knownFields(group, own, values);
    if (!accepted.length) continue;
    const taken = (found.values[group.key] = Object.fromEntries(accepted));
    // Where a value can't be used, `usableValues` gives the one from here, which then doesn't
    // count. With `soft` here, a file with theme `oled` and an unusable `quickReactions` makes 1.
    const changed = Object.entries(usableValues(group, taken)).filter(
      ([field, value]) => fingerprint(value) !== fingerprint(own[field]),
    );
    // Listed even with 0 changes: a file equal to the settings here is valid, not unknown.
    found.groups.push({ key: group.key, label: group.label, changed: changed.length });
  }
  if (!found.groups.length) throw new SettingsImportError('Dosyada bu sürümün tanıdığı bir ayar yok.');
  return found;
}

export function applySettingsImport({ values }: SettingsImport): void {
  // Goes through the groups known here, not the keys of the import; a group without values stays
  // untouched.
  for (const group of SYNCED_SETTING_GROUPS) {
    const own = values[group.key];
    if (own) applyAndSend(group, own);
  }
}

function parse(text: string): unknown {
  try {
    // Any valid JSON gets through, even a bare `null`; the caller checks the shape.
    return JSON.parse(text);
  } catch {
    throw new SettingsImportError('Dosya okunamadı: geçerli bir JSON değil.');
  }
}

/** The fields that exist here and have the same type. */
const knownFields = (group: SyncedGroup, own: PlainObject, values: PlainObject) =>
  Object.entries(withoutNulls(syncedValues(group, values))).filter(
    ([field, value]) => Object.hasOwn(own, field) && typeName(value) === typeName(own[field]),
  );

/**
 * `typeof` calls a list an object too, so without this a list could take the place of an object,
 * or the reverse.
 */
const typeName = (value: unknown): string => (Array.isArray(value) ? 'list' : typeof value);
