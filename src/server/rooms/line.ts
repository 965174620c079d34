/**
 * What the line to a page takes of pictures. They are counted, and the page tells when each came: as soon as even the
 * quickest ones are late, more is sent than the line takes, and the rest waits in it, with the voices behind it.
 */
import { writeCount } from './packets.ts';

const REMEMBERED = 4096;
const JUDGED_MS = 200;
/** So long does the quickest packet wait when the line is full, and when there's still room in it. */
const FULL_MS = 70;
const FREE_MS = 25;
/** Of all packets, a part that only a full line loses. A bad radio link loses less, which sending again repairs. */
const HEAVY_LOSS = 0.25;
const CUT_MS = 500;
const LONG_AGO_MS = 60_000;
/** How long it takes until less is sent, and the line has become empty. */
const SETTLED_MS = 1000;
/** After so long without a change, a page that is late counts as far away. */
const FAR_AWAY_MS = 15_000;
/** A page sends less than it may: only so much above what came when the line was full, it's certain to be wider. */
const WIDER = 1.3;
/** How much wider a line is taken to be each second: carefully up to `WIDER`, boldly above. */
const CAREFULLY = 1.06;
const BOLDLY = 1.5;
const FIRST_PATIENCE_MS = 8000;
const LONGEST_PATIENCE_MS = 40_000;
/** Bits a second: less, or more, is no matter of the line. */
const LEAST = 300_000;
const MOST = 40_000_000;

/** What is named `page…` is by the page's clock, everything else by the server's: only differences can be compared. */
export class Line {
  /** By which the page knows the count; 0 when it doesn't tell anything. */
  extension = 0;
  /** What it takes, in bits a second: anything, until it was full. */
  limit = Infinity;
  #next = 0;
  readonly #sentAt = new Float64Array(REMEMBERED).fill(NaN);
  readonly #sizes = new Uint16Array(REMEMBERED);
  /** What has been heard since the last judgement; the quickest packet by the difference of both clocks. */
  #heard = { packets: 0, lost: 0, bytes: 0, quickest: Infinity, pageUntil: 0 };
  #pageSince = 0;
  #judgedAt = 0;
  /** The quickest of the present quarter of a minute, and of the one before. */
  #quickest = { now: Infinity, before: Infinity, since: 0 };
  /** How much came when it was full the last time. */
  #full = { rate: 0, at: -Infinity };
  #patience = FIRST_PATIENCE_MS;

  /** The next packet's number, as it stands in the packet. */
  mark(): number {
    this.#next = (this.#next + 1) & 0xffff;
    return writeCount(this.extension, this.#next);
  }

  sent(number: number, bytes: number, now: number): void {
    this.#sentAt[number % REMEMBERED] = now;
    this.#sizes[number % REMEMBERED] = bytes;
  }

  /** What is sent twice fills the line too, but nobody knows which of both came, and how late: its time is negative. */
  repeated(number: number, now: number): void {
    this.#sentAt[number % REMEMBERED] = -now;
  }

  /** By the page's clock, in milliseconds; nothing for what didn't come. */
  arrived(number: number, pageTime: number | undefined): void {
    const sentAt = this.#sentAt[number % REMEMBERED]!;
    // Pages tell again of what is missing when something older comes late; sent again, it may be on its way.
    if (Number.isNaN(sentAt) || (sentAt < 0 && pageTime === undefined)) return;
    this.#sentAt[number % REMEMBERED] = NaN;
    // Sent while the line was still full: that has been judged.
    if (Math.abs(sentAt) < this.#full.at + SETTLED_MS) {
      this.#pageSince = Math.max(this.#pageSince, pageTime ?? 0);
      return;
    }
    this.#heard.packets++;
    if (pageTime === undefined) return void this.#heard.lost++;
    // What got lost while nothing came at all was no matter of how much the line takes.
    const before = Math.max(this.#pageSince, this.#heard.pageUntil);
    if (pageTime - before > CUT_MS) [this.#heard.packets, this.#heard.lost] = [1, 0];
    this.#heard.bytes += this.#sizes[number % REMEMBERED]!;
    if (sentAt > 0) this.#heard.quickest = Math.min(this.#heard.quickest, pageTime - sentAt);
    this.#heard.pageUntil = Math.max(this.#heard.pageUntil, pageTime);
  }

  /** Several times a second. */
  judge(now: number): void {
    const { packets, lost, bytes, quickest, pageUntil } = this.#heard;
    // The page's clock begins anew every twelve days: all that comes later would seem to be judged already.
    if (bytes && pageUntil < this.#pageSince - LONG_AGO_MS) this.#pageSince = 0;
    // After a pause nothing is known of the time before.
    const elapsed = Math.min(pageUntil - this.#pageSince, 1000);
    if (!bytes || elapsed < JUDGED_MS) return;
    this.#heard = { packets: 0, lost: 0, bytes: 0, quickest: Infinity, pageUntil: 0 };
    this.#pageSince = pageUntil;
    const seconds = Math.min(1, (now - this.#judgedAt) / 1000);
    this.#judgedAt = now;
    const late = quickest === Infinity ? 0 : quickest - this.#usual(quickest, now);
    if (late > FULL_MS || lost > packets * HEAVY_LOSS) this.#narrow((bytes * 8000) / elapsed, now);
    else if (late < FREE_MS && this.limit < Infinity) this.#widen(seconds, now);
  }

  #usual(quickest: number, now: number): number {
    const usual = this.#quickest;
    if (now - usual.since > FAR_AWAY_MS) {
      this.#quickest = { now: quickest, before: usual.now, since: now };
    } else usual.now = Math.min(usual.now, quickest);
    return Math.min(this.#quickest.now, this.#quickest.before);
  }

  #narrow(rate: number, now: number): void {
    const wasBold = this.limit < Infinity && this.limit > this.#full.rate * WIDER;
    if (wasBold) this.#patience = Math.min(this.#patience * 2, LONGEST_PATIENCE_MS);
    this.#full = { rate, at: now };
    this.limit = Math.max(LEAST, Math.min(this.limit, rate * 0.85));
  }

  #widen(seconds: number, now: number): void {
    const { rate, at } = this.#full;
    const isNear = this.limit < rate * WIDER;
    if (!isNear && now - at < this.#patience) return;
    this.limit *= (isNear ? CAREFULLY : BOLDLY) ** seconds;
    if (this.limit > MOST) [this.limit, this.#patience] = [Infinity, FIRST_PATIENCE_MS];
  }
}
