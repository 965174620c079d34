import type { Id } from '../../../domain/records.ts';
import { toast } from '../../core/toast.ts';
import { translate } from '../../core/translate.ts';
import { copyWithToast } from '../../shell/kit/index.ts';
import { draftStore } from '../shared/draft-store.ts';
import { setText } from './drafts.ts';

const LONG_MS = 20_000;

/** A channel was deleted: what somebody had written there, or was just writing, can still be taken along. */
export function keepDeleted(channelId: Id): void {
  const text = draftStore.getState().text[channelId]?.trim();
  if (!text) return;
  setText(channelId, '');
  toast.info(translate('Yazdığın kanal silindi'), {
    description: text,
    duration: LONG_MS,
    action: {
      label: translate('Kopyala'),
      onClick: () => void copyWithToast(text, translate('Metin kopyalandı')),
    },
  });
}
