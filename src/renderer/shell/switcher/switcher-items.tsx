/*
 * Turns the client's state into the flat list of rows that the switcher searches: each server
 * followed by its channels, then the conversations, then the friends who have none. Nothing is
 * ranked here, but the order counts, since `findPlaces` keeps it within the unread rows and the
 * rest while no name is typed. Each row carries its own `run`, so the code that picks one needn't
 * know what kind of place it leads to.
 */
import { createElement } from 'react';
import type { Channel, Id } from '../../../domain/records.ts';
import { openDmWithUser } from '../../core/people/index.ts';
import { type ClientState, dmDisplayName, goToPlace, valuesOf } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import { channelKindIcon } from '../channels/index.ts';
import { Avatar } from '../kit/index.ts';
import { DmAvatar, ServerPicture } from '../rail/index.ts';
import type { SwitcherItem } from './ranking.ts';

type Places = Pick<ClientState, 'servers' | 'details' | 'dms' | 'friends' | 'unread' | 'mentions'>;

const ICON_SIZE = 22;
const SURFACE = 'var(--color-sheet-2)';

/** Every place that the user can go to. `fetched` has the channels of servers that aren't loaded. */
export function buildSwitcherItems(
  { servers, details, dms, friends, unread, mentions }: Places,
  fetched: Readonly<Record<Id, readonly Channel[]>>,
): SwitcherItem[] {
  const inServers = servers.flatMap((server): SwitcherItem[] => {
    // Loaded details go before fetched channels. A server found in neither still gets its own row,
    // just without channels.
    const channels = details[server.id]?.channels ?? fetched[server.id] ?? [];
    return [
      {
        key: `s:${server.id}`,
        kind: 'server',
        label: server.name,
        icon: () => <ServerPicture server={server} />,
        unread: false,
        mentions: 0,
        run: () => void goToPlace(server.id),
      },
      ...channels
        .toSorted((a, b) => a.position - b.position)
        .map(({ id, kind, name }) => ({
          key: `c:${id}`,
          kind,
          label: name,
          sub: server.name,
          icon: () => createElement(channelKindIcon(kind), { size: 18, 'aria-hidden': true }),
          unread: Boolean(unread[id]),
          mentions: mentions[id] ?? 0,
          run: () => void goToPlace(server.id, id),
        })),
    ];
  });

  // Each unread message in a conversation counts as a mention too, so both fields come from
  // `dm.unread`.
  const conversations = valuesOf(dms).map((dm): SwitcherItem => ({
    key: `d:${dm.id}`,
    kind: 'dm',
    label: dmDisplayName(dm),
    sub: dm.kind === 'group' ? translate('Grup') : dm.recipients[0]?.username,
    icon: () => <DmAvatar dm={dm} size={ICON_SIZE} ring={SURFACE} />,
    unread: dm.unread > 0,
    mentions: dm.unread,
    run: () => void goToPlace(null, dm.id),
  }));

  // Only conversations of kind "dm" count: a friend who is met in a group alone still needs a row.
  // One without recipients adds nothing.
  const inConversation = new Set(
    valuesOf(dms).flatMap(({ kind, recipients }) => (kind === 'dm' ? (recipients[0]?.id ?? []) : [])),
  );
  // There is no conversation to go to yet, so these rows go through `openDmWithUser` with the
  // user's id.
  const otherFriends = valuesOf(friends)
    .filter(({ status, user }) => status === 'friend' && !inConversation.has(user.id))
    .map(({ user }): SwitcherItem => ({
      key: `f:${user.id}`,
      kind: 'friend',
      label: user.display_name,
      sub: user.username,
      icon: () => <Avatar user={user} size={ICON_SIZE} />,
      unread: false,
      mentions: 0,
      run: () => void openDmWithUser(user.id),
    }));

  return [...inServers, ...conversations, ...otherFriends];
}
