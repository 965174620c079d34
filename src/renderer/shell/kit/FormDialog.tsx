import { type KeyboardEvent, type ReactNode, useId, useLayoutEffect, useRef } from 'react';
import { joinClassNames } from '../../core/classes.ts';
import { translate } from '../../core/translate.ts';
import { Button } from './Button.tsx';
import { Modal, type ModalProps } from './Modal.tsx';
import { type ShowError, useSubmit } from './use-submit.ts';

interface FormDialogProps extends Pick<
  ModalProps,
  'open' | 'onClose' | 'title' | 'description' | 'step' | 'width'
> {
  /** The fields; a question has none. */
  children?: ReactNode;
  /** What the main button says; "Kaydet" unless given. */
  action?: ReactNode;
  /** What it says meanwhile: "Oluşturuluyor…". */
  underWay?: string;
  danger?: boolean;
  /** What was typed can't be sent. */
  disabled?: boolean;
  /** Closes the dialog when it succeeds, unless it gives `false`. */
  run(): unknown;
  /** For a failure that doesn't say why. */
  errorText?: string;
  /** Shows a failure at its field; otherwise a toast does. */
  onError?: ShowError;
  /** A failure to show beside the buttons: in a long form its field may be out of sight. */
  error?: string;
  /** Stands beside the buttons, and is read out when it changes: "2/5". */
  status?: string;
  /** A quiet button at the left, which works as the main one does. */
  other?: { label: string; danger?: boolean; run(): unknown };
  /** What the button says that closes the dialog; null leaves it out. */
  cancel?: string | null;
  /** In place of all the buttons, when there is nothing more to send. */
  footer?: ReactNode;
}

/** A dialog with fields. While it sends them it can't be closed, and a failure leaves it open as it was. */
export function FormDialog({
  children,
  action,
  underWay = action === undefined ? translate('Kaydediliyor…') : undefined,
  danger,
  disabled,
  run,
  errorText,
  onError,
  error,
  status,
  other,
  cancel = translate('Vazgeç'),
  footer,
  ...modal
}: FormDialogProps) {
  const formId = useId();
  const closings = useClosings(modal.open);
  const runAndClose = async (work: () => unknown) => {
    const before = closings.current;
    // By then this one may be gone, and the next one open.
    if ((await work()) !== false && closings.current === before) modal.onClose();
  };
  const main = useSubmit(() => runAndClose(run), errorText, onError);
  const second = useSubmit(() => other && runAndClose(other.run), errorText, onError);
  const isBusy = main.isBusy || second.isBusy;

  return (
    <Modal
      {...modal}
      onClose={() => !isBusy && modal.onClose()}
      footer={
        footer ?? (
          <>
            {other && (
              <Button
                variant={other.danger ? 'quiet-danger' : 'ghost'}
                className={joinClassNames('mr-auto', !other.danger && '-ml-4')}
                disabled={isBusy}
                onClick={second.submit}
              >
                {other.label}
              </Button>
            )}
            {error && (
              <p role="alert" className="mr-auto min-w-0 self-center text-small text-danger-text">
                {error}
              </p>
            )}
            {status && (
              <p role="status" className="mr-auto self-center text-muted tabular-nums">
                {status}
              </p>
            )}
            {cancel !== null && (
              <Button variant="ghost" disabled={isBusy} onClick={modal.onClose}>
                {cancel}
              </Button>
            )}
            <Button
              {...(children ? { type: 'submit', form: formId } : { onClick: main.submit })}
              variant={danger ? 'danger' : 'primary'}
              disabled={disabled || isBusy}
              busy={main.isBusy && (underWay ?? true)}
            >
              {action ?? translate('Kaydet')}
            </Button>
          </>
        )
      }
    >
      {children && (
        // oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions
        <form
          id={formId}
          noValidate
          className="grid grid-cols-1 gap-5"
          onKeyDown={keepSearchFromSending}
          onSubmit={main.submit}
        >
          {children}
        </form>
      )}
    </Modal>
  );
}

/** Who searches hasn't chosen yet. */
function keepSearchFromSending(event: KeyboardEvent<HTMLFormElement>): void {
  const { key, target, currentTarget } = event;
  const isSearch = target instanceof HTMLInputElement && target.type === 'search';
  if (key === 'Enter' && isSearch && target.form === currentTarget) event.preventDefault();
}

/** How often the dialog has been closed. */
function useClosings(open: boolean) {
  const count = useRef(0);
  useLayoutEffect(() => {
    if (open) return () => void (count.current += 1);
  }, [open]);
  return count;
}
