/*
 * Draws the line above a message that answers another and, when clicked, scrolls to the message it
 * quotes. A missing reply gives a plain notice with nothing to click, a blocked author gives a
 * notice that withholds name and text, and otherwise the author stands before the text, or before
 * a word for attachments if the text is empty.
 */
import type { Message, ReplyRef } from '../../../domain/records.ts';
import { authorName, useIsBlocked } from '../../core/people/index.ts';
import { displayText } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import { Avatar } from '../../shell/kit/index.ts';
import { withWholeTokens } from '../markdown/preview.ts';
import { PreviewText } from '../markdown/PreviewText.tsx';
import { scrollToMessage } from '../shared/jump-to-message.ts';

interface ReplyPreviewProps {
  /** The answer. */
  message: Pick<Message, 'id' | 'channel_id'>;
  /** Null: the message is gone. */
  reply: ReplyRef | null;
}

/** What a message answers, above it; leads there. */
export function ReplyPreview({ message, reply }: ReplyPreviewProps) {
  const { id: answerId, channel_id: channelId } = message;
  // Asked ahead of the early return because hooks must run in the same order on every render;
  // without a reply it is handed undefined.
  const isBlocked = useIsBlocked(reply?.author.id);
  if (!reply) return <p className="reply-line italic">{translate('Orijinal mesaj silindi')}</p>;
  // This id is the quoted message's and is where the click leads. The element id is built from
  // answerId instead, so two answers to one message don't share it.
  const { id, author, content, has_attachments } = reply;
  return (
    <button type="button" className="reply-line" onClick={() => scrollToMessage(id, channelId)}>
      {isBlocked ? (
        <em>{translate('Engellenen bir mesaj')}</em>
      ) : (
        <>
          <Avatar user={author} size={16} />
          <strong id={`reply-${answerId}`}>
            <span className="sr-only select-none">{translate('Şuna yanıt:')} </span>
            {authorName(author)}
          </strong>
          <span className="truncate">
            {content ? (
              <PreviewText text={displayText(withWholeTokens(content), channelId)} />
            ) : (
              has_attachments && translate('Ek')
            )}
          </span>
        </>
      )}
    </button>
  );
}
