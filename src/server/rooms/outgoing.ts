import { randomInt } from 'node:crypto';
import { readVp8 } from './codecs.ts';
import type { Feed } from './feed.ts';
import type { Incoming } from './incoming.ts';
import type { Line } from './line.ts';
import {
  readCount,
  writeFilling,
  writeSenderReport,
  type ReceptionReport,
  type RtpHeader,
} from './packets.ts';
import { Slides, type Piece } from './slides.ts';
import type { Link } from './transport.ts';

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

/** Bytes; no larger than a packet of a picture. */
const FILLING = 1100;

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
    if (this.#line) {
      const number = readCount(packet);
      for (let left = this.#line.ask(number, now); left > 0; left -= FILLING) {
        this.#link.sendReports([writeFilling(FILLING)]);
      }
      this.#line.sent(number, packet.length, now);
    }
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

  /** With fewer bits a second it would stand still. What rests begins again only where it fits well. */
  get least(): number {
    const { sizes, least } = this.#feed;
    const [smallest] = sizes;
    if (!smallest) return 0;
    const needed = this.#slides ? smallest.peak * ROOM : smallest.rate;
    return sizes.length > 1 ? needed : Math.min(needed, least);
  }

  /**
   * The line has so many bits a second for it: it gets a size that fits; where there is only one, its source is asked
   * for less; and where even that is too much, single pictures. Gives how many it may take of them.
   */
  allow(bits: number): number {
    this.allowed = bits;
    const { sizes } = this.#feed;
    const [smallest] = sizes;
    if (!smallest) return 0;
    let chosen = smallest;
    for (const one of sizes) {
      // What hasn't come yet, or has only begun, seems small.
      const expected = Math.max(one.peak, one === smallest ? 0 : chosen.peak * 2) * ROOM;
      if ((one.size > this.#limit ? expected : one.rate) > bits) break;
      chosen = one;
    }
    if (sizes.length > 1) this.#limit = bits === Infinity ? LARGEST : chosen.size;
    // Nobody's voice waits for the picture with which the smaller size begins.
    if (chosen.size < (this.#source?.size ?? 0) && bits < this.rate) this.#source = undefined;
    if (bits < this.least) this.#slides ??= new Slides();
    else if (this.#slides) this.#slides = this.#source = undefined;
    if (this.#slides) this.#slides.rate = bits / 8000;
    return Math.min(bits, chosen.peak);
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
