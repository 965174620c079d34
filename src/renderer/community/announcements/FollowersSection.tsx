/*
 * Lists the channels that follow an announcement channel, with a button to remove each and one to
 * add another. The list and its removal come from useFollowLinks, while adding goes through the
 * shared dialog store, so the two meet only in the reload that the dialog's state sets off.
 */
import type { Channel } from '../../../domain/records.ts';
import { dialogStore, openDialog } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { Button } from '../../shell/kit/index.ts';
import { SettingsGroup } from '../../shell/settings-frame/index.ts';
import { FollowRow } from './FollowRow.tsx';
import { useFollowLinks } from './use-follow-links.ts';

/** In the settings of an announcement channel: the channels that get a copy of what is published there. */
export function FollowersSection({ channel }: { channel: Channel }) {
  // Serves as the version of the list. It turns true when the follow dialog opens and false when
  // it closes, and each turn loads the followers again; the second one brings in a channel that
  // was just added.
  const isAdding = dialogStore(({ dialog }) => dialog?.kind === 'follow');
  const { links, unfollow } = useFollowLinks(channel.id, 'followers', isAdding);
  // Undefined links mean that no answer has come yet, an empty list that nobody follows. The two
  // get different texts below.
  return (
    <SettingsGroup
      title={translate('Takip edenler')}
      hint={translate(
        'Bu kanalda bir mesajı yayınlayınca kopyası buradaki kanallara da düşer (saatte en çok 10 yayın).',
      )}
    >
      {links?.map((link) => (
        <FollowRow key={link.channel_id} link={link} onRemove={() => void unfollow(link)} />
      ))}
      {!links?.length && (
        <p className="text-muted">
          {links ? translate('Henüz takip eden kanal yok.') : translate('Yükleniyor…')}
        </p>
      )}
      <Button
        variant="secondary"
        size="sm"
        className="mt-3"
        onClick={() => openDialog({ kind: 'follow', serverId: channel.server_id, channel })}
      >
        {translate('Bir kanala bağla')}
      </Button>
    </SettingsGroup>
  );
}
