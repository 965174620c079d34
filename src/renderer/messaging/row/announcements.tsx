/** What a row tells of an announcement: that it was published, or where a copy comes from. */
import { Megaphone, Rss } from 'lucide-react';
import type { Message } from '../../../domain/records.ts';
import { translate, translateRich } from '../../core/translate.ts';
import { Tooltip } from '../../shell/kit/index.ts';
import { ServerPicture } from '../../shell/rail/index.ts';

export const PublishedBadge = ({ message }: { message: Message }) =>
  message.published_at && (
    <Tooltip label={translate('Takip eden kanallara yayınlandı')}>
      <span className="published">
        <Megaphone size={14} aria-hidden />
        {translate('Yayınlandı')}
      </span>
    </Tooltip>
  );

export function CrosspostHeader({ message: { kind, crosspost } }: { message: Message }) {
  // The kind alone isn't enough: crosspost is tested too, so the destructuring below never meets
  // null or undefined.
  if (kind !== 'crosspost' || !crosspost) return null;
  // Name and picture come from the message itself and not from a store, so the header doesn't look
  // up whether the reader knows that server. The renaming gives ServerPicture the field names it
  // is passed below.
  const { server_name: name, server_icon: icon, server_icon_color: icon_color, channel_name } = crosspost;
  return (
    <p className="message-origin">
      <Rss size={14} aria-hidden />
      <ServerPicture server={{ name, icon, icon_color }} short />
      <span className="truncate">
        {translateRich('{server} sunucusundan · #{channel}', {
          server: <strong>{name}</strong>,
          channel: channel_name,
        })}
      </span>
    </p>
  );
}
