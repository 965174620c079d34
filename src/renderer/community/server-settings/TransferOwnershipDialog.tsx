/*
 * Lets the owner pick a member and makes them the new owner of the server. The choices are worked
 * out from the member list in the store, so they follow members who come and go while the dialog
 * is open. Once the request succeeds, the changed server goes into the store and a toast names the
 * new owner.
 */
import { useMemo, useState } from 'react';
import type { Id, Member, Server } from '../../../domain/records.ts';
import { restApi } from '../../core/api/index.ts';
import { ClientStore, TR_COLLATOR } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import { FormDialog, Select, toast } from '../../shell/kit/index.ts';

interface Props {
  server: Server;
  open: boolean;
  onClose(): void;
}

/**
 * One shared list, so that the selector returns the same reference each time. A new empty array
 * per call would look like a change to the store hook and would defeat the memo below.
 */
const NOBODY: Member[] = [];

/** Gives the server to another member. Only they can give it back. */
export function TransferOwnershipDialog({ server, open, onClose }: Props) {
  const members = ClientStore(({ details }) => details[server.id]?.members ?? NOBODY);
  const candidates = useMemo(() => candidatesAmong(members, server.owner_id), [members, server.owner_id]);
  // Holds just the id, and an empty string means no choice. The candidate is looked up in each
  // render, so a member who has left stops counting as chosen.
  const [chosen, setChosen] = useState<Id>('');
  // They may leave while they are chosen.
  const next = candidates.find(({ value }) => value === chosen);

  const transfer = async () => {
    if (!next) return false;
    const changed = await restApi.transferServer(server.id, next.value);
    // Handed over in the shape of a gateway frame, so the answer is handled like any other server
    // update.
    ClientStore.getState().handle({ t: 'server_update', d: changed });
    toast.success(translate('Sahiplik devredildi'), {
      description: translate('Yeni sahip: {name}', { name: next.label }),
    });
  };

  // Without a valid candidate the select falls back to its empty option and the action is
  // disabled.
  return (
    <FormDialog
      open={open}
      onClose={onClose}
      title={translate('Sahipliği devret')}
      description={translate(
        '{name} sunucusunun sahibi seçtiğin üye olur. Geri almak için onun sana devretmesi gerekir.',
        { name: server.name },
      )}
      danger
      action={translate('Sahipliği devret')}
      disabled={!next}
      run={transfer}
      errorText={translate('Devredilemedi.')}
    >
      {candidates.length ? (
        <div className="grid gap-2">
          <span aria-hidden className="text-small font-semibold text-fg-2">
            {translate('Yeni sahip')}
          </span>
          <Select
            label={translate('Yeni sahip')}
            value={next ? chosen : ''}
            options={[{ value: '', label: translate('Bir üye seç') }, ...candidates]}
            onChange={setChosen}
          />
        </div>
      ) : (
        <p className="text-muted">{translate('Sunucuda devredebileceğin başka üye yok.')}</p>
      )}
    </FormDialog>
  );
}

/**
 * Bots and the present owner are left out. A nick goes in front of the name: nick Kaptan and name
 * Deniz give "Kaptan (Deniz)". Sorting uses this label, so the nick decides the place first.
 */
const candidatesAmong = (members: readonly Member[], ownerId: Id) =>
  members
    .filter(({ user }) => !user.bot && user.id !== ownerId)
    .map(({ user, nick }) => ({
      value: user.id,
      label: nick ? `${nick} (${user.display_name})` : user.display_name,
    }))
    .toSorted((a, b) => TR_COLLATOR.compare(a.label, b.label));
