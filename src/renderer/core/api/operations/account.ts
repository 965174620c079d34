import type {
  ConnectionType,
  CustomStatus,
  DmPrivacy,
  EmailPrefs,
  EmailStatus,
  Id,
  Language,
  Me,
  Presence,
  RailLayout,
  RailLayoutItem,
  SecurityState,
  SettingsCopy,
  SettingsValues,
  Status,
  User,
  UserProfile,
} from '../../../../domain/records.ts';
import { get, patch, post, put, SLOW } from '../calls.ts';
import { ME_PATH } from '../paths.ts';
import { apiConfig } from '../config.ts';
import { takeRenewedToken } from '../renewed-token.ts';

export type AccountPatch = Partial<
  Pick<User, 'tag' | 'display_name' | 'avatar' | 'avatar_animated' | 'avatar_color'> &
    Pick<UserProfile, 'bio' | 'pronouns' | 'banner' | 'banner_color' | 'theme_colors'> & {
      connections: { type: ConnectionType; value: string }[];
      dm_privacy: DmPrivacy;
      lang: Language;
      tz_offset: number;
    }
>;

interface MediaUpload {
  purpose: 'avatar' | 'banner';
  /** The file in Base64. */
  data: string;
  /** In pixels of the source; the server crops and turns animated pictures itself. */
  crop?: { x: number; y: number; width: number; height: number };
  rotate?: 0 | 90 | 180 | 270;
  animated: boolean;
}

export interface FeedbackReport {
  kind: 'bug' | 'idea';
  message: string;
  /** Missing in a browser. */
  app_version?: string;
  platform?: string;
}

/** My own account. Where the server renews the session's token, the page already uses the new one. */
export const accountOperations = {
  me: () => get<Me>(ME_PATH),
  updateMe: (fields: AccountPatch) => patch<User>('/api/me', fields),
  uploadMedia: (upload: MediaUpload) =>
    post<{ id: Id; animated_id: Id | null }>('/api/me/media', upload, 60_000),
  uploadArt: (data: string, type: string) => post<{ id: Id }>('/api/presence/art', { data, type }),
  setStatus: (fields: { status: Exclude<Status, 'offline'> } | { custom_status: CustomStatus | null }) =>
    patch<Presence>('/api/me/status', fields),
  sendFeedback: (report: FeedbackReport) => post('/api/feedback', report),

  changePassword: (current: string, next: string) =>
    renewing(() => post<Renewal>('/api/me/password', { current, new: next })),
  security: () => get<SecurityState>('/api/me/security'),
  recoveryCodes: (password: string) =>
    post<{ codes: string[] }>('/api/me/recovery-codes', { password }, SLOW),
  mfaSetup: (password: string) => post<{ secret: string; uri: string }>('/api/me/mfa/setup', { password }),
  mfaEnable: (code: string) =>
    renewing(() =>
      post<(Renewal & { codes?: string[] }) | null>('/api/me/mfa/enable', { code, rotate: true }, SLOW),
    ),
  mfaDisable: (password: string, code: string) =>
    renewing(() => post<Renewal>('/api/me/mfa/disable', { password, code, rotate: true }, SLOW)),

  email: () => get<EmailStatus>('/api/me/email'),
  setEmail: (email: string, password: string, code?: string) =>
    put<EmailStatus>('/api/me/email', { email, password, code: code || undefined }, SLOW),
  resendEmail: () => post<EmailStatus>('/api/me/email/resend'),
  removeEmail: (password: string, code?: string) =>
    post<EmailStatus>('/api/me/email/remove', { password, code: code || undefined }, SLOW),
  emailPrefs: (prefs: Partial<EmailPrefs>) => patch<EmailStatus>('/api/me/email/prefs', prefs),
  snoozeEmailPrompt: () => post<EmailStatus>('/api/me/email/prompt/snooze'),

  userSettings: () => get<SettingsCopy>('/api/users/@me/settings'),
  putUserSettings: (values: SettingsValues) =>
    put<Omit<SettingsCopy, 'values'>>('/api/users/@me/settings', { values }),
  serverLayout: () => get<RailLayout>('/api/users/@me/settings/server-layout'),
  putServerLayout: (items: RailLayoutItem[]) =>
    put<RailLayout>('/api/users/@me/settings/server-layout', { items }),
};

type Renewal = { token?: string } | null;

/** The old token ends soon after, so the next request must already carry the new one. */
async function renewing<Answer extends Renewal>(request: () => Promise<Answer>): Promise<Answer> {
  const before = apiConfig.token;
  const answer = await request();
  if (answer?.token && apiConfig.token === before) takeRenewedToken(answer.token);
  return answer;
}
