/** The first steps of somebody new. Others can add theirs. */
import type { ReactNode } from 'react';
import { translate } from '../../core/translate.ts';
import { ThemePicker } from '../../shell/theme/ThemePicker.tsx';
import {
  OnboardingDevicesStep,
  OnboardingDoneStep,
  OnboardingInputStep,
  OnboardingNoiseStep,
  OnboardingWelcomeStep,
} from './step-bodies.tsx';

export interface OnboardingStep {
  id: string;
  title: string;
  render(): ReactNode;
  /** Shows below it what the microphone hears. */
  micTest?: boolean;
}

export const ONBOARDING_STEPS: OnboardingStep[] = [
  { id: 'welcome', title: translate('Hoş geldin'), render: () => <OnboardingWelcomeStep /> },
  { id: 'devices', title: translate('Cihazlar'), micTest: true, render: () => <OnboardingDevicesStep /> },
  { id: 'input', title: translate('Konuşma'), micTest: true, render: () => <OnboardingInputStep /> },
  { id: 'noise', title: translate('Gürültü'), micTest: true, render: () => <OnboardingNoiseStep /> },
  { id: 'appearance', title: translate('Görünüm'), render: () => <ThemePicker /> },
  { id: 'done', title: translate('Bitti'), render: () => <OnboardingDoneStep /> },
];

/** A step is added once. Beside one that isn't there, it comes before the last. */
export function registerOnboardingStep(
  step: OnboardingStep,
  position: { before: string } | { after: string } = { before: 'done' },
): void {
  if (ONBOARDING_STEPS.some(({ id }) => id === step.id)) return;
  const isAfter = 'after' in position;
  const anchor = isAfter ? position.after : position.before;
  const place = ONBOARDING_STEPS.findIndex(({ id }) => id === anchor);
  ONBOARDING_STEPS.splice(place < 0 ? -1 : place + Number(isAfter), 0, step);
}
