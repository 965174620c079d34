/*
 * Shows a server's name with the people in its voice channels, those who are streaming or on
 * video, and whether it is muted. Voice states supply just user ids, so the people are looked up
 * among conversations, friends and the server's members. If somebody can't be found and the
 * server's details aren't there yet, they are loaded, and a pulsing circle holds the place
 * meanwhile.
 */
import { BellOff, MonitorUp, Volume2 } from 'lucide-react';
import { type ReactNode, useEffect, useMemo } from 'react';
import { useShallow } from 'zustand/react/shallow';
import type { Id, Server, User } from '../../../domain/records.ts';
import { useServerMuted } from '../../core/notices/index.ts';
import { ClientStore, valuesOf } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import { Avatar } from '../kit/index.ts';

/**
 * With 7 people a line shows 5 avatars and then +2.
 */
const TOOLTIP_AVATARS_MAX = 5;

/** The name of a server, and who talks there now. */
export function ServerTooltip({ server }: { server: Server }) {
  const isMuted = useServerMuted(server.id);
  // The filter builds a new array each time, so it is compared by its elements; otherwise any
  // change in the store would look like a change here.
  const states = ClientStore(
    useShallow((state) =>
      valuesOf(state.voiceStates).filter(
        (voice) => voice.server_id === server.id && voice.channel_id !== null,
      ),
    ),
  );
  const users = useKnownUsers(server.id);
  const here = states.map(({ user_id }) => user_id);
  // Somebody who streams with the camera on is counted once, and stays in the line of all
  // occupants as well.
  const onAir = states.filter(({ streaming, video }) => streaming || video).map(({ user_id }) => user_id);

  // One missing person is enough, since loading the server brings its whole member list.
  const isUnknown = here.some((id) => !users.has(id));
  useEffect(() => {
    // Details that are already there aren't loaded again, even if somebody is still unknown; that
    // place keeps its circle. So it does when the load fails, as the error is swallowed.
    const { details, loadServer } = ClientStore.getState();
    if (isUnknown && !details[server.id]) loadServer(server.id).catch(() => {});
  }, [isUnknown, server.id]);

  return (
    <>
      {server.name}
      {here.length > 0 && (
        <OccupantLine
          icon={<Volume2 size={16} aria-hidden />}
          label={translate('Ses kanallarında {n} kişi', { n: here.length })}
          ids={here}
          users={users}
        />
      )}
      {onAir.length > 0 && (
        <OccupantLine
          icon={<MonitorUp size={16} aria-hidden />}
          label={translate('{n} kişi yayında', { n: onAir.length })}
          ids={onAir}
          users={users}
        />
      )}
      {isMuted && (
        <span className="mt-1 flex items-center gap-1.5 text-meta font-medium text-muted">
          <BellOff size={14} aria-hidden />
          {translate('Susturuldu')}
        </span>
      )}
    </>
  );
}

interface OccupantLineProps {
  icon: ReactNode;
  label: string;
  ids: readonly Id[];
  users: ReadonlyMap<Id, User>;
}

const OccupantLine = ({ icon, label, ids, users }: OccupantLineProps) => (
  <span role="img" aria-label={label} className="mt-1.5 flex items-center gap-2 text-muted">
    {icon}
    <span className="flex">
      {ids.slice(0, TOOLTIP_AVATARS_MAX).map((id, place) => {
        const user = users.get(id);
        // From the second on, avatars move 6 pixels over the one before. The stacking order falls
        // from 5 to 1, so the earlier one lies on top.
        return (
          <span
            key={id}
            className="flex rounded-full shadow-[0_0_0_2px_var(--color-elev-2)]"
            style={{ marginLeft: place ? -6 : 0, zIndex: TOOLTIP_AVATARS_MAX - place }}
          >
            {user ? (
              <Avatar user={user} size={24} />
            ) : (
              <span className="size-6 animate-breathe rounded-full bg-control" />
            )}
          </span>
        );
      })}
    </span>
    {ids.length > TOOLTIP_AVATARS_MAX && (
      <span className="text-meta">+{ids.length - TOOLTIP_AVATARS_MAX}</span>
    )}
  </span>
);

/** Everybody who may be drawn; the picture that a member has in this server wins. */
function useKnownUsers(serverId: Id): ReadonlyMap<Id, User> {
  // The three sources are selected as they are in the store and joined in the memo below, so the
  // map is rebuilt only when one of them is replaced.
  const dms = ClientStore((state) => state.dms);
  const friends = ClientStore((state) => state.friends);
  const members = ClientStore((state) => state.details[serverId]?.members);
  // For a repeated id a Map keeps the last entry, so members must come last. A friend who has a
  // separate avatar in this server is drawn with that one; a member without one keeps the picture
  // of the user.
  return useMemo(
    () =>
      new Map(
        [
          ...valuesOf(dms).flatMap(({ recipients }) => recipients),
          ...valuesOf(friends).map(({ user }) => user),
          ...(members ?? []).map(({ user, avatar, avatar_animated }) =>
            avatar ? { ...user, avatar, avatar_animated } : user,
          ),
        ].map((user) => [user.id, user]),
      ),
    [dms, friends, members],
  );
}
