import type { MfaChallenge, VerificationPending } from '../../../domain/records.ts';
import { readLocalText, writeLocalText } from '../stores/local-data.ts';
import { apiConfig, normalizeServerAddress } from './config.ts';

const DEVICE_KEY = 'korva.deviceId';

/** Names this installation to the server. Nothing when what is stored is no id. */
export function deviceId(): string | undefined {
  const id = readLocalText(DEVICE_KEY) ?? randomHex(16);
  writeLocalText(DEVICE_KEY, id);
  return /^[A-Za-z0-9-]{8,64}$/.test(id) ? id : undefined;
}

/** `crypto.randomUUID` is missing from pages that come over plain http, as on a home network. */
export const randomHex = (bytes: number): string =>
  Array.from(crypto.getRandomValues(new Uint8Array(bytes)), (byte) =>
    byte.toString(16).padStart(2, '0'),
  ).join('');

/** Minutes east of UTC. */
export const tzOffsetMinutes = (): number => -new Date().getTimezoneOffset();

/** What a server offers before sign-in. One that can't be asked offers nothing. */
export async function probeServerHealth(address: string): Promise<{ email: boolean }> {
  try {
    const response = await fetch(`${normalizeServerAddress(address)}/api/health`, {
      signal: AbortSignal.timeout(5000),
    });
    const answer = (await response.json()) as { features?: { email?: unknown } } | null;
    return { email: response.ok && Boolean(answer?.features?.email) };
  } catch {
    return { email: false };
  }
}

/** The token of a password-reset link, `korva://sifre/TOKEN` or a web address ending in `/sifre/TOKEN`. */
export const parseResetLink = (text: string): string | null =>
  /\/sifre\/([\w-]{43})(?![\w-])/.exec(text)?.[1] ?? null;

export const isMfaChallenge = (answer: object): answer is MfaChallenge =>
  'mfa_required' in answer && answer.mfa_required === true;

export const isVerificationPending = (answer: object): answer is VerificationPending =>
  'verification_required' in answer && answer.verification_required === true;

/** The full address of a file that the server names absolutely or by a path of its own. */
export const mediaUrl = ({ url }: { url: string }): string =>
  /^https?:/.test(url) ? url : apiConfig.baseUrl + url;

export const artUrl = (artId: string): string => `${apiConfig.baseUrl}/api/art/${artId}`;
export const emojiUrl = (emojiId: string): string => `${apiConfig.baseUrl}/api/emojis/${emojiId}`;
