import type { Features } from '../../../../domain/frames.ts';
import type { MfaChallenge, Session, SignInAnswer } from '../../../../domain/records.ts';
import { currentLanguage } from '../../translate.ts';
import { get, post, SLOW } from '../calls.ts';
import { deviceId, tzOffsetMinutes } from '../helpers.ts';

/** Signing in, and getting back into an account. Optional texts that are empty are not sent. */
export const signInOperations = {
  register: (username: string, password: string, displayName?: string, email?: string) =>
    post<SignInAnswer>('/api/auth/register', {
      username,
      password,
      display_name: displayName || undefined,
      email: email || undefined,
      verify: true,
      device: deviceId(),
      lang: currentLanguage,
      tz_offset: tzOffsetMinutes(),
    }),
  /** Sends the verification mail again, to a corrected address if one is given. */
  verifyResend: (username: string, password: string, email?: string) =>
    post<{ email: string }>('/api/auth/verify-resend', { username, password, email: email || undefined }),
  login: (username: string, password: string) =>
    post<SignInAnswer>('/api/auth/login', {
      username,
      password,
      mfa: true,
      verify: true,
      device: deviceId(),
    }),
  /** `code`: six digits or a recovery code. */
  mfaLogin: (ticket: string, code: string) =>
    post<Session>('/api/auth/mfa', { ticket, code, device: deviceId() }, SLOW),
  /** With a recovery code. */
  resetPassword: (username: string, code: string, password: string) =>
    post<Session | MfaChallenge>('/api/auth/reset', { username, code, password, device: deviceId() }, SLOW),
  forgotPassword: (login: string) => post('/api/auth/forgot', { login }),
  checkResetToken: (token: string) =>
    post<{ valid: boolean; username?: string; mfa?: boolean }>('/api/auth/reset-email/check', { token }),
  resetWithEmail: (token: string, password: string, code?: string) =>
    post<{ username: string }>('/api/auth/reset-email', { token, password, code: code || undefined }, SLOW),
  health: () => get<{ features: Pick<Features, 'email'> }>('/api/health', 5000),
  gatewayTicket: () => post<{ ticket?: string } | null>('/api/gateway/ticket', undefined, 5000),
};
