/*
 * Draws the inside of a row in the roomy layout, within the article of MessageRow. The first row
 * of a group has the picture and a line with name, tags and time; those that follow have only a
 * time at the side. The body is either the editor or the text, and it sits with the extras in the
 * frame for forwarded messages, while invites, reactions and a failed sending come after that
 * frame.
 */
import { Avatar, BotTag } from '../../shell/kit/index.ts';
import { MessageEditor } from '../late.ts';
import { ReactionBar } from '../reactions/ReactionBar.tsx';
import { Timestamp } from '../shared/Timestamp.tsx';
import { CrosspostHeader, PublishedBadge } from './announcements.tsx';
import { FailedSendRow } from './FailedSendRow.tsx';
import { ForwardedFrame } from './forwarded.tsx';
import { EditedMark, Extras, InviteCards, type LayoutProps, MessageText } from './message-parts.tsx';
import { nameStyle } from '../../shell/members/name-style.ts';
import { ReplyPreview } from './ReplyPreview.tsx';
import { RoleIcon } from './RoleIcon.tsx';
import { UserNameButton } from './UserNameButton.tsx';

/** The roomy layout: a picture beside each group of messages. */
export function CozyMessage(props: LayoutProps) {
  // Here isGrouped decides about the header, unlike in the dense layout. The name in author serves
  // three places: the label of the picture's button, the byline, and the hidden name of a grouped
  // row.
  const { message, isGrouped, isEditing, pending, author, color, icon, face, embeds } = props;
  const { author: user, created_at, content, edited_at, reply_to_id, reply_to, reactions } = message;
  // The preview depends on reply_to_id, not on reply_to, because the latter is null once the
  // original is deleted. A grouped row keeps its author as text for screen readers, since the
  // article is labelled by this column. The text block is left out when there is nothing to put in
  // it: a picture without words has none, nor has a poll, unless the message was edited and the
  // mark needs a place.
  return (
    <>
      {reply_to_id && <ReplyPreview message={message} reply={reply_to} />}
      {isGrouped ? (
        <Timestamp iso={created_at} kind="time" className="gutter-time" />
      ) : (
        <UserNameButton user={user} label={author} className="author-picture">
          <Avatar user={user} size={40} profile={face} />
        </UserNameButton>
      )}
      <div id={`message-${message.id}`} className="message-column">
        {isGrouped ? (
          <span className="sr-only select-none">{author}: </span>
        ) : (
          <div className="byline">
            <UserNameButton user={user} className="author" style={nameStyle(color)}>
              {author}
            </UserNameButton>
            {icon && <RoleIcon role={icon} />}
            {user.bot && <BotTag />}
            <Timestamp iso={created_at} />
            <PublishedBadge message={message} />
          </div>
        )}
        <CrosspostHeader message={message} />
        <ForwardedFrame forwarded={message.forwarded}>
          {isEditing ? (
            <MessageEditor message={message} />
          ) : (
            ((content && !message.poll) || edited_at) && (
              <div className="message-text">
                <MessageText message={message} />
                {edited_at && <EditedMark at={edited_at} />}
              </div>
            )
          )}
          <Extras message={message} isEditing={isEditing} />
        </ForwardedFrame>
        <InviteCards message={message} embeds={embeds} />
        {reactions && reactions.length > 0 && <ReactionBar message={message} />}
        {pending?.status === 'failed' && <FailedSendRow pending={pending} />}
      </div>
    </>
  );
}
