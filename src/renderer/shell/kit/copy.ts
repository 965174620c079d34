import type { User } from '../../../domain/records.ts';
import { translate } from '../../core/translate.ts';
import { toast } from './toast.tsx';

const SHORT_MS = 1600;

/** Copies a text and says so with the given title. Returns whether it could. */
export const copyWithToast = (text: string, title: string): Promise<boolean> =>
  copy(text, () => toast(title, { duration: SHORT_MS }));

/** Copies a text and says so with the given title, showing the text too. */
export const copyTextWithToast = (text: string, title: string): Promise<boolean> =>
  copy(text, () => toast(title, { description: text, duration: SHORT_MS }));

export const copyIdToClipboard = (id: string): Promise<boolean> =>
  copy(id, () => toast(translate('Kimlik kopyalandı')));

export const copyUsername = (user: Pick<User, 'username'>): Promise<boolean> =>
  copyTextWithToast(`@${user.username}`, translate('Kullanıcı adı kopyalandı'));

async function copy(text: string, done: () => void): Promise<boolean> {
  try {
    await navigator.clipboard.writeText(text);
    done();
    return true;
  } catch {
    toast.error(translate('Kopyalanamadı'));
    return false;
  }
}
