import type { Channel } from '../../../domain/records.ts';
import { translate } from '../../core/translate.ts';
import { SettingsGroup } from '../../shell/settings-frame/index.ts';
import { FollowRow } from './FollowRow.tsx';
import { useFollowLinks } from './use-follow-links.ts';

/** In the settings of a text channel: the announcement channels that it follows, if there are any. */
export function FollowedSection({ channel }: { channel: Channel }) {
  const { links, unfollow } = useFollowLinks(channel.id, 'follows');
  if (!links?.length) return null;
  return (
    <SettingsGroup
      title={translate('Takip edilen duyurular')}
      hint={translate('Bu kanallarda yayınlanan duyuruların kopyası bu kanala düşer.')}
    >
      {links.map((link) => (
        <FollowRow key={link.channel_id} link={link} onRemove={() => void unfollow(link)} />
      ))}
    </SettingsGroup>
  );
}
