/*
 * Turns a text into React nodes: `parseInline` cuts it into parts, plain strings go out as they
 * are, and `draw` picks an element for the others. A spoiler leads back into `InlineMarkdown`, so
 * the two call each other. Mentions go through `named`, which keeps them out of the browser's
 * translation.
 */
import { Fragment, type ReactNode } from 'react';
import { CustomEmoji } from './emoji.tsx';
import { type InlinePart, parseInline } from './inline.ts';
import { AutoLink, MaskedLink } from './links.tsx';
import { ChannelMention, RoleMention, UserMention } from './mentions.tsx';
import { Spoiler } from './Spoiler.tsx';

/** Text with everything that can stand within a line. */
export const InlineMarkdown = ({ text }: { text: string }) =>
  parseInline(text).map((part, place) => (
    <Fragment key={place}>{typeof part === 'string' ? part : draw(part)}</Fragment>
  ));

function draw(part: Exclude<InlinePart, string>) {
  switch (part.kind) {
    case 'code':
      return (
        <code translate="no" className="inline-code">
          {part.text}
        </code>
      );
    // Its text is parsed once more, so marks within a spoiler are drawn, while code, bold,
    // underline, strike and italic show theirs as it is.
    case 'spoiler':
      return (
        <Spoiler>
          <InlineMarkdown text={part.text} />
        </Spoiler>
      );
    case 'bold':
      return <strong>{part.text}</strong>;
    case 'underline':
      return <u>{part.text}</u>;
    case 'strike':
      return <s>{part.text}</s>;
    case 'italic':
      return <em>{part.text}</em>;
    case 'emoji':
      return <CustomEmoji id={part.id} name={part.name} />;
    case 'role':
      return named(<RoleMention id={part.id} />);
    case 'channel':
      return named(<ChannelMention id={part.id} />);
    case 'user':
      return named(<UserMention name={part.name} />);
    case 'link':
      // Only an absent label makes an `AutoLink`; an empty one still counts as a label.
      return part.label === undefined ? (
        <AutoLink address={part.address} />
      ) : (
        <MaskedLink label={part.label} address={part.address} />
      );
  }
}

/** Names aren't translated, and change while they are shown. */
const named = (mention: ReactNode) => <span translate="no">{mention}</span>;
