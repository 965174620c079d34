/*
 * Fetches the pinned messages of one channel and lists them, each with a jump to its place in the
 * chat and, for those who may, a button that takes the pin down. The list lives in this
 * component's own state, not in the store: `undefined` means the answer is still awaited, an empty
 * array that nothing is pinned. A failed load and a jump both end in `onClose`, so the parent must
 * unmount the list there.
 */
import { Pin, PinOff } from 'lucide-react';
import { useEffect, useEffectEvent, useState } from 'react';
import type { Id, Message } from '../../../domain/records.ts';
import { restApi } from '../../core/api/index.ts';
import { hasScreenKeyboard } from '../../core/hands.ts';
import { authorName } from '../../core/people/index.ts';
import { displayText } from '../../core/store/index.ts';
import { formatTimestamp } from '../../core/tokens/index.ts';
import { translate } from '../../core/translate.ts';
import { Avatar, Button, EmptyState, IconButton } from '../../shell/kit/index.ts';
import type { PinsButtonProps } from './PinsButton.tsx';
import { scrollToMessage } from '../shared/jump-to-message.ts';
import { toastApiError } from '../shared/toast-api-error.ts';

export interface PinnedMessagesProps extends PinsButtonProps {
  onClose(): void;
}

/** Asked for anew each time it is opened. */
export function PinnedMessages({ channelId, canPin, onClose }: PinnedMessagesProps) {
  const [messages, setMessages] = useState<readonly Message[]>();
  // As an effect event this sees the newest `onClose` without being a dependency of the effect
  // below. Were `onClose` a dependency, a parent that passes a new function with each render would
  // have the pins requested again.
  const fail = useEffectEvent((error: unknown) => {
    toastApiError(translate('Sabitlenmiş mesajlar alınamadı.'))(error);
    onClose();
  });

  useEffect(() => {
    // Belongs to this one run of the effect. After unmounting, or once `channelId` has changed, a
    // late answer finds it false and neither fills the list with another channel's pins nor shows
    // a toast and closes.
    let isWanted = true;
    restApi.pins(channelId).then(
      (pinned) => isWanted && setMessages(pinned),
      (error: unknown) => isWanted && fail(error),
    );
    return () => {
      isWanted = false;
    };
  }, [channelId]);

  // The row goes at once, without waiting for the server, and a refusal is told by a toast. The
  // filter runs on the newest state, so two quick presses each take out their own row.
  const unpin = (id: Id) => {
    setMessages((all) => all?.filter((message) => message.id !== id));
    restApi.unpin(id).catch(toastApiError(translate('Kaldırılamadı.')));
  };
  const go = (id: Id) => {
    onClose();
    scrollToMessage(id, channelId);
  };

  return (
    <>
      <h2>
        <Pin size={16} aria-hidden />
        {translate('Sabitlenmiş mesajlar')}
      </h2>
      {!messages ? (
        <p className="loading">{translate('Yükleniyor…')}</p>
      ) : messages.length ? (
        <ul>
          {messages.map((message) => (
            <PinnedMessage
              key={message.id}
              message={message}
              onGo={() => go(message.id)}
              onUnpin={canPin ? () => unpin(message.id) : undefined}
            />
          ))}
        </ul>
      ) : (
        <EmptyState icon={<Pin size={32} aria-hidden />} title={translate('Henüz sabitlenen yok')}>
          {hasScreenKeyboard()
            ? translate('Önemli mesajları basılı tutup sabitleyebilirsin.')
            : translate('Önemli mesajları üzerine gelip raptiye simgesiyle sabitleyebilirsin.')}
        </EmptyState>
      )}
    </>
  );
}

interface PinnedMessageProps {
  message: Message;
  onGo(): void;
  /**
   * Left out when the reader may not unpin; the row then has no such button.
   */
  onUnpin?: () => void;
}

/**
 * Text and attachment count are independent: a message of files alone shows just the count, one
 * with both shows both.
 */
const PinnedMessage = ({ message, onGo, onUnpin }: PinnedMessageProps) => {
  const { author, content, created_at, attachments, channel_id } = message;
  return (
    <li>
      <Avatar user={author} size={32} />
      <div className="min-w-0 flex-1">
        <p className="byline">
          <strong>{authorName(author)}</strong>
          <time dateTime={created_at}>{formatTimestamp(created_at)}</time>
        </p>
        {content && <p className="text">{displayText(content, channel_id)}</p>}
        {attachments.length > 0 && <p className="files">{translate('{n} ek', { n: attachments.length })}</p>}
      </div>
      <div className="tools">
        <Button variant="secondary" size="sm" onClick={onGo}>
          {translate('Git')}
        </Button>
        {onUnpin && (
          <IconButton label={translate('Sabitlemeyi kaldır')} onClick={onUnpin}>
            <PinOff size={16} aria-hidden />
          </IconButton>
        )}
      </div>
    </li>
  );
};
