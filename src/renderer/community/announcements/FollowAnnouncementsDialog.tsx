/*
 * Lets the user pick a server and then one of its text channels, and makes that channel follow the
 * given announcement channel. The chosen server decides everything below it: its details are
 * loaded if they are missing, then its permissions and writable channels are worked out from the
 * store. Whatever stands in the way becomes one obstacle text, which replaces the channel list and
 * disables the action. A successful follow ends in a toast that names the place the server
 * answered with.
 */
import { useEffect, useState } from 'react';
import { useShallow } from 'zustand/react/shallow';
import { hasPermission, PERMISSIONS } from '../../../domain/permissions.ts';
import type { Channel, Id } from '../../../domain/records.ts';
import { communityApi } from '../../core/api/index.ts';
import { channelPermissionsIn, ClientStore, useServerPermissions } from '../../core/store/index.ts';
import { translate, translateRich } from '../../core/translate.ts';
import { Field, FormDialog, Select, toast } from '../../shell/kit/index.ts';

interface FollowAnnouncementsDialogProps {
  /** Whose announcements. */
  channel: Channel;
  open: boolean;
  onClose(): void;
}

/** Chooses a channel that gets a copy of what is published in another one. */
export function FollowAnnouncementsDialog({ channel, open, onClose }: FollowAnnouncementsDialogProps) {
  const servers = ClientStore((state) => state.servers);
  // Starts with the first server other than the channel's own, and falls back to its own when
  // there is no other. With Kaynak and Hedef in the list and a channel of Kaynak, it starts at
  // Hedef. The function runs for the first render only, so a later change of the list doesn't move
  // the choice.
  const [serverId, setServerId] = useState(
    () => servers.find(({ id }) => id !== channel.server_id)?.id ?? channel.server_id,
  );
  const [picked, setPicked] = useState('');
  const [error, setError] = useState<string>();

  const isLoaded = ClientStore(({ details }) => details[serverId] !== undefined);
  useEffect(() => {
    // Until it is, the dialog says that it is being loaded.
    if (!isLoaded)
      ClientStore.getState()
        .loadServer(serverId)
        .catch(() => {});
  }, [serverId, isLoaded]);
  const canManage = hasPermission(useServerPermissions(serverId), PERMISSIONS.MANAGE_CHANNELS);
  const targets = useWritableChannels(serverId);
  // The picked id may be empty or belong to the server chosen before. Neither is found among the
  // targets, so the first channel by position takes over and a change of server needn't reset it.
  const target = targets.find(({ id }) => id === picked) ?? targets[0];

  // The assertion on target holds because a missing target is an obstacle, and an obstacle
  // disables the action. A refusal isn't caught here but left to FormDialog, which has setError to
  // show it at the channel field.
  const follow = async () => {
    const { target: place } = await communityApi.follow(channel.id, target!.id);
    toast.success(translate('#{name} takip ediliyor', { name: channel.name }), {
      description: translate('Yayınlanan duyurular {server} › #{channel} kanalına düşecek.', {
        server: place.server_name,
        channel: place.channel_name,
      }),
    });
  };
  // The order matters: a server that isn't loaded has an empty channel list, and would otherwise
  // be reported as having no channel to write in. Without an obstacle the value is false.
  const obstacle = !isLoaded
    ? translate('Yükleniyor…')
    : !canManage
      ? translate('Bu sunucuda kanalları yönetme yetkin yok; başka bir sunucu seç.')
      : !target && translate('Bu sunucuda yazabildiğin bir metin kanalı yok.');

  return (
    <FormDialog
      open={open}
      onClose={onClose}
      width={460}
      title={translate('Duyuruları takip et')}
      description={translateRich(
        '{channel} kanalında yayınlanan duyurular seçtiğin kanala da düşer. Kanalları yönetebildiğin bir sunucu seç.',
        { channel: <strong className="font-semibold text-fg">#{channel.name}</strong> },
      )}
      action={translate('Takip et')}
      disabled={Boolean(obstacle)}
      run={follow}
      errorText={translate('Takip edilemedi.')}
      onError={setError}
    >
      <Field label={translate('Sunucu')}>
        {() => (
          <Select
            label={translate('Sunucu')}
            value={serverId}
            options={servers.map(({ id, name }) => ({ value: id, label: name }))}
            onChange={(id) => {
              setServerId(id);
              // The refusal was about a channel of the previous server and would otherwise stay
              // beside the new one's.
              setError(undefined);
            }}
          />
        )}
      </Field>
      <Field label={translate('Kanal')} error={error}>
        {() =>
          obstacle ? (
            <p className="text-muted">{obstacle}</p>
          ) : (
            <Select
              label={translate('Kanal')}
              value={target!.id}
              options={targets.map(({ id, name }) => ({ value: id, label: `#${name}` }))}
              onChange={setPicked}
            />
          )
        }
      </Field>
    </FormDialog>
  );
}

/** The text channels of a server where I may write. */
function useWritableChannels(serverId: Id): Channel[] {
  // The selector builds a new object each time. The shallow comparison looks at its three parts
  // instead, so unrelated store changes don't count as a change.
  const state = ClientStore(useShallow(({ servers, details, me }) => ({ servers, details, me })));
  const canWrite = (channel: Channel) =>
    (channelPermissionsIn(state, channel) & PERMISSIONS.SEND_MESSAGES) !== 0;
  // A server without details gives an empty list. Announcement channels are left out, so they
  // can't be chosen as a target.
  return (state.details[serverId]?.channels ?? [])
    .filter((channel) => channel.kind === 'text' && canWrite(channel))
    .toSorted((a, b) => a.position - b.position);
}
