import type { ServerFrames } from '../../../../domain/frames.ts';
import type { Id } from '../../../../domain/records.ts';
import { put } from '../client-store.ts';
import type { ClientState, ServerDetails } from '../types.ts';

/**
 * What frames do to the state: steps that give what changes, or nothing. They leave the state as it is, but for the maps
 * that change in place.
 */
export type EventHandlers = {
  [T in keyof ServerFrames]?: (state: ClientState, data: ServerFrames[T]) => Partial<ClientState> | undefined;
};

export type Step = (state: ClientState, data: unknown) => Partial<ClientState> | undefined;

/** For looking up by a frame's name: that comes from outside, and "constructor" must not find a function. */
export const byName = <Entry>(table: object): ReadonlyMap<string, Entry> =>
  new Map(Object.entries(table) as [string, Entry][]);

/** Changes what is loaded of a server. Others are complete when they are loaded. */
export function changeDetails(
  state: Pick<ClientState, 'details'>,
  serverId: Id,
  change: (details: ServerDetails) => ServerDetails,
): Pick<ClientState, 'details'> | undefined {
  const before = state.details[serverId];
  const after = before && change(before);
  return !after || after === before ? undefined : { details: put(state.details, serverId, after) };
}

/** The list with the record in the place of its older version, or at the end. */
export function withRecord<T extends { id: Id }>(list: T[], record: T): T[] {
  const place = list.findIndex(({ id }) => id === record.id);
  return place < 0 ? [...list, record] : list.with(place, record);
}
