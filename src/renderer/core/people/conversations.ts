/** Opening conversations, and what to do with those that strangers want to begin. */
import type { DmChannel, Id } from '../../../domain/records.ts';
import { apiErrorText, restApi } from '../api/index.ts';
import { ClientStore, dmDisplayName, fromHere, goToPlace, valuesOf } from '../store/index.ts';
import { toast } from '../toast.ts';
import { translate } from '../translate.ts';
import { confirmBlockUser } from './blocking.ts';

export async function openDmWithUser(userId: Id): Promise<void> {
  try {
    await showConversationWith(userId);
  } catch (error) {
    toast.error(apiErrorText(error, translate('Özel mesaj açılamadı.')));
  }
}

/** Begins one if there is none yet. Gives its id; fails with the server's refusal. */
export async function showConversationWith(userId: Id): Promise<Id> {
  const { dms, openDmWith } = ClientStore.getState();
  const known = valuesOf(dms).find(
    ({ kind, recipients }) => kind === 'dm' && recipients.length === 1 && recipients[0]!.id === userId,
  );
  if (!known) return (await openDmWith([userId])).id;
  goToPlace(null, known.id);
  return known.id;
}

/** Opens a conversation, also one that I have closed, be it during its call. */
export async function showConversation(dmId: Id): Promise<void> {
  const { dms, handle } = ClientStore.getState();
  const isStillHere = fromHere();
  try {
    if (!dms[dmId]) handle({ t: 'dm_create', d: await restApi.reopenDm(dmId) });
    if (isStillHere()) goToPlace(null, dmId);
  } catch (error) {
    toast.error(apiErrorText(error, translate('Özel mesaj açılamadı.')));
  }
}

/** What a change of a conversation gives may come after a newer message, and doesn't know of its mark. */
export function takeConversation(dm: DmChannel): void {
  const { dms, handle } = ClientStore.getState();
  const known = dms[dm.id];
  const isLate = (dm.last_message_at ?? '') < (known?.last_message_at ?? '');
  const { last_message_id, last_message_at, unread } = isLate ? known! : dm;
  handle({ t: 'dm_update', d: { ...dm, last_message_id, last_message_at, unread } });
}

export async function acceptMessageRequest({ id }: Pick<DmChannel, 'id'>): Promise<void> {
  try {
    const dm = await restApi.acceptDmRequest(id);
    takeConversation(dm);
  } catch (error) {
    toast.error(apiErrorText(error, translate('İstek kabul edilemedi.')));
  }
}

export async function ignoreMessageRequest(dm: DmChannel): Promise<void> {
  try {
    await ignore(dm.id);
    toast.info(translate('{name} isteği yok sayıldı', { name: dmDisplayName(dm) }));
  } catch (error) {
    toast.error(apiErrorText(error, translate('İstek yok sayılamadı.')));
  }
}

async function ignore(dmId: Id): Promise<void> {
  await restApi.ignoreDmRequest(dmId);
  ClientStore.getState().handle({ t: 'dm_delete', d: { id: dmId } });
}

/** The request goes only when the block has worked; then nobody minds if that fails. */
export function blockAndIgnoreRequest({ id, recipients }: Pick<DmChannel, 'id' | 'recipients'>): void {
  const [sender] = recipients;
  if (sender) confirmBlockUser(sender, () => void ignore(id).catch(() => {}));
}
