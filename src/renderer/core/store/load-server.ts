/** Loads a server's channels, members and roles, and brings marks and presence up to date with them. */
import type { Channel, Id, ServerPayload } from '../../../domain/records.ts';
import { apiErrorText, restApi } from '../api/index.ts';
import { underOwnChanges } from '../own-changes.ts';
import { staleServers } from './stale-servers.ts';
import { translate } from '../translate.ts';
import { voiceSessionStore } from '../voice/voice-session-store.ts';
import {
  announceChanges,
  change,
  ClientStore,
  peek,
  put,
  valuesOf,
  voiceStateKey,
  without,
} from './client-store.ts';
import { serverRecordSteps } from './events/index.ts';
import { withPeople } from './events/presence.ts';
import { knownChannelEntry, withMemberCount, withoutServerChannels } from './events/servers.ts';
import { recordFrames } from './frame-recorder.ts';
import { keepSame } from './keep-same.ts';
import { leaveChannels } from './leave-channels.ts';
import { forgetMark, marksFromNow } from './mark-log.ts';
import { withoutMarks, withUnread } from './marks.ts';
import { framesAfter, noteMoment } from './moments.ts';
import { applyServerExtras } from './server-extras.ts';
import { storeHooks } from './store-hooks.ts';
import { scheduleTimeoutExpiry } from './timeouts.ts';
import type { ClientState } from './types.ts';

/**
 * Counts loads across all servers. If load 1 and load 2 ask for the same server and 2 answers
 * first, `taken` holds 2, and the answer of 1 is dropped because 2 > 1.
 */
let loads = 0;
/** The latest load whose answer was taken, of each server: answers may overtake each other. */
const taken = new Map<Id, number>();

/** Fails with the request's error, which also shows in `serverErrors`. */
export async function loadServer(serverId: Id): Promise<void> {
  const load = ++loads;
  ClientStore.setState(({ serverErrors }) => ({ serverErrors: without(serverErrors, [serverId]) }));
  // A copy, because read states are also changed in place: compared with the live map, a channel
  // read during the request would look untouched.
  const readStates = { ...peek().readStates };
  const wasMarked = marksFromNow();
  const meanwhile = recordFrames();
  let payload: ServerPayload;
  try {
    payload = await restApi.server(serverId);
  } catch (error) {
    // Who was thrown out meanwhile has lost the server, not failed to load it.
    if (!isMember(serverId)) return;
    const text = apiErrorText(error, translate('Sunucu yüklenemedi.'));
    ClientStore.setState(({ serverErrors }) => ({ serverErrors: put(serverErrors, serverId, text) }));
    throw error;
  } finally {
    // Runs after a failure too; a recording that isn't stopped goes on collecting every frame
    // until sign-out.
    meanwhile.stop();
  }
  // From here to the `change` below nothing is awaited, so no frame can slip in between `before`
  // and the state built from it.
  if (!isMember(serverId) || (taken.get(serverId) ?? 0) > load) return;
  const before = ClientStore.getState();
  // An answer from before the connection may lack what happened while there was none: it's only a first look.
  const news = framesAfter(payload, meanwhile.frames);
  const isOld = news.some(({ t }) => t === 'ready');
  // With a record already there, the old answer is dropped and asked for anew. Without one it is
  // taken, and the server counts as stale.
  if (isOld && before.details[serverId]) return loadServer(serverId);
  taken.set(serverId, load);
  noteMoment(serverId, news.length ? null : payload);
  if (isOld) staleServers.add(serverId);
  else staleServers.delete(serverId);
  applyServerExtras(serverId, payload);

  for (const { id } of payload.channels) if (!wasMarked(id)) forgetMark(id);
  const listed = new Set(payload.channels.map(({ id }) => id));
  // Channels that went without a frame telling so. On a first load there is no earlier list, so
  // none are gone.
  const gone = (before.details[serverId]?.channels ?? []).map(({ id }) => id).filter((id) => !listed.has(id));
  // Only for a settled channel may the answer decide what is read. If the user read it during the
  // request, its read state no longer equals the copy, and the marks stay as they are.
  const isSettled = (channelId: Id) =>
    !isOld && !wasMarked(channelId) && before.readStates[channelId] === readStates[channelId];

  let state: ClientState = { ...before, ...takeRecord(before, payload) };
  state = { ...state, ...takeMarks(state, payload, isSettled) };
  if (gone.length) state = { ...state, ...withoutServerChannels(state, serverId, gone) };
  // Asked while the store still holds the old channels, since it looks up whether one of them is
  // shown. What it returns waits until the new state is in.
  const afterwards = leaveChannels(serverId, gone);
  underOwnChanges(() => {
    // The recorded frames go over the answer in order of arrival, each on the result of the one
    // before. A frame without a step here changes nothing.
    for (const { t, d } of news) state = { ...state, ...serverRecordSteps.get(t)?.(state, d) };
    change(() => keepSame(before, state));
  });
  announceChanges();

  for (const { user, timeout_until } of payload.members)
    scheduleTimeoutExpiry(serverId, user.id, timeout_until);
  afterwards();
  storeHooks.serverLoaded?.(serverId, payload, news);
}

const isMember = (serverId: Id): boolean => peek().servers.some(({ id }) => id === serverId);

/**
 * Replaces all that belongs to this server and leaves other servers alone. Voice states of the
 * server come from the answer only, so whoever has left disappears. Its known channels are rebuilt
 * likewise, except posts, which stay known.
 */
function takeRecord(state: ClientState, payload: ServerPayload): Partial<ClientState> {
  const { server, channels, categories = [], roles = [], voice_states } = payload;
  const members = payload.members.map((member) => ({ ...member, roles: member.roles ?? [] }));
  const voiceElsewhere = valuesOf(state.voiceStates).filter(({ server_id }) => server_id !== server.id);
  return {
    ...withPeople(state, members),
    details: put(state.details, server.id, { channels, categories, members, roles }),
    servers: state.servers.map((old) =>
      old.id === server.id ? withMemberCount(server, old, members.length) : old,
    ),
    voiceStates: Object.fromEntries(
      [...voiceElsewhere, ...voice_states].map((voice) => [voiceStateKey(voice), voice]),
    ),
    knownChannels: {
      ...Object.fromEntries(
        Object.entries(state.knownChannels).filter(
          ([, known]) => known && (known.server_id !== server.id || known.post),
        ),
      ),
      ...Object.fromEntries(channels.map((channel) => [channel.id, knownChannelEntry(channel)])),
    },
  };
}

/** Marks by the newest messages, except where something happened while the answer was on its way. */
function takeMarks(
  state: ClientState,
  { server, channels }: ServerPayload,
  isSettled: (channelId: Id) => boolean,
): Partial<ClientState> {
  const isShown = ({ id }: Channel) =>
    state.currentServerId === server.id && state.lastChannel[server.id] === id;
  const { status, channelId: voiceChannel } = voiceSessionStore.getState();
  const inVoice = status === 'idle' ? null : voiceChannel;
  // Any difference counts, not only a later id: with '41' read and '42' newest the channel is new,
  // and with '42' read it isn't. A channel without a newest message never is.
  const isNew = ({ id, last_message_id }: Channel) =>
    last_message_id && state.readStates[id] !== last_message_id;
  // What is new in a forum is known of its posts.
  const settled = channels.filter(
    (channel) => channel.kind !== 'forum' && !isShown(channel) && isSettled(channel.id),
  );
  const read = settled.filter((channel) => !isNew(channel)).map(({ id }) => id);
  // Read channels lose their marks first; the loop then adds the unread ones on top, each starting
  // from the marks gathered so far.
  let marks = withoutMarks(state, read);
  for (const { id, kind } of settled.filter(isNew)) {
    // A channel without a read state gets no mark, and a voice channel gets one only while the
    // user is connected to it.
    if (state.readStates[id] && (kind !== 'voice' || id === inVoice))
      marks = { ...marks, ...withUnread({ ...state, ...marks }, id) };
  }
  return marks;
}
