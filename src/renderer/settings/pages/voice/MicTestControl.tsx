/*
 * Runs a microphone test from a button, with a level meter and the choice to hear oneself. The
 * user's wish and the real state are kept apart: isWanted follows the button, isRunning comes from
 * useMicTest, and while only the first is true the button offers to cancel. A call rules the test
 * out.
 */
import { useState } from 'react';
import { translate } from '../../../core/translate.ts';
import { Button, Switch, toast } from '../../../shell/kit/index.ts';
import { SettingRow } from '../../../shell/settings-frame/index.ts';
import { MicLevelMeter } from '../../../voice/MicLevelMeter.tsx';
import { useIsInCall, useMicTest, usePushToTalkHint } from '../../mic-test.ts';

/** Lets the user see and hear what the others would. */
export function MicTestControl() {
  const isInCall = useIsInCall();
  const pushToTalkHint = usePushToTalkHint();
  const [isWanted, setWanted] = useState(false);
  const [monitor, setMonitor] = useState(true);
  const isRunning = useMicTest({
    isWanted,
    monitor,
    // Takes the wish back, so that the button offers a new try instead of staying at cancel.
    onError(error) {
      setWanted(false);
      toast.error(translate('Mikrofon açılamadı'), {
        description: error instanceof Error ? error.message : undefined,
      });
    },
  });
  // Set while rendering, so React renders again at once, before a test button for the call is
  // shown. The condition is false by then, so it can't loop. The test doesn't resume after the
  // call.
  if (isInCall && isWanted) setWanted(false);

  return (
    <>
      <div className="mic-test">
        <Button
          variant={isWanted ? 'secondary' : 'primary'}
          disabled={isInCall}
          onClick={() => setWanted(!isWanted)}
        >
          {!isWanted
            ? translate('Mikrofonu dene')
            : isRunning
              ? translate('Testi durdur')
              : translate('Testi iptal et')}
        </Button>
        <MicLevelMeter height={10} className="flex-1" />
      </div>
      <p role="status" className="kit-hint">
        {isInCall
          ? translate('Seslisin: çubuk şu an kanaldaki gerçek mikrofon seviyeni gösteriyor.')
          : isWanted && (isRunning ? pushToTalkHint : translate('Başlatılıyor…'))}
      </p>
      <SettingRow
        title={translate('Kendi sesimi duy')}
        control={
          <Switch
            label={translate('Kendi sesimi duy')}
            checked={monitor}
            disabled={isWanted}
            onChange={setMonitor}
          />
        }
      />
    </>
  );
}
