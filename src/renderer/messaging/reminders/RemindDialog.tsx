/*
 * Lets the user choose a date and a time for a reminder. The two inputs are held as text, and each
 * render turns them into a moment and checks that against the current time. The outcome steers
 * both the button and the status line: a problem disables the one and is told in the other,
 * otherwise the moment is named there and goes to setReminder.
 */
import { useState } from 'react';
import type { Message } from '../../../domain/records.ts';
import { localTime, momentOf } from '../../core/local-time.ts';
import { useNow } from '../../core/now.ts';
import { translate, translateRich } from '../../core/translate.ts';
import { serverNow } from '../../core/server-time.ts';
import { reminderLabel } from '../../shell/inbox/reminder-label.ts';
import { setReminder } from '../../shell/inbox/saved-actions.ts';
import { Field, FormDialog, TextInput } from '../../shell/kit/index.ts';
import '../shared/dialogs.css';
import { MessageQuote } from '../shared/MessageQuote.tsx';
import { proposedTime, reminderProblem } from './reminder-times.ts';

interface RemindDialogProps {
  message: Message;
  open: boolean;
  onClose(): void;
}

/** For a reminder at any time. */
export function RemindDialog({ message, open, onClose }: RemindDialogProps) {
  const now = useNow();
  // The function runs only at the first render, so a later render doesn't overwrite what was
  // typed. At 14:20 it fills in 15:30: an hour on is 15:20, rounded up to the quarter.
  const [fields, setFields] = useState(() => localTime(proposedTime(serverNow())));
  const moment = momentOf(fields);
  // An undefined moment counts as a problem. Both uses of moment! below rest on this: they are
  // reached only when problem is undefined, and so when there is a moment.
  const problem = reminderProblem(moment, now);
  return (
    <FormDialog
      open={open}
      onClose={onClose}
      title={translate('Bana hatırlat')}
      description={translate('Zamanı gelince bildirim gelir; uygulama kapalıysa açınca.')}
      action={translate('Hatırlatıcı kur')}
      underWay={translate('Kaydediliyor…')}
      disabled={problem !== undefined}
      run={() => setReminder(message, moment!)}
      errorText={translate('Hatırlatıcı kurulamadı.')}
    >
      <MessageQuote message={message} />
      <div className="grid grid-cols-[3fr_2fr] gap-3">
        <Field label={translate('Tarih')}>
          {(id) => (
            <TextInput
              id={id}
              type="date"
              className="block"
              data-autofocus
              min={localTime(now).date}
              value={fields.date}
              onChange={({ target }) => setFields({ ...fields, date: target.value })}
            />
          )}
        </Field>
        <Field label={translate('Saat')}>
          {(id) => (
            <TextInput
              id={id}
              type="time"
              className="block"
              value={fields.time}
              onChange={({ target }) => setFields({ ...fields, time: target.value })}
            />
          )}
        </Field>
      </div>
      <p role="status" className="text-muted">
        {problem ??
          translateRich('{when} hatırlatılacak.', {
            when: <strong className="font-semibold text-fg">{reminderLabel(moment!, now)}</strong>,
          })}
      </p>
    </FormDialog>
  );
}
