/*
 * Blocks a person after a confirmation, and lifts a block without asking. Both ways wait for the
 * REST API before they touch the local stores, and do so only while the session that began the
 * request is still the current one. The toast after a block offers an undo that calls unblockUser.
 */
import type { User } from '../../../domain/records.ts';
import { apiErrorText, restApi } from '../../core/api/index.ts';
import { invalidateProfile } from '../../core/caches/index.ts';
import { thisSession } from '../../core/store/account-session.ts';
import { addBlocked, removeBlocked, uiStore } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { toast } from '../kit/index.ts';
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
    danger: true,
    async run() {
      // Taken before the request, so that an answer that arrives after a change of session doesn't
      // write into the stores of the next one.
      const isCurrent = thisSession();
      // A failure rejects `run` here, before anything local has changed; `after` and the toast are
      // then skipped too.
      const entry = await restApi.block(user.id);
      if (!isCurrent()) return;
      addBlocked(entry);
      invalidateProfile(user.id);
      dropFriend(user.id);
      after?.();
      toast(translate('{name} engellendi', { name }), {
        action: { label: translate('Geri al'), onClick: () => void unblockUser(user) },
      });
    },
  });
}

/** Says itself how it went. A friendship that the block ended stays ended. */
export async function unblockUser(user: User): Promise<void> {
  const isCurrent = thisSession();
  try {
    await restApi.unblock(user.id);
    if (!isCurrent()) return;
    removeBlocked(user.id);
    invalidateProfile(user.id);
    toast(translate('{name} adlı kişinin engeli kaldırıldı', { name: user.display_name }));
  } catch (error) {
    toast.error(apiErrorText(error, translate('Engel kaldırılamadı.')));
  }
}
