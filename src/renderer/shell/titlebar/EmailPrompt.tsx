/*
 * Decides whether the request for an e-mail address is on show, from the server's status, the
 * onboarding, the current call and a local dismissal. BannerPlace is rendered either way, as it
 * has to be there already to slide open and closed.
 */
import { useState } from 'react';
import { emailStore } from '../../core/email/index.ts';
import { prefsStore, uiStore } from '../../core/stores/index.ts';
import { voiceSessionStore } from '../../core/voice/index.ts';
import { BannerPlace } from './Banner.tsx';
import { EmailPromptBanner } from './EmailPromptBanner.tsx';
import { useIsBefore } from './use-is-before.ts';

/** A call begins without other questions. */
const EMAIL_BANNER_VOICE_GRACE_MS = 60_000;

/** Asks for an e-mail address when the server wants one, and nothing else is going on. */
export function EmailPrompt() {
  // Lasts as long as this component is mounted; no store knows of it.
  const [isHidden, setHidden] = useState(false);
  const isDue = emailStore(
    ({ enabled, status }) => enabled && status !== null && status.prompt && !status.verified,
  );
  const pending = emailStore(({ status }) => status?.pending ?? null);
  const isGettingStarted = uiStore((state) => state.onboarding);
  const hasStarted = prefsStore((prefs) => prefs.onboardingDone);
  const isInVoice = voiceSessionStore(({ status }) => status === 'connected' || status === 'reconnecting');
  const voiceSince = emailStore((state) => state.voiceSince);
  // Without a call the limit is 0, a moment long past, so nothing is held back. For a call that
  // began at voiceSince the banner waits until 60,000 ms later. A reconnecting call still counts
  // as one.
  const isCallNew = useIsBefore(
    isInVoice && voiceSince !== null ? voiceSince + EMAIL_BANNER_VOICE_GRACE_MS : 0,
  );
  // One objection is enough to hide it, and the banner can come up later by itself once a new call
  // has passed its first minute.
  const isShown = isDue && hasStarted && !isGettingStarted && !isCallNew && !isHidden;
  return (
    <BannerPlace>
      {isShown && <EmailPromptBanner pending={pending} onHide={() => setHidden(true)} />}
    </BannerPlace>
  );
}
