/** Friendships: asking for one, answering, ending it. Each change shows before the server's event arrives. */
import type { FriendEntry, User } from '../../../domain/records.ts';
import { apiErrorText, restApi } from '../api/index.ts';
import { ClientStore } from '../store/index.ts';
import { uiStore } from '../stores/index.ts';
import { toast } from '../toast.ts';
import { translate } from '../translate.ts';

/**
 * A refusal is a value here, so the caller must look at `ok` before it reads `friend` or `error`.
 */
type FriendRequestResult = { ok: true; friend: FriendEntry } | { ok: false; error: string };

/** Takes a user name, with or without "@" and tag. Never fails. */
export async function sendFriendRequest(handle: string): Promise<FriendRequestResult> {
  try {
    const friend = await restApi.addFriend(handle.trim().replace(/^@/, ''));
    takeFriend(friend);
    return { ok: true, friend };
  } catch (error) {
    return { ok: false, error: apiErrorText(error, translate('İstek gönderilemedi.')) };
  }
}

export async function acceptFriendRequest({ id }: Pick<User, 'id'>): Promise<void> {
  try {
    const friend = await restApi.acceptFriend(id);
    takeFriend(friend);
  } catch (error) {
    toast.error(apiErrorText(error, translate('İstek kabul edilemedi.')));
  }
}

/** Declines theirs, or withdraws mine. */
export async function removeFriendRequest(user: Pick<User, 'id'>): Promise<void> {
  // `removeFriend` passes its failure on; here it becomes a toast, since no dialog is waiting for
  // the promise.
  try {
    await removeFriend(user);
  } catch (error) {
    toast.error(apiErrorText(error, translate('İstek kaldırılamadı.')));
  }
}

export const confirmUnfriend = (user: User): void =>
  uiStore.getState().ask({
    title: translate('{name} arkadaşlıktan çıkarılsın mı?', { name: user.display_name }),
    body: translate('Yeniden arkadaş olmak için yeni bir istek gerekir.'),
    action: translate('Arkadaşlıktan çıkar'),
    underWay: translate('Çıkarılıyor…'),
    danger: true,
    // The promise is handed over uncaught, so a refusal reaches the dialog's store.
    run: () => removeFriend(user),
  });

async function removeFriend({ id }: Pick<User, 'id'>): Promise<void> {
  // The entry goes after the server has agreed; on a refusal the friend stays in the store.
  await restApi.removeFriend(id);
  dropFriend(id);
}

const takeFriend = (friend: FriendEntry): void =>
  ClientStore.getState().handle({ t: 'friend_update', d: friend });

/**
 * Changes the store alone and sends no request, which is why blocking can use it once the server
 * has accepted the block.
 */
export const dropFriend = (userId: string): void =>
  ClientStore.getState().handle({ t: 'friend_remove', d: { user_id: userId } });
