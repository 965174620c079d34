/**
 * Finding members and channels by id, fast enough for selectors that run on every change of the store. What is
 * found is kept with the list it was found in; the store makes a new list for every change.
 */
import type { Channel, Id, Member, VoiceState } from '../../../domain/records.ts';

const memberIndexes = new WeakMap<readonly Member[], Map<Id, Member>>();

function memberIndex(members: readonly Member[]): Map<Id, Member> {
  let index = memberIndexes.get(members);
  if (!index) {
    index = new Map(members.map((member) => [member.user.id, member]));
    memberIndexes.set(members, index);
  }
  return index;
}

export const findMember = (
  members: readonly Member[] | undefined,
  userId: Id | null | undefined,
): Member | undefined => (members && userId ? memberIndex(members).get(userId) : undefined);

interface ChannelPlace {
  channel: Channel;
  serverId: Id;
}

type Details = Readonly<Record<Id, { channels: readonly Channel[] } | undefined>>;

const channelIndexes = new WeakMap<Details, Map<Id, ChannelPlace>>();

/** The channels of every loaded server. */
export function channelIndex(details: Details): Map<Id, ChannelPlace> {
  let index = channelIndexes.get(details);
  if (!index) {
    index = new Map(
      Object.entries(details).flatMap(([serverId, loaded]) =>
        (loaded?.channels ?? []).map((channel) => [channel.id, { channel, serverId }] as const),
      ),
    );
    channelIndexes.set(details, index);
  }
  return index;
}

type VoiceStates = Readonly<Record<string, VoiceState | undefined>>;

const NOBODY: readonly VoiceState[] = [];
let voiceIndex: { of?: VoiceStates; byChannel: Map<Id | null, VoiceState[]> } = { byChannel: new Map() };

/** Everybody in a voice channel or call: the same list as before while nothing changed there. */
export function voiceStatesIn(voiceStates: VoiceStates, channelId: Id): readonly VoiceState[] {
  if (voiceIndex.of !== voiceStates) {
    const before = voiceIndex.byChannel;
    const byChannel: typeof before = new Map();
    for (const key in voiceStates) {
      const state = voiceStates[key]!;
      const present = byChannel.get(state.channel_id);
      if (present) present.push(state);
      else byChannel.set(state.channel_id, [state]);
    }
    for (const [id, present] of byChannel) {
      const old = before.get(id);
      if (old?.length === present.length && old.every((state, place) => state === present[place]))
        byChannel.set(id, old);
    }
    voiceIndex = { of: voiceStates, byChannel };
  }
  return voiceIndex.byChannel.get(channelId) ?? NOBODY;
}

/** To be told before such a map changes in place: who was where, and who is there from now on. */
export function moveInVoice(
  voiceStates: VoiceStates,
  before: VoiceState | undefined,
  after: VoiceState | undefined,
): void {
  if (voiceIndex.of !== voiceStates) return;
  const { byChannel } = voiceIndex;
  const left = before && (byChannel.get(before.channel_id) ?? []);
  if (before && after && before.channel_id === after.channel_id) {
    byChannel.set(after.channel_id, left!.with(left!.indexOf(before), after));
    return;
  }
  if (before) byChannel.set(before.channel_id, left!.toSpliced(left!.indexOf(before), 1));
  if (after) byChannel.set(after.channel_id, [...(byChannel.get(after.channel_id) ?? []), after]);
}

export const sameSet = <Value>(a: ReadonlySet<Value>, b: ReadonlySet<Value>): boolean =>
  a === b || (a.size === b.size && [...a].every((value) => b.has(value)));
