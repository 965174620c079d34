/** Rows that the menus of oneself and of others share. */
import { AtSign, Copy, UserRound } from 'lucide-react';
import type { User } from '../../../domain/records.ts';
import { openProfile, prefsStore } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { copyTextWithToast, copyUsername, type MaybeItem } from '../kit/index.ts';

export const MENU_WIDTH = 260;

/**
 * Gives false instead of a row when hidden, which MaybeItem allows for what isn't offered.
 */
export const profileItem = (user: User, hidden = false): MaybeItem =>
  !hidden && {
    label: translate('Profili görüntüle'),
    icon: <UserRound size={16} />,
    onSelect: () => openProfile(user),
  };

/**
 * A hook, because it subscribes to the developer preference: the row that copies the id comes and
 * goes with that setting. It has to be called on every draw, not under a condition.
 */
export function useCopyItems(user: User): MaybeItem[] {
  const isDeveloper = prefsStore((prefs) => prefs.developer);
  return [
    {
      label: translate('Kullanıcı adını kopyala'),
      icon: <AtSign size={16} />,
      onSelect: () => void copyUsername(user),
    },
    isDeveloper && {
      label: translate('Kimliği kopyala'),
      icon: <Copy size={16} />,
      onSelect: () => void copyTextWithToast(user.id, translate('Kimlik kopyalandı')),
    },
  ];
}
