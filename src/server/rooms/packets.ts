/** What stands in the packets of a call (RTP, its reports RTCP, and STUN), read from and written to bytes. */
import { createHmac, timingSafeEqual } from 'node:crypto';
import { crc32 } from 'node:zlib';

/** What the server calls itself in its reports. */
export const OWN_SSRC = 1;

/** The fixed part of a media packet, and where the rest begins. */
export interface RtpHeader {
  marker: boolean;
  payloadType: number;
  sequence: number;
  timestamp: number;
  ssrc: number;
  /** Where the header extensions begin; 0 without any. */
  extensions: number;
  payload: number;
  /** The payload ends with bytes that only fill it up. */
  isPadded: boolean;
}

const RTP_HEADER = 12;

/** Reads the header of a media packet; nothing when it isn't whole. */
export function readRtp(packet: Buffer): RtpHeader | undefined {
  if (packet.length < RTP_HEADER) return undefined;
  let payload = RTP_HEADER + (packet[0]! & 0x0f) * 4;
  let extensions = 0;
  if (packet[0]! & 0x10) {
    if (packet.length < payload + 4) return undefined;
    extensions = payload;
    payload += 4 + packet.readUInt16BE(payload + 2) * 4;
  }
  if (packet.length < payload) return undefined;
  return {
    marker: packet[1]! >= 0x80,
    payloadType: packet[1]! & 0x7f,
    sequence: packet.readUInt16BE(2),
    timestamp: packet.readUInt32BE(4),
    ssrc: packet.readUInt32BE(8),
    extensions,
    payload,
    isPadded: (packet[0]! & 0x20) !== 0,
  };
}

/** A header extension with this number; nothing when the packet doesn't carry it. */
export function readExtension(
  packet: Buffer,
  { extensions, payload }: RtpHeader,
  id: number,
): Buffer | undefined {
  if (!extensions || packet.readUInt16BE(extensions) !== 0xbede) return undefined;
  let at = extensions + 4;
  while (at < payload) {
    const byte = packet[at++]!;
    if (byte === 0) continue;
    const length = (byte & 0x0f) + 1;
    if (byte >> 4 === id) return at + length <= payload ? packet.subarray(at, at + length) : undefined;
    at += length;
  }
  return undefined;
}

/** The header of a packet that the server sends; with one word of extensions, if any. */
export function writeRtpHeader(
  packet: Buffer,
  marker: boolean,
  payloadType: number,
  sequence: number,
  timestamp: number,
  ssrc: number,
  extension = 0,
): void {
  packet[0] = extension ? 0x90 : 0x80;
  packet[1] = payloadType | (marker ? 0x80 : 0);
  packet.writeUInt16BE(sequence & 0xffff, 2);
  packet.writeUInt32BE(timestamp >>> 0, 4);
  packet.writeUInt32BE(ssrc, 8);
  if (!extension) return;
  packet.writeUInt32BE(0xbede0001, RTP_HEADER);
  packet.writeUInt32BE(extension, RTP_HEADER + 4);
}

/** The word that gives a packet its number among all that are counted, and the number in a packet with such a word. */
export const writeCount = (id: number, count: number): number =>
  ((id << 28) | (1 << 24) | (count << 8)) >>> 0;
export const readCount = (packet: Buffer): number => packet.readUInt16BE(RTP_HEADER + 5);

/** The word that carries a name of up to three letters. */
export function writeName(id: number, name: string): number {
  const word = Buffer.alloc(4);
  word[0] = (id << 4) | (name.length - 1);
  word.write(name, 1, 'latin1');
  return word.readUInt32BE();
}

/** What a receiver tells about one stream. */
export interface ReceptionReport {
  ssrc: number;
  /** Since the beginning; what was sent again and then came isn't among them. */
  lostInAll: number;
  /** The index of the newest packet. */
  highest: number;
}

/** What a page may say beside its media. */
export interface RtcpHandlers {
  /** When a stream's time stamp was which time of the sender's clock. */
  sent: (ssrc: number, ntp: bigint, timestamp: number) => void;
  received: (report: ReceptionReport) => void;
  missing: (ssrc: number, sequences: readonly number[]) => void;
  needsKeyFrame: (ssrc: number) => void;
  /** When a counted packet came, by the page's clock in milliseconds; no time when it didn't. */
  arrived: (count: number, time: number | undefined) => void;
}

const SENDER_REPORT = 200;
const RECEIVER_REPORT = 201;
const ABOUT_PACKETS = 205;
const ABOUT_PICTURES = 206;
const UNKNOWN = 204;

export function readRtcp(packet: Buffer, handlers: RtcpHandlers): void {
  let arrivals = 0;
  for (let at = 0; at + 8 <= packet.length;) {
    const end = at + 4 + packet.readUInt16BE(at + 2) * 4;
    if (end > packet.length) return;
    const kind = packet[at]! & 0x1f;
    const type = packet[at + 1]!;
    if (type === SENDER_REPORT && end >= at + 28) {
      handlers.sent(
        packet.readUInt32BE(at + 4),
        packet.readBigUInt64BE(at + 8),
        packet.readUInt32BE(at + 16),
      );
    }
    if (type === SENDER_REPORT || type === RECEIVER_REPORT) {
      const first = at + (type === SENDER_REPORT ? 28 : 8);
      for (let block = first; block + 24 <= end; block += 24) {
        handlers.received({
          ssrc: packet.readUInt32BE(block),
          lostInAll: packet.readIntBE(block + 5, 3),
          highest: packet.readUInt32BE(block + 8),
        });
      }
    }
    if (type === ABOUT_PACKETS && kind === 1) readMissing(packet, at, end, handlers.missing);
    if (type === ABOUT_PACKETS && kind === 15) {
      arrivals += readArrivals(packet, at, end, MOST_ARRIVALS - arrivals, handlers.arrived);
    }
    if (type === ABOUT_PICTURES && kind === 1 && end >= at + 12)
      handlers.needsKeyFrame(packet.readUInt32BE(at + 8));
    if (type === ABOUT_PICTURES && kind === 4 && end >= at + 16)
      handlers.needsKeyFrame(packet.readUInt32BE(at + 12));
    at = end;
  }
}

/** Each entry names one missing packet and, bit by bit, those of the next 16 that are missing too. */
function readMissing(packet: Buffer, start: number, end: number, missing: RtcpHandlers['missing']): void {
  if (end < start + 12) return;
  const sequences: number[] = [];
  for (let at = start + 12; at + 4 <= end; at += 4) {
    const first = packet.readUInt16BE(at);
    sequences.push(first);
    const others = packet.readUInt16BE(at + 2);
    for (let bit = 0; others >> bit; bit++) {
      if ((others >> bit) & 1) sequences.push((first + bit + 1) & 0xffff);
    }
  }
  missing(packet.readUInt32BE(start + 8), sequences);
}

/** 250 µs, in which arrivals are counted, and 64 ms, from which a report begins. */
const TICKS_A_MS = 4;
const TICKS_A_BEGINNING = 256;

/** More than any page tells of at once: four bytes can tell of thousands that are missing. */
const MOST_ARRIVALS = 10_000;

/**
 * First, in one of three short forms, how many bytes tell of each packet: none for a missing one. Gives how many it told
 * of; with more than `most` it isn't read.
 */
function readArrivals(
  packet: Buffer,
  start: number,
  end: number,
  most: number,
  arrived: RtcpHandlers['arrived'],
): number {
  if (end < start + 20) return 0;
  const first = packet.readUInt16BE(start + 12);
  const count = packet.readUInt16BE(start + 14);
  if (count > most) return 0;
  const marks: number[] = [];
  let at = start + 20;
  for (; marks.length < count && at + 2 <= end; at += 2) {
    const some = packet.readUInt16BE(at);
    if (some < 0x8000) {
      for (let left = some & 0x1fff; left && marks.length < count; left--) marks.push(some >> 13);
    } else if (some & 0x4000) for (let bit = 12; bit >= 0; bit -= 2) marks.push((some >> bit) & 3);
    else for (let bit = 13; bit >= 0; bit--) marks.push((some >> bit) & 1);
  }
  let ticks = packet.readUIntBE(start + 16, 3) * TICKS_A_BEGINNING;
  for (let index = 0; index < count; index++) {
    const bytes = marks[index]!;
    if (bytes && at + bytes > end) break;
    if (bytes) ticks += bytes === 1 ? packet[at]! : packet.readInt16BE(at);
    arrived((first + index) & 0xffff, bytes ? ticks / TICKS_A_MS : undefined);
    at += bytes;
  }
  return count;
}

/** How a stream has arrived, in the form that its sender understands. */
export interface ReceptionBlock {
  ssrc: number;
  lost: number;
  lostInAll: number;
  highest: number;
  jitter: number;
  lastReport: number;
  sinceLastReport: number;
}

export function writeReceiverReport(own: number, blocks: readonly ReceptionBlock[]): Buffer {
  const packet = rtcpPacket(RECEIVER_REPORT, blocks.length, 8 + blocks.length * 24, own);
  blocks.forEach((block, index) => {
    const at = 8 + index * 24;
    packet.writeUInt32BE(block.ssrc, at);
    packet.writeUInt32BE(((block.lost << 24) | (block.lostInAll & 0xffffff)) >>> 0, at + 4);
    packet.writeUInt32BE(block.highest >>> 0, at + 8);
    packet.writeUInt32BE(block.jitter >>> 0, at + 12);
    packet.writeUInt32BE(block.lastReport >>> 0, at + 16);
    packet.writeUInt32BE(block.sinceLastReport >>> 0, at + 20);
  });
  return packet;
}

export function writeSenderReport(
  ssrc: number,
  ntp: bigint,
  timestamp: number,
  packets: number,
  bytes: number,
): Buffer {
  const packet = rtcpPacket(SENDER_REPORT, 0, 28, ssrc);
  // A page's clock may be anywhere, also just before it begins anew.
  packet.writeBigUInt64BE(BigInt.asUintN(64, ntp), 8);
  packet.writeUInt32BE(timestamp >>> 0, 16);
  packet.writeUInt32BE(packets >>> 0, 20);
  packet.writeUInt32BE(bytes >>> 0, 24);
  return packet;
}

/** Asks for packets again (NACK). The numbers are in rising order. */
export function writeMissing(own: number, ssrc: number, sequences: readonly number[]): Buffer {
  const entries: [first: number, others: number][] = [];
  for (const sequence of sequences) {
    const last = entries.at(-1);
    const distance = last ? (sequence - last[0]) & 0xffff : 0;
    if (last && distance >= 1 && distance <= 16) last[1] |= 1 << (distance - 1);
    else entries.push([sequence, 0]);
  }
  const packet = rtcpPacket(ABOUT_PACKETS, 1, 12 + entries.length * 4, own);
  packet.writeUInt32BE(ssrc, 8);
  entries.forEach(([first, others], index) => {
    packet.writeUInt16BE(first & 0xffff, 12 + index * 4);
    packet.writeUInt16BE(others, 14 + index * 4);
  });
  return packet;
}

/** Asks for a whole picture (PLI), from which a receiver can begin. */
export function writeKeyFrameRequest(own: number, ssrc: number): Buffer {
  const packet = rtcpPacket(ABOUT_PICTURES, 1, 12, own);
  packet.writeUInt32BE(ssrc, 8);
  return packet;
}

/** Tells a sender how much the way to here can take (REMB). */
export function writeBandwidth(own: number, bitsPerSecond: number, ssrcs: readonly number[]): Buffer {
  const packet = rtcpPacket(ABOUT_PICTURES, 15, 20 + ssrcs.length * 4, own);
  packet.write('REMB', 12, 'latin1');
  const exponent = Math.max(0, Math.ceil(Math.log2(bitsPerSecond + 1)) - 18);
  packet.writeUInt32BE(((ssrcs.length << 24) | (exponent << 18) | (bitsPerSecond >> exponent)) >>> 0, 16);
  ssrcs.forEach((ssrc, index) => packet.writeUInt32BE(ssrc, 20 + index * 4));
  return packet;
}

/**
 * Tells when each packet of a line came (transport-wide congestion control), from this one on, in milliseconds; nothing
 * for those that didn't. At least one did.
 */
export function writeArrivals(
  own: number,
  ssrc: number,
  reports: number,
  first: number,
  times: readonly (number | undefined)[],
): Buffer {
  const beginning = Math.floor((times.find((time) => time !== undefined)! * TICKS_A_MS) / TICKS_A_BEGINNING);
  /** For each packet whether it came, and in how many bytes the time since the one before it stands. */
  const marks = new Uint8Array(Math.ceil(times.length / 7) * 7);
  const steps = Buffer.alloc(times.length * 2);
  let end = 0;
  let last = beginning * TICKS_A_BEGINNING;
  for (let index = 0; index < times.length; index++) {
    const time = times[index];
    if (time === undefined) continue;
    const step = Math.max(-0x8000, Math.min(0x7fff, Math.floor(time * TICKS_A_MS) - last));
    last += step;
    marks[index] = step >= 0 && step < 256 ? 1 : 2;
    end = marks[index] === 1 ? steps.writeUInt8(step, end) : steps.writeInt16BE(step, end);
  }
  const length = 20 + (marks.length / 7) * 2 + end;
  const packet = rtcpPacket(ABOUT_PACKETS, 15, Math.ceil(length / 4) * 4, own);
  packet.writeUInt32BE(ssrc, 8);
  packet.writeUInt16BE(first, 12);
  packet.writeUInt16BE(times.length, 14);
  packet.writeUInt32BE((((beginning & 0xffffff) << 8) | (reports & 0xff)) >>> 0, 16);
  let at = 20;
  for (let index = 0; index < marks.length; index += 7) {
    let seven = 3;
    for (let next = index; next < index + 7; next++) seven = (seven << 2) | marks[next]!;
    at = packet.writeUInt16BE(seven, at);
  }
  steps.copy(packet, at, 0, end);
  return packet;
}

/** A report of a kind that no page knows (APP): it goes through the line, and nobody reads it. */
export const writeFilling = (bytes: number): Buffer =>
  rtcpPacket(UNKNOWN, 0, Math.ceil(bytes / 4) * 4, OWN_SSRC);

function rtcpPacket(type: number, kind: number, length: number, ssrc: number): Buffer {
  const packet = Buffer.alloc(length);
  packet[0] = 0x80 | kind;
  packet[1] = type;
  packet.writeUInt16BE(length / 4 - 1, 2);
  packet.writeUInt32BE(ssrc, 4);
  return packet;
}

/** A page's question whether it can be heard here. */
interface BindingRequest {
  /** Whom it asks for: the name that the server gave out. */
  username: string;
  /** The page has settled for this way. */
  isChosen: boolean;
  /** Up to where the signature counts, and the signature. */
  signed: Buffer;
  signature: Buffer;
}

const BINDING_REQUEST = 0x0001;
const BINDING_ANSWER = 0x0101;
const MAGIC = 0x2112a442;
const USERNAME = 0x0006;
const SIGNATURE = 0x0008;
const MAPPED_ADDRESS = 0x0020;
const USE_CANDIDATE = 0x0025;
const FINGERPRINT = 0x8028;

export function readBindingRequest(packet: Buffer): BindingRequest | undefined {
  if (packet.length < 20 || packet.readUInt16BE(0) !== BINDING_REQUEST || packet.readUInt32BE(4) !== MAGIC)
    return undefined;
  let username = '';
  let isChosen = false;
  for (let at = 20; at + 4 <= packet.length;) {
    const type = packet.readUInt16BE(at);
    const length = packet.readUInt16BE(at + 2);
    const value = packet.subarray(at + 4, at + 4 + length);
    if (value.length < length) return undefined;
    if (type === USERNAME) username = value.toString('latin1').split(':')[0]!;
    if (type === USE_CANDIDATE) isChosen = true;
    if (type === SIGNATURE && length === 20) {
      return { username, isChosen, signed: packet.subarray(0, at), signature: value };
    }
    at += 4 + Math.ceil(length / 4) * 4;
  }
  return undefined;
}

/** Whether the request comes from somebody who knows the password. */
export const isSignedWith = ({ signed, signature }: BindingRequest, password: string): boolean =>
  timingSafeEqual(signature, sign(signed, password));

/** The signature covers a header that counts the signature itself too. */
export function sign(message: Buffer, password: string): Buffer {
  const covered = Buffer.from(message);
  covered.writeUInt16BE(message.length - 20 + 24, 2);
  return createHmac('sha1', password).update(covered).digest();
}

/** The answer tells the page under which address (IPv4) it was seen. */
export function writeBindingAnswer(request: Buffer, address: string, port: number, password: string): Buffer {
  const packet = Buffer.alloc(20 + 12 + 24 + 8);
  packet.writeUInt16BE(BINDING_ANSWER, 0);
  request.copy(packet, 4, 4, 20);
  packet.writeUInt16BE(MAPPED_ADDRESS, 20);
  packet.writeUInt16BE(8, 22);
  packet[25] = 1;
  packet.writeUInt16BE(port ^ (MAGIC >>> 16), 26);
  const parts = address.split('.').map(Number);
  parts.forEach((part, index) => (packet[28 + index] = part ^ request[4 + index]!));
  packet.writeUInt16BE(SIGNATURE, 32);
  packet.writeUInt16BE(20, 34);
  sign(packet.subarray(0, 32), password).copy(packet, 36);
  packet.writeUInt16BE(packet.length - 20, 2);
  packet.writeUInt16BE(FINGERPRINT, 56);
  packet.writeUInt16BE(4, 58);
  packet.writeUInt32BE((crc32(packet.subarray(0, 56)) ^ 0x5354554e) >>> 0, 60);
  return packet;
}
