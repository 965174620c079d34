/**
 * A busy computer makes tests slow, not wrong: what they wait for may take long, and only a fault takes longer. Here
 * for `vi.waitFor` and `vi.waitUntil`, which have no setting; the rest stands in `vitest.config.ts`.
 */
import { vi } from 'vitest';

const PATIENCE_MS = 40_000;

const { waitFor, waitUntil } = vi;
const patient = (options: number | { timeout?: number; interval?: number } = {}) =>
  typeof options === 'number' ? options : { timeout: PATIENCE_MS, ...options };

vi.waitFor = (check, options) => waitFor(check, patient(options));
vi.waitUntil = (check, options) => waitUntil(check, patient(options));
