/*
 * Takes a conversation out of the user's list, after a question for a group and at once for
 * others. Both ways send the same closing request and then drop the conversation from the store.
 * They differ in what a failed request does.
 */
import type { DmChannel } from '../../../domain/records.ts';
import { restApi } from '../../core/api/index.ts';
import { ClientStore, dmDisplayName } from '../../core/store/index.ts';
import { uiStore } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';

export const confirmLeaveGroup = (dm: DmChannel): void =>
  uiStore.getState().ask({
    title: translate('{name} grubundan ayrılsın mı?', { name: dmDisplayName(dm) }),
    body: translate('Yeniden katılmak için gruptan biri seni eklemeli.'),
    action: translate('Gruptan ayrıl'),
    underWay: translate('Ayrılınıyor…'),
    danger: true,
    // The group is dropped after the server has agreed. If the request fails, the error goes on to
    // the asking dialog and the group stays in the list.
    async run() {
      await restApi.closeDm(dm.id);
      dropDm(dm);
    },
  });

/** Goes from the list also when the server can't be reached: it comes back with the next connection. */
export async function closeConversation(dm: DmChannel): Promise<void> {
  await restApi.closeDm(dm.id).catch(() => {});
  dropDm(dm);
}

/**
 * Uses the store's own handling of a dm_delete frame, so there is no second way of removing a
 * conversation.
 */
const dropDm = ({ id }: DmChannel): void => ClientStore.getState().handle({ t: 'dm_delete', d: { id } });
