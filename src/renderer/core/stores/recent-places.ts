/** The channels ("c:ID") and conversations ("d:ID") visited last, the newest first. */
import { readLocal, writeLocal } from './local-data.ts';

const RECENT_KEY = 'korva.recent';
const RECENT_PLACES_MAX = 12;

export function readRecentPlaces(): string[] {
  const stored = readLocal(RECENT_KEY);
  return Array.isArray(stored) ? stored.filter((key) => typeof key === 'string') : [];
}

export const addRecentPlace = (key: string): void =>
  writeLocal(
    RECENT_KEY,
    [key, ...readRecentPlaces().filter((other) => other !== key)].slice(0, RECENT_PLACES_MAX),
  );
