import type { User } from '../../../domain/records.ts';
import { translate } from '../../core/translate.ts';
import { toast } from './toast.tsx';

const SHORT_MS = 1600;

/** Copies a text and says so with the given title. */
export const copyWithToast = (text: string, title: string): Promise<void> =>
  copy(text, () => toast(title, { duration: SHORT_MS }));

/** As `copyWithToast`, showing the copied text too. */
export const copyTextWithToast = (text: string, title: string): Promise<void> =>
  copy(text, () => toast(title, { description: text, duration: SHORT_MS }));

export const copyIdToClipboard = (id: string): Promise<void> =>
  copy(id, () => toast(translate('Kimlik kopyalandı')));

export const copyUsername = (user: Pick<User, 'username'>): Promise<void> =>
  copyTextWithToast(`@${user.username}`, translate('Kullanıcı adı kopyalandı'));

async function copy(text: string, done: () => void): Promise<void> {
  try {
    await navigator.clipboard.writeText(text);
    done();
  } catch {
    toast.error(translate('Kopyalanamadı'));
  }
}
