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
/** Of what came when the line was full: what it takes in peace, and up to what it is tried carefully later. */
const IN_PEACE = 0.85;
const TRIED = 1.3;
const MORE_EACH_SECOND = 1.06;
/** So long it is left in peace; twice as long each time that trying has filled it again. */
const PATIENCE_MS = 8000;
const LONGEST_PATIENCE_MS = 300_000;
/** How often it is asked whether it has become much wider, and how soon after a yes. */
const ASKED_EVERY_MS = 3000;
const ASKED_FURTHER_MS = 1000;
/** A question keeps the line busy for so long, and one that has become much wider for no longer than this. */
const QUESTION_MS = 40;
const WIDER_MS = 16;
/** A yes after which the line is full again so soon was wrong. */
const PROVEN_MS = 10_000;
/** Bits a second: less, or more, is no matter of the line. */
const LEAST = 300_000;
const MOST = 8_000_000;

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
  #patience = PATIENCE_MS;
  /** The packet behind it, when the next one may follow, and when the answer was yes the last time. */
  #question = { number: -1, bytes: 0, next: 0, every: ASKED_EVERY_MS, widerAt: -Infinity };

  /** The next packet's number, as it stands in the packet. */
  mark(): number {
    this.#next = (this.#next + 1) & 0xffff;
    return writeCount(this.extension, this.#next);
  }

  sent(number: number, bytes: number, now: number): void {
    this.#sentAt[number % REMEMBERED] = now;
    this.#sizes[number % REMEMBERED] = bytes;
  }

  /**
   * Asks whether the line has become much wider: so many bytes without meaning go ahead of this packet, if any, and how
   * late it comes is the answer. Larger pictures would tell it too, but tear the voices where the answer is no.
   */
  ask(number: number, now: number): number {
    if (this.limit === Infinity || now < this.#question.next) return 0;
    const question = this.#question;
    question.number = number;
    question.bytes = (this.limit * QUESTION_MS) / 8000;
    question.next = now + question.every;
    return question.bytes;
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
    if (number === this.#question.number) this.#answer(sentAt, pageTime);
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
    if (quickest < Infinity) this.#compare(quickest, now);
    const late = quickest === Infinity ? 0 : quickest - this.#usual;
    if (late > FULL_MS || lost > packets * HEAVY_LOSS) this.#narrow((bytes * 8000) / elapsed, now);
    else if (late < FREE_MS && this.limit < Infinity) this.#widen(seconds, now);
  }

  #compare(quickest: number, now: number): void {
    const usual = this.#quickest;
    if (now - usual.since > FAR_AWAY_MS) {
      this.#quickest = { now: quickest, before: usual.now, since: now };
    } else usual.now = Math.min(usual.now, quickest);
  }

  get #usual(): number {
    return Math.min(this.#quickest.now, this.#quickest.before);
  }

  #answer(sentAt: number, pageTime: number | undefined): void {
    const question = this.#question;
    question.number = -1;
    this.#heard.bytes += question.bytes;
    // What got lost, or was sent twice, is no answer.
    const isWider = pageTime !== undefined && sentAt > 0 && pageTime - sentAt - this.#usual < WIDER_MS;
    if (!isWider || this.limit === Infinity) return;
    this.limit *= 2;
    this.#full.rate = this.limit;
    question.widerAt = sentAt;
    question.next = sentAt + ASKED_FURTHER_MS;
    if (this.limit < MOST) return;
    [this.limit, this.#patience, question.every] = [Infinity, PATIENCE_MS, ASKED_EVERY_MS];
  }

  #narrow(rate: number, now: number): void {
    const question = this.#question;
    const wasTried = this.limit < Infinity && this.limit > this.#full.rate * IN_PEACE;
    if (wasTried) this.#patience = Math.min(this.#patience * 2, LONGEST_PATIENCE_MS);
    const wasWrong = now - question.widerAt < PROVEN_MS;
    if (wasWrong) question.every = Math.min(question.every * 2, LONGEST_PATIENCE_MS);
    question.next = now + question.every;
    this.#full = { rate, at: now };
    this.limit = Math.max(LEAST, Math.min(this.limit, rate * IN_PEACE));
  }

  #widen(seconds: number, now: number): void {
    const { rate, at } = this.#full;
    if (now - at < this.#patience) return;
    this.limit = Math.max(this.limit, Math.min(rate * TRIED, this.limit * MORE_EACH_SECOND ** seconds));
  }
}
