/** What both layouts of a message are put together from. */
import type { Message } from '../../../domain/records.ts';
import { formatFullDateTime } from '../../core/tokens/index.ts';
import { translate } from '../../core/translate.ts';
import { Tooltip } from '../../shell/kit/index.ts';
import { Slot } from '../../shell/slots.tsx';
import { MessageAttachments } from '../attachments/MessageAttachments.tsx';
import { LinkEmbeds } from '../embeds/LinkEmbeds.tsx';
import { isGifUrl, spotifyLinks } from '../embeds/addresses.ts';
import { SpotifyCard } from '../late.ts';
import { MessageBody } from '../markdown/MessageBody.tsx';
import { PollCard } from '../polls/PollCard.tsx';
import type { MessageRowProps } from './MessageRow.tsx';
import { UnlessGifShows } from './UnlessGifShows.tsx';

export interface LayoutProps extends MessageRowProps {
  /** What the author is called here. */
  author: string;
  isEditing: boolean;
}

/** The text, unless something else shows it: the poll that it asks, the GIF that it names. */
export function MessageText({ message: { content, poll } }: { message: Message }) {
  if (!content || poll) return null;
  const body = <MessageBody text={content} />;
  return isGifUrl(content) ? <UnlessGifShows text={content}>{body}</UnlessGifShows> : body;
}

export const EditedMark = ({ at }: { at: string }) => (
  <Tooltip label={translate('Düzenlendi: {date}', { date: formatFullDateTime(at) })}>
    <span className="edited-mark">{translate('(düzenlendi)')}</span>
  </Tooltip>
);

/** A poll, files and link cards. */
export const Extras = ({ message, isEditing }: Pick<LayoutProps, 'message' | 'isEditing'>) => (
  <>
    {message.poll && <PollCard message={message} poll={message.poll} />}
    {message.attachments.length > 0 && <MessageAttachments attachments={message.attachments} />}
    {!isEditing && !message.poll && message.content && <LinkEmbeds text={message.content} />}
  </>
);

/** Invitations to servers and to music. */
export const InviteCards = ({
  message: { content, author },
  embeds,
}: Pick<LayoutProps, 'message' | 'embeds'>) =>
  embeds && (
    <>
      {content.includes('/davet/') && <Slot name="inviteCards" text={content} />}
      {spotifyLinks(content).map((address) => (
        <SpotifyCard key={address} address={address} from={author.display_name} />
      ))}
    </>
  );
