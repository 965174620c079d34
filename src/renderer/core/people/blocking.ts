/*
 * Blocks and unblocks a person and brings what is held locally into line with the server's answer.
 * Both ways send the request first and then change the blocked list and drop the cached profile,
 * so a refused request leaves local state as it was. Blocking goes through the dialog of `uiStore`
 * and also removes the friend; its toast leads back through unblocking.
 */
import type { User } from '../../../domain/records.ts';
import { apiErrorText, restApi } from '../api/index.ts';
import { invalidateProfile } from '../caches/index.ts';
import { uiStore } from '../stores/index.ts';
import { toast } from '../toast.ts';
import { translate } from '../translate.ts';
import { addBlocked, removeBlocked } from './blocked-store.ts';
import { dropFriend } from './friends.ts';

/** Asks first; `after` runs once they are blocked. */
export function confirmBlockUser(user: User, after?: () => void): void {
  const name = user.display_name;
  uiStore.getState().ask({
    title: translate('{name} engellensin mi?', { name }),
    body: translate(
      'Sana özel mesaj ve arkadaşlık isteği gönderemez. Sunucudaki mesajları gizlenir; arkadaşsanız arkadaşlıktan da çıkar. Engellendiği kendisine bildirilmez.',
    ),
    action: translate('Engelle'),
    underWay: translate('Engelleniyor…'),
    danger: true,
    // Nothing is caught here: a refusal rejects the promise that `ask` was given, and neither
    // `after` nor the toast is reached.
    async run() {
      const entry = await restApi.block(user.id);
      addBlocked(entry);
      invalidateProfile(user.id);
      dropFriend(user.id);
      after?.();
      toast.info(translate('{name} engellendi', { name }), {
        action: { label: translate('Geri al'), onClick: () => void unblockUser(user) },
      });
    },
  });
}

/** Says itself how it went. A friendship that the block ended stays ended. */
export async function unblockUser(user: User): Promise<void> {
  // The error ends in a toast, so the toast's button can drop the promise with `void`.
  try {
    await restApi.unblock(user.id);
    removeBlocked(user.id);
    invalidateProfile(user.id);
    toast.info(translate('{name} adlı kişinin engeli kaldırıldı', { name: user.display_name }));
  } catch (error) {
    toast.error(apiErrorText(error, translate('Engel kaldırılamadı.')));
  }
}
