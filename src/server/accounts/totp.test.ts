/*
 * Checks codes against known values, then that a code is still found 30 seconds later, one step
 * on, but no longer after 60, two steps on.
 */
import { expect, test } from 'vitest';
import { codeAt, stepAt, stepOf } from './totp.ts';

// The standard's own examples: the secret is "12345678901234567890".
const secret = 'GEZDGNBVGY3TQOJQGEZDGNBVGY3TQOJQ';

test.each([
  [59, '287082'],
  [1_111_111_109, '081804'],
  [20_000_000_000, '353130'],
])('the code at second %i is %s', (second, code) => {
  expect(codeAt(secret, stepAt(second * 1000))).toBe(code);
  expect(stepOf(secret, code, second * 1000 + 30_000)).toBe(stepAt(second * 1000));
  expect(stepOf(secret, code, second * 1000 + 60_000)).toBeUndefined();
});
