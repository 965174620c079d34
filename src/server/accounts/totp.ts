/** Six-digit codes that change every 30 seconds, as every authenticator application makes them. */
import { createHmac, randomBytes } from 'node:crypto';

const LETTERS = 'ABCDEFGHIJKLMNOPQRSTUVWXYZ234567';
const STEP_MS = 30_000;

/** A new secret, in base32. */
export const newSecret = (): string => Array.from(randomBytes(32), (byte) => LETTERS[byte % 32]).join('');

export const secretAddress = (secret: string, username: string): string =>
  `otpauth://totp/Korva:${encodeURIComponent(username)}?secret=${secret}&issuer=Korva`;

export const stepAt = (time: number): number => Math.floor(time / STEP_MS);

export function codeAt(secret: string, step: number): string {
  const bits = Array.from(secret, (letter) => LETTERS.indexOf(letter).toString(2).padStart(5, '0')).join('');
  const key = Buffer.from((bits.match(/.{8}/g) ?? []).map((byte) => parseInt(byte, 2)));
  const counter = Buffer.alloc(8);
  counter.writeBigUInt64BE(BigInt(step));
  const hash = createHmac('sha1', key).update(counter).digest();
  const number = hash.readUInt32BE(hash.at(-1)! & 15) & 0x7fffffff;
  return String(number % 1_000_000).padStart(6, '0');
}

/** The step that the code belongs to: the current one, or a neighbour, since clocks differ a little. */
export function stepOf(secret: string | undefined, code: string, time = Date.now()): number | undefined {
  if (!secret) return undefined;
  const now = stepAt(time);
  return [now, now - 1, now + 1].find((step) => codeAt(secret, step) === code);
}
