/**
 * The media rooms of this server: it speaks the language of LiveKit rooms, so that pages and the rest of Korva need
 * not know whether they have this one or a larger one before them.
 */
import {
  DisconnectReason,
  JoinRequest,
  LeaveRequest_Action,
  ListParticipantsResponse,
  ListRoomsResponse,
  ParticipantPermission,
  ServerInfo,
  SignalResponse,
  TrackSource,
  WrappedJoinRequest,
  WrappedJoinRequest_Compression,
} from '@livekit/protocol';
import { AccessToken, TokenVerifier, type ClaimGrants, type VideoGrant } from 'livekit-server-sdk';
import { gunzipSync } from 'node:zlib';
import type { WebSocket } from 'ws';
import { steadyClock } from '../core/steady-clock.ts';
import { forbidden, unauthorized } from '../core/errors.ts';
import type { Fields } from '../core/input.ts';
import { takingTurns } from '../core/turns.ts';
import { BOUNDED, Participant, type Entry, type Standing } from './participant.ts';
import { Room } from './room.ts';
import { MediaPort } from './transport.ts';

export interface Keys {
  key: string;
  secret: string;
}

type Log = (line: string, error?: unknown) => void;

/** By room and identity; who isn't there is unseen. */
export type Standings = ReadonlyMap<string, Standing>;

interface Decision {
  at: number;
  permission?: ParticipantPermission;
}

interface Claims extends ClaimGrants {
  sub?: string;
  /** When the token was made: its own times are in whole seconds. */
  metadata?: string;
}

const PULSE_MS = 100;
const TOKEN_SECONDS = 600;
const MOST_UNPACKED = 512 * 1024;
/**
 * What a page may say within ten seconds. Joining a full room takes some dozens of messages, of which the offers are
 * long, and reading those is work.
 */
const MOST_SAID = { messages: 1000, bytes: 10 * 1024 * 1024 };
const SERVER_INFO = new ServerInfo({ version: '1.0.0', protocol: 19 });

export class RoomServer {
  readonly #keys: Keys;
  readonly #port: MediaPort;
  readonly #log: Log;
  readonly #standings: (() => Standings) | undefined;
  readonly #rooms = new Map<string, Room>();
  /**
   * What was decided about people lately: tokens from before that still go round give back nothing that was taken.
   * Without a permission the person was removed.
   */
  readonly #decisions = new Map<string, Decision>();
  /** Runs only while somebody is there. */
  #timer: NodeJS.Timeout | undefined;
  #pulses = 0;

  private constructor(keys: Keys, port: MediaPort, log: Log, standings?: () => Standings) {
    this.#keys = keys;
    this.#port = port;
    this.#log = log;
    this.#standings = standings;
  }

  /** The UDP port has the number of the server's own port, if that is free. Without `standings` everybody is free. */
  static async start(keys: Keys, port: number, log: Log, standings?: () => Standings): Promise<RoomServer> {
    return new RoomServer(keys, await MediaPort.open(port), log, standings);
  }

  close(): void {
    clearInterval(this.#timer);
    this.#port.close();
  }

  cut(identity: string | undefined): void {
    for (const room of this.#rooms.values()) {
      for (const one of room.people.values()) if (!identity || one.identity === identity) one.cut();
    }
  }

  /** To be called when the standings have changed. */
  review(): void {
    const standings = this.#standings?.();
    if (!standings) return;
    for (const { name, people } of this.#rooms.values()) {
      for (const one of people.values()) one.stand(standings.get(`${name} ${one.identity}`) ?? 'unseen');
    }
  }

  /** Whose token this is; nothing when it isn't valid, or no longer. */
  async check(token: string): Promise<Claims | undefined> {
    const claims = await this.#verify(token);
    if (!claims?.sub || !claims.video?.roomJoin || !claims.video.room) return undefined;
    const decision = this.#decisionAfter(claims);
    if (decision && !decision.permission) return undefined;
    // A page that was away doesn't throw out the device on which its owner has gone on meanwhile.
    const inside = this.#rooms.get(claims.video.room)?.people.get(claims.sub);
    return inside && Number(claims.metadata) < inside.since ? undefined : claims;
  }

  #verify(token: string): Promise<Claims | undefined> {
    const { key, secret } = this.#keys;
    return new TokenVerifier(key, secret).verify(token).catch(() => undefined);
  }

  #decisionAfter({ sub, video, metadata }: Claims): Decision | undefined {
    const decision = this.#decisions.get(`${video!.room} ${sub}`);
    return decision && Number(metadata) < decision.at ? decision : undefined;
  }

  /** Takes the connection of a page whose token was checked, and which reaches the UDP port at one of the addresses. */
  connect(socket: WebSocket, claims: Claims, request: JoinRequest, addresses: readonly string[]): void {
    const identity = claims.sub!;
    const name = claims.video!.room!;
    if (request.reconnect) {
      const known = this.#rooms.get(name)?.people.get(identity);
      if (known?.sid === request.participantSid) return this.#resume(socket, known, addresses);
      // This server knows nothing of that page: it was started anew, or the page was away for too long.
      const again = { reason: DisconnectReason.STATE_MISMATCH, action: LeaveRequest_Action.RECONNECT };
      socket.send(new SignalResponse({ message: { case: 'leave', value: again } }).toBinary());
      return socket.close();
    }
    this.#timer ??= setInterval(() => this.#pulse(), PULSE_MS);
    const room = this.#rooms.get(name) ?? new Room(name);
    this.#rooms.set(name, room);
    const entry: Entry = {
      identity,
      name: claims.name ?? '',
      permission: this.#decisionAfter(claims)?.permission ?? permissionOf(claims.video!),
      subscribesByItself: request.connectionSettings?.autoSubscribe === true,
      since: Number(claims.metadata),
    };
    const newcomer = new Participant(room, entry, this.#port);
    room.enter(newcomer);
    this.review();
    this.#listen(socket, newcomer, addresses);
    newcomer.tell({
      case: 'join',
      value: {
        room: room.info,
        participant: newcomer.info,
        otherParticipants: room.others(newcomer).map((one) => one.info),
        serverInfo: SERVER_INFO,
        serverVersion: SERVER_INFO.version,
        pingInterval: 5,
        pingTimeout: 15,
        enabledPublishCodecs: ['video/VP8', 'video/H264', 'audio/opus'].map((mime) => ({ mime })),
      },
    });
    if (request.publisherOffer) newcomer.negotiate(request.publisherOffer);
    for (const one of room.others(newcomer)) newcomer.notice(one.tracks.values());
  }

  #resume(socket: WebSocket, known: Participant, addresses: readonly string[]): void {
    this.#listen(socket, known, addresses);
    known.tell({ case: 'reconnect', value: { serverInfo: SERVER_INFO } });
    known.tell({ case: 'update', value: { participants: known.room.everybody(known) } });
  }

  #listen(socket: WebSocket, participant: Participant, addresses: readonly string[]): void {
    participant.attach(socket, addresses);
    const inOrder = takingTurns(participant.identity);
    let said = { messages: 0, bytes: 0, since: steadyClock.now() };
    socket.on('message', (data: Buffer) => {
      if (steadyClock.now() - said.since > 10_000) said = { messages: 0, bytes: 0, since: steadyClock.now() };
      said.messages++;
      said.bytes += data.length;
      if (said.messages > MOST_SAID.messages || said.bytes > MOST_SAID.bytes) return socket.terminate();
      inOrder(() => {
        // What was still waiting when the connection ended is said by nobody.
        if (socket.readyState !== socket.OPEN) return;
        try {
          participant.read(data);
        } catch (error) {
          this.#log('media room message', error);
          socket.terminate();
        }
      });
    });
  }

  /** The calls by which Korva looks after its rooms; nothing for what isn't there. */
  async serve(call: string, token: string, body: Fields): Promise<object | undefined> {
    const video = (await this.#verify(token))?.video;
    if (!video) throw unauthorized();
    if (call === 'ListRooms') {
      if (!video.roomList) throw forbidden();
      const rooms = [...this.#rooms.values()].map((room) => room.info);
      return new ListRoomsResponse({ rooms }).toJson() as object;
    }
    const name = body.id('room');
    const people = this.#rooms.get(name)?.people ?? new Map<string, Participant>();
    if (call === 'DeleteRoom') {
      if (!video.roomCreate) throw forbidden();
      for (const one of people.values()) this.#remove(name, one.identity, DisconnectReason.ROOM_DELETED);
      return {};
    }
    if (!video.roomAdmin || video.room !== name) throw forbidden();
    if (call === 'ListParticipants') {
      const participants = [...people.values()].map((one) => one.info);
      return new ListParticipantsResponse({ participants }).toJson() as object;
    }
    const identity = body.id('identity');
    if (call === 'RemoveParticipant') {
      this.#remove(name, identity, DisconnectReason.PARTICIPANT_REMOVED);
      return {};
    }
    if (call !== 'UpdateParticipant') return undefined;
    const permission = ParticipantPermission.fromJsonString(JSON.stringify(body.raw('permission')));
    this.#decide(name, identity, permission);
    people.get(identity)?.permit(permission);
    return people.get(identity)?.info.toJson() as object | undefined;
  }

  #remove(room: string, identity: string, reason: DisconnectReason): void {
    this.#decide(room, identity);
    this.#rooms.get(room)?.people.get(identity)?.leave(reason);
  }

  #decide(room: string, identity: string, permission?: ParticipantPermission): void {
    const at = steadyClock.now();
    for (const [who, old] of this.#decisions) {
      if (old.at < at - (TOKEN_SECONDS + 60) * 1000) this.#decisions.delete(who);
    }
    this.#decisions.set(`${room} ${identity}`, { at, permission });
  }

  #pulse(): void {
    const now = performance.now();
    this.#pulses++;
    const isTimeFor = (ms: number) => this.#pulses % (ms / PULSE_MS) === 0;
    for (const [name, room] of this.#rooms) {
      try {
        room.pulse(now);
        if (isTimeFor(300)) room.listen();
        if (isTimeFor(1000)) room.report(now);
        if (isTimeFor(3000)) room.judge();
        if (isTimeFor((TOKEN_SECONDS * 1000) / 3)) void this.#renewTokens(room);
      } catch (error) {
        this.#log('media room', error);
      }
      if (!room.people.size) this.#rooms.delete(name);
    }
    if (this.#rooms.size) return;
    clearInterval(this.#timer);
    this.#timer = undefined;
  }

  /** Tokens are short-lived, calls are not: who is in the room can come back to it after a lost connection. */
  async #renewTokens(room: Room): Promise<void> {
    for (const one of room.people.values()) {
      const { key, secret } = this.#keys;
      const token = new AccessToken(key, secret, {
        identity: one.identity,
        name: one.info.name,
        ttl: TOKEN_SECONDS,
        metadata: `${steadyClock.now()}`,
      });
      token.addGrant({ roomJoin: true, room: room.name, ...grantOf(one.info.permission!) });
      one.tell({ case: 'refreshToken', value: await token.toJwt() });
    }
  }
}

/** The request by which a page joins: it stands in the address, packed. */
export function readJoinRequest(packed: string): JoinRequest {
  const { compression, joinRequest } = WrappedJoinRequest.fromBinary(Buffer.from(packed, 'base64url'));
  const isPacked = compression === WrappedJoinRequest_Compression.GZIP;
  return JoinRequest.fromBinary(
    isPacked ? gunzipSync(joinRequest, { maxOutputLength: MOST_UNPACKED }) : joinRequest,
    BOUNDED,
  );
}

const SOURCES: Record<string, TrackSource> = {
  camera: TrackSource.CAMERA,
  microphone: TrackSource.MICROPHONE,
  screen_share: TrackSource.SCREEN_SHARE,
  screen_share_audio: TrackSource.SCREEN_SHARE_AUDIO,
};

const permissionOf = ({ canPublish, canSubscribe, canPublishSources }: VideoGrant): ParticipantPermission =>
  new ParticipantPermission({
    canPublish: canPublish ?? true,
    canSubscribe: canSubscribe ?? true,
    // In a token they have names.
    canPublishSources:
      (canPublishSources as unknown as string[] | undefined)?.map((name) => SOURCES[name]!) ?? [],
  });

const grantOf = ({ canPublish, canSubscribe, canPublishSources }: ParticipantPermission): VideoGrant => ({
  canPublish,
  canSubscribe,
  canPublishSources,
});
