import { type ReactNode, useId, useLayoutEffect, useRef } from 'react';
import { joinClassNames } from '../../core/classes.ts';
import { translate } from '../../core/translate.ts';
import { Button } from './Button.tsx';
import { Modal, type ModalProps } from './Modal.tsx';
import { type ShowError, useSubmit } from './use-submit.ts';

export interface FormDialogProps extends Pick<
  ModalProps,
  'open' | 'onClose' | 'title' | 'description' | 'width'
> {
  /** The fields. */
  children: ReactNode;
  /** What the main button says; "Kaydet" unless given. */
  action?: string;
  /** What it says meanwhile: "Oluşturuluyor…". */
  underWay?: string;
  danger?: boolean;
  /** What was typed can't be sent. */
  disabled?: boolean;
  /** Closes the dialog when it succeeds, unless it gives `false`. */
  run(): unknown;
  /** For a failure that doesn't say why. */
  errorText: string;
  /** Shows a failure at its field; otherwise a toast does. */
  onError?: ShowError;
  /** A quiet button at the left, which works as the main one does. */
  other?: { label: string; danger?: boolean; run(): unknown };
  /** What the button says that closes the dialog. */
  cancel?: string;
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
  other,
  cancel = translate('Vazgeç'),
  ...modal
}: FormDialogProps) {
  const formId = useId();
  const { isBusy, submit } = useSubmit(onError);
  const closings = useClosings(modal.open);

  const closing = (work: () => unknown) => async () => {
    const before = closings.current;
    // By then this one may be gone, and the next one open.
    if ((await work()) !== false && closings.current === before) modal.onClose();
  };

  return (
    <Modal
      {...modal}
      onClose={() => !isBusy && modal.onClose()}
      footer={
        <>
          {other && (
            <Button
              variant={other.danger ? 'quiet-danger' : 'ghost'}
              className={joinClassNames('mr-auto', !other.danger && '-ml-4')}
              disabled={isBusy}
              onClick={submit(closing(other.run), errorText)}
            >
              {other.label}
            </Button>
          )}
          <Button variant="ghost" disabled={isBusy} onClick={modal.onClose}>
            {cancel}
          </Button>
          <Button
            type="submit"
            form={formId}
            variant={danger ? 'danger' : 'primary'}
            disabled={disabled}
            busy={isBusy && (underWay ?? true)}
          >
            {action ?? translate('Kaydet')}
          </Button>
        </>
      }
    >
      <form
        id={formId}
        noValidate
        className="grid grid-cols-1 gap-5"
        onSubmit={submit(closing(run), errorText)}
      >
        {children}
      </form>
    </Modal>
  );
}

/** How often the dialog has been closed. */
function useClosings(open: boolean) {
  const count = useRef(0);
  useLayoutEffect(() => {
    if (open) return () => void (count.current += 1);
  }, [open]);
  return count;
}
