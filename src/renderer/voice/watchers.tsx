/** Who watches a stream, by face and name. */
import { Eye } from 'lucide-react';
import type { CSSProperties } from 'react';
import { useShallow } from 'zustand/react/shallow';
import type { Id, User } from '../../domain/records.ts';
import { ClientStore, findUser, valuesOf } from '../core/store/index.ts';
import { openProfile } from '../core/stores/index.ts';
import { translate } from '../core/translate.ts';
import { voiceSessionStore } from '../core/voice/index.ts';
import {
  isWatchingStreamer,
  type NameOf,
  useMemberNameResolver,
  watcherNamesText,
} from '../shell/channels/index.ts';
import { Avatar, Menu, type MenuItemRecord, Tooltip, useAnchor } from '../shell/kit/index.ts';
import './watchers.css';

/**
 * Shared by the menus of both buttons below.
 */
const MENU_WIDTH = 220;

/** Those in a voice channel who watch somebody there; nobody without a channel or a streamer. */
const useMyStreamWatchers = (channelId: Id | null | undefined, streamerId: Id | undefined): Id[] =>
  ClientStore(
    useShallow(({ voiceStates }) =>
      channelId && streamerId
        ? valuesOf(voiceStates)
            .filter((state) => state.channel_id === channelId && isWatchingStreamer(state, streamerId))
            .map(({ user_id }) => user_id)
        : [],
    ),
  );

const watcherMenuItems = (
  viewers: readonly User[],
  myId: Id | undefined,
  nameOf: NameOf,
): MenuItemRecord[] => [
  { kind: 'label', label: translate('İzleyenler · {n}', { n: viewers.length }) },
  ...viewers.map((user) => ({
    lead: <Avatar user={user} size={20} animate="never" />,
    label: user.id === myId ? translate('{name} (sen)', { name: nameOf(user) }) : nameOf(user),
    // Opens with the record passed in, so the menu needs no further lookup.
    onSelect: () => openProfile(user),
  })),
];

interface StackedAvatarsProps {
  /**
   * Shown in the order given; the first ones are those whose faces are seen.
   */
  users: readonly User[];
  size: number;
  /** The colour under them, which parts one from the next. */
  ring: string;
  /**
   * How many faces at most; three unless told otherwise.
   */
  max?: number;
}

/**
 * Those beyond the limit are left out without a sign, so whoever uses this shows the number too:
 * of 5 viewers three faces appear, with a 5 beside them. The ring goes to the style sheet as a
 * custom property, which React's style type doesn't know, hence the cast.
 */
const StackedAvatars = ({ users, size, ring, max = 3 }: StackedAvatarsProps) => (
  <span className="stacked-avatars" style={{ '--stack-ring': ring } as CSSProperties}>
    {users.slice(0, max).map((user) => (
      <Avatar key={user.id} user={user} size={size} animate="never" />
    ))}
  </span>
);

interface StreamWatchersButtonProps {
  viewers: readonly User[];
  /**
   * Decides by which names the viewers are called, as a member may go by another name in a server.
   */
  serverId: Id | null;
  /** It is my own stream. */
  isMe: boolean;
}

/** Over a stream: who watches it. */
export function StreamWatchersButton({ viewers, serverId, isMe }: StreamWatchersButtonProps) {
  // Picks the id alone, so other changes to my account don't draw this again.
  const myId = ClientStore(({ me }) => me?.id);
  const nameOf = useMemberNameResolver(serverId);
  const { anchor, toggle, close } = useAnchor();
  // The hooks stand above this return because React needs the same ones at every drawing. Without
  // viewers my own stream says so, and somebody else's shows nothing.
  if (!viewers.length) {
    return isMe && <span className="veil">{translate('Henüz izleyen yok')}</span>;
  }
  // One text for both the tooltip and the accessible name, so they can't drift apart.
  const names = watcherNamesText(viewers, myId, nameOf);
  // Two quick clicks on the button stop at it: a double click that reached the frame around the
  // stream could switch full screen.
  return (
    <>
      <Tooltip label={names} side="bottom">
        <button
          type="button"
          aria-label={translate('{n} kişi izliyor: {names}', { n: viewers.length, names })}
          aria-haspopup="menu"
          aria-expanded={anchor !== null}
          className="veil"
          onClick={toggle}
          onDoubleClick={(event) => event.stopPropagation()}
        >
          <Eye size={14} aria-hidden />
          <StackedAvatars users={viewers} size={18} ring="var(--color-rail)" />
          {viewers.length}
        </button>
      </Tooltip>
      {anchor && (
        <Menu
          anchor={anchor}
          width={MENU_WIDTH}
          items={watcherMenuItems(viewers, myId, nameOf)}
          onClose={close}
        />
      )}
    </>
  );
}

/** Under the voice connection while I share: who watches me. */
export function MyStreamWatchers() {
  const myId = ClientStore(({ me }) => me?.id);
  // An idle session counts as having no channel, even if an id is still there, and so nobody is
  // found. The selector makes a new object each time; without the shallow comparison that would
  // look like a change at every update.
  const { channelId, serverId } = voiceSessionStore(
    useShallow(({ status, channelId, serverId }) => ({
      channelId: status === 'idle' ? null : channelId,
      serverId,
    })),
  );
  const nameOf = useMemberNameResolver(serverId);
  // Ids whose user isn't known are dropped here, so the number shown is that of the people who can
  // be named.
  const viewers = useMyStreamWatchers(channelId, myId).flatMap((id) => findUser(id) ?? []);
  const { anchor, toggle, close } = useAnchor();
  // Also tells the compiler that there is a first one, which the text for a single viewer needs.
  const [first] = viewers;
  if (!first) return <p className="my-watchers">{translate('Henüz izleyen yok')}</p>;
  // One viewer is named, more are counted: with 5 there are four faces and the text speaks of 5.
  // The menu lists them all.
  return (
    <>
      <button
        type="button"
        aria-haspopup="menu"
        aria-expanded={anchor !== null}
        className="my-watchers"
        onClick={toggle}
      >
        <Eye size={14} aria-hidden />
        <StackedAvatars users={viewers} size={18} ring="var(--color-main)" max={4} />
        <span className="truncate">
          {viewers.length === 1
            ? translate('{name} izliyor', { name: nameOf(first) })
            : translate('{n} kişi izliyor', { n: viewers.length })}
        </span>
      </button>
      {anchor && (
        <Menu
          anchor={anchor}
          side="right"
          width={MENU_WIDTH}
          items={watcherMenuItems(viewers, myId, nameOf)}
          onClose={close}
        />
      )}
    </>
  );
}
