/*
 * Shows the rules of a server in a modal, with a plain close button for who has nothing left to
 * accept, and otherwise a choice between accepting and later. Server, rules and acceptance are
 * read from the stores, and the outcome is written back there, which also closes the dialog.
 * RulesDialog waits until both the server and its rules are known, so that Rules can count on
 * them.
 */
import { Check } from 'lucide-react';
import type { Id, Server, ServerRules } from '../../../domain/records.ts';
import { restApi } from '../../core/api/index.ts';
import { ClientStore } from '../../core/store/index.ts';
import { deferRules, openRules, serverExtrasStore } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { Button, Modal, type ShowError, toast, useSubmit } from '../../shell/kit/index.ts';
import { Slot } from '../../shell/slots.tsx';

interface RulesDialogProps {
  serverId: Id;
  open: boolean;
}

/** To read again, or, for who hasn't yet, to accept. */
export function RulesDialog({ serverId, open }: RulesDialogProps) {
  const server = ClientStore(({ servers }) => servers.find(({ id }) => id === serverId));
  const rules = serverExtrasStore((state) => state.rules[serverId]);
  // Also takes an open dialog away when the server leaves the store.
  return server && rules ? <Rules server={server} rules={rules} open={open} /> : null;
}

interface RulesProps {
  server: Server;
  rules: ServerRules;
  open: boolean;
}

function Rules({ server: { id, name, owner_id }, rules, open }: RulesProps) {
  const hasAccepted = serverExtrasStore(({ accepted }) => Boolean(accepted[id]));
  const isOwner = ClientStore(({ me }) => me?.id === owner_id);
  // The owner is never asked to accept, so for them it is the same as having done so.
  const isSettled = hasAccepted || isOwner;
  // Used by the buttons and by the modal's own way to close. Who still has to accept puts the
  // question off for this server; for the others the dialog just closes.
  const leave = () => (isSettled ? openRules(null) : deferRules(id));

  const accept = async () => {
    // If this fails, nothing below runs: the rules stay open and unaccepted, and another try is
    // possible.
    const { accepted_at } = await restApi.acceptRules(id);
    // Works on the state as it is after the request. If the rules of another server were opened
    // meanwhile, rulesOpen holds that id and is left alone; only this server's dialog is closed.
    // Acceptances of other servers are copied along.
    serverExtrasStore.setState(({ accepted, rulesOpen }) => ({
      accepted: { ...accepted, [id]: accepted_at },
      rulesOpen: rulesOpen === id ? null : rulesOpen,
    }));
  };
  const { isBusy, submit } = useSubmit(accept, '', showError);

  return (
    <Modal
      open={open}
      onClose={leave}
      width={520}
      title={isSettled ? translate('Sunucu kuralları') : translate('{name} sunucusuna hoş geldin', { name })}
      description={
        !isSettled &&
        rules.required &&
        translate('Bu sunucuda yazabilmek için kuralları okuyup kabul etmelisin.')
      }
      footer={
        isSettled ? (
          <Button variant="secondary" onClick={leave}>
            {translate('Kapat')}
          </Button>
        ) : (
          <>
            <Button variant="ghost" onClick={leave}>
              {translate('Sonra')}
            </Button>
            <Button busy={isBusy} onClick={submit}>
              <Check size={16} aria-hidden />
              {translate('Okudum, kabul ediyorum')}
            </Button>
          </>
        )
      }
    >
      <div className="-mx-6 -my-5 grid max-h-[min(60dvh,520px)] grid-cols-1 gap-5 overflow-y-auto px-6 py-5 text-read wrap-anywhere text-fg-2">
        {rules.message && (
          <div>
            <Slot name="messageBody" text={rules.message} />
          </div>
        )}
        {rules.rules.length > 0 && (
          <ol className="grid gap-3">
            {rules.rules.map((rule, place) => (
              <li key={place} className="flex gap-3">
                <span className="w-5 flex-none text-right font-semibold text-muted tabular-nums">
                  {place + 1}
                </span>
                <span className="min-w-0 whitespace-pre-line">{rule}</span>
              </li>
            ))}
          </ol>
        )}
      </div>
    </Modal>
  );
}

/**
 * Undefined means that there is no error to show, so no toast appears. The dialog has no place of
 * its own for errors, which is why they come as a toast.
 */
const showError: ShowError = (description) =>
  description !== undefined && toast.error(translate('Kabul edilemedi'), { description });
