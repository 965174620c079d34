/*
 * Lists the channels of one server that have a level of their own or a running mute, and lets the
 * user change, clear or add such exceptions. The section splits the server's channels once: those
 * with an exception become rows, the rest go into the menu for adding, so a channel stands in just
 * one of the two. Rows and menu write to notifyStore and keep no state of their own. The section
 * reads the same store, so a write moves the channel between list and menu.
 */
import { Bell, RotateCcw } from 'lucide-react';
import type { Channel, Id } from '../../../domain/records.ts';
import {
  isMuteActive,
  mutedUntilText,
  type NotifyLevel,
  notifyStore,
  serverNotifyLevel,
} from '../../core/notices/index.ts';
import { ClientStore, serverMemberCount } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import { ChannelKindIcon, NOTIFY_LEVEL_LABELS } from '../../shell/channels/index.ts';
import { AddFromMenu, IconButton, Select } from '../../shell/kit/index.ts';

/**
 * The first entry means that the channel has no level of its own. OverrideRow shows it when
 * channelLevels holds nothing for the channel, and picking it clears the level.
 */
const LEVELS: readonly { value: NotifyLevel | ''; label: string }[] = [
  { value: '', label: translate('Sunucu varsayılanı') },
  ...(Object.keys(NOTIFY_LEVEL_LABELS) as NotifyLevel[]).map((value) => ({
    value,
    label: NOTIFY_LEVEL_LABELS[value],
  })),
];

/**
 * Shared on purpose: a literal in the selector would be a new array on each call, which a store
 * hook that compares by identity takes for a change.
 */
const NO_CHANNELS: readonly Channel[] = [];

/** Channels that tell of their messages otherwise than their server, or are muted. */
export function ChannelNotifyOverrides({ serverId }: { serverId: Id }) {
  // It changes with `tick` too, when a mute ends.
  const { channels: mutes, channelLevels } = notifyStore();
  // Text channels come first, then the position decides: a text channel at position 5 stands
  // before a voice channel at position 0. toSorted makes a copy, so the store's own array keeps
  // its order.
  const channels = ClientStore(({ details }) => details[serverId]?.channels ?? NO_CHANNELS).toSorted(
    (a, b) => Number(b.kind === 'text') - Number(a.kind === 'text') || a.position - b.position,
  );
  // A level equal to the server's counts too, or a channel just added from the menu would not
  // appear in the list. A mute entry counts only while it is active.
  const isOwn = ({ id }: Channel) => channelLevels[id] !== undefined || isMuteActive(mutes[id]);
  const others = channels.filter((channel) => !isOwn(channel));
  return (
    <section className="border-t border-line py-4">
      <h3 className="font-semibold">{translate('Kanallara özel')}</h3>
      <p className="kit-hint">
        {translate('Bir kanal sunucudan farklı bildirsin. Kanala sağ tıklayarak da seçebilirsin.')}
      </p>
      <ul className="my-2">
        {channels.filter(isOwn).map((channel) => (
          <OverrideRow key={channel.id} channel={channel} />
        ))}
      </ul>
      {others.length > 0 && <AddChannel serverId={serverId} channels={others} />}
    </section>
  );
}

function OverrideRow({ channel }: { channel: Channel }) {
  const { id, name } = channel;
  const { channels, channelLevels, setChannelLevel, muteChannel } = notifyStore();
  // An ended mute is treated like none, so the row drops its text and offers the reset button
  // instead of the one that unmutes.
  const mute = isMuteActive(channels[id]) ? channels[id] : undefined;
  return (
    <li className="flex min-h-12 flex-wrap items-center gap-2 py-1">
      <ChannelKindIcon kind={channel.kind} size={18} />
      <span className="min-w-0 flex-[1_1_120px]">
        <span className="block truncate">{name}</span>
        {mute && <span className="block truncate text-meta text-muted">{mutedUntilText(mute)}</span>}
      </span>
      <span className="flex items-center gap-1">
        <Select
          className="w-44"
          label={translate('{name} bildirimleri', { name })}
          options={LEVELS}
          value={channelLevels[id] ?? ''}
          onChange={(level) => setChannelLevel(id, level || null)}
        />
        {mute ? (
          <IconButton label={translate('Kanalın sesini aç')} onClick={() => muteChannel(id, 0)}>
            <Bell size={18} aria-hidden />
          </IconButton>
        ) : (
          <IconButton label={translate('Sunucu varsayılanına dön')} onClick={() => setChannelLevel(id, null)}>
            <RotateCcw size={18} aria-hidden />
          </IconButton>
        )}
      </span>
    </li>
  );
}

/** A channel joins the list with the server's level, for the user to change. */
function AddChannel({ serverId, channels }: { serverId: Id; channels: readonly Channel[] }) {
  // The server's level is read at the click and stored as the channel's own. With a server on
  // 'mentions' the channel gets 'mentions', isOwn becomes true and it moves from the menu to the
  // list.
  const add = (id: Id) =>
    notifyStore.getState().setChannelLevel(id, serverNotifyLevel(serverId, serverMemberCount(serverId)));
  return (
    <AddFromMenu
      items={() =>
        channels.map((channel) => ({
          label: channel.name,
          lead: <ChannelKindIcon kind={channel.kind} size={16} />,
          onSelect: () => add(channel.id),
        }))
      }
    >
      {translate('Kanal ekle')}
    </AddFromMenu>
  );
}
