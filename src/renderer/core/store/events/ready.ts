/*
 * Rebuilds the state from the first frame of a connection. Servers that are gone are cleared out
 * first, and everything after builds on that cleaned state: my presence, then people in
 * conversations, then friends, then read positions and marks. Lists that the frame leaves out
 * mostly keep their old values. Known channels are worked out before marks, because they decide
 * which old marks still have a place.
 */
import type { Ready, ReadyChannel } from '../../../../domain/frames.ts';
import type { DmChannel, Id, ReadState } from '../../../../domain/records.ts';
import { voiceStateKey } from '../client-store.ts';
import { keepSame } from '../keep-same.ts';
import { withMentions, withoutMarks, withUnread } from '../marks.ts';
import type { ById, ClientState, KnownChannel } from '../types.ts';
import type { EventHandlers } from './event-handlers.ts';
import { withFriends } from './friends.ts';
import { withOwnPresence, withPeople } from './presence.ts';
import { withoutServers } from './servers.ts';

/** The state as it is after a connection, in place of what was missed. A small server may leave lists out. */
export const readyEvents: EventHandlers = {
  ready(before, ready: Partial<Ready> & Pick<Ready, 'user' | 'servers'>) {
    const { user, servers, voice_states = [], presence, friends, dms, people } = ready;
    const left = before.servers.filter(({ id }) => !servers.some((server) => server.id === id));
    const state = {
      ...before,
      ...withoutServers(
        before,
        left.map(({ id }) => id),
      ),
    };
    // The new user goes in here because the old state may have no `me` yet, and without one my
    // presence wouldn't reach the map that lists of people read.
    const withPresence = presence && withOwnPresence({ ...state, me: user }, presence);
    // withPeople returns whole maps, so it has to start from the ones that already hold my
    // presence; otherwise its result would overwrite that. Friends are added on top in the same
    // way.
    const withOthers = dms && people && withPeople({ ...state, ...withPresence }, peopleOf(dms, people));
    return keepSame<Partial<ClientState>>(before, {
      ...state,
      me: user,
      servers,
      voiceStates: Object.fromEntries(voice_states.map((voice) => [voiceStateKey(voice), voice])),
      ...(dms && {
        dms: Object.fromEntries(dms.map((dm) => [dm.id, dm])),
        // It may have been closed on another device.
        homeView: dms.some(({ id }) => id === before.homeView) ? before.homeView : null,
      }),
      ...withPresence,
      ...withOthers,
      ...(friends && withFriends({ ...state, ...withPresence, ...withOthers }, friends)),
      ...readStatesOf(state, ready),
    });
  },
};

/** Everybody with whom I have a conversation. */
function peopleOf(dms: readonly DmChannel[], online: NonNullable<Ready['people']>) {
  // Only some recipients may be in `people`; the others count as away. Somebody in several
  // conversations comes up once for each, with the same values.
  const known = new Map(online.map((person) => [person.user_id, person]));
  return dms.flatMap(({ recipients }) =>
    recipients.map((user) => ({ user, ...(known.get(user.id) ?? AWAY) })),
  );
}

/**
 * These are null and not left out, since withPeople skips what is undefined and an activity from
 * before the connection would stay.
 */
const AWAY = { online: false, activity: null, listening: null };

function readStatesOf(state: ClientState, ready: Partial<Ready>): Partial<ClientState> {
  const { read_states, channels } = ready;
  const points: Partial<ClientState> = { readStatesLoaded: true };
  if (read_states) {
    points.readStates = Object.fromEntries(read_states.map((read) => [read.channel_id, read.last_read_id]));
    // Channels without a time are left out of the map, and not stored as null.
    points.readAt = Object.fromEntries(
      read_states.flatMap(({ channel_id, last_read_at }) =>
        last_read_at ? [[channel_id, last_read_at]] : [],
      ),
    );
  }
  // The new read positions go over the old state first, because marksOf compares them with the
  // last messages. Without a list of channels, the marks stay untouched.
  return channels ? { ...points, ...marksOf({ ...state, ...points }, ready) } : points;
}

/** Marks and known channels, when the server lists all channels. */
function marksOf(state: ClientState, ready: Partial<Ready>): Partial<ClientState> {
  const { channels = [], voice_channels = [], read_states = [], posts = [] } = ready;
  const knownChannels = knownFrom(state, ready);
  const reads = new Map<Id, ReadState>(read_states.map((read) => [read.channel_id, read]));
  // Forums are left out here: what is new in them is told through their posts.
  const places = [...channels.filter(({ forum }) => !forum), ...voice_channels];
  // With last message 20, a read position of 20 is read and 18 is unread. A channel without
  // messages is read.
  const isRead = ({ id, last_message_id }: ReadyChannel) =>
    !last_message_id || state.readStates[id] === last_message_id;
  const newPosts = new Set(posts.map(({ id }) => id));
  // Old marks go when their channel is no longer known, or when it is a post that isn't listed and
  // so has nothing new.
  const gone = Object.keys({ ...state.unread, ...state.mentions }).filter((id) => {
    const known = knownChannels[id];
    return !known || (known.post && !newPosts.has(id));
  });
  const read = places.filter(isRead).map(({ id }) => id);
  let marks = { ...withoutMarks({ ...state, knownChannels }, [...gone, ...read]), knownChannels };
  for (const { id } of [...places.filter((place) => !isRead(place)), ...posts]) {
    // Without a read position nothing is marked, and a mark from before isn't cleared either.
    if (!state.readStates[id]) continue;
    const { unread_count, mention_count } = reads.get(id) ?? {};
    // Voice channels get mentions but no unread mark. Each step builds on `marks`, so that the
    // channels before it keep theirs.
    if (!knownChannels[id]?.voice) marks = { ...marks, ...withUnread(marks, id, unread_count) };
    if (mention_count !== undefined) marks = { ...marks, ...withMentions(marks, id, mention_count) };
  }
  return marks;
}

/** Of forum posts only those with something new are listed. The others stay as long as their forum does. */
function knownFrom({ knownChannels }: ClientState, ready: Partial<Ready>): ById<KnownChannel> {
  const { channels = [], voice_channels = [], posts = [] } = ready;
  const known: ById<KnownChannel> = {};
  for (const { id, server_id, name, forum } of channels) {
    known[id] = { server_id, name, ...(forum && { isForum: true }) };
  }
  for (const { id, server_id, name } of voice_channels) known[id] = { server_id, name, voice: true };
  // This has to come after the channels are in, as a post stays only if its forum is among them or
  // it names none. Listed posts follow and replace their old entries.
  for (const [id, channel] of Object.entries(knownChannels)) {
    if (channel?.post && (!channel.forum || channel.forum in known)) known[id] = channel;
  }
  for (const { id, server_id, forum_id: forum, name } of posts)
    known[id] = { server_id, name, post: true, forum };
  return known;
}
