import { translate } from '../../core/translate.ts';
import { Tooltip } from '../../shell/kit/index.ts';
import type { PendingMessage } from '../outbox/outbox-store.ts';
import { dropPending } from '../outbox/outbox-store.ts';
import { retryQueued } from '../outbox/send-queue.ts';

/** Under my message that didn't reach the server. */
export const FailedSendRow = ({ pending: { channelId, nonce, error } }: { pending: PendingMessage }) => (
  <p role="alert" className="failed-send">
    <Tooltip label={error}>
      <strong>{translate('Gönderilemedi')}</strong>
    </Tooltip>
    <span aria-hidden>·</span>
    <button type="button" onClick={() => void retryQueued(channelId, nonce)}>
      {translate('Tekrar dene')}
    </button>
    <span aria-hidden>·</span>
    <button type="button" onClick={() => dropPending(channelId, nonce)}>
      {translate('Sil')}
    </button>
  </p>
);
