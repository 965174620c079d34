import { readFile } from 'node:fs/promises';
import { expect, test } from 'vitest';
import { hashPassword, hashRecoveryCode } from './secrets.ts';

test('files are read at once, however many passwords are being checked', async () => {
  let done = 0;
  const hashes = Array.from({ length: 16 }, () => hashPassword('uzun bir şifre').then(() => done++));
  await readFile(import.meta.filename);
  expect(done).toBeLessThan(8);
  await Promise.all(hashes);
});

test('whoever makes recovery codes keeps nobody from signing in', async () => {
  let done = 0;
  const codes = Array.from({ length: 10 }, () => hashRecoveryCode('AAAAA', 'ayse').then(() => done++));
  await hashPassword('uzun bir şifre');
  expect(done).toBeLessThan(4);
  await Promise.all(codes);
});
