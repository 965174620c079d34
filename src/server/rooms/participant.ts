/** One page in a room: what it says and what it is told. */
import {
  ConnectionQuality,
  DisconnectReason,
  LeaveRequest_Action,
  ParticipantInfo,
  ParticipantInfo_State,
  SignalRequest,
  SignalResponse,
  type ParticipantPermission,
  type SessionDescription,
  type TrackInfo,
  TrackSource,
  TrackType,
  type SyncState,
} from '@livekit/protocol';
import type { WebSocket } from 'ws';
import { steadyClock } from '../core/steady-clock.ts';
import { OWN_SSRC, readRtcp, writeReceiverReport, type RtcpHandlers } from './packets.ts';
import { Publisher, type Track } from './publisher.ts';
import { newSid, type Message, type Room } from './room.ts';
import { readOffer, writeAnswer } from './sections.ts';
import { Subscriber } from './subscriber.ts';
import type { Link, MediaPort } from './transport.ts';

export interface Entry {
  identity: string;
  name: string;
  permission: ParticipantPermission;
  subscribesByItself: boolean;
  /** When the page's token was made. */
  since: number;
}

/** How somebody is in the channel of the room: `unseen` by the others, or `deaf` because a moderator wants it. */
export type Standing = 'unseen' | 'deaf' | 'free';

/** Unread bytes of a page that has stopped listening. */
const MOST_WAITING = 8 * 1024 * 1024;
/** Pages ask every few seconds whether they can still be heard. */
const SILENT_MS = 8000;
/** How many tracks of its own a page may name when it comes back. */
const MOST_OWN = 100;
/** How many of the others' tracks a page may name in one message. */
const MOST_NAMED = 2000;
/** What a page says has a few hundred parts. Empty ones take two bytes, and more time than all else. */
const MOST_PARTS = 10_000;
const { readerFactory } = SignalRequest.runtime.bin.makeReadOptions();
const SOUNDS = [TrackSource.MICROPHONE, TrackSource.SCREEN_SHARE_AUDIO];
const PICTURES = [TrackSource.CAMERA, TrackSource.SCREEN_SHARE];

/** For reading what pages say: ends it where no page would go on. */
export const BOUNDED: Parameters<typeof SignalRequest.fromBinary>[1] = {
  readerFactory(bytes) {
    const reader = readerFactory(bytes);
    const tag = reader.tag.bind(reader);
    let left = MOST_PARTS;
    reader.tag = () => {
      if (!left--) throw new Error('A message has too many parts.');
      return tag();
    };
    return reader;
  },
};

export class Participant {
  readonly sid = newSid('PA');
  readonly identity: string;
  readonly room: Room;
  /** When the token was made with which the page came. */
  readonly since: number;
  /** Since when the page has been without its connection to the room. */
  lostAt: number | undefined;
  readonly #entry: Entry;
  readonly #port: MediaPort;
  /** Where the page can reach the port. */
  #addresses: readonly string[] = [];
  readonly #link: Link;
  readonly #publisher: Publisher;
  readonly #subscriber: Subscriber;
  readonly #joinedAt = Date.now();
  #permission: ParticipantPermission;
  #standing: Standing = 'free';
  #version = 0;
  #socket: WebSocket | undefined;
  /** The largest share of packets that got lost on their way from the page, in 256ths. */
  #lost = 0;

  constructor(room: Room, entry: Entry, port: MediaPort) {
    this.room = room;
    this.identity = entry.identity;
    this.since = entry.since;
    this.#entry = entry;
    this.#permission = entry.permission;
    this.#port = port;
    this.#link = port.link({
      highest: (ssrc) => this.#publisher.incoming(ssrc)?.highest,
      media: (packet, header, payload, index) => {
        if (this.#standing !== 'unseen') this.#publisher.hear(packet, header, payload, index);
      },
      report: (packet) => readRtcp(packet, this.#reports),
    });
    const tell = (message: Message) => this.tell(message);
    this.#publisher = new Publisher(this.sid, this.#link, tell);
    this.#subscriber = new Subscriber(this.#link, tell, (track) => this.#mayHave(track));
  }

  get tracks(): ReadonlyMap<string, Track> {
    return this.#publisher.tracks;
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

  /** The page comes, or comes back, perhaps over another network. */
  attach(socket: WebSocket, addresses: readonly string[]): void {
    this.#socket?.terminate();
    this.#socket = socket;
    this.#addresses = addresses;
    this.lostAt = undefined;
    socket.on('close', () => {
      if (this.#socket !== socket) return;
      this.#socket = undefined;
      this.lostAt = steadyClock.now();
    });
  }

  cut(): void {
    this.#socket?.terminate();
  }

  tell(message: Message): void {
    this.sendBytes(new SignalResponse({ message }).toBinary());
  }

  /** What a page misses while it is away, it learns when it comes back. */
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
    for (const track of this.tracks.values()) this.#end(track);
    this.#subscriber.giveAllBack();
    this.#link.close();
    this.room.left(this, reason);
  }

  read(bytes: Uint8Array): void {
    const { message } = SignalRequest.fromBinary(bytes, BOUNDED);
    switch (message.case) {
      case 'offer':
        return this.negotiate(message.value);
      case 'addTrack':
        if (this.#mayPublish(message.value)) this.#publisher.announce(message.value);
        return;
      case 'mute':
        return this.#mute(message.value.sid, message.value.muted);
      case 'subscription': {
        const { trackSids, participantTracks, subscribe } = message.value;
        const sids = [...trackSids, ...participantTracks.flatMap((one) => one.trackSids)];
        return this.#subscribe(few(sids), subscribe);
      }
      case 'trackSetting':
        few(message.value.trackSids);
        return this.#subscriber.set(message.value);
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

  /** Answers the page's offer: what goes where from now on. */
  negotiate({ sdp, id }: SessionDescription): void {
    const offer = readOffer(sdp);
    this.#link.meet(offer.pageName, offer.fingerprint);
    this.#subscriber.begin();
    const known = new Set([...this.tracks.values()].filter((track) => track.feed));
    const replies = offer.sections.map((section) =>
      section.use === 'send' ? this.#publisher.take(section) : this.#subscriber.fill(section),
    );
    const answer = writeAnswer(offer, replies, {
      credentials: this.#link.credentials,
      fingerprint: this.#port.fingerprint,
      port: this.#port.port,
      addresses: this.#addresses,
    });
    const midToTrackId = this.#subscriber.trackIds;
    this.tell({ case: 'answer', value: { type: 'answer', sdp: answer, id, midToTrackId } });

    const gone = this.#publisher.missingIn(offer);
    const added = [...this.tracks.values()].filter((track) => track.feed && !known.has(track));
    for (const track of gone) this.#end(track);
    if (gone.length || added.length) this.room.show(this);
    if (added.length) for (const one of this.room.others(this)) one.notice(added);
    this.#subscriber.askForSections();
  }

  /** A page that comes back tells what it has: what it doesn't know yet, or doesn't know to be over, it hears now. */
  #compare({ subscription, publishTracks, trackSidsDisabled }: SyncState): void {
    if (publishTracks.length > MOST_OWN) throw new Error('A page names too many tracks.');
    const published = new Set(publishTracks.map((one) => one.track?.sid ?? ''));
    for (const trackSid of published) {
      if (!this.tracks.has(trackSid)) this.tell({ case: 'trackUnpublished', value: { trackSid } });
    }
    for (const { cid, info } of this.tracks.values()) {
      if (!published.has(info.sid)) this.tell({ case: 'trackPublished', value: { cid, track: info } });
    }
    for (const { track } of publishTracks) if (track) this.#mute(track.sid, track.muted);
    if (subscription) {
      const named = new Set(subscription.trackSids);
      const all = this.room.others(this).flatMap((one) => [...one.tracks.keys()]);
      const isWanted = (sid: string) => named.has(sid) === subscription.subscribe;
      this.#subscribe(all.filter(isWanted), true);
      this.#subscribe(
        all.filter((sid) => !isWanted(sid)),
        false,
      );
    }
    for (const sid of few(trackSidsDisabled)) this.#subscriber.pause(sid);
  }

  // Tracks, its own and those of others

  /** Rights go by the source: were a voice a camera, nobody's mute or deafness would reach it. */
  #mayPublish({ source, type }: Pick<TrackInfo, 'source' | 'type'>): boolean {
    const { canPublish, canPublishSources } = this.#permission;
    const isTrue = (type === TrackType.AUDIO ? SOUNDS : PICTURES).includes(source);
    return canPublish && isTrue && (!canPublishSources.length || canPublishSources.includes(source));
  }

  #mayHave({ info }: Track): boolean {
    return this.#standing === 'free' || (this.#standing === 'deaf' && info.type !== TrackType.AUDIO);
  }

  stand(standing: Standing): void {
    if (this.#standing === standing) return;
    this.#standing = standing;
    this.#subscriber.tuneAll();
  }

  /** New rights hold at once, also for what is being sent. */
  permit(permission: ParticipantPermission): void {
    this.#permission = permission;
    for (const track of this.tracks.values()) {
      if (this.#mayPublish(track.info)) continue;
      this.tell({ case: 'trackUnpublished', value: { trackSid: track.info.sid } });
      this.#end(track);
    }
    if (!permission.canSubscribe) this.#subscriber.giveAllBack();
    this.room.show(this);
  }

  #mute(sid: string, muted: boolean): void {
    const track = this.tracks.get(sid);
    if (!track || track.info.muted === muted) return;
    track.info.muted = muted;
    this.room.show(this);
  }

  #end(track: Track): void {
    this.#publisher.end(track);
    for (const one of this.room.others(this)) one.#subscriber.giveBack(track.info.sid);
  }

  #subscribe(sids: readonly string[], isWanted: boolean): void {
    for (const sid of sids) {
      const track = this.#permission.canSubscribe && isWanted ? this.room.track(sid) : undefined;
      if (track && track.owner !== this.sid) this.#subscriber.take(track);
      else if (!isWanted) this.#subscriber.giveBack(sid);
    }
    this.#subscriber.askForSections();
  }

  /** Tracks have come: pages that want everything take them by themselves. */
  notice(tracks: Iterable<Track>): void {
    if (this.#entry.subscribesByItself) {
      this.#subscribe(
        [...tracks].map((track) => track.info.sid),
        true,
      );
    } else this.#subscriber.askForSections();
  }

  // What goes beside the media

  readonly #reports: RtcpHandlers = {
    sent: (ssrc, ntp, timestamp) => {
      const incoming = this.#publisher.incoming(ssrc);
      if (incoming) incoming.report = { ntp, timestamp, at: performance.now() };
    },
    received: (report) => this.#subscriber.outgoing(report.ssrc)?.hear(report),
    missing: (ssrc, sequences) => {
      const outgoing = this.#subscriber.outgoing(ssrc);
      for (const sequence of sequences) outgoing?.repeat(sequence);
    },
    needsKeyFrame: (ssrc) => this.#subscriber.outgoing(ssrc)?.askForKeyFrame(),
    arrived: (count, time) => this.#subscriber.line.arrived(count, time),
  };

  pulse(now: number): void {
    this.#publisher.pulse(now);
    this.#subscriber.pulse(now);
  }

  loudness(): number {
    return this.#publisher.loudness();
  }

  report(now: number): void {
    const blocks = this.#publisher.reception(now);
    this.#lost = Math.max(0, ...blocks.map((block) => block.lost));
    if (blocks.length) {
      this.#link.sendReports([writeReceiverReport(OWN_SSRC, blocks)]);
    }
    const sent = this.#subscriber.reports(now);
    // As many as one packet holds.
    for (let at = 0; at < sent.length; at += 40) this.#link.sendReports(sent.slice(at, at + 40));
  }

  /** Loss in either direction, or silence where there should be none. */
  quality(): ConnectionQuality {
    const { isConnected, lastHeard } = this.#link;
    if (isConnected && steadyClock.now() - lastHeard > SILENT_MS) return ConnectionQuality.LOST;
    const lost = Math.max(this.#lost / 256, this.#subscriber.lost);
    if (lost > 0.1) return ConnectionQuality.POOR;
    return lost > 0.03 ? ConnectionQuality.GOOD : ConnectionQuality.EXCELLENT;
  }
}

function few(sids: string[]): string[] {
  if (sids.length > MOST_NAMED) throw new Error('A page names too many tracks.');
  return sids;
}
