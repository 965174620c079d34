import type { Id } from '../../../domain/records.ts';
import { ClientStore, displayText } from '../../core/store/index.ts';
import { toast } from '../../core/toast.ts';
import { translate } from '../../core/translate.ts';
import { copyWithToast } from '../../shell/kit/index.ts';
import { outboxStore, pendingIn } from '../outbox/outbox-store.ts';
import { draftStore } from '../shared/draft-store.ts';

const LONG_MS = 20_000;

/**
 * Channels can go away at any time, also while there is no connection, and with their server. What somebody had written
 * there can be taken along.
 */
export function keepWhatWasWritten(): void {
  ClientStore.subscribe(({ me, knownChannels }, before) => {
    if (!me || knownChannels === before.knownChannels) return;
    const written = { ...draftStore.getState().text, ...outboxStore.getState().items };
    for (const id of Object.keys(written)) if (before.knownChannels[id] && !knownChannels[id]) offerText(id);
  });
}

/** It stays where it is too, since the channel may only be out of sight and come back. */
function offerText(channelId: Id): void {
  const unsent = pendingIn(channelId).filter(({ status }) => status !== 'sent');
  const texts = unsent.map(({ content }) => displayText(content));
  const text = [...texts, draftStore.getState().text[channelId] ?? ''].join('\n').trim();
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
