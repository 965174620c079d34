/*
 * Draws a short made-up exchange with the markup and style sheet of the chat rows, so that a
 * change of layout can be seen at once. The parent passes in the user's name, colour and avatar
 * together with the compact flag, and both samples get the same flag. The component reads the
 * clock preference only to render again when it changes; the value itself is not used.
 */
import type { User } from '../../../../domain/records.ts';
import { joinClassNames } from '../../../core/classes.ts';
import { prefsStore } from '../../../core/stores/index.ts';
import { formatClock, formatTimestamp } from '../../../core/tokens/index.ts';
import { translate } from '../../../core/translate.ts';
import '../../../messaging/row/row.css';
import { useToday } from '../../../messaging/shared/use-today.ts';
import { Avatar } from '../../../shell/kit/index.ts';
import './appearance.css';

interface Props {
  name: string;
  color: string;
  avatar?: User['avatar'];
  compact: boolean;
}

/** Two messages as the chat shows them now. */
export function MessageStylePreview({ name, color, avatar, compact }: Props) {
  // The times follow it.
  prefsStore(({ clock }) => clock);
  // Hidden from screen readers, as the exchange is only a picture and not real messages.
  return (
    <div aria-hidden className="message-preview">
      <Sample
        author={{ display_name: 'Umut', avatar_color: '#4DA3FF' }}
        minute={41}
        text={translate('Bu akşam 21:00’de oyun var mı?')}
        compact={compact}
      />
      <Sample
        author={{ display_name: name, avatar_color: color, avatar }}
        minute={42}
        text={translate('Varım! Ses kanalında buluşalım.')}
        compact={compact}
      />
    </div>
  );
}

interface SampleProps {
  author: Pick<User, 'display_name' | 'avatar_color'> & Partial<Pick<User, 'avatar'>>;
  minute: number;
  text: string;
  compact: boolean;
}

function Sample({ author, minute, text, compact }: SampleProps) {
  // setHours changes the Date it is called on and returns milliseconds, so time is a number: 20:41
  // today for minute 41. The new Date keeps the change away from the value of useToday.
  const time = new Date(useToday()).setHours(20, minute);
  const name = <strong className="author">{author.display_name}</strong>;
  // Compact puts the time in the gutter and the name in front of the text; otherwise the avatar
  // stands at the side and name and time share a line above.
  return (
    <div className={joinClassNames('message first', compact && 'compact')}>
      {compact ? (
        <time className="gutter-time">{formatClock(time)}</time>
      ) : (
        <span className="author-picture">
          <Avatar user={author} size={40} />
        </span>
      )}
      <div className="message-column">
        {!compact && (
          <div className="byline">
            {name}
            <time>{formatTimestamp(time)}</time>
          </div>
        )}
        <p className="message-text">
          {compact && name} {text}
        </p>
      </div>
    </div>
  );
}
