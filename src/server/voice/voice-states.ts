/** Who is in which voice channel or call. The state belongs to the page that joined last. */
import { PERMISSIONS } from '../../domain/permissions.ts';
import type { Ready } from '../../domain/frames.ts';
import type { FriendVoice, Id, VoiceState } from '../../domain/records.ts';
import type { Area } from '../area.ts';
import { every } from '../core/clock.ts';
import { columnsOf } from '../core/database.ts';
import { inMemory } from '../core/in-memory.ts';
import { steadyClock } from '../core/steady-clock.ts';
import { inSeconds, now } from '../core/times.ts';
import type { Korva } from '../core/korva.ts';
import { clearVoiceStatus } from './voice-status.ts';

/** How long a page may be gone before its user counts as having left. */
const GRACE_SECONDS = 45;

/** Pages come back to a server that was started anew within this time. */
const RETURN_MS = 60_000;

/** Who was where when the server ended. */
const earlier = inMemory(() => ({ places: new Map<Id, Id>(), until: 0 }));

/** Whether somebody who joins only comes back after the server was away. */
export function isReturning(korva: Korva, channelId: Id, userId: Id): boolean {
  const { places, until } = earlier(korva);
  return places.get(userId) === channelId && steadyClock.now() < until;
}

export const voiceStates: Area = {
  name: 'voice-states',
  migrations: [
    `CREATE TABLE voice_states (
       user_id TEXT PRIMARY KEY REFERENCES users ON DELETE CASCADE,
       channel_id TEXT NOT NULL REFERENCES channels ON DELETE CASCADE,
       server_id TEXT,
       page TEXT NOT NULL,
       lost_at TEXT,
       muted INTEGER NOT NULL DEFAULT 0,
       deafened INTEGER NOT NULL DEFAULT 0,
       streaming INTEGER NOT NULL DEFAULT 0,
       video INTEGER NOT NULL DEFAULT 0,
       watching TEXT,
       watching_also TEXT NOT NULL DEFAULT '[]',
       can_speak INTEGER NOT NULL
     );
     CREATE INDEX voice_states_by_channel ON voice_states (channel_id);
     CREATE INDEX voice_states_by_server ON voice_states (server_id);
     CREATE TABLE stream_previews (
       user_id TEXT PRIMARY KEY REFERENCES voice_states ON DELETE CASCADE,
       picture BLOB NOT NULL
     );`,
    'ALTER TABLE voice_states ADD COLUMN needs_vp8 INTEGER NOT NULL DEFAULT 0',
  ],
  ready: (korva, user, _, page) => ({
    voice_states: everybodyInVoice(korva)
      .filter((row) => korva.rights.canView(row.channel_id, user.id))
      .map(toVoiceState),
    voice_elsewhere: otherPageOf(korva, user.id, page),
  }),
  connected({ db }, { userId, page }) {
    db.run('UPDATE voice_states SET lost_at = NULL WHERE user_id = ? AND page = ?', userId, page);
  },
  disconnected(korva, { userId, page, sessionId }) {
    const { db, hub } = korva;
    // The end of an old socket may be noticed after the page has come back.
    if (hub.of(userId).some((connection) => connection.page === page)) return;
    // Who was signed out there doesn't come back.
    const isSignedOut = !db.get('SELECT 1 FROM sessions WHERE id = ?', sessionId);
    if (isSignedOut && voiceStateOf(korva, userId)?.page === page) return leaveVoice(korva, userId);
    db.run('UPDATE voice_states SET lost_at = ? WHERE user_id = ? AND page = ?', now(), userId, page);
  },
  start(korva) {
    const rows = korva.db.all<VoiceRow>(selectVoice);
    const places = new Map(rows.map((row) => [row.user_id, row.channel_id]));
    Object.assign(earlier(korva), { places, until: steadyClock.now() + RETURN_MS });
    // A new process has no rooms yet; the pages that are still there join again by themselves.
    korva.db.run('DELETE FROM voice_states');
    korva.db.run('DELETE FROM voice_statuses');
    return every(1, 'lost pages in voice', korva, () => {
      const lost = korva.db.all<{ user_id: Id }>(
        // Nobody was lost after now, unless the clock was set back.
        'SELECT user_id FROM voice_states WHERE lost_at NOT BETWEEN ? AND ?',
        inSeconds(-GRACE_SECONDS),
        now(),
      );
      for (const { user_id } of lost) leaveVoice(korva, user_id);
    });
  },
};

export interface VoiceRow {
  server_id: Id | null;
  channel_id: Id;
  user_id: Id;
  page: string;
  muted: number;
  deafened: number;
  streaming: number;
  video: number;
  watching: Id | null;
  watching_also: string;
  needs_vp8: number;
  server_muted: number;
  server_deafened: number;
  can_speak: number;
  afk: number;
}

const selectVoice = `SELECT ${columnsOf<VoiceRow>({
  server_id: 'voice_states.server_id',
  channel_id: true,
  user_id: 'voice_states.user_id',
  page: true,
  muted: true,
  deafened: true,
  streaming: true,
  video: true,
  watching: true,
  watching_also: true,
  needs_vp8: true,
  server_muted: 'coalesce(server_muted, 0)',
  server_deafened: 'coalesce(server_deafened, 0)',
  can_speak: true,
  afk: 'coalesce(afk_channel_id = channel_id, 0)',
})} FROM voice_states LEFT JOIN servers ON servers.id = voice_states.server_id
  LEFT JOIN members ON members.server_id = voice_states.server_id AND members.user_id = voice_states.user_id`;

const toVoiceState = ({ server_id, channel_id, user_id, watching, ...row }: VoiceRow): VoiceState => ({
  server_id,
  channel_id,
  user_id,
  muted: row.muted === 1,
  deafened: row.deafened === 1,
  streaming: row.streaming === 1,
  video: row.video === 1,
  watching,
  watching_also: JSON.parse(row.watching_also) as Id[],
  needs_vp8: row.needs_vp8 === 1,
  server_muted: row.server_muted === 1,
  server_deafened: row.server_deafened === 1,
  can_speak: row.can_speak === 1,
  afk: row.afk === 1,
});

export const voiceStateOf = ({ db }: Korva, userId: Id): VoiceRow | undefined =>
  db.get<VoiceRow>(`${selectVoice} WHERE voice_states.user_id = ?`, userId);

export const everybodyInVoice = ({ db }: Korva): VoiceRow[] => db.all(selectVoice);

export const peopleInVoice = ({ db }: Korva, channelId: Id): Id[] =>
  db
    .all<{ user_id: Id }>('SELECT user_id FROM voice_states WHERE channel_id = ?', channelId)
    .map((row) => row.user_id);

export const peopleInServersVoice = ({ db }: Korva, serverId: Id): Id[] =>
  db
    .all<{ user_id: Id }>('SELECT user_id FROM voice_states WHERE server_id = ?', serverId)
    .map((row) => row.user_id);

/** The voice states of a server's channels that this person can see. */
export const listVoiceStates = (korva: Korva, serverId: Id, userId: Id): VoiceState[] =>
  korva.db
    .all<VoiceRow>(`${selectVoice} WHERE voice_states.server_id = ?`, serverId)
    .filter((row) => korva.rights.canView(row.channel_id, userId))
    .map(toVoiceState);

/** Whether this is its server's channel for those who are away. */
export const isAway = ({ db }: Korva, channelId: Id): boolean =>
  db.get('SELECT 1 FROM servers WHERE afk_channel_id = ?', channelId) !== undefined;

/** What somebody may send in a voice channel or call: nothing in the channel for those who are away. */
export function voiceRights(korva: Korva, channelId: Id, userId: Id): { speak: boolean; stream: boolean } {
  const held = isAway(korva, channelId) ? 0 : korva.rights.inChannel(channelId, userId);
  return { speak: (held & PERMISSIONS.SPEAK) !== 0, stream: (held & PERMISSIONS.STREAM) !== 0 };
}

/** Shows the people who see the channel this person's state, and friends where they are. */
export function sendVoiceState(korva: Korva, userId: Id, previous?: VoiceRow): void {
  const row = voiceStateOf(korva, userId);
  if (!row) return;
  const state = toVoiceState(row);
  if (previous && previous.channel_id !== row.channel_id) {
    // Within a server the new place says that the old one is left, but for those who can't see the new one.
    const viewers = korva.rights.viewers(previous.channel_id);
    const left =
      previous.server_id === row.server_id
        ? viewers.filter((id) => !korva.rights.canView(row.channel_id, id))
        : viewers;
    korva.hub.send(left, 'voice_state_update', { ...toVoiceState(previous), channel_id: null });
  }
  korva.hub.send(korva.rights.viewers(row.channel_id), 'voice_state_update', state);
  const isNews = previous?.channel_id !== row.channel_id || previous.streaming !== row.streaming;
  if (isNews) sendFriendVoice(korva, userId, [row.channel_id, previous?.channel_id]);
}

function otherPageOf(korva: Korva, userId: Id, page: string): Ready['voice_elsewhere'] {
  const other = voiceStateOf(korva, userId)?.page;
  if (other === undefined || other === page) return undefined;
  return korva.hub.of(userId).some((connection) => connection.page === other) ? 'connected' : 'lost';
}

/** For the page that had somebody's voice until now it ends, wherever another one goes on. */
export function endVoiceOnPage({ hub }: Korva, row: VoiceRow): void {
  const state = toVoiceState(row);
  for (const connection of hub.of(row.user_id).filter(({ page }) => page === row.page)) {
    hub.answer(connection, 'voice_state_update', { ...state, channel_id: null });
    hub.answer(connection, 'voice_state_update', state);
  }
}

/** Takes somebody out of voice; their pages leave too. */
export function leaveVoice(korva: Korva, userId: Id): void {
  const row = voiceStateOf(korva, userId);
  if (!row) return;
  korva.db.run('DELETE FROM voice_states WHERE user_id = ?', userId);
  const told = new Set([...korva.rights.viewers(row.channel_id), userId]);
  korva.hub.send(told, 'voice_state_update', { ...toVoiceState(row), channel_id: null });
  sendFriendVoice(korva, userId, [row.channel_id]);
  clearIfEmpty(korva, row.channel_id);
}

/** The last one out takes the channel's status along. */
export function clearIfEmpty(korva: Korva, channelId: Id): void {
  if (!peopleInVoice(korva, channelId).length) clearVoiceStatus(korva, channelId);
}

/**
 * After a change of rights: who may not be in their channel any more leaves it, the others may speak and stream or not.
 * With `isAwayChanged` everybody's state is news: those who couldn't speak before are also away now, or no longer.
 */
export function refreshVoiceRights(korva: Korva, serverId: Id, isAwayChanged = false): void {
  for (const row of korva.db.all<VoiceRow>(`${selectVoice} WHERE voice_states.server_id = ?`, serverId)) {
    if (!(korva.rights.inChannel(row.channel_id, row.user_id) & PERMISSIONS.CONNECT)) {
      leaveVoice(korva, row.user_id);
      continue;
    }
    const { speak, stream } = voiceRights(korva, row.channel_id, row.user_id);
    const changed = korva.db.run(
      `UPDATE voice_states SET can_speak = ?1, streaming = streaming AND ?2, video = video AND ?2
       WHERE user_id = ?3 AND (can_speak <> ?1 OR streaming > ?2 OR video > ?2)`,
      Number(speak),
      Number(stream),
      row.user_id,
    );
    if (changed || isAwayChanged) sendVoiceState(korva, row.user_id, row);
  }
}

/** Shows people who have just gained sight of a channel who is in it. */
export function sendVoiceStatesOf(korva: Korva, channelId: Id, userIds: readonly Id[]): void {
  for (const row of korva.db.all<VoiceRow>(`${selectVoice} WHERE channel_id = ?`, channelId)) {
    korva.hub.send(userIds, 'voice_state_update', toVoiceState(row));
  }
}

/** For who doesn't take part in a conversation any more nobody is in its call: they would never hear of its end. */
export function hideVoiceStatesOf(korva: Korva, channelId: Id, userId: Id): void {
  for (const row of korva.db.all<VoiceRow>(`${selectVoice} WHERE channel_id = ?`, channelId)) {
    korva.hub.send([userId], 'voice_state_update', { ...toVoiceState(row), channel_id: null });
  }
}

/**
 * Tells people who have gained or lost sight of a channel, or of a whole server, which friends they see there now:
 * of those whom they no longer see they would never hear that they left.
 */
export function refreshFriendsIn(korva: Korva, placeId: Id, viewerIds: readonly Id[]): void {
  const rows = korva.db.all<{ user_id: Id }>(
    'SELECT user_id FROM voice_states WHERE ? IN (channel_id, server_id)',
    placeId,
  );
  for (const { user_id } of rows) sendFriendVoice(korva, user_id, [], viewerIds);
}

/** Where in a server's voice channels a friend is, as far as the viewer can see that channel. */
export function friendVoice({ db, rights }: Korva, friendId: Id, viewerId: Id): FriendVoice | null {
  type Row = Omit<FriendVoice, 'streaming'> & { streaming: number };
  const row = db.get<Row>(
    `SELECT ${columnsOf<Row>({
      server_id: 'servers.id',
      server_name: 'servers.name',
      server_icon_color: 'icon_color',
      channel_id: true,
      channel_name: 'channels.name',
      streaming: true,
    })} FROM voice_states JOIN servers ON servers.id = voice_states.server_id JOIN channels ON channels.id = channel_id
     WHERE user_id = ?`,
    friendId,
  );
  return row && rights.canView(row.channel_id, viewerId) ? { ...row, streaming: row.streaming === 1 } : null;
}

/** Who goes offline, or invisible, is nowhere for their friends: those have to hear anew where somebody is. */
export function tellFriendsOfVoice(korva: Korva, userId: Id): void {
  const row = voiceStateOf(korva, userId);
  if (row) sendFriendVoice(korva, userId, [row.channel_id]);
}

/** To friends who see one of the channels, and to the others named. */
function sendFriendVoice(
  korva: Korva,
  userId: Id,
  channelIds: (Id | undefined)[],
  others: readonly Id[] = [],
): void {
  const { db, hub, rights } = korva;
  const friends = db
    .all<{ id: Id }>(
      `SELECT friend_id AS id FROM friendships WHERE user_id = ? AND status = 'friend'`,
      userId,
    )
    .map((row) => row.id)
    .filter(
      (id) =>
        hub.isConnected(id) &&
        (others.includes(id) || channelIds.some((channel) => channel && rights.canView(channel, id))),
    );
  const voice = new Map(friends.map((id) => [id, friendVoice(korva, userId, id)]));
  hub.send(friends, 'friend_voice_update', (id) => ({ user_id: userId, voice: voice.get(id) ?? null }));
}
