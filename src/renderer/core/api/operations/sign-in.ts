import { currentLanguage } from '../../translate.ts';
import { ask, SLOW } from '../ask.ts';
import { deviceId, tzOffsetMinutes } from '../helpers.ts';

/** Signing in, and getting back into an account. Optional texts that are empty are not sent. */
export const signInOperations = {
  register: (username: string, password: string, displayName?: string, email?: string) =>
    ask(
      'POST /api/auth/register',
      {},
      {
        username,
        password,
        display_name: displayName || undefined,
        email: email || undefined,
        verify: true,
        device: deviceId(),
        lang: currentLanguage,
        tz_offset: tzOffsetMinutes(),
      },
    ),
  /** Sends the verification mail again, to a corrected address if one is given. */
  verifyResend: (username: string, password: string, email?: string) =>
    ask('POST /api/auth/verify-resend', {}, { username, password, email: email || undefined }),
  login: (username: string, password: string) =>
    ask(
      'POST /api/auth/login',
      {},
      {
        username,
        password,
        mfa: true,
        verify: true,
        device: deviceId(),
      },
    ),
  /** `code`: six digits or a recovery code. */
  mfaLogin: (ticket: string, code: string) =>
    ask('POST /api/auth/mfa', {}, { ticket, code, device: deviceId() }, SLOW),
  /** With a recovery code. */
  resetPassword: (username: string, code: string, password: string) =>
    ask('POST /api/auth/reset', {}, { username, code, password, device: deviceId() }, SLOW),
  forgotPassword: (login: string) => ask('POST /api/auth/forgot', {}, { login }),
  checkResetToken: (token: string) => ask('POST /api/auth/reset-email/check', {}, { token }),
  resetWithEmail: (token: string, password: string, code?: string) =>
    ask('POST /api/auth/reset-email', {}, { token, password, code: code || undefined }, SLOW),
  health: () => ask('GET /api/health', {}, undefined, 5000),
  gatewayTicket: () => ask('POST /api/gateway/ticket', {}, undefined, 5000),
};
