import type { FriendEntry } from '../../../../domain/records.ts';
import { put, without } from '../client-store.ts';
import type { ClientState } from '../types.ts';
import type { EventHandlers } from './event-handlers.ts';
import { changeFriend, withPeople } from './presence.ts';

export const friendEvents: EventHandlers = {
  friend_update: (state, friend) => ({
    friends: put(state.friends, friend.user.id, friend),
    // Of somebody who only asks to be a friend, what servers tell is all there is.
    ...(friend.status === 'friend' && withPeople(state, [friend])),
  }),
  friend_remove: (state, { user_id }) => ({ friends: without(state.friends, [user_id]) }),
  friend_voice_update: (state, { user_id, voice }) =>
    changeFriend(state, user_id, (friend) => ({ ...friend, voice })),
};

/** Takes what friends are doing into the maps that views read. */
export function withFriends(state: ClientState, friends: readonly FriendEntry[]): Partial<ClientState> {
  const accepted = friends.filter(({ status }) => status === 'friend');
  return {
    friends: Object.fromEntries(friends.map((friend) => [friend.user.id, friend])),
    ...withPeople(state, accepted),
  };
}
