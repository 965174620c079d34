import { type ConfirmRequest, uiStore } from '../../core/stores/ui-store.ts';
import { FormDialog } from './FormDialog.tsx';
import { Requested } from './Requested.tsx';

/** Shows the interface store's current question. The app root mounts it once; callers only `ask`. */
export function ConfirmDialogHost() {
  const request = uiStore((state) => state.confirm);
  return (
    <Requested request={request}>
      {(question, open) => (
        <FormDialog {...question} description={question.body} open={open} onClose={() => close(question)} />
      )}
    </Requested>
  );
}

/** What ran may have asked the next question, which stays. */
function close(question: ConfirmRequest): void {
  const { confirm, closeConfirm } = uiStore.getState();
  if (confirm === question) closeConfirm();
}
