/*
 * Quotes a message with its author's picture and name above a preview of its text. A message
 * without text shows the number of its attachments instead.
 */
import type { Message } from '../../../domain/records.ts';
import { authorName } from '../../core/people/index.ts';
import { displayText } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import { Avatar } from '../../shell/kit/index.ts';
import { PreviewText } from '../markdown/PreviewText.tsx';

/** The message that a dialog is about. */
export function MessageQuote({ message }: { message: Message }) {
  const { author, content, channel_id, attachments } = message;
  // When this is empty the attachments are counted; with none of those either, only the author is
  // shown.
  const text = displayText(content, channel_id);
  return (
    <blockquote className="message-quote">
      <span>
        <Avatar user={author} size={24} />
        <strong>{authorName(author)}</strong>
      </span>
      {text ? (
        <p>
          <PreviewText text={text} />
        </p>
      ) : (
        attachments.length > 0 && <p>{translate('{n} ek', { n: attachments.length })}</p>
      )}
    </blockquote>
  );
}
