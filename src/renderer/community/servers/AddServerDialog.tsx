import { type FormEvent, useId, useState } from 'react';
import { apiErrorText, restApi } from '../../core/api/index.ts';
import { EXAMPLE_INVITE_CODE, inviteLink, parseInviteCode } from '../../core/config.ts';
import { thisSession } from '../../core/store/account-session.ts';
import { ClientStore } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import { Button, Field, Modal, TextInput, toast } from '../../shell/kit/index.ts';
import { InviteCard } from '../invites/InviteCard.tsx';
import { joinByInvite } from '../invites/join-by-invite.ts';
import { SERVER_TEMPLATES, ServerTemplatePicker } from './ServerTemplatePicker.tsx';

export interface AddServerDialogProps {
  open: boolean;
  /** Begins on the side of joining, with this in the field. */
  invitation?: string;
  onClose(): void;
}

/** The ways to a new server: making one, or joining a friend's. */
export function AddServerDialog({ open, invitation: opened, onClose }: AddServerDialogProps) {
  const [mode, setMode] = useState(opened === undefined ? 'create' : 'join');
  const [name, setName] = useState(proposedName);
  const [template, setTemplate] = useState(SERVER_TEMPLATES[0]!.id);
  const [invitation, setInvitation] = useState(opened ?? '');
  const [error, setError] = useState<string>();
  const [isBusy, setBusy] = useState(false);
  const formId = useId();

  const isCreating = mode === 'create';
  const code = parseInviteCode(invitation);
  const canSubmit = !isBusy && (isCreating ? name.trim() !== '' : code !== null);

  const create = async () => {
    const isCurrent = thisSession();
    try {
      const server = await restApi.createServer(name.trim(), template);
      if (!isCurrent()) return;
      ClientStore.getState().addServer(server);
      onClose();
      toast.success(translate('{name} hazır', { name: server.name }));
    } catch (failure) {
      setError(apiErrorText(failure, translate('Bir şeyler ters gitti.')));
    }
  };
  const join = async () => {
    if (code === null) setError(translate('Geçerli bir davet bağlantısı ya da kodu gir.'));
    else if (await joinByInvite(code)) onClose();
  };
  const submit = async (event: FormEvent) => {
    event.preventDefault();
    if (isBusy) return;
    setBusy(true);
    setError(undefined);
    await (isCreating ? create() : join());
    setBusy(false);
  };
  const switchMode = () => {
    setMode(isCreating ? 'join' : 'create');
    setError(undefined);
  };

  return (
    <Modal
      open={open}
      onClose={onClose}
      width={480}
      title={isCreating ? translate('Sunucunu oluştur') : translate('Bir sunucuya katıl')}
      description={
        isCreating
          ? translate(
              'Arkadaşlarınla takılacağın yer. Bir şablonla başla; kanalları ve rolleri sonra istediğin gibi değiştirebilirsin.',
            )
          : translate('Arkadaşının gönderdiği davet bağlantısını ya da kodunu yapıştır.')
      }
      footer={
        <>
          <Button variant="ghost" className="mr-auto -ml-4" disabled={isBusy} onClick={switchMode}>
            {isCreating ? translate('Davet bağlantım var') : translate('Yeni sunucu oluştur')}
          </Button>
          <Button type="submit" form={formId} disabled={!canSubmit}>
            {isCreating ? translate('Oluştur') : translate('Katıl')}
          </Button>
        </>
      }
    >
      <form id={formId} className="grid grid-cols-1 gap-5" onSubmit={(event) => void submit(event)}>
        {isCreating ? (
          <>
            <ServerTemplatePicker value={template} onChange={setTemplate} />
            <Field label={translate('Sunucu adı')} error={error}>
              {(id) => (
                <TextInput
                  id={id}
                  data-autofocus
                  maxLength={48}
                  value={name}
                  onChange={(event) => setName(event.target.value)}
                />
              )}
            </Field>
          </>
        ) : (
          <>
            <Field
              key="join"
              label={translate('Davet bağlantısı ya da kodu')}
              error={error}
              hint={translate('Örnek: {a} ya da {b}', {
                a: inviteLink(EXAMPLE_INVITE_CODE),
                b: EXAMPLE_INVITE_CODE,
              })}
            >
              {(id) => (
                <TextInput
                  id={id}
                  autoFocus
                  maxLength={120}
                  autoComplete="off"
                  spellCheck={false}
                  placeholder={inviteLink('…')}
                  value={invitation}
                  onChange={(event) => setInvitation(event.target.value)}
                />
              )}
            </Field>
            {code !== null && <InviteCard key={code} code={code} />}
          </>
        )}
      </form>
    </Modal>
  );
}

function proposedName(): string {
  const { me } = ClientStore.getState();
  return me ? translate('{name} sunucusu', { name: me.display_name }) : '';
}
