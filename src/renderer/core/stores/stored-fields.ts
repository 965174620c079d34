/**
 * Reading settings that may come from another version, another device or a damaged storage: what can't be used of
 * them is as usual, and everything else is kept.
 */
import { isPlainObject, type PlainObject } from './local-data.ts';

/** Gives what can be used of a stored value, or undefined. */
type Reader = (value: unknown) => unknown;
type Test = (entry: unknown) => boolean;

export type FieldReaders<Settings> = { readonly [Field in keyof Settings]?: Reader };

/**
 * The stored fields over the usual ones. A field without a reader needs the type that it usually has. Texts that this
 * version doesn't know stay, and so do fields: a newer version on another device has use for them.
 */
export function storedOver<Settings extends object>(
  usual: Settings,
  stored: PlainObject,
  readers: FieldReaders<Settings> = {},
): Settings {
  const read = Object.entries(usual).map(([field, value]) => {
    const reader = readers[field as keyof Settings] ?? likeThis(value);
    return [field, reader(stored[field]) ?? value];
  });
  return { ...stored, ...Object.fromEntries(read) } as Settings;
}

export const isText: Test = (value) => typeof value === 'string';
export const isNumber: Test = (value) => typeof value === 'number';

/** A number, moved to the nearest that makes sense. */
export const within =
  (min: number, max: number): Reader =>
  (value) =>
    typeof value === 'number' ? Math.max(min, Math.min(max, value)) : undefined;

export const listOf =
  (isEntry: Test): Reader =>
  (value) =>
    Array.isArray(value) ? value.filter(isEntry) : undefined;

export const mapOf =
  (isEntry: Test): Reader =>
  (value) =>
    isPlainObject(value)
      ? Object.fromEntries(Object.entries(value).filter(([, entry]) => isEntry(entry)))
      : undefined;

/** Settings of their own, whose missing fields are as usual. */
export const groupLike =
  (usual: object): Reader =>
  (value) =>
    isPlainObject(value) ? storedOver(usual, value) : undefined;

const likeThis =
  (usual: unknown): Reader =>
  (value) =>
    typeof value === typeof usual && Array.isArray(value) === Array.isArray(usual) ? value : undefined;
