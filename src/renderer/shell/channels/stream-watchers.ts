/*
 * Finds out who watches a stream and puts their names into one short text. `watchersOf` picks the
 * users out of a voice channel's occupants, and `watcherNamesText` names them through a function
 * such as the one from `useMemberNameResolver`.
 */
import { useCallback } from 'react';
import type { Id, User, VoiceState } from '../../../domain/records.ts';
import { ClientStore, type VoiceOccupant } from '../../core/store/index.ts';
import { findMember } from '../../core/store/indexes.ts';
import { translate } from '../../core/translate.ts';

/** Of everybody who doesn't stream: one list, so that their rows and tiles need not be drawn again. */
export const NO_VIEWERS: readonly User[] = [];

/** Who watches somebody's stream. */
export const watchersOf = (occupants: readonly VoiceOccupant[], streamerId: Id): User[] =>
  occupants.filter(({ state }) => isWatchingStreamer(state, streamerId)).map(({ user }) => user);

/**
 * Streamers never count as their own viewers, whatever their state says they watch.
 */
export const isWatchingStreamer = (
  { user_id, watching, watching_also }: VoiceState,
  streamerId: Id,
): boolean => user_id !== streamerId && (watching === streamerId || watching_also.includes(streamerId));

export type NameOf = (user: User) => string;

/** Names people as the server knows them. */
export function useMemberNameResolver(serverId: Id | null): NameOf {
  const members = ClientStore(({ details }) => details[serverId ?? '']?.members);
  // Stays the same function while the member list does, so it can serve as a dependency. An empty
  // nick falls back to the display name too, hence `||`.
  return useCallback((user) => findMember(members, user.id)?.nick || user.display_name, [members]);
}

const MAX_NAMES = 3;

export function watcherNamesText(viewers: readonly User[], myId: Id | undefined, nameOf: NameOf): string {
  const names = viewers.map((user) => (user.id === myId ? translate('Sen') : nameOf(user)));
  const list = names.slice(0, MAX_NAMES).join(', ');
  // Five viewers give three names and an n of 2.
  return names.length > MAX_NAMES
    ? translate('{list} ve {n} kişi daha', { list, n: names.length - MAX_NAMES })
    : list;
}
