/** The user's e-mail address as the server knows it, on servers that send mails. */
import { useEffect, useState } from 'react';
import type { EmailPrefs, EmailStatus } from '../../../domain/records.ts';
import { restApi, tzOffsetMinutes } from '../api/index.ts';
import { createStore } from '../create-store.ts';
import { gateway } from '../gateway/index.ts';
import { changeAtOnce, withOwnChange } from '../own-changes.ts';
import { readLocalText, writeLocalText } from '../stores/local-data.ts';
import { emptyOnSignOut } from '../stores/sign-out.ts';
import { toast } from '../toast.ts';
import { currentLanguage, translate } from '../translate.ts';
import { voiceSessionStore } from '../voice/voice-session-store.ts';

interface EmailState {
  /** The server offers mails, and I'm no bot. */
  enabled: boolean;
  status: EmailStatus | null;
  /** When the current voice session began, in milliseconds; the banner leaves its first minute alone. */
  voiceSince: number | null;
  load(): Promise<void>;
  set(status: EmailStatus | null): void;
  /** Shows the change at once, takes it back when the server refuses, and then fails. */
  setPrefs(change: Partial<EmailPrefs>): Promise<void>;
}

export const emailStore = createStore<EmailState>((set, get) => ({
  enabled: false,
  status: null,
  voiceSince: null,
  async load() {
    get().set(await restApi.email().catch(() => null));
  },
  set: (status) =>
    set({ status: status && { ...status, prefs: withOwnChange('email prefs', status.prefs) } }),
  async setPrefs(change) {
    await changeAtOnce<Partial<EmailPrefs>>({
      subject: 'email prefs',
      before: get().status?.prefs ?? {},
      value: change,
      join: (older, newer) => ({ ...older, ...newer }),
      show(prefs) {
        const { status } = get();
        if (status) set({ status: { ...status, prefs: { ...status.prefs, ...prefs } } });
      },
      send: (prefs) => restApi.emailPrefs(prefs),
    });
  },
}));

const TZ_KEY = 'korva.tzSent';
let isLanguageSent = false;

emptyOnSignOut(() => {
  emailStore.setState({ enabled: false, status: null });
  // The next account's mails have a language and a local time of their own.
  isLanguageSent = false;
  writeLocalText(TZ_KEY, null);
});

/** Lets the server name new channels in my language, and write mails in my local time. Once a run, unless it failed. */
async function syncLanguageAndTz(): Promise<void> {
  if (isLanguageSent) return;
  isLanguageSent = true;
  const offset = tzOffsetMinutes();
  try {
    const { lang } = await restApi.me();
    if (lang === currentLanguage && readLocalText(TZ_KEY) === String(offset)) return;
    await restApi.updateMe({ lang: currentLanguage, tz_offset: offset });
    writeLocalText(TZ_KEY, String(offset));
  } catch {
    isLanguageSent = false;
  }
}

/** Whether signing in needs a second step; null until it is known. */
export function useMfaEnabled(wanted: boolean): boolean | null {
  const [isEnabled, setIsEnabled] = useState<boolean | null>(null);
  useEffect(() => {
    if (!wanted) return;
    let isGone = false;
    const tell = (enabled: boolean) => {
      if (!isGone) setIsEnabled(enabled);
    };
    restApi.security().then(
      ({ mfa_enabled }) => tell(mfa_enabled),
      () => tell(false),
    );
    return () => {
      isGone = true;
    };
  }, [wanted]);
  return isEnabled;
}

/** Keeps the store current. Returns what ends it. */
export function setupEmailStatusSync(): () => void {
  const ends = [
    gateway.onFrame('ready', ({ features, user }) => {
      if (!user.bot) void syncLanguageAndTz();
      // A small server may say nothing of what it offers.
      const enabled = Boolean(features?.email) && !user.bot;
      emailStore.setState({ enabled });
      if (!enabled) return emailStore.setState({ status: null });
      void emailStore.getState().load();
    }),
    gateway.onFrame('email_update', (status) => {
      const before = emailStore.getState().status;
      emailStore.getState().set(status);
      if (before && !before.verified && status.verified && status.email) {
        toast.success(translate('E-posta adresin doğrulandı'), { description: status.email });
      }
    }),
    voiceSessionStore.subscribe((now, before) => {
      if (now.status === before.status) return;
      if (now.status === 'idle') emailStore.setState({ voiceSince: null });
      else if (now.status === 'connected' && before.status !== 'reconnecting') {
        emailStore.setState({ voiceSince: Date.now() });
      }
    }),
  ];
  return () => ends.forEach((end) => end());
}
