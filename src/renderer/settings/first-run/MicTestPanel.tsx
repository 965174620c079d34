/*
 * Shows the microphone level during setup and keeps the microphone test going behind it. The panel
 * and the hook don't call each other: the caller owns the monitor switch, gives its value to both,
 * and passes the hook's error text on to the panel. A failure stays on screen until a later
 * attempt runs.
 */
import { useEffect, useId, useState } from 'react';
import { translate } from '../../core/translate.ts';
import { Switch } from '../../shell/kit/index.ts';
import { followDevices } from '../../voice/devices.ts';
import { MicLevelMeter } from '../../voice/MicLevelMeter.tsx';
import { useIsInCall, useMicTest, usePushToTalkHint } from '../mic-test.ts';

interface Props {
  monitor: boolean;
  setMonitor(on: boolean): void;
  /** Why nothing is heard. */
  error: string | null;
}

/** What the microphone hears, below the step that sets it up. */
export function MicTestPanel({ monitor, setMonitor, error }: Props) {
  // In a call the switch, the error and the echo hint are left out. The meter stays, under a
  // heading that speaks of the channel.
  const isInCall = useIsInCall();
  const pushToTalkHint = usePushToTalkHint();
  const title = useId();
  return (
    <section aria-labelledby={title} className="mic-panel">
      <div className="flex min-h-6 items-center gap-3">
        <h3 id={title} className="mr-auto text-small font-semibold text-fg-2">
          {isInCall ? translate('Kanaldaki mikrofon seviyen') : translate('Mikrofon seviyesi')}
        </h3>
        {!isInCall && (
          <>
            <span aria-hidden className="font-medium">
              {translate('Kendimi duy')}
            </span>
            <Switch label={translate('Kendimi duy')} checked={monitor} onChange={setMonitor} />
          </>
        )}
      </div>
      <MicLevelMeter showThreshold height={10} />
      {error && !isInCall ? (
        <p role="alert" className="text-small text-danger-text">
          {error}
        </p>
      ) : (
        <p className="kit-hint">
          {pushToTalkHint}{' '}
          {monitor && !isInCall
            ? translate('Kulaklık tak: hoparlörden dinlersen yankı olur.')
            : !pushToTalkHint &&
              translate('Konuş: çubuk yeşilse sesin iletiliyor, sarıysa eşiğin altındasın.')}
        </p>
      )}
    </section>
  );
}

/** Keeps the microphone open for the panel; gives the reason when that fails, and tries again when it may have gone. */
export function useOnboardingMicTest(enabled: boolean, monitor: boolean): string | null {
  const [error, setError] = useState<string | null>(null);
  // The number itself means nothing. A change of it is what makes useMicTest try again.
  const [attempt, setAttempt] = useState(0);
  const isRunning = useMicTest({
    isWanted: enabled,
    monitor,
    attempt,
    // Only a DOMException named NotAllowedError is told as a refused permission. Other failures,
    // such as a missing device, get the general text.
    onError: (failure) =>
      setError(
        failure instanceof DOMException && failure.name === 'NotAllowedError'
          ? translate('Mikrofon izni verilmedi.')
          : translate('Mikrofon açılamadı.'),
      ),
  });
  // Setting state during render makes React render again at once, so the old error isn't painted
  // beside a working microphone. The condition is false the next time, which ends the loop.
  if (isRunning && error) setError(null);
  useEffect(() => {
    // Devices are followed only while there is an error, and what followDevices returns serves as
    // the effect's cleanup. A retry that fails with the same text leaves the state equal, so the
    // listener stays for the next device change.
    if (error) return followDevices(() => setAttempt((before) => before + 1));
  }, [error]);
  return error;
}
