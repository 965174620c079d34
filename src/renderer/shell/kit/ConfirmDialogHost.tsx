import { useState } from 'react';
import { apiErrorText } from '../../core/api/index.ts';
import { uiStore } from '../../core/stores/ui-store.ts';
import { translate } from '../../core/translate.ts';
import { Button } from './Button.tsx';
import { Modal } from './Modal.tsx';
import { toast } from './toast.tsx';

/** Shows the interface store's current question. The app root mounts it once; callers only `ask`. */
export function ConfirmDialogHost() {
  const request = uiStore((state) => state.confirm);
  const closeConfirm = uiStore((state) => state.closeConfirm);
  const [isRunning, setRunning] = useState(false);

  const confirm = async () => {
    setRunning(true);
    try {
      await request?.run();
      // What ran may have asked the next question.
      if (uiStore.getState().confirm === request) closeConfirm();
    } catch (error) {
      toast.error(apiErrorText(error, translate('İşlem yapılamadı.')));
    } finally {
      setRunning(false);
    }
  };

  return (
    <Modal
      open={request !== null}
      onClose={() => !isRunning && closeConfirm()}
      title={request?.title ?? ''}
      description={request?.body}
      footer={
        <>
          <Button variant="ghost" disabled={isRunning} onClick={closeConfirm}>
            {translate('Vazgeç')}
          </Button>
          <Button variant={request?.danger ? 'danger' : 'primary'} disabled={isRunning} onClick={confirm}>
            {request?.action}
          </Button>
        </>
      }
    />
  );
}
