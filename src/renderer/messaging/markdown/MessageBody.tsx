import { type CSSProperties, Fragment } from 'react';
import { countJumboEmoji, emojiTokensToShortcodes } from '../../core/tokens/index.ts';
import { type Block, type ListBlock, parseBlocks, splitCodeBlocks, withBlankCode } from './blocks.ts';
import { CodeBlock } from './CodeBlock.tsx';
import { endOfParts } from './inline.ts';
import { InlineMarkdown } from './InlineMarkdown.tsx';
import './markdown.css';

const MOST_JUMBO = 27;

/**
 * A message text as it was meant, from its content with the tokens. Plain text stays within the line that it is put
 * in; blocks end it, and one that needs more room than text, such as code, takes `--message-wide`.
 *
 * The browser may translate it. It puts texts of its own in the place of React's then, so another text is drawn anew.
 */
export const MessageBody = ({ text }: { text: string }) => (
  <span key={text} translate="yes" className="contents">
    <Body text={text} />
  </span>
);

function Body({ text }: { text: string }) {
  const emoji = countJumboEmoji(text);
  if (emoji > 0 && emoji <= MOST_JUMBO) {
    return (
      <span className="markdown jumbo">
        <InlineMarkdown text={text.trim()} />
      </span>
    );
  }
  const end = endOfParts(withBlankCode(text));
  if (end < text.length) {
    return (
      <>
        <MessageParts text={text.slice(0, end)} />
        <span className="markdown">{withoutTokens(text.slice(end))}</span>
      </>
    );
  }
  return <MessageParts text={text} />;
}

const MessageParts = ({ text }: { text: string }) =>
  splitCodeBlocks(text).map((part, place) => {
    if (part.kind === 'code') return <CodeBlock key={place} language={part.language} code={part.code} />;
    const blocks = <MarkdownBlocks text={part.text} />;
    return part.kind === 'quote' ? (
      <blockquote key={place} className="quote">
        {blocks}
      </blockquote>
    ) : (
      <Fragment key={place}>{blocks}</Fragment>
    );
  });

/** Tokens are long, and nobody can read them. */
const withoutTokens = (text: string): string =>
  emojiTokensToShortcodes(text).replace(/<(@&|#)[0-9a-f-]{36}>/g, (_, mark: string) => mark[0]!);

const MarkdownBlocks = ({ text }: { text: string }) =>
  parseBlocks(text).map((block, place) => <MarkdownBlock key={place} block={block} />);

function MarkdownBlock({ block }: { block: Block }) {
  if (block.kind === 'list') return <MarkdownList list={block} />;
  const content = <InlineMarkdown text={block.text} />;
  if (block.kind === 'paragraph') return <span className="markdown">{content}</span>;
  return (
    <div
      role="heading"
      // A message is no title of the page.
      aria-level={block.level + 1}
      className="markdown heading"
    >
      {content}
    </div>
  );
}

function MarkdownList({ list: { isOrdered, start, items } }: { list: ListBlock }) {
  const rows = items.map(({ depth, text }, place) => (
    <li key={place} data-depth={depth} className="markdown" style={{ '--depth': depth } as CSSProperties}>
      <InlineMarkdown text={text} />
    </li>
  ));
  return isOrdered ? (
    <ol start={start} className="markdown-list">
      {rows}
    </ol>
  ) : (
    <ul className="markdown-list">{rows}</ul>
  );
}
