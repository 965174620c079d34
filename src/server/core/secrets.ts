import {
  createCipheriv,
  createDecipheriv,
  createHash,
  createHmac,
  randomBytes,
  randomInt,
  scrypt,
  timingSafeEqual,
  type ScryptOptions,
} from 'node:crypto';
import {
  chmodSync,
  closeSync,
  existsSync,
  mkdirSync,
  openSync,
  readFileSync,
  renameSync,
  writeFileSync,
} from 'node:fs';
import { promisify } from 'node:util';
import { oneAtATime } from './one-at-a-time.ts';

const deriveNow = promisify(scrypt) as (
  password: string,
  salt: Buffer,
  length: number,
  options: ScryptOptions,
) => Promise<Buffer>;

let derived = 0;
/** Two at a time: the few other threads that Node has read files and pack answers meanwhile. */
const derive: typeof deriveNow = (...how) => oneAtATime(`hashing ${derived++ % 2}`, () => deriveNow(...how));

/** What makes guessing slow. Only tests, which sign in many people, change it. */
export const hashing: ScryptOptions = { cost: 2 ** 14 };

/** 43 characters that nobody can guess. */
export const newToken = (): string => randomBytes(32).toString('base64url');

/** How tokens are stored: from the hash nobody gets back to the token. */
export const hashToken = (token: string): string => createHash('sha256').update(token).digest('base64url');

export async function hashPassword(password: string): Promise<string> {
  const salt = randomBytes(16);
  return `${salt.toString('base64url')}.${(await derive(password, salt, 32, hashing)).toString('base64url')}`;
}

/** Takes the same time whether or not there is a stored password. */
export async function passwordMatches(password: string, stored: string | null | undefined): Promise<boolean> {
  const [salt = '', hash = ''] = (stored ?? '').split('.');
  const expected = Buffer.from(hash, 'base64url');
  const actual = await derive(password, Buffer.from(salt, 'base64url'), 32, hashing);
  return expected.length === actual.length && timingSafeEqual(expected, actual);
}

const CODE_LETTERS = 'ABCDEFGHJKLMNPQRSTUVWXYZ0123456789';

/** A code that people type: without O and I, which look like 0 and 1. */
export const newCode = (length: number): string =>
  Array.from({ length }, () => CODE_LETTERS[randomInt(CODE_LETTERS.length)]).join('');

/**
 * Blanks, hyphens and letter case don't count. One person's codes share a salt, so that one is found by its hash. Ten new
 * ones are hashed one after another: others want to sign in meanwhile.
 */
export async function hashRecoveryCode(code: string, userId: string): Promise<string> {
  const plain = code.replace(/[\s-]/g, '').toUpperCase();
  const hash = await oneAtATime(`codes ${userId}`, () => derive(plain, Buffer.from(userId), 32, hashing));
  return hash.toString('base64url');
}

/** The key for what has to be read again and so can't be hashed. It lies beside the database, not in it. */
export function readKey(file: string | undefined): Buffer {
  if (file && existsSync(file)) return readFileSync(file);
  const key = randomBytes(32);
  if (file) keepSecret(file, key);
  return key;
}

/** Whole or not at all: on a full disk an empty file would stay, and be taken for the secret from then on. */
export function keepSecret(file: string, secret: Buffer | string): void {
  writeFileSync(`${file}.part`, secret, { mode: 0o600 });
  renameSync(`${file}.part`, file);
}

/** Windows refuses to make a drive, even one that is there. */
export function makeFolder(folder: string): void {
  if (!existsSync(folder)) mkdirSync(folder, { recursive: true, mode: 0o700 });
}

/** Makes the file where there is none yet; other users of the computer may not read it. */
export function keepPrivate(file: string): void {
  closeSync(openSync(file, 'a', 0o600));
  chmodSync(file, 0o600);
}

/** A secret for one purpose, the same as long as the key is. */
export const deriveKey = (key: Buffer, purpose: string): string =>
  createHmac('sha256', key).update(purpose).digest('base64url');

export function seal(key: Buffer, text: string): string {
  const nonce = randomBytes(12);
  const cipher = createCipheriv('aes-256-gcm', key, nonce);
  const sealed = Buffer.concat([cipher.update(text), cipher.final()]);
  return Buffer.concat([nonce, cipher.getAuthTag(), sealed]).toString('base64url');
}

/** The sealed text; nothing when it was sealed with another key. */
export function unseal(key: Buffer, sealed: string): string | undefined {
  const bytes = Buffer.from(sealed, 'base64url');
  const decipher = createDecipheriv('aes-256-gcm', key, bytes.subarray(0, 12), { authTagLength: 16 });
  decipher.setAuthTag(bytes.subarray(12, 28));
  try {
    return Buffer.concat([decipher.update(bytes.subarray(28)), decipher.final()]).toString();
  } catch {
    return undefined;
  }
}
