/** One page in a room: what it says and is told, the tracks that it publishes, and those that it is given. */
import {
  ConnectionQuality,
  DisconnectReason,
  LeaveRequest_Action,
  ParticipantInfo,
  ParticipantInfo_State,
  type ParticipantPermission,
  SignalRequest,
  SignalResponse,
  TrackInfo,
  TrackSource,
  TrackType,
  VideoQuality,
  type AddTrackRequest,
  type SessionDescription,
  type SyncState,
  type UpdateTrackSettings,
} from '@livekit/protocol';
import type { WebSocket } from 'ws';
import { Feed, LARGEST, OWN_SSRC, Outgoing, type Codec, type Incoming } from './forwarding.ts';
import {
  readExtension,
  readRtcp,
  writeBandwidth,
  writeReceiverReport,
  type RtcpHandlers,
  type RtpHeader,
} from './packets.ts';
import { newSid, type Message, type Room } from './room.ts';
import {
  EXTENSIONS,
  LAYERS,
  payloadOf,
  readOffer,
  writeAnswer,
  type Offer,
  type Reply,
  type Section,
  type Server,
} from './sections.ts';
import type { Link, MediaPort } from './transport.ts';

export interface Track {
  info: TrackInfo;
  /** The page's own name of it. */
  cid: string;
  owner: Participant;
  /** There once the page has made room for it. */
  feed: Feed | undefined;
  mid: string;
  since: number;
  /** The largest size that its owner has been asked for. */
  asked: number;
}

/** A track on its way to this page. */
interface Given {
  track: Track;
  outgoing: Outgoing | undefined;
  /** The section that carries it; none until the page has made one. */
  mid: string;
  wanted: { size: number; isPaused: boolean };
}

export interface Entry {
  identity: string;
  name: string;
  permission: ParticipantPermission;
  subscribesByItself: boolean;
}

const MOST_TRACKS = 20;
const MOST_GIVEN = 500;
/** What a page may send: more than any network at home has. */
const BANDWIDTH = 20_000_000;
/** Unread bytes of a page that has stopped listening. */
const MOST_WAITING = 8 * 1024 * 1024;
/** Right after publishing, a page doesn't know its own track yet. */
const SETTLED_MS = 1000;

export class Participant {
  readonly sid = newSid('PA');
  readonly identity: string;
  readonly tracks = new Map<string, Track>();
  /** Since when the page has been without its connection to the room. */
  lostAt: number | undefined;
  readonly #room: Room;
  readonly #entry: Entry;
  readonly #link: Link;
  readonly #port: MediaPort;
  readonly #addresses: readonly string[];
  readonly #joinedAt = Date.now();
  #version = 0;
  #permission: ParticipantPermission;
  #socket: WebSocket | undefined;

  readonly #given = new Map<string, Given>();
  /** Sections whose track has gone: they must rest once before they carry another. */
  #busy = new Set<string>();
  /** Free sections, and those that the page was asked for. */
  #free = { audio: 0, video: 0 };
  #awaited = { audio: 0, video: 0 };
  #extensions = { mid: 0, layer: 0, level: 0 };
  /** Which track and layer each incoming stream is. */
  readonly #streams = new Map<number, { track: Track; incoming: Incoming }>();
  readonly #loudness = { packets: 0, loud: 0, level: 127 };
  #quietFor = 0;
  #lost = 0;

  constructor(room: Room, entry: Entry, port: MediaPort, addresses: readonly string[]) {
    this.#room = room;
    this.#entry = entry;
    this.identity = entry.identity;
    this.#permission = entry.permission;
    this.#port = port;
    this.#addresses = addresses;
    this.#link = port.link({
      connected: () => {
        for (const { outgoing } of this.#given.values()) outgoing?.choose(performance.now());
      },
      media: (packet, header, payload, index) => this.#hear(packet, header, payload, index),
      report: (packet) => readRtcp(packet, this.#reports),
    });
  }

  get info(): ParticipantInfo {
    return new ParticipantInfo({
      sid: this.sid,
      identity: this.identity,
      name: this.#entry.name,
      state: ParticipantInfo_State.ACTIVE,
      tracks: [...this.tracks.values()].filter((track) => track.feed).map((track) => track.info),
      joinedAt: BigInt(Math.floor(this.#joinedAt / 1000)),
      joinedAtMs: BigInt(this.#joinedAt),
      // Pages ignore what seems older than what they have.
      version: ++this.#version,
      permission: this.#permission,
      isPublisher: this.tracks.size > 0,
    });
  }

  // The connection to the page

  attach(socket: WebSocket): void {
    this.#socket?.terminate();
    this.#socket = socket;
    this.lostAt = undefined;
    socket.on('close', () => {
      if (this.#socket !== socket) return;
      this.#socket = undefined;
      this.lostAt = Date.now();
    });
  }

  cut(): void {
    this.#socket?.terminate();
  }

  tell(message: Message): void {
    this.sendBytes(new SignalResponse({ message }).toBinary());
  }

  /** What a page misses while it is away it learns when it comes back. */
  sendBytes(bytes: Uint8Array): void {
    if (!this.#socket) return;
    if (this.#socket.bufferedAmount > MOST_WAITING) this.#socket.terminate();
    else this.#socket.send(bytes);
  }

  /** Ends it all for this page; the others are told why. */
  leave(reason: DisconnectReason): void {
    this.tell({ case: 'leave', value: { reason, action: LeaveRequest_Action.DISCONNECT } });
    const socket = this.#socket;
    this.#socket = undefined;
    socket?.close();
    for (const track of this.tracks.values()) this.#endTrack(track);
    for (const given of this.#given.values()) given.outgoing?.end();
    this.#given.clear();
    this.#link.close();
    this.#room.left(this, reason);
  }

  read(bytes: Uint8Array): void {
    const { message } = SignalRequest.fromBinary(bytes);
    switch (message.case) {
      case 'offer':
        return this.negotiate(message.value);
      case 'addTrack':
        return this.#addTrack(message.value);
      case 'mute':
        return this.#mute(message.value.sid, message.value.muted);
      case 'subscription': {
        const { trackSids, participantTracks, subscribe } = message.value;
        const sids = [...trackSids, ...participantTracks.flatMap((one) => one.trackSids)];
        for (const sid of new Set(sids))
          if (subscribe) this.#take(sid);
          else this.#giveBack(sid);
        return this.#askForSections();
      }
      case 'trackSetting':
        return this.#set(message.value);
      case 'syncState':
        return this.#compare(message.value);
      case 'ping':
        return this.tell({ case: 'pong', value: BigInt(Date.now()) });
      case 'pingReq': {
        const lastPingTimestamp = message.value.timestamp;
        return this.tell({ case: 'pongResp', value: { lastPingTimestamp, timestamp: BigInt(Date.now()) } });
      }
      case 'leave':
        return this.leave(DisconnectReason.CLIENT_INITIATED);
    }
  }

  // Agreeing on what goes where

  negotiate({ sdp, id }: SessionDescription): void {
    const offer = readOffer(sdp);
    this.#link.meet(offer.pageName, offer.fingerprint);
    this.#readExtensions(offer);
    this.#free = { audio: 0, video: 0 };
    this.#awaited = { audio: 0, video: 0 };
    const replies = offer.sections.map((section) => this.#replyTo(section));
    const server: Server = {
      credentials: this.#link.credentials,
      fingerprint: this.#port.fingerprint,
      addresses: this.#addresses,
      port: this.#port.port,
    };
    const midToTrackId = Object.fromEntries(
      [...this.#given.values()]
        .filter((given) => given.mid)
        .map((given) => [given.mid, given.track.info.sid]),
    );
    this.tell({
      case: 'answer',
      value: { type: 'answer', sdp: writeAnswer(offer, replies, server), id, midToTrackId },
    });

    const sending = new Set(offer.sections.filter(({ use }) => use === 'send').map(({ mid }) => mid));
    for (const track of this.tracks.values())
      if (track.mid && !sending.has(track.mid)) this.#unpublish(track);
    this.#askForSections();
  }

  #readExtensions(offer: Offer): void {
    for (const { media } of offer.sections) {
      for (const { uri, value } of media.ext ?? []) {
        if (uri === EXTENSIONS.mid) this.#extensions.mid = value;
        if (uri === EXTENSIONS.layer) this.#extensions.layer = value;
        if (uri === EXTENSIONS.level) this.#extensions.level = value;
      }
    }
  }

  #replyTo(section: Section): Reply {
    if (section.kind === 'data') return { use: 'rest' };
    const wasBusy = this.#busy.delete(section.mid);
    if (section.use === 'send') return this.#takeTrack(section);
    if (section.use !== 'receive') return { use: 'rest' };
    const given = [...this.#given.values()].find(
      (one) => one.mid === section.mid || (!one.mid && !wasBusy && fits(one, section)),
    );
    if (!given) {
      this.#free[section.kind]++;
      return { use: 'rest' };
    }
    return this.#fill(section, given);
  }

  /** Lets a track go to this page in this section. */
  #fill(section: Section, given: Given): Reply {
    const { track } = given;
    const { codec } = track.feed!;
    given.outgoing ??= new Outgoing(track.feed!, this.#link);
    given.outgoing.payloadType = payloadOf(section, codec);
    if (!given.mid) {
      given.mid = section.mid;
      given.outgoing.want(given.wanted.size, given.wanted.isPaused);
    }
    const stream = `${track.owner.sid}|${track.info.stream}`;
    return { use: 'give', codec, ssrc: given.outgoing.ssrc, stream, track: track.info.sid };
  }

  /** The page sends a track here: one that it has announced, or nothing goes. */
  #takeTrack(section: Section): Reply {
    const own = [...this.tracks.values()];
    const waiting = own.filter((track) => !track.mid && isOfKind(track, section));
    const track =
      own.find((one) => one.mid === section.mid) ??
      waiting.find((one) => one.cid === section.trackId) ??
      // What is published again may have another name by now.
      waiting[0];
    if (!track) return { use: 'rest' };
    track.feed ??= this.#open(track, section);
    if (!track.feed) return { use: 'rest' };
    const { codec } = track.feed;
    const isNew = !track.mid;
    track.mid = section.mid;
    if (isNew) this.#room.publish(track);
    if (codec !== 'opus') return { use: 'take', codec };
    return { use: 'take', codec, sound: { isStereo: track.info.stereo, pauses: !track.info.disableDtx } };
  }

  #open(track: Track, section: Section): Feed | undefined {
    const wanted = track.info.mimeType.split('/')[1] as Codec;
    const known: Codec[] = section.kind === 'audio' ? ['opus'] : [wanted, 'VP8', 'H264'];
    const codec = known.find((one) => payloadOf(section, one) !== undefined);
    if (!codec) return undefined;
    const feed = new Feed(codec, this.#link);
    if (section.ssrc) this.#streams.set(section.ssrc, { track, incoming: feed.add(section.ssrc, 0) });
    return feed;
  }

  /** Pages make sections only when asked; the answer to asking for none is an offer too, for the free ones. */
  #askForSections(): void {
    const waiting = [...this.#given.values()].filter((given) => !given.mid && given.track.feed);
    if (!waiting.length) return;
    const count = (kind: 'audio' | 'video') => {
      const needed = waiting.filter(({ track }) => isOfKind(track, { kind })).length;
      const more = Math.max(0, needed - this.#free[kind] - this.#awaited[kind]);
      this.#awaited[kind] += more;
      return more;
    };
    this.tell({
      case: 'mediaSectionsRequirement',
      value: { numAudios: count('audio'), numVideos: count('video') },
    });
  }

  // What the page publishes

  #addTrack(request: AddTrackRequest): void {
    if (request.sid || this.tracks.size >= MOST_TRACKS || !this.#mayPublish(request.source)) return;
    const isSound = request.type === TrackType.AUDIO;
    const codec = request.simulcastCodecs[0]?.codec.toLowerCase() === 'h264' ? 'H264' : 'VP8';
    const isScreen =
      request.source === TrackSource.SCREEN_SHARE || request.source === TrackSource.SCREEN_SHARE_AUDIO;
    const { cid, type, name, muted, width, height, source, layers, stereo, disableDtx } = request;
    const info = new TrackInfo({
      type,
      name,
      muted,
      width,
      height,
      source,
      layers,
      stereo,
      disableDtx,
      sid: newSid('TR'),
      mimeType: isSound ? 'audio/opus' : `video/${codec}`,
      simulcast: layers.length > 1,
      // Tracks of one stream are played in step.
      stream: isScreen ? 'screen' : 'camera',
      disableRed: true,
    });
    const track: Track = {
      info,
      cid,
      owner: this,
      feed: undefined,
      mid: '',
      since: Date.now(),
      asked: LARGEST,
    };
    this.tracks.set(info.sid, track);
    this.tell({ case: 'trackPublished', value: { cid, track: info } });
  }

  #mayPublish(source: TrackSource): boolean {
    const { canPublish, canPublishSources } = this.#permission;
    return canPublish && (!canPublishSources.length || canPublishSources.includes(source));
  }

  /** New rights hold at once, also for what is being sent. */
  permit(permission: ParticipantPermission): void {
    this.#permission = permission;
    for (const track of this.tracks.values()) {
      if (this.#mayPublish(track.info.source)) continue;
      this.tell({ case: 'trackUnpublished', value: { trackSid: track.info.sid } });
      this.#endTrack(track);
    }
    if (!permission.canSubscribe) for (const sid of this.#given.keys()) this.#giveBack(sid);
    this.#room.show(this);
  }

  #mute(sid: string, muted: boolean): void {
    const track = this.tracks.get(sid);
    if (!track || track.info.muted === muted) return;
    track.info.muted = muted;
    this.#room.show(this);
  }

  #unpublish(track: Track): void {
    this.#endTrack(track);
    this.#room.show(this);
  }

  #endTrack(track: Track): void {
    this.tracks.delete(track.info.sid);
    for (const [ssrc, stream] of this.#streams) if (stream.track === track) this.#streams.delete(ssrc);
    for (const one of this.#room.others(this)) one.#giveBack(track.info.sid);
  }

  // What the page is given

  /** A track has come: pages that want everything take it by themselves. */
  notice(track: Track): void {
    if (!this.#entry.subscribesByItself) return;
    this.#take(track.info.sid);
    this.#askForSections();
  }

  #take(sid: string): void {
    const track = this.#room.track(sid);
    const isPossible = this.#permission.canSubscribe && this.#given.size < MOST_GIVEN;
    if (!track || track.owner === this || this.#given.has(sid) || !isPossible) return;
    const wanted = { size: LARGEST, isPaused: false };
    this.#given.set(sid, { track, outgoing: undefined, mid: '', wanted });
  }

  #giveBack(sid: string): void {
    const given = this.#given.get(sid);
    if (!given) return;
    given.outgoing?.end();
    if (given.mid) this.#busy.add(given.mid);
    this.#given.delete(sid);
  }

  #set({ trackSids, disabled, quality, width, height }: UpdateTrackSettings): void {
    for (const sid of trackSids) {
      const given = this.#given.get(sid);
      if (!given) continue;
      const size = width ? sizeFor(given.track.info, width, height) : Math.min(quality, LARGEST);
      given.wanted = { size, isPaused: disabled };
      if (given.mid) given.outgoing?.want(size, disabled);
    }
  }

  /** A page that comes back tells what it has: what it doesn't know yet, or doesn't know to be over, it hears now. */
  #compare({ subscription, publishTracks, trackSidsDisabled }: SyncState): void {
    const published = new Set(publishTracks.map((one) => one.track?.sid ?? ''));
    for (const trackSid of published) {
      if (!this.tracks.has(trackSid)) this.tell({ case: 'trackUnpublished', value: { trackSid } });
    }
    for (const { cid, info } of this.tracks.values()) {
      if (!published.has(info.sid)) this.tell({ case: 'trackPublished', value: { cid, track: info } });
    }
    for (const { cid, muted, sid } of publishTracks.map((one) => ({ cid: one.cid, ...one.track! }))) {
      if (cid) this.#mute(sid, muted);
    }
    if (subscription) {
      const named = new Set(subscription.trackSids);
      for (const track of this.#room.others(this).flatMap((one) => [...one.tracks.values()])) {
        const { sid } = track.info;
        if (named.has(sid) === subscription.subscribe) this.#take(sid);
        else this.#giveBack(sid);
      }
    }
    for (const sid of trackSidsDisabled) {
      const given = this.#given.get(sid);
      if (given) given.wanted.isPaused = true;
    }
  }

  // Media

  #hear(packet: Buffer, header: RtpHeader, payload: Buffer, index: number): void {
    const stream = this.#streams.get(header.ssrc) ?? this.#recognise(packet, header);
    if (!stream) return;
    const { track, incoming } = stream;
    if (track.info.source === TrackSource.MICROPHONE) this.#measure(packet, header);
    track.feed!.receive(incoming, header, payload, index);
  }

  /** The first packets of a stream tell to which section, and to which layer there, it belongs. */
  #recognise(packet: Buffer, header: RtpHeader): { track: Track; incoming: Incoming } | undefined {
    const mid = readExtension(packet, header, this.#extensions.mid)?.toString('latin1');
    const track = mid && [...this.tracks.values()].find((one) => one.mid === mid);
    if (!track || !track.feed) return undefined;
    const layer = readExtension(packet, header, this.#extensions.layer)?.toString('latin1') ?? '';
    const incoming = track.feed.add(header.ssrc, Math.max(0, LAYERS.indexOf(layer)));
    const stream = { track, incoming };
    this.#streams.set(header.ssrc, stream);
    return stream;
  }

  #measure(packet: Buffer, header: RtpHeader): void {
    const value = readExtension(packet, header, this.#extensions.level);
    if (!value) return;
    // Counted from the loudest possible downwards.
    const level = value[0]! & 0x7f;
    this.#loudness.packets++;
    if (level <= LOUD) this.#loudness.loud++;
    this.#loudness.level = Math.min(this.#loudness.level, level);
  }

  /** How loud this person has been speaking since the last time; 0 for not at all. */
  listen(): number {
    const { packets, loud, level } = this.#loudness;
    Object.assign(this.#loudness, { packets: 0, loud: 0, level: 127 });
    const isLoud = packets > 0 && loud / packets >= 0.4;
    this.#quietFor = isLoud ? 0 : this.#quietFor + 1;
    return isLoud ? 10 ** (-level / 20) : this.#quietFor < 2 ? 0.01 : 0;
  }

  readonly #reports: RtcpHandlers = {
    sent: (ssrc, ntp, timestamp) => {
      const incoming = this.#streams.get(ssrc)?.incoming;
      if (incoming) incoming.report = { ntp, timestamp, at: performance.now() };
    },
    received: ({ ssrc, lost }) => this.#outgoing(ssrc)?.hear(lost),
    missing: (ssrc, sequence) => this.#outgoing(ssrc)?.repeat(sequence),
    needsKeyFrame: (ssrc) => this.#outgoing(ssrc)?.askForKeyFrame(),
  };

  #outgoing(ssrc: number): Outgoing | undefined {
    for (const { outgoing } of this.#given.values()) if (outgoing?.ssrc === ssrc) return outgoing;
    return undefined;
  }

  pulse(now: number): void {
    for (const { track, incoming } of this.#streams.values()) {
      if (incoming.hasGaps) track.feed!.askForMissing(now, incoming);
    }
    for (const { track, outgoing } of this.#given.values()) {
      if (track.info.type === TrackType.VIDEO) outgoing?.choose(now);
    }
    for (const track of this.tracks.values()) {
      if (track.info.type === TrackType.VIDEO && track.feed) this.#askForSizes(track, track.feed);
    }
  }

  /** Sizes that nobody watches need not be made. */
  #askForSizes(track: Track, feed: Feed): void {
    const wanted = Math.max(-1, ...[...feed.outgoing].map((one) => one.wanted));
    if (wanted === track.asked || Date.now() - track.since < SETTLED_MS) return;
    track.asked = wanted;
    const qualities = [VideoQuality.LOW, VideoQuality.MEDIUM, VideoQuality.HIGH].map((quality) => ({
      quality,
      enabled: quality <= wanted,
    }));
    const codec = feed.codec.toLowerCase();
    this.tell({
      case: 'subscribedQualityUpdate',
      value: {
        trackSid: track.info.sid,
        subscribedQualities: qualities,
        subscribedCodecs: [{ codec, qualities }],
      },
    });
  }

  report(now: number): void {
    const streams = [...this.#streams.values()].filter(({ incoming }) => incoming.lastHeard);
    const blocks = streams.slice(0, 31).map(({ incoming }) => incoming.reception(now));
    this.#lost = Math.max(0, ...blocks.map((block) => block.lost));
    if (blocks.length) {
      // From the first second on: later, pages raise their idea of the way only slowly.
      const ssrcs = blocks.map((block) => block.ssrc);
      this.#link.sendReports([
        writeReceiverReport(OWN_SSRC, blocks),
        writeBandwidth(OWN_SSRC, BANDWIDTH, ssrcs),
      ]);
    }
    const sent = [...this.#given.values()].flatMap(({ outgoing }) => outgoing?.report(now) ?? []);
    // As many as one packet holds.
    for (let at = 0; at < sent.length; at += 40) this.#link.sendReports(sent.slice(at, at + 40));
  }

  /** Loss in either direction, or silence where there should be none. */
  quality(): ConnectionQuality {
    if (this.#link.isConnected && Date.now() - this.#link.lastHeard > LOST_MS) return ConnectionQuality.LOST;
    const lost = Math.max(
      this.#lost,
      ...[...this.#given.values()].map(({ outgoing }) => outgoing?.lost ?? 0),
    );
    if (lost > 256 * 0.1) return ConnectionQuality.POOR;
    return lost > 256 * 0.03 ? ConnectionQuality.GOOD : ConnectionQuality.EXCELLENT;
  }
}

/** In decibels below the loudest possible. */
const LOUD = 40;
/** Pages ask every few seconds whether they can still be heard. */
const LOST_MS = 8000;

const isOfKind = ({ info }: Track, { kind }: Pick<Section, 'kind'>): boolean =>
  (info.type === TrackType.AUDIO) === (kind === 'audio');

const fits = ({ track }: Given, section: Section): boolean =>
  isOfKind(track, section) && !!track.feed && payloadOf(section, track.feed.codec) !== undefined;

/** The smallest size that fills this space. */
function sizeFor({ layers }: TrackInfo, width: number, height: number): number {
  const bySize = layers.toSorted((a, b) => a.width - b.width);
  const layer = bySize.find((one) => one.width >= width || one.height >= height) ?? bySize.at(-1);
  return layer ? Math.min(layer.quality, LARGEST) : LARGEST;
}
