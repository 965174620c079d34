/**
 * What frames set off besides their change of the state: toasts, sounds, further loads, other stores. An effect
 * sees the state from before the change and may return what is to be done after it.
 */
import type { ServerFrames } from '../../../domain/frames.ts';
import type { User } from '../../../domain/records.ts';
import { forgetMessageReactors, invalidateProfile, invalidateReactors } from '../caches/index.ts';
import { ringIncomingCall } from '../calls/incoming-call.ts';
import { closeNoticesFor } from '../notices/desktop-notices.ts';
import { playNoticeSound } from '../notices/message-notices.ts';
import { notifyStore } from '../notices/notify-store.ts';
import { quietState } from '../notices/quiet.ts';
import { addBlocked, isBlocked, removeBlocked } from '../people/blocked-store.ts';
import { applyNote } from '../people/notes-store.ts';
import { composerStore, TYPING_TTL_MS } from '../stores/composer-store.ts';
import { uiStore } from '../stores/ui-store.ts';
import { toast } from '../toast.ts';
import { translate } from '../translate.ts';
import { steadyNow } from '../server-time.ts';
import { ClientStore, peek, voiceStateKey } from './client-store.ts';
import { takeForumActivity } from './forum-activity.ts';
import { leaveChannels } from './leave-channels.ts';
import { isDnd } from './lookups.ts';
import { takeNewMessage } from './message-arrival.ts';
import { readTogether } from './marks.ts';
import { openChannelId } from './open-channel.ts';
import { cancelAck, clearMarks, isHeldUnread, isReadingChannel, setHeldUnread } from './reading.ts';
import { afterReady } from './reconnect.ts';
import { loadQuietly, scheduleServerReload } from './reload-server.ts';
import { selectServer, showFriends } from './selection.ts';
import { fetchJoinedServer, removeServer } from './servers.ts';
import { storeHooks, tellVoiceStateListener } from './store-hooks.ts';
import { scheduleTimeoutExpiry } from './timeouts.ts';
import type { ClientState } from './types.ts';

/**
 * Whoever types says so over and over; within this many milliseconds a repeat changes nothing in
 * `composerStore`.
 */
const TYPING_REPEAT_MS = 1000;

type Effects = {
  [T in keyof ServerFrames]?: (data: ServerFrames[T], before: ClientState) => void | (() => void);
};

export const effects: Effects = {
  ready: afterReady,

  message_create: takeNewMessage,
  message_delete: ({ id }) => forgetMessageReactors(id),
  // `forEach` also hands over the index and the list, so `forgetMessageReactors` must not gain a
  // second parameter without a change here.
  message_delete_bulk: ({ ids }) => ids.forEach(forgetMessageReactors),
  reaction_add: ({ message_id, emoji }) => invalidateReactors(message_id, emoji),
  reaction_remove: ({ message_id, emoji }) => invalidateReactors(message_id, emoji),
  forum_activity: takeForumActivity,
  typing_start({ channel_id, user_id }, { me }) {
    const { typing, typingStart } = composerStore.getState();
    // The store is read as keeping when typing ends, so taking off `TYPING_TTL_MS` gives when it
    // was last said. Nobody noted counts as 0.
    const saidAt = (typing[channel_id]?.[user_id] ?? 0) - TYPING_TTL_MS;
    // Whoever has just said so needn't be written down again.
    if (steadyNow() - saidAt < TYPING_REPEAT_MS || user_id === me?.id || isBlocked(user_id)) return;
    typingStart(channel_id, user_id);
  },
  // Somebody's reading arrives from the server here. When it leaves nothing unread, the channels
  // that `readTogether` finds in the state from before lose their held mark and their notices.
  read_state({ channel_id, unread, last_read_id, last_read_at }, before) {
    if (!unread) {
      for (const id of readTogether(before, channel_id)) {
        if (isHeldUnread(id)) setHeldUnread(null);
        closeNoticesFor(id);
      }
      return;
    }
    // Stands before the look at the open channel, because a channel marked unread elsewhere need
    // not be the one shown here.
    cancelAck(channel_id);
    if (openChannelId() !== channel_id) return;
    setHeldUnread(channel_id);
    // Waits until the state holds the new read state, since whoever listens to this hook may look
    // there.
    return () => storeHooks.markedUnread?.(channel_id, last_read_id, last_read_at);
  },

  dm_create: keepRead,
  dm_update: keepRead,
  call_ring({ channel_id, from }) {
    if (!isBlocked(from.id)) ringIncomingCall(channel_id, from);
  },
  // Ends my own call when the one other person declines. In a conversation of another kind the
  // rest may still answer, so it goes on. My own decline is left to the step in
  // `conversationEvents`, which ends the ringing.
  call_decline({ channel_id, user_id }, { outgoingCall, dms, me }) {
    const dm = dms[channel_id];
    if (outgoingCall !== channel_id || dm?.kind !== 'dm' || user_id === me?.id) return;
    // `setState` publishes at once, together with a waiting draft, where `change` would wait for
    // the next picture.
    ClientStore.setState({ outgoingCall: null });
    const name = dm.recipients.find(({ id }) => id === user_id)?.display_name;
    toast.info(
      name ? translate('{name} aramayı reddetti', { name }) : translate('Karşı taraf aramayı reddetti'),
    );
  },

  friend_update({ user, status }, { friends }) {
    const before = friends[user.id]?.status;
    if (status === 'incoming' && before !== 'incoming') tellFriendRequest(user);
    if (status === 'friend' && before === 'outgoing') {
      toast.info(translate('{name} arkadaşlık isteğini kabul etti', { name: user.display_name }));
    }
  },
  block_add: addBlocked,
  block_remove: ({ user_id }) => removeBlocked(user_id),
  user_update: ({ id }) => invalidateProfile(id),
  user_note_update: applyNote,

  // Looks with `peek` after the change: `before` could not show what the change itself has
  // brought.
  server_add:
    ({ id }) =>
    () => {
      const { details, currentServerId } = peek();
      if (!details[id] && currentServerId !== id) loadQuietly(id);
    },
  // Name and owner come from the state before, as `removeServer` takes the server out of it. An
  // owner's own deletion is passed on as "left", for which `tellRemoval` has no toast.
  server_remove({ server_id, reason }, { servers, me }) {
    const server = servers.find(({ id }) => id === server_id);
    storeHooks.serverRemoved?.(server_id);
    removeServer(server_id);
    if (server)
      tellRemoval(server.name, reason === 'deleted' && server.owner_id === me?.id ? 'left' : reason);
  },
  member_join({ server_id, member }, { me, servers, details }) {
    // A timeout outlasts leaving.
    if (member.timeout_until) scheduleTimeoutExpiry(server_id, member.user.id, member.timeout_until);
    // Either is enough: a server can be in the list while its details aren't loaded.
    const isKnown = details[server_id] || servers.some(({ id }) => id === server_id);
    if (member.user.id === me?.id && !isKnown) void fetchJoinedServer(server_id);
  },
  member_leave({ server_id, user_id }, { details }) {
    // Or somebody without a name goes on writing for a while.
    const { typing, typingStop } = composerStore.getState();
    // Without loaded details there are no channels to go through, and nothing is stopped.
    for (const { id } of details[server_id]?.channels ?? [])
      if (typing[id]?.[user_id]) typingStop(id, user_id);
  },
  // A missing `timeout_until` says nothing about a timeout, whereas null is handed on as news.
  member_update({ server_id, user_id, timeout_until }, { me }) {
    if (timeout_until !== undefined) scheduleTimeoutExpiry(server_id, user_id, timeout_until);
    // Other rights may show other channels.
    if (user_id === me?.id) scheduleServerReload(server_id);
  },
  roles_update: ({ server_id }) => scheduleServerReload(server_id),
  // `lastChannel` is looked at before the change, but selecting waits until the new channel is in
  // the state.
  channel_create({ server_id }, { currentServerId, lastChannel }) {
    // The first that there is to see opens.
    if (currentServerId === server_id && !lastChannel[server_id]) return () => void selectServer(server_id);
  },
  // Whatever `leaveChannels` returns is passed on as the work for after the change.
  channel_delete({ server_id, id }, { details }) {
    if (details[server_id]) return leaveChannels(server_id, [id]);
  },

  voice_state_update(voiceState, { voiceStates }) {
    const key = voiceStateKey(voiceState);
    // Read now and not in the returned function: a map that changes in place would show the new
    // entry by then. The key is "masa:veli" in a server and "dm:veli" in a call.
    const before = voiceStates[key];
    return () => tellVoiceStateListener(voiceState.user_id, before, peek().voiceStates[key]);
  },
};

/** A conversation that the user is reading has nothing unread, whatever the server counts. */
function keepRead({ id }: { id: string }): () => void {
  // Has to follow the step, which puts in the server's record: marks cleared earlier would come
  // back with its count.
  return () => {
    if (isReadingChannel(id)) clearMarks(id);
  };
}

function tellFriendRequest(user: User): void {
  // The tab is chosen before the view is shown, so that it opens on the requests.
  const showRequests = () => {
    uiStore.getState().openFriends('pending');
    showFriends();
  };
  toast.info(translate('{name} sana arkadaşlık isteği gönderdi', { name: user.display_name }), {
    // However many come, they take one place.
    id: 'friend-request',
    action: { label: translate('Gör'), onClick: showRequests },
  });
  // The toast comes regardless; only the sound depends on the setting, on do not disturb and on
  // what is quiet now.
  if (notifyStore.getState().messageSound && !isDnd() && !quietState().sound) playNoticeSound('message');
}

/**
 * The reason "left" matches none of these and stays silent.
 */
function tellRemoval(server: string, reason: ServerFrames['server_remove']['reason']): void {
  if (reason === 'kicked') toast.info(translate('{server} sunucusundan çıkarıldın', { server }));
  if (reason === 'banned') toast.info(translate('{server} sunucusundan yasaklandın', { server }));
  if (reason === 'deleted') toast.info(translate('{server} sunucusu silindi', { server }));
}
