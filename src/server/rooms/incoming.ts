import type { ReceptionBlock, RtpHeader } from './packets.ts';

/** Above this nothing is asked for again: the way was closed for a while, and what was said then is over. */
export const LONGEST_GAP = 300;
const MOST_ASKED = 5;
const ASKED_FOR_FILLINGS = 2;
/** Each costs a packet to every receiver. */
const MOST_FILLED = 10;
/** A run of fillings belongs to a picture: nothing comes later than by so many. */
const REMEMBERED_RUNS = 100;
const ASK_AGAIN_MS = 100;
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
    // A size that nobody wants at the moment isn't smaller than it was.
    if (this.bytes) {
      this.rate = (this.bytes * 8000) / (now - this.#reported.at);
      this.peak = Math.max(this.rate, this.peak * 0.99);
    }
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
