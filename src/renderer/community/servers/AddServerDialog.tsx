/*
 * Shows one form dialog with two sides, making a server or joining one, and picks the title,
 * fields, button and action by the current mode. What is typed on either side lives in the
 * dialog's own state, so switching back and forth keeps it. Creating sends the trimmed name and
 * the template and puts the answer into the client's store; joining parses a code out of the field
 * and leaves the rest to joinByInvite. The card of the invitation appears as soon as the field
 * holds a code that can be parsed.
 */
import { useState } from 'react';
import { NEW_SERVER_NAME_MAX } from '../../../domain/limits.ts';
import { restApi } from '../../core/api/index.ts';
import { EXAMPLE_INVITE_CODE, inviteLink, parseInviteCode } from '../../core/config.ts';
import { ClientStore, fromHere } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import { Field, FormDialog, TextInput, toast } from '../../shell/kit/index.ts';
import { InviteCard } from '../invites/InviteCard.tsx';
import { joinByInvite } from '../invites/join-by-invite.ts';
import { SERVER_TEMPLATES, ServerTemplatePicker } from './ServerTemplatePicker.tsx';

interface AddServerDialogProps {
  open: boolean;
  /** Begins on the side of joining, with this in the field. */
  invitation?: string;
  /**
   * Handed straight to the dialog; nothing in create or join calls it.
   */
  onClose(): void;
}

/** The ways to a new server: making one, or joining a friend's. */
export function AddServerDialog({ open, invitation: opened, onClose }: AddServerDialogProps) {
  // Compared with undefined and not by truthiness, so an empty invitation still begins on the
  // joining side. Like the other initial values it counts only at mounting; a prop that changes
  // later has no effect on the mode.
  const [mode, setMode] = useState(opened === undefined ? 'create' : 'join');
  // The function itself is passed, not its result, so the name is worked out once and not on every
  // render.
  const [name, setName] = useState(proposedName);
  // The first template of the list is chosen beforehand, so reordering that list changes the
  // default.
  const [template, setTemplate] = useState(SERVER_TEMPLATES[0]!.id);
  const [invitation, setInvitation] = useState(opened ?? '');
  const [error, setError] = useState<string>();

  const isCreating = mode === 'create';
  // Worked out again on each render; null means that no code was recognised. The disabled button,
  // the card and join all go by this one value and so can't disagree.
  const code = parseInviteCode(invitation);

  const create = async () => {
    // Has to be taken before the request, because the check after it asks whether things are still
    // as they were at this moment.
    const isStillHere = fromHere();
    const server = await restApi.createServer(name.trim(), template);
    const { addServer, handle } = ClientStore.getState();
    // Two ways into the store: directly when the check still holds, otherwise as the same kind of
    // event that handle takes for an added server.
    if (isStillHere()) addServer(server);
    else handle({ t: 'server_add', d: server });
    // Uses the name in the server's answer and not the one in the field.
    toast.success(translate('{name} hazır', { name: server.name }));
  };
  const join = () => {
    // The button is already disabled without a code; this is the second check, for a run that
    // comes all the same, and it explains itself in the field.
    if (code !== null) return joinByInvite(code);
    setError(translate('Geçerli bir davet bağlantısı ya da kodu gir.'));
    return false;
  };
  const switchMode = () => {
    // Touches only the mode; name, template and invitation stay as they are.
    setMode(isCreating ? 'join' : 'create');
    return false;
  };

  return (
    <FormDialog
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
      action={isCreating ? translate('Oluştur') : translate('Katıl')}
      underWay={isCreating ? translate('Oluşturuluyor…') : translate('Katılınıyor…')}
      other={{
        label: isCreating ? translate('Davet bağlantım var') : translate('Yeni sunucu oluştur'),
        run: switchMode,
      }}
      cancel={null}
      disabled={isCreating ? !name.trim() : code === null}
      run={isCreating ? create : join}
      errorText={translate('Bir şeyler ters gitti.')}
      onError={setError}
    >
      {isCreating ? (
        <>
          <ServerTemplatePicker value={template} onChange={setTemplate} />
          <Field label={translate('Sunucu adı')} error={error}>
            {(id) => (
              <TextInput
                id={id}
                data-autofocus
                maxLength={NEW_SERVER_NAME_MAX}
                value={name}
                onFocus={({ currentTarget }) => currentTarget.select()}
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
    </FormDialog>
  );
}

/**
 * Reads the store once without subscribing, so a display name changed later doesn't overwrite what
 * is in the field. For "Ece" the untranslated text gives "Ece sunucusu". With nobody signed in it
 * is empty, which leaves the button for creating disabled until something is typed.
 */
function proposedName(): string {
  const { me } = ClientStore.getState();
  return me ? translate('{name} sunucusu', { name: me.display_name }) : '';
}
