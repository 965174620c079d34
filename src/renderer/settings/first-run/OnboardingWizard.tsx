/*
 * Leads through ONBOARDING_STEPS in a modal, one step at a time. The index picks the step, the
 * step brings its own body, and its micTest flag decides whether the microphone is opened and
 * MicTestPanel is shown below. Skipping, closing and finishing all end in finishOnboarding, which
 * turns off both reasons OnboardingHost has to open the wizard.
 */
import { useState } from 'react';
import { prefsStore, uiStore } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { Button, Modal } from '../../shell/kit/index.ts';
import { MicTestPanel, useOnboardingMicTest } from './MicTestPanel.tsx';
import { ONBOARDING_STEPS } from './steps.tsx';
import './onboarding.css';

/** Sets up somebody’s voice, step by step. However it is closed, it doesn’t come back by itself. */
export function OnboardingWizard({ open }: { open: boolean }) {
  const [index, setIndex] = useState(0);
  // Held here rather than in the panel, so the choice outlasts steps that don't show the panel.
  const [monitor, setMonitor] = useState(false);
  // Read at each render because registerOnboardingStep can lengthen the array.
  const lastIndex = ONBOARDING_STEPS.length - 1;
  const isLast = index >= lastIndex;
  // An index past the end shows the last step: with six steps, 7 becomes 5.
  const step = ONBOARDING_STEPS[Math.min(index, lastIndex)]!;
  // Stays true from one microphone step to the next, so the test isn't switched off between
  // devices, input and noise. It turns false on a step without micTest and when the wizard closes.
  const error = useOnboardingMicTest(open && step.micTest === true, monitor);

  // The footer goes by position and not by step id, so an added step gets its buttons without a
  // change here. The last step has neither skip nor back.
  return (
    <Modal
      open={open}
      onClose={finishOnboarding}
      width={600}
      title={step.id === 'welcome' ? translate('KORVA’ya hoş geldin') : step.title}
      footer={
        <>
          {!isLast && (
            <Button variant="ghost" className="mr-auto -ml-4 text-muted" onClick={finishOnboarding}>
              {translate('Kurulumu atla')}
            </Button>
          )}
          {index > 0 && !isLast && (
            <Button variant="ghost" onClick={() => setIndex(index - 1)}>
              {translate('Geri')}
            </Button>
          )}
          {/* Each step has a button of its own: a double click doesn't pass one by. */}
          <Button key={index} autoFocus onClick={() => (isLast ? finishOnboarding() : setIndex(index + 1))}>
            {index === 0 ? translate('Başlayalım') : isLast ? translate('Bitir') : translate('İleri')}
          </Button>
        </>
      }
    >
      <div className="onboarding">
        <div
          role="img"
          aria-label={translate('Adım {i} / {total}', { i: index + 1, total: ONBOARDING_STEPS.length })}
        >
          {ONBOARDING_STEPS.map(({ id }, place) => (
            <i key={id} data-step={place < index ? 'past' : place === index ? 'now' : undefined} />
          ))}
        </div>
        {step.render()}
        {step.micTest && <MicTestPanel monitor={monitor} setMonitor={setMonitor} error={error} />}
      </div>
    </Modal>
  );
}

function finishOnboarding(): void {
  // Needed besides the line below. OnboardingHost also opens for a signed-in user whose
  // onboardingDone is false, so clearing the request alone would leave the wizard open.
  prefsStore.getState().set({ onboardingDone: true });
  uiStore.getState().openOnboarding(false);
}
