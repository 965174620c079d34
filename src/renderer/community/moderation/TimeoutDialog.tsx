/*
 * Puts a member in timeout for one of the durations on offer, with a reason if there is one.
 * Duration and reason are kept as state here and read when the form runs. The toast comes after
 * the awaited request, so a failed one never reports success.
 */
import { useState } from 'react';
import { restApi } from '../../core/api/index.ts';
import { translate } from '../../core/translate.ts';
import { FormDialog, SegmentedControl, toast } from '../../shell/kit/index.ts';
import type { ModerationDialogProps } from './moderation-dialog-props.ts';
import { ModerationReasonField } from './ModerationReasonField.tsx';
import { TIMEOUT_DURATIONS } from './timeout-durations.ts';

export function TimeoutDialog({ request, ...dialog }: ModerationDialogProps) {
  const { serverId, user } = request;
  // Ten minutes. The start value has to be among `TIMEOUT_DURATIONS`, since the control offers
  // those alone and the toast looks its label up there.
  const [seconds, setSeconds] = useState(600);
  const [reason, setReason] = useState('');
  const name = user.display_name;
  return (
    <FormDialog
      {...dialog}
      danger
      title={translate('{name} için zaman aşımı', { name })}
      description={translate(
        'Süre boyunca kanalları okuyabilir ama yazamaz, tepki veremez ve sese katılamaz. İstediğin an kaldırabilirsin.',
      )}
      action={translate('Zaman aşımı uygula')}
      underWay={translate('Uygulanıyor…')}
      errorText={translate('Zaman aşımı uygulanamadı.')}
      run={async () => {
        await restApi.timeout(serverId, user.id, seconds, reason.trim());
        // The lookup can't miss: `seconds` starts at 600, which is in the list, and changes only
        // through the control's options. 3600, for instance, finds the label for one hour.
        const time = TIMEOUT_DURATIONS.find(({ value }) => value === seconds)!.label;
        toast(translate('{name} için zaman aşımı: {time}', { name, time }));
      }}
    >
      <div className="grid gap-2 [&>.kit-segmented]:grid-flow-row [&>.kit-segmented]:grid-cols-3">
        <h3 className="text-small font-semibold text-fg-2">{translate('Süre')}</h3>
        <SegmentedControl
          label={translate('Süre')}
          value={seconds}
          options={TIMEOUT_DURATIONS}
          onChange={setSeconds}
        />
      </div>
      <ModerationReasonField value={reason} onChange={setReason} />
    </FormDialog>
  );
}
