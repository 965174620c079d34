import { uiStore } from '../../core/stores/ui-store.ts';
import { translate } from '../../core/translate.ts';
import { Button } from './Button.tsx';
import { Modal } from './Modal.tsx';
import { useSubmit } from './use-submit.ts';

/** Shows the interface store's current question. The app root mounts it once; callers only `ask`. */
export function ConfirmDialogHost() {
  const request = uiStore((state) => state.confirm);
  const closeConfirm = uiStore((state) => state.closeConfirm);
  const confirm = async () => {
    await request?.run();
    // What ran may have asked the next question.
    if (uiStore.getState().confirm === request) closeConfirm();
  };
  const { isBusy, submit } = useSubmit(confirm);

  return (
    <Modal
      open={request !== null}
      onClose={() => !isBusy && closeConfirm()}
      title={request?.title ?? ''}
      description={request?.body}
      footer={
        <>
          <Button variant="ghost" disabled={isBusy} onClick={closeConfirm}>
            {translate('Vazgeç')}
          </Button>
          <Button
            variant={request?.danger ? 'danger' : 'primary'}
            busy={isBusy && (request?.underWay ?? true)}
            onClick={submit}
          >
            {request?.action}
          </Button>
        </>
      }
    />
  );
}
