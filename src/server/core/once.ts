import type { Id } from '../../domain/records.ts';
import { steadyClock } from './clock.ts';
import type { Fields } from './input.ts';
import { inMemory } from './in-memory.ts';
import type { Korva } from './korva.ts';

const KEPT_MS = 600_000;
/** For one person. */
const MOST_KEPT = 50;

/** In memory only: among them are tokens of bots, which nobody is told later. The oldest first. */
const answers = inMemory(() => new Map<string, { userId: Id; answer: unknown; until: number }>());

/** The sender's own mark of what is to be made: the same for as long as nobody has answered. */
export const readNonce = (body: Fields): string | null =>
  body.optionalText('nonce', { min: 1, max: 64 }) ?? null;

/**
 * Does what somebody asks for with a nonce. When they ask again because the answer was lost (browsers do so by themselves
 * too), they get that answer, and nothing is made twice.
 */
export function once(korva: Korva, userId: Id, request: string, work: () => unknown): unknown {
  const kept = answers(korva);
  for (const [key, { until }] of kept) {
    if (until > steadyClock.now()) break;
    kept.delete(key);
  }
  const key = `${userId} ${request}`;
  const known = kept.get(key);
  if (known) return known.answer;
  const answer = work();
  kept.set(key, { userId, answer, until: steadyClock.now() + KEPT_MS });
  const own = [...kept].filter(([, of]) => of.userId === userId);
  if (own.length > MOST_KEPT) kept.delete(own[0]![0]);
  return answer;
}
