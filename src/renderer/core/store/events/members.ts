/*
 * Keeps the member lists of loaded servers current as people join, leave or change. Each handler
 * passes changeDetails a function that copies the list with the change in it, or gives back the
 * same object when there is nothing to do. People are found by user id with a linear search. A
 * join also feeds the shared presence maps.
 */
import type { MemberUpdate } from '../../../../domain/frames.ts';
import type { Id, Member } from '../../../../domain/records.ts';
import { withOwnChange } from '../../own-changes.ts';
import type { ClientState } from '../types.ts';
import { changeDetails, type EventHandlers } from './event-handlers.ts';
import { withPeople } from './presence.ts';

export const memberEvents: EventHandlers = {
  member_join: (state, { server_id, member }) => {
    // A second join of the same person leaves the list alone, so nobody is listed twice.
    const details = changeDetails(state, server_id, (loaded) =>
      placeOf(loaded.members, member.user.id) >= 0
        ? loaded
        : { ...loaded, members: [...loaded.members, { ...member, roles: member.roles ?? [] }] },
    );
    return details && { ...details, ...withPeople(state, [member]) };
  },
  member_leave: (state, { server_id, user_id }) =>
    changeDetails(state, server_id, (loaded) => {
      const place = placeOf(loaded.members, user_id);
      return place < 0 ? loaded : { ...loaded, members: loaded.members.toSpliced(place, 1) };
    }),
  member_update: (state, update) =>
    changeMember(state, update.server_id, update.user_id, (member) => ({ ...member, ...changesOf(update) })),
};

/** A key that is missing means unchanged. Picture and text of the server profile always change together. */
function changesOf(update: MemberUpdate): Partial<Member> {
  const {
    server_id,
    user_id,
    roles,
    timeout_until = null,
    nick = null,
    avatar = null,
    avatar_animated = null,
    bio = null,
  } = update;
  // Testing with `in` tells a missing key from one that is there but undefined, which the defaults
  // above turn into null. An update with only a `bio` therefore sets the avatar to null too.
  return {
    roles: withOwnChange(`roles ${server_id} ${user_id}`, roles),
    ...('timeout_until' in update && { timeout_until }),
    ...('nick' in update && { nick }),
    ...(('avatar' in update || 'bio' in update) && { avatar, avatar_animated, bio }),
  };
}

export const changeMember = (
  state: Pick<ClientState, 'details'>,
  serverId: Id,
  userId: Id,
  change: (member: Member) => Member,
): Pick<ClientState, 'details'> | undefined =>
  changeDetails(state, serverId, (loaded) => {
    const place = placeOf(loaded.members, userId);
    return place < 0
      ? loaded
      : { ...loaded, members: loaded.members.with(place, change(loaded.members[place]!)) };
  });

/** The person in every loaded server. */
export function updateMember(
  { details }: ClientState,
  userId: Id,
  change: (member: Member) => Member,
): Pick<ClientState, 'details'> {
  for (const serverId of Object.keys(details)) {
    // Each pass starts from the details that the last one left, so changes in several servers add
    // up.
    const changed = changeMember({ details }, serverId, userId, change);
    if (changed) details = changed.details;
  }
  return { details };
}

const placeOf = (members: readonly Member[], userId: Id): number =>
  members.findIndex(({ user }) => user.id === userId);
