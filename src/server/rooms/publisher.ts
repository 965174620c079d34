/** What a page gives to its room: the tracks that it publishes, and the streams by which they come in. */
import { TrackInfo, TrackSource, TrackType, VideoQuality, type AddTrackRequest } from '@livekit/protocol';
import { steadyClock } from '../core/steady-clock.ts';
import { Arrivals } from './arrivals.ts';
import type { Codec } from './codecs.ts';
import { Feed } from './feed.ts';
import type { Incoming } from './incoming.ts';
import { LARGEST } from './outgoing.ts';
import { OWN_SSRC, readExtension, writeBandwidth, type ReceptionBlock, type RtpHeader } from './packets.ts';
import { Pace } from './pace.ts';
import { newSid, type Message } from './room.ts';
import { EXTENSIONS, LAYERS, payloadOf, type Offer, type Reply, type Section } from './sections.ts';
import type { Link } from './transport.ts';

export interface Track {
  info: TrackInfo;
  /** The page's own name of it. */
  cid: string;
  /** Whose it is: the participant's sid. */
  owner: string;
  /** There once the page has made room for it, in the section of this name. */
  feed: Feed | undefined;
  mid: string;
  since: number;
  /** The largest size that the page has been asked for. */
  asked: number;
}

interface Stream {
  track: Track;
  incoming: Incoming;
}

const MOST_TRACKS = 20;
const LONGEST_NAME = 200;
/** In a second, of all sounds together: each goes to everybody in the room. A voice takes 50, or 100. */
const MOST_SOUNDS = 400;
/** Right after publishing, a page doesn't know its own track yet. */
const SETTLED_MS = 1000;
/** Bits a second: enough for the sharpest share and a camera. */
const MOST = 40_000_000;
/** For each picture beside its present rate. */
const SPARE = 100_000;
/** For each sound beside its highest rate: pages count the headers of its packets too. Pictures take whatever is left. */
const HEADERS = 30_000;
const TELL_AGAIN_MS = 1000;

export class Publisher {
  readonly tracks = new Map<string, Track>();
  /** Which track and size each incoming stream is. */
  readonly #streams = new Map<number, Stream>();
  readonly #owner: string;
  readonly #link: Link;
  readonly #tell: (message: Message) => void;
  #extensions = { mid: 0, layer: 0, level: 0, count: 0 };
  readonly #arrivals = new Arrivals();
  #loudness = { packets: 0, loud: 0, level: 127 };
  #quietFor = 0;
  readonly #sounds = new Pace(MOST_SOUNDS);
  #told = { most: 0, at: 0 };

  constructor(owner: string, link: Link, tell: (message: Message) => void) {
    this.#owner = owner;
    this.#link = link;
    this.#tell = tell;
  }

  /** The page announces a track; it comes with the next offer. */
  announce(request: AddTrackRequest): void {
    // A request that names a track wants to send it in a second codec, which nobody here needs.
    if (request.sid || this.tracks.size >= MOST_TRACKS || request.cid.length > LONGEST_NAME) return;
    const { cid, type, muted, width, height, source, stereo, disableDtx } = request;
    // Everybody in the room gets these with each change of the track.
    const name = request.name.slice(0, LONGEST_NAME);
    const layers = request.layers
      .slice(0, LAYERS.length)
      .map(({ quality, width, height, bitrate }) => ({ quality, width, height, bitrate }));
    const codec = request.simulcastCodecs[0]?.codec.toLowerCase() === 'h264' ? 'H264' : 'VP8';
    const isScreen = source === TrackSource.SCREEN_SHARE || source === TrackSource.SCREEN_SHARE_AUDIO;
    const info = new TrackInfo({
      sid: newSid('TR'),
      type,
      name,
      muted,
      width,
      height,
      source,
      layers,
      stereo,
      disableDtx,
      disableRed: true,
      mimeType: type === TrackType.AUDIO ? 'audio/opus' : `video/${codec}`,
      simulcast: layers.length > 1,
      // Tracks of one stream are played in step.
      stream: isScreen ? 'screen' : 'camera',
    });
    const track = {
      info,
      cid,
      owner: this.#owner,
      feed: undefined,
      mid: '',
      since: steadyClock.now(),
      asked: LARGEST,
    };
    this.tracks.set(info.sid, track);
    this.#tell({ case: 'trackPublished', value: { cid, track: info } });
  }

  end(track: Track): void {
    this.tracks.delete(track.info.sid);
    for (const [ssrc, stream] of this.#streams) if (stream.track === track) this.#streams.delete(ssrc);
  }

  /** The tracks that this offer no longer sends. */
  missingIn({ sections }: Offer): Track[] {
    const sent = new Set(sections.filter(({ use }) => use === 'send').map(({ mid }) => mid));
    return [...this.tracks.values()].filter(({ mid }) => mid && !sent.has(mid));
  }

  /** Takes the track that the page sends in this section: one that it has announced, or nothing goes. */
  take(section: Section): Reply {
    this.#readExtensions(section);
    const own = [...this.tracks.values()];
    const waiting = own.filter((track) => !track.mid && isOfKind(track, section.kind));
    const track =
      own.find((one) => one.mid === section.mid) ??
      waiting.find((one) => one.cid === section.trackId) ??
      // What is published again may have another name by now.
      waiting[0];
    const feed = track && (track.feed ??= this.#open(track, section));
    if (!feed) return { use: 'rest' };
    track.mid = section.mid;
    const { stereo: isStereo, disableDtx } = track.info;
    if (feed.codec !== 'opus') return { use: 'take', codec: feed.codec };
    return { use: 'take', codec: 'opus', sound: { isStereo, pauses: !disableDtx } };
  }

  #readExtensions({ media }: Section): void {
    const idOf = (uri: string) => media.ext?.find((one) => one.uri === uri)?.value;
    for (const name of ['mid', 'layer', 'level', 'count'] as const) {
      this.#extensions[name] = idOf(EXTENSIONS[name]) ?? this.#extensions[name];
    }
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

  // Media

  incoming(ssrc: number): Incoming | undefined {
    return this.#streams.get(ssrc)?.incoming;
  }

  hear(packet: Buffer, header: RtpHeader, payload: Buffer, index: number): void {
    const count = readExtension(packet, header, this.#extensions.count);
    if (count?.length === 2) this.#arrivals.note(count.readUInt16BE(), performance.now());
    const stream = this.#streams.get(header.ssrc) ?? this.#recognise(packet, header);
    if (!stream) return;
    if (stream.track.info.type === TrackType.AUDIO && !this.#sounds.takes(performance.now())) return;
    if (stream.track.info.source === TrackSource.MICROPHONE) this.#measure(packet, header);
    stream.track.feed!.receive(stream.incoming, header, payload, index);
  }

  /** The first packets of a stream tell to which section, and to which size there, it belongs. */
  #recognise(packet: Buffer, header: RtpHeader): Stream | undefined {
    const mid = readExtension(packet, header, this.#extensions.mid)?.toString('latin1');
    const track = mid && [...this.tracks.values()].find((one) => one.mid === mid);
    if (!track || !track.feed) return undefined;
    const layer = readExtension(packet, header, this.#extensions.layer)?.toString('latin1') ?? '';
    const size = Math.max(0, LAYERS.indexOf(layer));
    const replaced = track.feed.incoming[size];
    if (replaced) this.#streams.delete(replaced.ssrc);
    const stream = { track, incoming: track.feed.add(header.ssrc, size) };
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
  loudness(): number {
    const { packets, loud, level } = this.#loudness;
    this.#loudness = { packets: 0, loud: 0, level: 127 };
    const isLoud = packets > 0 && loud / packets >= LOUD_SHARE;
    this.#quietFor = isLoud ? 0 : this.#quietFor + 1;
    if (isLoud) return 10 ** (-level / 20);
    // A breath between two words is no end.
    return this.#quietFor < 2 ? 0.01 : 0;
  }

  /** Several times a second: asks for what is missing, and for the sizes that somebody watches. */
  pulse(now: number): void {
    const [ssrc] = this.#streams.keys();
    const arrivals = ssrc && this.#arrivals.report(OWN_SSRC, ssrc);
    if (arrivals) this.#link.sendReports([arrivals]);
    this.#tellMost(now);
    for (const { track, incoming } of this.#streams.values()) {
      if (incoming.gaps) track.feed!.askForMissing(now, incoming);
    }
    for (const track of this.tracks.values()) {
      if (track.info.type === TrackType.VIDEO && track.feed) this.#askForSizes(track, track.feed);
    }
  }

  /** What a page may send at most, though its own line would take more: viewers with a full line wait for that. */
  #tellMost(now: number): void {
    const feeds = [...this.tracks.values()].flatMap(({ feed }) => feed ?? []);
    if (feeds.every(({ codec }) => codec === 'opus')) return;
    const isLimited = feeds.some(({ most }) => most < Infinity);
    const sum = feeds.reduce((sum, feed) => sum + mostOf(feed), 0);
    const most = Math.round(isLimited ? Math.min(MOST, sum) : MOST);
    if (most === this.#told.most && now - this.#told.at < TELL_AGAIN_MS) return;
    this.#told = { most, at: now };
    this.#link.sendReports([writeBandwidth(OWN_SSRC, most, [...this.#streams.keys()].slice(0, 100))]);
  }

  #askForSizes(track: Track, feed: Feed): void {
    const wanted = Math.max(-1, ...[...feed.outgoing].map((one) => one.wanted));
    if (wanted === track.asked || steadyClock.now() - track.since < SETTLED_MS) return;
    track.asked = wanted;
    const qualities = [VideoQuality.LOW, VideoQuality.MEDIUM, VideoQuality.HIGH].map((quality) => ({
      quality,
      enabled: quality <= wanted,
    }));
    const codecs = [{ codec: feed.codec.toLowerCase(), qualities }];
    const value = { trackSid: track.info.sid, subscribedQualities: qualities, subscribedCodecs: codecs };
    this.#tell({ case: 'subscribedQualityUpdate', value });
  }

  /** How everything has arrived since the last time; as much as one report holds. */
  reception(now: number): ReceptionBlock[] {
    const heard = [...this.#streams.values()].filter(({ incoming }) => incoming.lastHeard);
    return heard.slice(0, 31).map(({ incoming }) => incoming.reception(now));
  }
}

const mostOf = ({ codec, most, rate, sizes }: Feed): number =>
  codec === 'opus' ? (sizes[0]?.peak ?? 0) + HEADERS : Math.min(most, rate * 1.5 + SPARE);

/** In decibels below the loudest possible. */
const LOUD = 40;
const LOUD_SHARE = 0.4;

export const isOfKind = ({ info }: Track, kind: Section['kind']): boolean =>
  (info.type === TrackType.AUDIO) === (kind === 'audio');
