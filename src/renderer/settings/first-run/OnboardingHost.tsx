import { ClientStore } from '../../core/store/index.ts';
import { prefsStore, uiStore } from '../../core/stores/index.ts';
import { latePopup, Requested } from '../../shell/kit/index.ts';

const OnboardingWizard = latePopup(async () => (await import('./OnboardingWizard.tsx')).OnboardingWizard);

/** Opens the first steps for whoever is new on this device, or asks for them. The app root mounts it once. */
export function OnboardingHost() {
  const isAskedFor = uiStore((state) => state.onboarding);
  const isDone = prefsStore((prefs) => prefs.onboardingDone);
  const isSignedIn = ClientStore(({ me, booting }) => me !== null && !booting);
  // The invitation that brought them here comes first.
  const isInvited = uiStore(({ joinCode }) => joinCode !== null);
  const isNew = isSignedIn && !isDone && !isInvited;
  return (
    <Requested request={isAskedFor || isNew || null}>
      {(_, open) => <OnboardingWizard open={open} />}
    </Requested>
  );
}
