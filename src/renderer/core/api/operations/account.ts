import type { AccountPatch, FeedbackReport, Taken } from '../../../../domain/operations.ts';
import type { EmailPrefs, RailLayoutItem, SettingsValues } from '../../../../domain/records.ts';
import { ask, SLOW } from '../ask.ts';
import { apiConfig } from '../config.ts';
import { takeRenewedToken } from '../renewed-token.ts';

/** My own account. Where the server renews the session's token, the page already uses the new one. */
export const accountOperations = {
  me: () => ask('GET /api/me'),
  updateMe: (fields: AccountPatch) => ask('PATCH /api/me', {}, fields),
  uploadMedia: (upload: Taken<'POST /api/me/media'>) => ask('POST /api/me/media', {}, upload, 60_000),
  uploadArt: (data: string, type: string) => ask('POST /api/presence/art', {}, { data, type }),
  setStatus: (fields: Taken<'PATCH /api/me/status'>) => ask('PATCH /api/me/status', {}, fields),
  sendFeedback: (report: FeedbackReport) => ask('POST /api/feedback', {}, report),

  changePassword: (current: string, next: string) =>
    renewing(() => ask('POST /api/me/password', {}, { current, new: next })),
  security: () => ask('GET /api/me/security'),
  recoveryCodes: (password: string) =>
    renewing(() => ask('POST /api/me/recovery-codes', {}, { password }, SLOW)),
  mfaSetup: (password: string) => ask('POST /api/me/mfa/setup', {}, { password }),
  mfaEnable: (code: string, password: string) =>
    renewing(() => ask('POST /api/me/mfa/enable', {}, { code, password, rotate: true }, SLOW)),
  mfaDisable: (password: string, code: string) =>
    renewing(() => ask('POST /api/me/mfa/disable', {}, { password, code, rotate: true }, SLOW)),

  email: () => ask('GET /api/me/email'),
  setEmail: (email: string, password: string, code?: string) =>
    ask('PUT /api/me/email', {}, { email, password, code: code || undefined }, SLOW),
  resendEmail: () => ask('POST /api/me/email/resend'),
  removeEmail: (password: string, code?: string) =>
    ask('POST /api/me/email/remove', {}, { password, code: code || undefined }, SLOW),
  emailPrefs: (prefs: Partial<EmailPrefs>) => ask('PATCH /api/me/email/prefs', {}, prefs),
  snoozeEmailPrompt: () => ask('POST /api/me/email/prompt/snooze'),

  userSettings: () => ask('GET /api/users/@me/settings'),
  putUserSettings: (values: SettingsValues) => ask('PUT /api/users/@me/settings', {}, { values }),
  serverLayout: () => ask('GET /api/users/@me/settings/server-layout'),
  putServerLayout: (items: RailLayoutItem[]) =>
    ask('PUT /api/users/@me/settings/server-layout', {}, { items }),
};

type Renewal = { token?: string } | null;

/** The next request already carries the new token. */
async function renewing<Answer extends Renewal>(request: () => Promise<Answer>): Promise<Answer> {
  const before = apiConfig.token;
  const answer = await request();
  if (answer?.token && apiConfig.token === before) {
    takeRenewedToken(answer.token);
    // Its first use is what ends the old one, of which somebody may have a copy.
    ask('GET /api/me/security').catch(() => {});
  }
  return answer;
}
