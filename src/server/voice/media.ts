/**
 * Keeps the media rooms in line with the voice channels and calls: one room for each, in which everybody may do what
 * they may do here. The same calls serve this server's own rooms and a LiveKit server.
 */
import { PERMISSIONS } from '../../domain/permissions.ts';
import type { Id, User } from '../../domain/records.ts';
import type { Area } from '../area.ts';
import { every } from '../core/clock.ts';
import { steadyClock } from '../core/steady-clock.ts';
import { inMemory } from '../core/in-memory.ts';
import { isChannel } from '../communities/channels.ts';
import type { Korva } from '../core/korva.ts';
import { areRoomsOpen, reviewRooms } from '../rooms/rooms.ts';
import { voiceRights, voiceStateOf } from './voice-states.ts';

/** Rooms renew the tokens of those who are inside. */
const TOKEN_LIFE = '10m';
/** Time between getting a token and being announced in the channel. */
const ENTRY_MS = 30_000;
const SWEEP_SECONDS = 15;

/** Somebody who has a token of a room or was seen there. */
interface Guest {
  channelId: Id;
  userId: Id;
  since: number;
  /** Has had a voice state in the channel: when that ends, so does the stay in the room. */
  isAnnounced: boolean;
  /** What the room lets them publish, as far as is known. */
  sources: readonly Source[];
}

const state = inMemory(() => ({
  guests: new Map<string, Guest>(),
  isPlanned: false,
  isOver: false,
  /** Calls to the rooms, one after another: the last change has the last word. */
  calls: Promise.resolve(),
}));

export const media: Area = {
  name: 'media',
  start(korva) {
    const tables = ['voice_states', 'servers', 'roles', 'members', 'member_roles', 'channels', 'overwrites'];
    korva.db.watch([...tables, 'recipients'], () => plan(korva));
    const stop = every(SWEEP_SECONDS, 'media rooms', korva, () => {
      if (areRoomsOpen(korva)) call(korva, () => findGuests(korva));
    });
    return () => {
      state(korva).isOver = true;
      stop();
    };
  },
};

const SOURCES = ['camera', 'microphone', 'screen_share', 'screen_share_audio'] as const;
type Source = (typeof SOURCES)[number];

/** What somebody may publish now. A moderator's mute takes the microphone. */
function allowedSources(korva: Korva, channelId: Id, userId: Id): Source[] {
  const { speak, stream } = voiceRights(korva, channelId, userId);
  const isMuted = korva.db.get(
    'SELECT 1 FROM channels JOIN members USING (server_id) WHERE channels.id = ? AND user_id = ? AND server_muted = 1',
    channelId,
    userId,
  );
  return SOURCES.filter((source) => (source === 'microphone' ? speak && !isMuted : stream));
}

export async function roomToken(korva: Korva, channelId: Id, user: User): Promise<string> {
  const { AccessToken } = await livekit();
  const sources = allowedSources(korva, channelId, user.id);
  addGuest(korva, channelId, user.id, sources);
  const { key, secret, isOwn } = korva.rooms;
  const token = new AccessToken(key, secret, {
    identity: user.id,
    name: user.display_name,
    ttl: TOKEN_LIFE,
    // Own rooms let nobody in with a token from before they were sent away, were it by a moment.
    ...(isOwn && { metadata: `${steadyClock.now()}` }),
  });
  token.addGrant({ roomJoin: true, room: channelId, ...(await permission(sources)) });
  return token.toJwt();
}

function addGuest(korva: Korva, channelId: Id, userId: Id, sources: readonly Source[]): void {
  // Pages that change the channel announce it before they ask for the new room.
  const isAnnounced = voiceStateOf(korva, userId)?.channel_id === channelId;
  const { guests } = state(korva);
  const key = `${channelId} ${userId}`;
  const known = guests.get(key);
  // Another token gives no more time to whoever may be inside.
  const isKept = known && !known.isAnnounced && areRoomsOpen(korva);
  const since = isKept ? known.since : steadyClock.now();
  guests.set(key, { channelId, userId, since, isAnnounced, sources });
}

/** Loaded with the first call: until then the server starts the faster for it. */
const livekit = () => import('livekit-server-sdk');

async function permission(sources: readonly Source[]) {
  const { TrackSource } = await livekit();
  return {
    canSubscribe: true,
    canPublish: sources.length > 0,
    canPublishSources: sources.map((source) => TrackSource[source.toUpperCase() as 'CAMERA']),
    canPublishData: false,
  };
}

/** After a change of whatever decides about rights, once it is stored. */
function plan(korva: Korva): void {
  const own = state(korva);
  if (own.isPlanned || !(own.guests.size || areRoomsOpen(korva))) return;
  own.isPlanned = true;
  setImmediate(() => {
    own.isPlanned = false;
    if (own.isOver) return;
    reviewRooms(korva);
    for (const [key, guest] of own.guests) align(korva, key, guest);
  });
}

/** Brings what somebody may do in a room in line with what they may do in the channel. */
function align(korva: Korva, key: string, guest: Guest): void {
  const { channelId, userId } = guest;
  const { guests } = state(korva);
  if (!isChannel(korva, channelId)) {
    guests.delete(key);
    return call(korva, async () => (await service(korva)).deleteRoom(channelId));
  }
  const isThere = voiceStateOf(korva, userId)?.channel_id === channelId;
  guest.isAnnounced ||= isThere;
  const isEntering = !guest.isAnnounced && steadyClock.now() - guest.since < ENTRY_MS;
  const mayConnect = korva.rights.inChannel(channelId, userId) & PERMISSIONS.CONNECT;
  if (!mayConnect || !(isThere || isEntering)) {
    guests.delete(key);
    return call(korva, async () => {
      const rooms = await service(korva);
      // They may be on their way back in already.
      if (!guests.has(key)) await rooms.removeParticipant(channelId, userId);
    });
  }
  const sources = allowedSources(korva, channelId, userId);
  if (String(sources) === String(guest.sources)) return;
  guest.sources = sources;
  call(korva, async () => {
    const changes = { permission: await permission(sources) };
    await (await service(korva)).updateParticipant(channelId, userId, changes);
  });
}

/**
 * Looks who is really in the rooms: people who came with an older token, or who listen without having been announced
 * in the channel.
 */
async function findGuests(korva: Korva): Promise<void> {
  const { guests } = state(korva);
  const { TrackSource } = await livekit();
  const rooms = await service(korva);
  for (const { name } of await rooms.listRooms()) {
    // A LiveKit server may have others than ours.
    if (!isChannel(korva, name)) continue;
    for (const { identity, permission } of await rooms.listParticipants(name)) {
      const key = `${name} ${identity}`;
      const allowed = permission?.canPublishSources.map(
        (source) => TrackSource[source].toLowerCase() as Source,
      );
      const sources = SOURCES.filter((source) => allowed?.includes(source));
      const known = guests.get(key);
      if (known) known.sources = sources;
      else addGuest(korva, name, identity, sources);
    }
  }
  for (const [key, guest] of guests) align(korva, key, guest);
}

async function service({ rooms }: Korva) {
  const { RoomServiceClient } = await livekit();
  return new RoomServiceClient(rooms.address, rooms.key, rooms.secret);
}

/** What fails now is found again when the rooms are looked through. Who isn't there needs no call. */
function call(korva: Korva, work: () => Promise<unknown>): void {
  const own = state(korva);
  own.calls = own.calls.then(work).then(
    () => {},
    (error: Error & { status?: number }) => {
      if (!own.isOver && error.status !== 404) korva.log('media rooms', error);
    },
  );
}
