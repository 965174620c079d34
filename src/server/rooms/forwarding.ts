/**
 * How media gets from one page to the others: passed on as it came, never decoded (the server is an SFU). A track
 * comes in as one stream or, for pictures, in up to three sizes (simulcast); each receiver gets one stream that looks
 * unbroken to it, whichever size is behind it at the moment.
 */
import { randomInt } from 'node:crypto';
import type { Line } from './line.ts';
import {
  readCount,
  writeKeyFrameRequest,
  writeMissing,
  writeSenderReport,
  type ReceptionBlock,
  type ReceptionReport,
  type RtpHeader,
} from './packets.ts';
import { Slides, type Piece } from './slides.ts';
import type { Link } from './transport.ts';

export type Codec = 'opus' | 'VP8' | 'H264';

/** What the server calls itself in its reports. */
export const OWN_SSRC = 1;

/** Above this nothing is asked for again: the way was closed for a while, and what was said then is over. */
const LONGEST_GAP = 300;
const MOST_ASKED = 5;
const ASKED_FOR_FILLINGS = 2;
/** Each costs a packet to every receiver. */
const MOST_FILLED = 10;
/** A run of fillings belongs to a picture: nothing comes later than by so many. */
const REMEMBERED_RUNS = 100;
const ASK_AGAIN_MS = 100;
/** With more gaps than these, looking through them with each packet would keep the server busy. */
const FEW_GAPS = 50;
const LOOK_AGAIN_MS = 5;

interface Missing {
  asked: number;
  at: number;
  /** It lies between two pictures, and may be a filling that followed this packet. */
  after: RtpHeader | undefined;
}

const UNASKED = { asked: 0, at: 0 };

/** One stream of a track: its sound, or one size of its picture. */
export class Incoming {
  readonly ssrc: number;
  readonly size: number;
  readonly clock: number;
  lastHeard = 0;
  /** When it was looked through for what is missing. */
  lookedAt = 0;
  /** The newest packet, when it ended a picture or came after its end. */
  rest: RtpHeader | undefined;
  bytes = 0;
  /** Bits a second, the last time that it was sent. */
  rate = 0;
  /** What it may come to again: a stream that begins anew is small at first. */
  peak = 0;
  /** When the stream's time stamp was which time of the sender's clock. */
  report: { ntp: bigint; timestamp: number; at: number } | undefined;
  #first = -1;
  #highest = -1;
  #received = 0;
  #jitter = 0;
  #transit = 0;
  #reported = { expected: 0, received: 0, at: 0 };
  /** How many fillings there were before which packet. */
  readonly #fillings = [{ before: 0, count: 0 }];
  /** What hasn't come yet. Everything else up to the highest index has, and counts only once. */
  readonly #missing = new Map<number, Missing>();

  constructor(ssrc: number, size: number, clock: number) {
    this.ssrc = ssrc;
    this.size = size;
    this.clock = clock;
  }

  /** The index of the newest packet. */
  get highest(): number | undefined {
    return this.#highest < 0 ? undefined : this.#highest;
  }

  /** Takes note of a packet; false when it came before. */
  take(index: number, timestamp: number, now: number, beginsPicture = false): boolean {
    if (this.#highest < 0) this.#first = this.#highest = index;
    else if (index > this.#highest) this.#moveOn(index, beginsPicture ? this.rest : undefined);
    else if (!this.#missing.delete(index)) return false;
    this.#received++;
    this.lastHeard = now;
    const transit = (now * this.clock) / 1000 - timestamp;
    const change = Math.abs(transit - this.#transit);
    if (this.#transit && change < this.clock) this.#jitter += (change - this.#jitter) / 16;
    this.#transit = transit;
    return true;
  }

  #moveOn(index: number, rest: RtpHeader | undefined): void {
    const after = index - this.#highest > MOST_FILLED ? undefined : rest;
    if (index - this.#highest > LONGEST_GAP) this.#missing.clear();
    else for (let gap = this.#highest + 1; gap < index; gap++) this.#missing.set(gap, { ...UNASKED, after });
    this.#highest = index;
  }

  /** The newest packet was only a filling. */
  skip(): void {
    const last = this.#fillings.at(-1)!;
    const next = { before: this.#highest + 1, count: last.count + 1 };
    if (last.before === this.#highest) this.#fillings.pop();
    this.#fillings.push(next);
    if (this.#fillings.length > REMEMBERED_RUNS) this.#fillings.shift();
  }

  /** The index for receivers, to whom fillings don't go; none for what comes far too late. */
  closed(index: number): number | undefined {
    const run = this.#fillings.findLast(({ before }) => before <= index);
    return run && index - run.count;
  }

  /** What to ask for now; and what was no picture, as nobody sends it again. */
  missing(now: number): { wanted: number[]; fillings: [index: number, after: RtpHeader][] } {
    this.lookedAt = now;
    const wanted: number[] = [];
    const fillings: [number, RtpHeader][] = [];
    for (const [index, request] of this.#missing) {
      if (now - request.at < ASK_AGAIN_MS) continue;
      if (request.after && request.asked >= ASKED_FOR_FILLINGS) fillings.push([index, request.after]);
      else if (request.asked++ >= MOST_ASKED) this.#missing.delete(index);
      else wanted.push(index);
      request.at = now;
    }
    return { wanted, fillings };
  }

  get gaps(): number {
    return this.#missing.size;
  }

  /** How the stream has arrived since the last time. */
  reception(now: number): ReceptionBlock {
    const expected = this.#highest - this.#first + 1;
    const expectedNow = expected - this.#reported.expected;
    const lostNow = expectedNow - (this.#received - this.#reported.received);
    if (this.bytes) this.rate = (this.bytes * 8000) / (now - this.#reported.at);
    this.peak = Math.max(this.rate, this.peak * 0.99);
    this.bytes = 0;
    this.#reported = { expected, received: this.#received, at: now };
    return {
      ssrc: this.ssrc,
      lost: lostNow > 0 ? Math.min(255, Math.floor((lostNow * 256) / expectedNow)) : 0,
      lostInAll: Math.max(0, expected - this.#received),
      highest: this.#highest,
      jitter: Math.floor(this.#jitter),
      lastReport: this.report ? Number((this.report.ntp >> 16n) & 0xffffffffn) : 0,
      sinceLastReport: this.report ? Math.floor(((now - this.report.at) * 65536) / 1000) : 0,
    };
  }
}

const NOTHING = Buffer.alloc(0);
const ASK_KEY_FRAME_MS = 300;
/** A size from which nothing came for so long is switched off at its source. */
const SILENT_MS = 700;

/** The media of one published track on its way through the server. */
export class Feed {
  readonly codec: Codec;
  readonly outgoing = new Set<Outgoing>();
  /** By size, the smallest first. */
  readonly incoming: (Incoming | undefined)[] = [];
  readonly #source: Link;
  readonly #askedAt: number[] = [];

  constructor(codec: Codec, source: Link) {
    this.codec = codec;
    this.#source = source;
  }

  add(ssrc: number, size: number): Incoming {
    const incoming = new Incoming(ssrc, size, this.codec === 'opus' ? 48_000 : 90_000);
    this.incoming[size] = incoming;
    return incoming;
  }

  receive(incoming: Incoming, header: RtpHeader, payload: Buffer, index: number): void {
    const now = performance.now();
    const media = header.isPadded ? payload.subarray(0, -payload.at(-1)!) : payload;
    const { highest = -1, rest } = incoming;
    if (media.length || index < highest) this.#pass(incoming, header, media, index, now);
    else {
      // Between two pictures pages may fill their line up, to find out what it takes. What gets lost of that they don't
      // send again.
      const isRun = rest?.timestamp === header.timestamp && index - highest < LONGEST_GAP;
      for (let one = isRun ? highest + 1 : index; one <= index; one++) {
        if (incoming.take(one, header.timestamp, now)) incoming.skip();
      }
    }
    if (incoming.highest === index) {
      incoming.rest = header.marker || !media.length ? { ...header, marker: false } : undefined;
    }
  }

  #pass(incoming: Incoming, header: RtpHeader, media: Buffer, index: number, now: number): void {
    const wasSilent = now - incoming.lastHeard > SILENT_MS;
    if (!incoming.take(index, header.timestamp, now, beginsPicture(this.codec, media))) return;
    incoming.bytes += media.length;
    const isTime = incoming.gaps < FEW_GAPS || now - incoming.lookedAt >= LOOK_AGAIN_MS;
    if (incoming.gaps && isTime) this.askForMissing(now, incoming);
    if (wasSilent) for (const one of this.outgoing) one.choose(now);
    const isStart = this.codec === 'opus' || startsKeyFrame(this.codec, media);
    const closed = incoming.closed(index);
    if (closed === undefined) return;
    for (const one of this.outgoing) one.forward(incoming, header, media, closed, isStart, now);
  }

  askForMissing(now: number, incoming: Incoming): void {
    const { wanted, fillings } = incoming.missing(now);
    if (wanted.length) this.#source.sendReports([writeMissing(OWN_SSRC, incoming.ssrc, wanted)]);
    for (const [index, after] of fillings) this.#pass(incoming, after, NOTHING, index, now);
  }

  askForKeyFrame(incoming: Incoming, now: number): void {
    if (now - (this.#askedAt[incoming.size] ?? -Infinity) < ASK_KEY_FRAME_MS) return;
    this.#askedAt[incoming.size] = now;
    this.#source.sendReports([writeKeyFrameRequest(OWN_SSRC, incoming.ssrc)]);
  }

  /** The largest size up to this one that is coming in, or else the smallest. */
  best(size: number, now: number): Incoming | undefined {
    const live = this.sizes.filter((one) => now - one.lastHeard < SILENT_MS);
    return live.findLast((one) => one.size <= size) ?? live[0];
  }

  get rate(): number {
    return this.incoming.reduce((sum, one) => sum + (one?.rate ?? 0), 0);
  }

  /** With less, a receiver gets single pictures, and the others aren't held up by it: they want to see something too. */
  get least(): number {
    return this.outgoing.size > 1 ? LEAST_FOR_MANY : LEAST;
  }

  /** What the source may send, in bits a second: of a single size no more than the narrowest line takes. */
  get most(): number {
    if (this.codec === 'opus' || this.sizes.length > 1) return Infinity;
    const allowed = [...this.outgoing].map((one) => one.allowed);
    return Math.min(...allowed.filter((bits) => bits >= this.least));
  }

  get sizes(): Incoming[] {
    return this.incoming.filter((one) => one !== undefined);
  }
}

/** Bits a second. */
const LEAST = 250_000;
const LEAST_FOR_MANY = 1_500_000;

export const LARGEST = 2;
/** Pages report on a few packets at a time: only more of them tell anything about the way. */
const JUDGED_MS = 500;
const JUDGED_PACKETS = 100;
/** A larger size, or the whole stream again, must fit well. */
const ROOM = 1.15;
/** More than this is asked for again only by a page that wants to keep the server busy. */
const MOST_REPEATS = 500;
/** Packets sent again, for each bit that the line takes: half of it at most, as all would keep a full line full. */
const REPEATED = 0.5 / 10_000;

/** One track on its way to one receiver. */
export class Outgoing {
  readonly ssrc = randomInt(2, 2 ** 32);
  /** How the receiver knows the codec; set when it has made room for the track. */
  payloadType: number | undefined;
  /** The receiver's section, in packets that aren't counted: they may come before it has read the server's answer. */
  place = 0;
  isPaused = false;
  lost = 0;
  readonly #feed: Feed;
  readonly #link: Link;
  /** Where the packets are counted. */
  readonly #line: Line | undefined;
  #wanted = LARGEST;
  /** The largest size that the way to the receiver can take. */
  #limit = LARGEST;
  /** This track's part of the receiver's line, in bits a second. */
  allowed = Infinity;
  /** In place of a stream that the way can't take. */
  #slides: Slides | undefined;
  /** How everything stood when the present stretch of reports began. */
  #heard: { lost: number; highest: number; at: number } | undefined;

  #source: Incoming | undefined;
  #next: Incoming | undefined;
  /** The first index of the present source that was sent: older ones would fall into the time before it. */
  #begin = 0;
  #indexShift = 0;
  #timeShift = 0;
  readonly #origin = randomInt(1, 0x8000);
  #last = { index: this.#origin, timestamp: 0, at: 0 };
  #picture = { id: 0, base: 0, idShift: 0, baseShift: 0 };
  #packets = 0;
  #bytes = 0;
  #repeats = 0;
  readonly #sent: { index: number; packet: Buffer }[] = [];
  readonly #remembered: number;

  constructor(feed: Feed, link: Link, line?: Line) {
    this.#feed = feed;
    this.#link = link;
    this.#line = line;
    // About a second of sound, or half a second of the sharpest picture.
    this.#remembered = feed.codec === 'opus' ? 64 : 512;
    feed.outgoing.add(this);
  }

  end(): void {
    this.#feed.outgoing.delete(this);
  }

  want(size: number, isPaused: boolean): void {
    this.#wanted = size;
    this.isPaused = isPaused;
    if (isPaused) [this.#source, this.allowed] = [undefined, Infinity];
    this.choose(performance.now());
  }

  /** The size that the receiver could use, for those who make it. */
  get wanted(): number {
    return this.isPaused || this.payloadType === undefined ? -1 : Math.min(this.#wanted, this.#limit);
  }

  /** Decides for a size; the change waits for a picture that needs none before it. */
  choose(now: number): void {
    if (this.wanted < 0) return;
    this.#next = this.#feed.best(this.wanted, now);
    const isStartNeeded = this.#slides ? this.#slides.isReady(now) : this.#next !== this.#source;
    if (this.#feed.codec !== 'opus' && this.#next && isStartNeeded) {
      this.#feed.askForKeyFrame(this.#next, now);
    }
  }

  forward(
    from: Incoming,
    header: RtpHeader,
    payload: Buffer,
    index: number,
    isStart: boolean,
    now: number,
  ): void {
    if (this.payloadType === undefined || this.isPaused || !this.#link.isConnected) return;
    if (this.#slides) return this.#showSlide(this.#slides, from, { header, payload, index }, isStart, now);
    if (from !== this.#source) {
      if (from !== this.#next || !isStart) return;
      this.#switchTo(from, header.timestamp, payload, index, now);
    }
    if (index >= this.#begin) this.#send(this.#seal({ header, payload, index }, now), now);
  }

  #showSlide(slides: Slides, from: Incoming, piece: Piece, isStart: boolean, now: number): void {
    const picture = from === this.#next ? slides.gather(piece, isStart, now) : undefined;
    if (!picture) return;
    const [{ header, payload, index }] = picture as [Piece];
    // Its time is when all of it has arrived: sound would wait for a picture that seems late.
    const due = now + slides.duration(picture);
    this.#switchTo(from, header.timestamp, payload, index, due);
    for (const one of picture) slides.add(this.#seal(one, due));
  }

  #send(packet: Buffer, now: number): void {
    this.#line?.sent(readCount(packet), packet.length, now);
    this.#link.send(packet);
  }

  #seal({ header, payload, index }: Piece, now: number): Buffer {
    const own = index + this.#indexShift;
    const timestamp = (header.timestamp + this.#timeShift) >>> 0;
    const media = this.#feed.codec === 'VP8' ? this.#continuePictures(payload) : payload;
    const packet = this.#link.seal(
      header.marker,
      this.payloadType!,
      own,
      timestamp,
      this.ssrc,
      media,
      this.#line?.mark() ?? this.place,
    );
    this.#sent[own % this.#remembered] = { index: own, packet };
    if (own > this.#last.index) this.#last = { index: own, timestamp, at: now };
    this.#packets++;
    this.#bytes += media.length;
    return packet;
  }

  /** Several times a second: sizes come and go, and what has waited may leave. */
  pulse(now: number): void {
    for (const packet of this.#slides?.take(now) ?? []) this.#send(packet, now);
    this.choose(now);
  }

  #switchTo(from: Incoming, timestamp: number, payload: Buffer, index: number, now: number): void {
    const last = this.#last;
    const elapsed = last.at ? Math.max(1, Math.round(((now - last.at) * from.clock) / 1000)) : 0;
    this.#source = from;
    this.#begin = index;
    this.#indexShift = last.index + 1 - index;
    if (last.at) this.#timeShift = last.timestamp + elapsed - timestamp;
    const descriptor = this.#feed.codec === 'VP8' ? readVp8(payload) : undefined;
    if (descriptor && last.at) {
      this.#picture.idShift = this.#picture.id + 1 - descriptor.picture;
      this.#picture.baseShift = this.#picture.base + 1 - descriptor.base;
    }
  }

  /** The decoder counts pictures: after a change of size the count must go on. */
  #continuePictures(payload: Buffer): Buffer {
    const descriptor = readVp8(payload);
    if (!descriptor) return payload;
    const { idShift, baseShift } = this.#picture;
    const id = (descriptor.picture + idShift) & descriptor.pictureMask;
    const base = (descriptor.base + baseShift) & 0xff;
    this.#picture = { id, base, idShift, baseShift };
    if (!idShift && !baseShift) return payload;
    const changed = Buffer.from(payload);
    if (descriptor.pictureMask === 0x7fff) changed.writeUInt16BE(id | 0x8000, descriptor.pictureAt);
    else if (descriptor.pictureMask) changed[descriptor.pictureAt] = id;
    if (descriptor.baseAt) changed[descriptor.baseAt] = base;
    return changed;
  }

  repeat(sequence: number): void {
    const { index } = this.#last;
    const wanted = index - ((index - sequence) & 0xffff);
    const sent = wanted > 0 ? this.#sent[wanted % this.#remembered] : undefined;
    if (sent?.index !== wanted || ++this.#repeats > Math.min(MOST_REPEATS, this.allowed * REPEATED)) return;
    this.#line?.repeated(readCount(sent.packet), performance.now());
    this.#link.send(sent.packet);
  }

  askForKeyFrame(): void {
    if (this.#source && !this.#slides) this.#feed.askForKeyFrame(this.#source, performance.now());
  }

  get rate(): number {
    return this.#source?.rate ?? 0;
  }

  /**
   * The line has so many bits a second for it: it gets a size that fits; where there is only one, its source is asked
   * for less; and where even that is too much, single pictures.
   */
  allow(bits: number): void {
    this.allowed = bits;
    const { sizes, least } = this.#feed;
    const [smallest] = sizes;
    if (!smallest) return;
    const fits = ({ rate, peak, size }: Incoming) => (size > this.#limit ? peak * ROOM : rate) <= bits;
    if (sizes.length > 1) this.#limit = bits === Infinity ? LARGEST : (sizes.findLast(fits) ?? smallest).size;
    if (bits < smallest.rate && (sizes.length > 1 || bits < least)) this.#slides ??= new Slides();
    else if (bits >= smallest.rate * ROOM && this.#slides) this.#slides = this.#source = undefined;
    if (this.#slides) this.#slides.rate = bits / 8000;
  }

  /** How much of it gets lost for good. */
  hear({ lostInAll, highest }: ReceptionReport): void {
    const now = performance.now();
    // What never came to the server can't have got lost behind it.
    const missed = this.#last.index - this.#origin - this.#packets;
    const heard = { lost: lostInAll - missed, highest, at: now };
    const before = (this.#heard ??= heard);
    const packets = highest - before.highest;
    if (now - before.at < JUDGED_MS || packets < JUDGED_PACKETS) return;
    this.#heard = heard;
    this.lost = Math.max(0, heard.lost - before.lost) / packets;
  }

  /** Ties the stream to its sender's clock, so that sound and picture of one person are played in step. */
  report(now: number): Buffer[] {
    this.#repeats = 0;
    const known = this.#source?.report;
    if (!known || !this.#packets) return [];
    const elapsed = now - known.at;
    const ntp = known.ntp + BigInt(Math.round((elapsed * 2 ** 32) / 1000));
    const timestamp = known.timestamp + Math.round((elapsed * this.#source!.clock) / 1000) + this.#timeShift;
    return [writeSenderReport(this.ssrc, ntp, timestamp, this.#packets, this.#bytes)];
  }
}

interface Vp8Descriptor {
  picture: number;
  pictureAt: number;
  /** All bits of the picture's number; 0 without one. */
  pictureMask: number;
  base: number;
  baseAt: number;
  end: number;
}

/** The bytes before a piece of a VP8 picture; nothing when the piece isn't whole. */
function readVp8(payload: Buffer): Vp8Descriptor | undefined {
  const found: Vp8Descriptor = { picture: 0, pictureAt: 0, pictureMask: 0, base: 0, baseAt: 0, end: 1 };
  if (payload.length < 8) return undefined;
  if (!(payload[0]! & 0x80)) return found;
  const parts = payload[1]!;
  found.end = 2;
  if (parts & 0x80) {
    found.pictureAt = found.end;
    found.pictureMask = payload[found.end]! & 0x80 ? 0x7fff : 0x7f;
    found.picture =
      found.pictureMask === 0x7f ? payload[found.end]! : payload.readUInt16BE(found.end) & 0x7fff;
    found.end += found.pictureMask === 0x7f ? 1 : 2;
  }
  if (parts & 0x40) {
    found.baseAt = found.end;
    found.base = payload[found.end++]!;
  }
  if (parts & 0x30) found.end++;
  return found;
}

const PART_OF_UNIT = 28;

/** Whether no packet of the same picture comes before this one. */
function beginsPicture(codec: Codec, payload: Buffer): boolean {
  if (codec === 'opus' || payload.length < 2) return false;
  if (codec === 'VP8') return (payload[0]! & 0x17) === 0x10;
  return (payload[0]! & 0x1f) !== PART_OF_UNIT || payload[1]! >= 0x80;
}

const SEQUENCE_PARAMETERS = 7;
const SEVERAL_UNITS = 24;

/** Whether a picture begins here that needs none before it. */
function startsKeyFrame(codec: Codec, payload: Buffer): boolean {
  if (codec === 'VP8') {
    const descriptor = readVp8(payload);
    // The first byte tells that a picture begins, the first one after the descriptor that it stands alone.
    return !!descriptor && (payload[0]! & 0x17) === 0x10 && (payload[descriptor.end]! & 1) === 0;
  }
  const kind = payload.length > 3 ? payload[0]! & 0x1f : 0;
  return (kind === SEVERAL_UNITS ? payload[3]! & 0x1f : kind) === SEQUENCE_PARAMETERS;
}
