/**
 * Keeps the media rooms in line with the voice channels and calls: one room for each, in which everybody may do what
 * they may do here. The same calls serve this server's own rooms and a LiveKit server.
 */
import type { ParticipantInfo, RoomServiceClient } from 'livekit-server-sdk';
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
  /** What the rooms have yet to be asked, by what it is about: the last word replaces those before it. */
  removals: new Map<string, Work>(),
  others: new Map<string, Work>(),
  isCalling: false,
  /** The failure that the log has last: each search would tell it again. */
  told: '',
}));

type Work = (rooms: RoomServiceClient) => Promise<unknown>;

export const media: Area = {
  name: 'media',
  start(korva) {
    const tables = ['voice_states', 'servers', 'roles', 'members', 'member_roles', 'channels', 'overwrites'];
    korva.db.watch([...tables, 'recipients'], () => plan(korva));
    const search = () => {
      if (areRoomsOpen(korva)) findGuests(korva);
    };
    // Whoever has set up a LiveKit server reads at once what is wrong with it.
    search();
    const stop = every(SWEEP_SECONDS, 'media rooms', korva, search);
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
    return call(korva, channelId, (rooms) => rooms.deleteRoom(channelId), true);
  }
  const isThere = voiceStateOf(korva, userId)?.channel_id === channelId;
  guest.isAnnounced ||= isThere;
  const isEntering = !guest.isAnnounced && steadyClock.now() - guest.since < ENTRY_MS;
  const mayConnect = korva.rights.inChannel(channelId, userId) & PERMISSIONS.CONNECT;
  if (!mayConnect || !(isThere || isEntering)) {
    guests.delete(key);
    const remove: Work = async (rooms) => {
      // They may be on their way back in already.
      if (!guests.has(key)) await rooms.removeParticipant(channelId, userId);
    };
    return call(korva, key, remove, true);
  }
  const sources = allowedSources(korva, channelId, userId);
  if (String(sources) === String(guest.sources)) return;
  guest.sources = sources;
  call(korva, key, async (rooms) =>
    rooms.updateParticipant(channelId, userId, { permission: await permission(sources) }),
  );
}

const ALL_ROOMS = 'all';

/**
 * Looks who is really in the rooms: people who came with an older token, or who listen without having been announced
 * in the channel.
 */
function findGuests(korva: Korva): void {
  for (const [key, guest] of state(korva).guests) align(korva, key, guest);
  call(korva, ALL_ROOMS, async (rooms) => {
    for (const { name } of await rooms.listRooms()) {
      // A LiveKit server may have others than ours.
      if (!isChannel(korva, name)) continue;
      call(korva, `in ${name}`, async () => meet(korva, name, await rooms.listParticipants(name)));
    }
  });
}

async function meet(korva: Korva, channelId: Id, people: readonly ParticipantInfo[]): Promise<void> {
  const { guests, removals } = state(korva);
  const { TrackSource } = await livekit();
  for (const { identity, permission } of people) {
    const key = `${channelId} ${identity}`;
    if (removals.has(key)) continue;
    const allowed = permission?.canPublishSources.map(
      (source) => TrackSource[source].toLowerCase() as Source,
    );
    const sources = SOURCES.filter((source) => allowed?.includes(source));
    const known = guests.get(key);
    if (known) known.sources = sources;
    else addGuest(korva, channelId, identity, sources);
    align(korva, key, guests.get(key)!);
  }
}

/** One call after another, so that the last word is the one that holds. */
function call(korva: Korva, about: string, work: Work, isRemoval = false): void {
  const own = state(korva);
  own.removals.delete(about);
  own.others.delete(about);
  (isRemoval ? own.removals : own.others).set(about, work);
  if (!own.isCalling) void callAll(korva);
}

/** Nobody who has to go stays for what else there is to ask. What fails is found again by the next search. */
async function callAll(korva: Korva): Promise<void> {
  const own = state(korva);
  own.isCalling = true;
  const { RoomServiceClient } = await livekit();
  const { address, key, secret } = korva.rooms;
  const rooms = new RoomServiceClient(address, key, secret);
  let isWell = true;
  while (!own.isOver) {
    const waiting = own.removals.size ? own.removals : own.others;
    const [next] = waiting;
    if (!next) break;
    const [about, work] = next;
    waiting.delete(about);
    try {
      await work(rooms);
    } catch (error) {
      // Who or what isn't there needs no call.
      if ((error as Failure).status === 404 && about !== ALL_ROOMS) continue;
      isWell = false;
      if (!own.isOver) tellFailure(korva, error as Failure);
    }
  }
  if (isWell) own.told = '';
  own.isCalling = false;
}

/** An answer's status, or what the network says. */
type Failure = Error & { status?: number; cause?: NodeJS.ErrnoException };

function tellFailure(korva: Korva, error: Failure): void {
  const { address, isOwn } = korva.rooms;
  if (isOwn) return korva.log('media rooms', error);
  const { status, cause, message } = error;
  // Never what a LiveKit server says itself: it repeats the token.
  const why =
    status === 401
      ? 'refuses KORVA_ROOMS_KEY and KORVA_ROOMS_SECRET, or its clock shows another time'
      : status
        ? `answers ${status}: is KORVA_ROOMS its address?`
        : `can't be reached: ${cause?.code ?? cause?.message ?? message}`;
  const own = state(korva);
  if (own.told !== why) korva.log(`Voice channels need the LiveKit server at ${address}, which ${why}`);
  own.told = why;
}
