import type { Id } from '../../../domain/records.ts';
import { toast } from '../../core/toast.ts';
import { translate } from '../../core/translate.ts';
import { copyWithToast } from '../../shell/kit/index.ts';
import { draftStore } from '../shared/draft-store.ts';

const LONG_MS = 20_000;

/**
 * A channel went away: what somebody had written there can be taken along. The draft stays, since the channel may only
 * be out of sight and come back.
 */
export function keepDeleted(channelId: Id): void {
  const text = draftStore.getState().text[channelId]?.trim();
  if (!text) return;
  toast.info(translate('Yazdığın kanal artık yok'), {
    description: text,
    duration: LONG_MS,
    action: {
      label: translate('Kopyala'),
      onClick: () => void copyWithToast(text, translate('Metin kopyalandı')),
    },
  });
}
