/** Where a message can be sent on to. */
import { foldForSearch } from '../../../domain/fold.ts';
import { PERMISSIONS } from '../../../domain/permissions.ts';
import type { Channel, DmChannel, Id } from '../../../domain/records.ts';
import { channelPermissionsIn, type ClientState, dmDisplayName, valuesOf } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import { newestFirst } from '../home/conversations.ts';

export interface ForwardTarget {
  /** The channel's or conversation's. */
  id: Id;
  kind: 'text' | 'voice' | 'dm' | 'group';
  name: string;
  /** The second line. */
  sub: string;
  /** What a search looks into, folded. */
  key: string;
}

export type Places = Pick<
  ClientState,
  'servers' | 'details' | 'me' | 'dms' | 'knownChannels' | 'currentServerId'
>;

/** The channels of the open server, then conversations, then the channels of other servers. */
export function forwardTargets(places: Places): ForwardTarget[] {
  const { servers, details, dms, knownChannels, currentServerId } = places;
  const inServer = ({ id, name }: (typeof servers)[number]): ForwardTarget[] => {
    const channels = details[id]
      ? details[id].channels.filter((channel) => canForwardTo(places, channel))
      : // What may be written there isn't known yet; the server refuses the rest.
        Object.entries(knownChannels).flatMap(([channelId, known]) =>
          known?.server_id === id && !known.post
            ? { id: channelId, name: known.name, kind: known.voice ? 'voice' : 'text' }
            : [],
        );
    return channels.map((channel) => ({
      id: channel.id,
      kind: channel.kind === 'voice' ? 'voice' : 'text',
      name: channel.name,
      sub: name,
      key: foldForSearch(`${channel.name} ${name}`),
    }));
  };
  return [
    ...servers.filter(({ id }) => id === currentServerId).flatMap(inServer),
    ...newestFirst(valuesOf(dms)).map(conversationTarget),
    ...servers.filter(({ id }) => id !== currentServerId).flatMap(inServer),
  ];
}

function canForwardTo(places: Places, channel: Channel): boolean {
  if (channel.kind === 'forum' || channel.kind === 'forum_post') return false;
  const needed =
    PERMISSIONS.SEND_MESSAGES | (channel.kind === 'announcement' ? PERMISSIONS.MANAGE_MESSAGES : 0);
  return (channelPermissionsIn(places, channel) & needed) === needed;
}

function conversationTarget(dm: DmChannel): ForwardTarget {
  const { id, kind, recipients } = dm;
  const name = dmDisplayName(dm);
  return {
    id,
    kind,
    name,
    sub:
      kind === 'group'
        ? translate('{n} üye', { n: recipients.length + 1 })
        : `@${recipients[0]?.username ?? ''}`,
    key: foldForSearch([name, ...recipients.map(({ username }) => username)].join(' ')),
  };
}
