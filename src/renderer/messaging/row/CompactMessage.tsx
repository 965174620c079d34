/*
 * Draws the inside of a row in the dense layout; the article around it, with its handlers and
 * toolbar, belongs to MessageRow. Name, tags and text run on in one block, and whatever needs room
 * of its own follows below in the same column. While the message is edited, the editor takes the
 * place of the text and the edited mark, but the name stays.
 */
import { BotTag } from '../../shell/kit/index.ts';
import { MessageEditor } from '../late.ts';
import { ReactionBar } from '../reactions/ReactionBar.tsx';
import { Timestamp } from '../shared/Timestamp.tsx';
import { CrosspostHeader } from './announcements.tsx';
import { FailedSendRow } from './FailedSendRow.tsx';
import { ForwardedLabel } from './forwarded.tsx';
import { EditedMark, Extras, InviteCards, type LayoutProps, MessageText } from './message-parts.tsx';
import { nameStyle } from '../../shell/members/name-style.ts';
import { ReplyPreview } from './ReplyPreview.tsx';
import { RoleIcon } from './RoleIcon.tsx';
import { UserNameButton } from './UserNameButton.tsx';

/** The dense layout: time, name and text on one line. */
export function CompactMessage(props: LayoutProps) {
  // Two names lie close together: author is the text to show, already chosen by MessageRow, while
  // message.author becomes user. isGrouped isn't read, so a row that continues the one above still
  // has its time and name.
  const { message, isEditing, pending, author, color, icon, embeds } = props;
  const { author: user, created_at, edited_at, reply_to_id, reply_to, reactions } = message;
  // The id of the column is what the article's aria-labelledby points to. Without it a screen
  // reader would have no message text to read for the row.
  return (
    <>
      {reply_to_id && <ReplyPreview message={message} reply={reply_to} />}
      <CrosspostHeader message={message} />
      <Timestamp iso={created_at} kind="time" className="gutter-time" />
      <div id={`message-${message.id}`} className="message-column">
        <div className="message-text">
          <UserNameButton user={user} className="author" style={nameStyle(color)}>
            {author}
          </UserNameButton>{' '}
          {icon && <RoleIcon role={icon} />}
          {user.bot && <BotTag />}
          {message.forwarded && <ForwardedLabel />}
          {!isEditing && <MessageText message={message} />}
          {!isEditing && edited_at && <EditedMark at={edited_at} />}
        </div>
        {isEditing && <MessageEditor message={message} />}
        <Extras message={message} isEditing={isEditing} />
        {reactions && reactions.length > 0 && <ReactionBar message={message} />}
        {pending?.status === 'failed' && <FailedSendRow pending={pending} />}
        <InviteCards message={message} embeds={embeds} />
      </div>
    </>
  );
}
