import { type FormEvent, type ReactNode, useId, useState } from 'react';
import { apiErrorText } from '../../core/api/index.ts';
import { type ModerationRequest, uiStore } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { Button, Field, Modal, TextInput, toast } from '../../shell/kit/index.ts';

/** What every dialog about a member gets. */
export interface ModerationDialogProps {
  request: ModerationRequest;
  open: boolean;
}

export interface ActionDialogProps extends ModerationDialogProps {
  title: string;
  description: string;
  children: ReactNode;
  action: string;
  danger?: boolean;
  disabled?: boolean;
  /** A quiet button at the left, with an action of its own. */
  other?: { label: string; run(): Promise<void> };
  /** Says itself that it worked; the dialog then closes. */
  run(): Promise<void>;
  /** Shown for a failure that doesn't say why; what was typed stays. */
  errorText: string;
}

export function ActionDialog({
  request,
  open,
  title,
  description,
  children,
  action,
  danger,
  disabled,
  other,
  run,
  errorText,
}: ActionDialogProps) {
  const formId = useId();
  const close = () => {
    // The member may be gone before the answer, and the dialog already be the next one's.
    if (uiStore.getState().moderate === request) uiStore.getState().closeModerate();
  };
  const moderation = useModerationAction(close);
  const isBusy = moderation.busy;
  const submit = (event: FormEvent) => {
    event.preventDefault();
    void moderation.run(run, errorText);
  };

  return (
    <Modal
      open={open}
      onClose={() => !isBusy && close()}
      title={title}
      description={description}
      footer={
        <>
          {other && (
            <Button
              variant="ghost"
              className="mr-auto -ml-4"
              disabled={isBusy}
              onClick={() => void moderation.run(other.run, errorText)}
            >
              {other.label}
            </Button>
          )}
          <Button variant="ghost" disabled={isBusy} onClick={close}>
            {translate('Vazgeç')}
          </Button>
          <Button
            type="submit"
            form={formId}
            variant={danger ? 'danger' : 'primary'}
            disabled={isBusy || disabled}
          >
            {action}
          </Button>
        </>
      }
    >
      <form id={formId} className="grid grid-cols-1 gap-5" onSubmit={submit}>
        {children}
      </form>
    </Modal>
  );
}

/** One request at a time; a failure is told, and leaves everything as it is. */
function useModerationAction(onDone: () => void) {
  const [busy, setBusy] = useState(false);
  const run = async (action: () => Promise<void>, errorText: string): Promise<void> => {
    if (busy) return;
    setBusy(true);
    try {
      await action();
      onDone();
    } catch (error) {
      toast.error(apiErrorText(error, errorText));
    }
    setBusy(false);
  };
  return { busy, run };
}

export const ModerationReasonField = ({
  value,
  onChange,
}: {
  value: string;
  onChange(reason: string): void;
}) => (
  <Field label={translate('Neden')} hint={translate('İsteğe bağlı. Denetim kaydında görünür.')}>
    {(id) => (
      <TextInput
        id={id}
        data-autofocus
        maxLength={512}
        placeholder={translate('Ör. reklam, kurallara uymadı')}
        value={value}
        onChange={(event) => onChange(event.target.value)}
      />
    )}
  </Field>
);
