/** The pure rules of the sign-in forms. */
import { ApiError } from '../../core/api/index.ts';

/** User names are lower case without blanks. İ becomes i before, or lower-casing would add a dot of its own. */
export const normalizeUsername = (text: string): string =>
  text.replace(/[Iİ]/g, 'i').toLowerCase().replace(/\s/g, '');

export type FormField = 'username' | 'email' | 'password';

export interface FormError {
  field: FormField | null;
  message: string;
}

/** The field that a server's refusal is about, told by its words; none for a network failure. */
export function fieldOfError(error: unknown, message: string): FormField | null {
  if (/e-posta|e-mail|email/i.test(message)) return 'email';
  if (/şifre|parola|password/i.test(message)) return 'password';
  return error instanceof ApiError && error.code !== 'network' ? 'username' : null;
}

/** Ten letters and digits, however they are grouped. */
export const isRecoveryCode = (code: string): boolean => code.replace(/[\s-]/g, '').length === 10;
