/*
 * Draws one follow as a settings row with the server's icon, its name and the channel. It keeps no
 * state and calls no API: removal is left to the caller's onRemove, and without that the button
 * isn't drawn.
 */
import { X } from 'lucide-react';
import type { FollowLink } from '../../../domain/records.ts';
import { translate } from '../../core/translate.ts';
import { NameWithEmoji, Tooltip } from '../../shell/kit/index.ts';
import { ServerIcon } from '../servers/ServerIcon.tsx';

/** A channel at the other end of a follow. */
export function FollowRow({ link, onRemove }: { link: FollowLink; onRemove?: () => void }) {
  // The link holds the server's data in flat fields. They are renamed here to the name, icon and
  // icon_color that ServerIcon takes as one server object.
  const { server_name: name, server_icon: icon, server_icon_color: icon_color, channel_name } = link;
  return (
    <div className="setting-row flex-nowrap! gap-3!">
      <ServerIcon server={{ name, icon, icon_color }} size={28} />
      <div className="about">
        <strong className="truncate">{name}</strong>
        <p className="kit-hint flex!">
          #<NameWithEmoji name={channel_name} />
        </p>
      </div>
      {onRemove && (
        <Tooltip label={translate('Takibi kaldır')}>
          <button
            type="button"
            aria-label={translate('{server} #{channel}: takibi kaldır', {
              server: name,
              channel: channel_name,
            })}
            className="kit-icon-button"
            onClick={onRemove}
          >
            <X size={18} aria-hidden />
          </button>
        </Tooltip>
      )}
    </div>
  );
}
