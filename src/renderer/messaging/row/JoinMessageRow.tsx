/*
 * Draws the row for a member who joined: a name, a greeting and the time, with the message's
 * content below if there is any. The greeting is picked from the message's id alone. MessageRow
 * returns this row before it sets up its handlers, so it has neither toolbar nor message menu.
 */
import { ArrowRight } from 'lucide-react';
import type { Message } from '../../../domain/records.ts';
import { MessageBody } from '../markdown/MessageBody.tsx';
import { Timestamp } from '../shared/Timestamp.tsx';
import { nameStyle } from '../../shell/members/name-style.ts';
import { pickJoinText } from './pick-join-text.ts';
import { UserNameButton } from './UserNameButton.tsx';

interface JoinMessageRowProps {
  message: Message;
  /**
   * The name to show, which MessageRow has already settled; message.author serves only for the
   * button.
   */
  name: string;
  color?: string;
}

/** Somebody came to the server; below it what the server says to them. */
export const JoinMessageRow = ({ message, name, color }: JoinMessageRowProps) => (
  <article data-mid={message.id} tabIndex={-1} className="message joined">
    <span className="join-mark">
      <ArrowRight size={16} aria-hidden />
    </span>
    <div>
      <p>
        <UserNameButton user={message.author} className="author" style={nameStyle(color)}>
          {name}
        </UserNameButton>{' '}
        {pickJoinText(message.id)} <Timestamp iso={message.created_at} />
      </p>
      {message.content && (
        <div className="message-text">
          <MessageBody text={message.content} />
        </div>
      )}
    </div>
  </article>
);
