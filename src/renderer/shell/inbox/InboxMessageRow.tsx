import { Paperclip } from 'lucide-react';
import type { Message } from '../../../domain/records.ts';
import { authorName } from '../../core/people/index.ts';
import { displayText } from '../../core/store/index.ts';
import { formatTimestamp } from '../../core/tokens/index.ts';
import { translate } from '../../core/translate.ts';
import { Avatar, Skeleton } from '../kit/index.ts';
import { Slot } from '../slots.tsx';

/** A message in a few lines, which leads to it. */
export const InboxMessageRow = ({ message, onGo }: { message: Message; onGo(): void }) => (
  <button type="button" className="inbox-message" aria-label={goToLabel(message)} onClick={onGo}>
    <Avatar user={message.author} size={32} />
    <span className="text">
      <AuthorLine message={message} />
      <MessageExcerpt message={message} />
    </span>
  </button>
);

export const goToLabel = ({ author }: Message): string =>
  translate('Mesaja git: {name}', { name: authorName(author) });

export const AuthorLine = ({ message }: { message: Message }) => (
  <span className="who">
    <strong>{authorName(message.author)}</strong>
    <time dateTime={message.created_at}>{formatTimestamp(message.created_at)}</time>
  </span>
);

/** The first lines of the text; of a message without any, how many files it has. */
export function MessageExcerpt({ message }: { message: Message }) {
  if (message.content) {
    return (
      <span className="excerpt">
        <Slot name="previewText" text={displayText(message.content, message.channel_id)} />
      </span>
    );
  }
  return message.attachments.length ? (
    <span className="files">
      <Paperclip size={14} aria-hidden />
      {translate('{n} ek', { n: message.attachments.length })}
    </span>
  ) : null;
}

export const InboxRowSkeleton = () => (
  <div className="inbox-message" aria-hidden>
    <Skeleton className="size-8 flex-none rounded-full" />
    <span className="text grid gap-2 py-1">
      <Skeleton className="h-2.5 w-32" />
      <Skeleton className="h-2.5 w-56" />
    </span>
  </div>
);
