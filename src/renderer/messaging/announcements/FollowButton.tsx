import { Rss } from 'lucide-react';
import type { Channel } from '../../../domain/records.ts';
import { openDialog } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { Button, Tooltip } from '../../shell/kit/index.ts';

/** In the header of an announcement channel. */
export const FollowButton = ({ channel }: { channel: Channel }) => (
  <Tooltip label={translate('Duyuruları başka bir sunucudaki kanala da düşür')} side="bottom">
    <Button
      variant="secondary"
      size="sm"
      className="follow"
      onClick={() => openDialog({ kind: 'follow', serverId: channel.server_id, channel })}
    >
      <Rss size={16} aria-hidden />
      {translate('Takip et')}
    </Button>
  </Tooltip>
);
