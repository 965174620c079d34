/**
 * How media gets from one page to the others: passed on as it came, never decoded (the server is an SFU). A track
 * comes in as one stream or, for pictures, in up to three sizes (simulcast); each receiver gets one stream that looks
 * unbroken to it, whichever size is behind it at the moment.
 */
import { beginsPicture, startsKeyFrame, type Codec } from './codecs.ts';
import { Incoming, LONGEST_GAP } from './incoming.ts';
import type { Outgoing } from './outgoing.ts';
import { OWN_SSRC, writeKeyFrameRequest, writeMissing, type RtpHeader } from './packets.ts';
import type { Link } from './transport.ts';

/** With more gaps than these, looking through them with each packet would keep the server busy. */
const FEW_GAPS = 50;
const LOOK_AGAIN_MS = 5;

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
