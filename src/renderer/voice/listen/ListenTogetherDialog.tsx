/*
 * Takes the first Spotify link out of pasted text and posts it to a text channel, worded as an
 * invitation if it is a Jam and as a plain link if it isn't. Link, kind and channel are worked out
 * on each render from the text, the choice and the store, so that hint, button and message agree.
 * The form can be sent only with both a link and a channel; useWritableChannels supplies the
 * channels to choose from.
 */
import { useState } from 'react';
import { channelPermissions, PERMISSIONS } from '../../../domain/permissions.ts';
import type { Channel, Id } from '../../../domain/records.ts';
import { ApiError, restApi } from '../../core/api/index.ts';
import { ClientStore, useServerPermissions } from '../../core/store/index.ts';
import { findMember } from '../../core/store/indexes.ts';
import { translate } from '../../core/translate.ts';
import { firstSpotifyLink, isJamLink } from '../../messaging/embeds/addresses.ts';
import { openExternalUrl } from '../../messaging/markdown/open-external-url.ts';
import { Button, Field, FormDialog, Select, TextInput, toast } from '../../shell/kit/index.ts';

const WEB_PLAYER = 'https://open.spotify.com/';

interface Props {
  serverId: Id;
  open: boolean;
  onClose(): void;
}

/** Tells how to listen to the same music, and sends the invitation to a channel. */
export function ListenTogetherDialog({ serverId, open, onClose }: Props) {
  const [text, setText] = useState('');
  const channels = useWritableChannels(serverId);
  // Read once, when the dialog is mounted: the channel last open in this server is proposed, and
  // going elsewhere later doesn't change the choice.
  const [chosen, choose] = useState(() => ClientStore.getState().lastChannel[serverId]);
  const channel = channels.find(({ id }) => id === chosen) ?? channels[0];
  const link = firstSpotifyLink(text);
  const isJam = link !== null && isJamLink(link);

  const send = async () => {
    // Only the channel is checked again. That there is a link rests on the form's disabled, as a
    // null link would end up in the text.
    if (!channel) return;
    const invitation = isJam
      ? translate("🎧 Spotify Jam'e gelin, birlikte dinleyelim: {link}", { link })
      : `🎵 ${link}`;
    // A failure isn't caught here: it skips the toast below and leaves the telling to the form's
    // onError.
    await restApi.sendMessage(channel.id, invitation);
    const name = { name: channel.name };
    toast.success(
      isJam
        ? translate('Jam daveti #{name} kanalına gönderildi', name)
        : translate('#{name} kanalına gönderildi', name),
    );
  };

  // Text without a Spotify link shows an error, but blank text doesn't. A link to a song or list
  // gets a hint and can still be sent.
  return (
    <FormDialog
      open={open}
      onClose={onClose}
      width={480}
      title={translate('Birlikte dinle')}
      description={translate(
        'Spotify Jam ile herkes kendi Spotify’ında aynı listeyi aynı anda dinler, şarkı ekleyebilir. Jam başlatmak Spotify Premium ister.',
      )}
      action={isJam ? translate('Daveti gönder') : translate('Kanala gönder')}
      disabled={!link || !channel}
      run={send}
      onError={(reason, failure) => {
        // Without a reason nothing is shown. Otherwise the reason stands in the toast only if it
        // came as an ApiError; other failures get the title alone.
        if (!reason) return;
        toast.error(translate('Gönderilemedi'), {
          description: failure instanceof ApiError ? reason : undefined,
        });
      }}
    >
      <ol className="grid list-decimal gap-1 pl-5 text-fg-2">
        <li>{translate('Spotify’da bir şarkı çalmaya başla.')}</li>
        <li>{translate('Alttaki “Bağlan” (hoparlör) simgesine tıkla, “Jam başlat”ı seç.')}</li>
        <li>{translate('“Davet et” → “Bağlantıyı kopyala”, sonra aşağıya yapıştır.')}</li>
      </ol>
      <Button
        variant="secondary"
        size="sm"
        className="justify-self-start"
        onClick={() => openExternalUrl(WEB_PLAYER)}
      >
        {translate('Spotify’ı aç')}
      </Button>
      <Field
        label={translate('Jam bağlantısı')}
        error={text.trim() && !link && translate('Bu bir Spotify bağlantısı değil')}
        hint={link && !isJam && translate('Bu bir Jam değil; şarkı ya da liste olarak paylaşılır.')}
      >
        {(id) => (
          <TextInput
            id={id}
            data-autofocus
            autoComplete="off"
            spellCheck={false}
            placeholder="https://spotify.link/…"
            value={text}
            onChange={({ target }) => setText(target.value)}
          />
        )}
      </Field>
      {channel ? (
        <div className="kit-field">
          <span aria-hidden className="text-small font-semibold text-fg-2">
            {translate('Gönderilecek kanal')}
          </span>
          <Select
            label={translate('Gönderilecek kanal')}
            options={channels.map(({ id, name }) => ({ value: id, label: `#${name}` }))}
            value={channel.id}
            onChange={choose}
          />
        </div>
      ) : (
        <p className="text-small text-warn">{translate('Bu sunucuda yazabileceğin bir metin kanalı yok.')}</p>
      )}
    </FormDialog>
  );
}

/** The text channels of a server where I may write. */
function useWritableChannels(serverId: Id): Channel[] {
  // All hooks run before the early return below, since React needs the same ones on each render.
  // As they follow the store, a changed permission changes the list while the dialog is open.
  const permissions = useServerPermissions(serverId);
  const server = ClientStore(({ details }) => details[serverId]);
  const me = ClientStore((state) => state.me);
  // Also empty until the server's details have arrived, so the dialog then says that there is no
  // channel to write in.
  if (!me || !server) return [];
  const member = findMember(server.members, me.id);
  // The bitwise & gives a number, and filter takes any but 0 as a yes. The result is a new array,
  // so sorting leaves the store's own order alone, and the lowest position becomes the fallback.
  return server.channels
    .filter(
      ({ kind, overwrites }) =>
        kind === 'text' &&
        channelPermissions(permissions, serverId, member, me.id, overwrites) & PERMISSIONS.SEND_MESSAGES,
    )
    .toSorted((a, b) => a.position - b.position);
}
