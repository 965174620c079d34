/** Small records in the browser's storage. Without storage, or with something unreadable in it, there are none. */

export type PlainObject = Record<string, unknown>;

export const isPlainObject = (value: unknown): value is PlainObject =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

export function readLocal(key: string): unknown {
  try {
    return JSON.parse(localStorage.getItem(key) ?? 'null');
  } catch {
    return null;
  }
}

/** A full or forbidden storage loses the value at the next start, and nothing else. */
export function writeLocal(key: string, value: unknown): void {
  try {
    localStorage.setItem(key, JSON.stringify(value));
  } catch {
    // Said above.
  }
}

export const readLocalText = (key: string): string | null => {
  try {
    return localStorage.getItem(key);
  } catch {
    return null;
  }
};

/** Whether the browser was told to keep nothing for this page. */
export function isStorageRefused(): boolean {
  try {
    return !localStorage;
  } catch {
    return true;
  }
}

/** Null removes it. */
export function writeLocalText(key: string, text: string | null): void {
  try {
    if (text === null) localStorage.removeItem(key);
    else localStorage.setItem(key, text);
  } catch {
    // A full or forbidden storage, as for `writeLocal`.
  }
}

/** A state without its actions: what is kept and sent. */
export const withoutActions = (state: object): PlainObject =>
  Object.fromEntries(Object.entries(state).filter(([, value]) => typeof value !== 'function'));
