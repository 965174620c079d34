/*
 * Draws one found message with its byline, text, pictures and files, and jumps to it when clicked.
 * The whole hit is a single button, so its inner parts are spans, as a button may not hold block
 * elements. The terms pass through to HighlightTerms for both the text and the file names.
 */
import { FileText, Pin } from 'lucide-react';
import type { Message } from '../../../domain/records.ts';
import { authorName } from '../../core/people/index.ts';
import { displayText } from '../../core/store/index.ts';
import { uiStore } from '../../core/stores/index.ts';
import { formatTimestamp } from '../../core/tokens/index.ts';
import { translate } from '../../core/translate.ts';
import { Avatar, isNarrowLayout } from '../../shell/kit/index.ts';
import { AttachmentImage } from '../attachments/AttachmentImage.tsx';
import { isImage } from '../attachments/media-kinds.ts';
import { jumpToMessage } from '../shared/jump-to-message.ts';
import { HighlightTerms, stripMarkdown } from './search-texts.tsx';

/**
 * With five pictures, three are shown and followed by "+2".
 */
const MOST_IMAGES = 3;

export interface SearchResultItemProps {
  message: Message;
  /** Folded beginnings of words. */
  terms: readonly string[];
}

/** A message that was found; leads to it. */
export function SearchResultItem({ message, terms }: SearchResultItemProps) {
  const { id, channel_id, author, created_at, content, attachments, pinned } = message;
  // Expired pictures are left out here and so fall to the files below, where they are listed by
  // name instead of being drawn.
  const images = attachments.filter((file) => isImage(file) && !file.expired);
  const files = attachments.filter((file) => !images.includes(file));
  // Display text is made first and its markdown removed after, so the highlighter gets plain
  // words. If nothing remains, as with a message of files alone, the text line is left out.
  const text = stripMarkdown(displayText(content, channel_id));
  // The panel is closed before the jump, and just in the narrow layout; elsewhere the results stay
  // open for the next hit.
  const go = () => {
    // There the results lie over the message.
    if (isNarrowLayout()) uiStore.getState().closeSearch();
    void jumpToMessage(channel_id, id);
  };
  return (
    <button type="button" className="search-hit" onClick={go}>
      <span className="byline">
        <Avatar user={author} size={24} />
        <strong className="truncate">{authorName(author)}</strong>
        <time dateTime={created_at}>{formatTimestamp(created_at)}</time>
        {pinned && <Pin size={14} role="img" aria-label={translate('Sabitlenmiş')} />}
        <span className="kit-tag go" aria-hidden>
          {translate('Git')}
        </span>
      </span>
      {text && (
        <span className="text">
          <HighlightTerms text={text} terms={terms} />
        </span>
      )}
      {images.length > 0 && (
        <span className="shots">
          {images.slice(0, MOST_IMAGES).map((image) => (
            <AttachmentImage key={image.id} attachment={image} />
          ))}
          {images.length > MOST_IMAGES && <b>+{images.length - MOST_IMAGES}</b>}
        </span>
      )}
      {files.map((file) => (
        <span key={file.id} className="file">
          <FileText size={16} aria-hidden />
          <span className="truncate">
            <HighlightTerms text={file.filename} terms={terms} />
          </span>
        </span>
      ))}
    </button>
  );
}
