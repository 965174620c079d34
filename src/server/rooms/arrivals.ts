/**
 * When each packet of a page came. Told to the page, it finds out by itself how much its line takes, and sends no
 * more: packets that come later and later wait in a full line.
 */
import { writeArrivals } from './packets.ts';

/** A second of the sharpest share. Further ahead a page that is sound doesn't jump. */
const MOST_PACKETS = 3000;

export class Arrivals {
  /** The first packet that hasn't been told of, by the line's own count; none before the first one. */
  #next: number | undefined;
  /** From that one on; nothing for those that haven't come. */
  #times: (number | undefined)[] = [];
  #reports = 0;

  note(sequence: number, now: number): void {
    const ahead = (sequence - (this.#next ??= sequence)) & 0xffff;
    // What comes after it was told to be missing changes nothing any more.
    if (ahead >= 0x8000) return;
    if (ahead < MOST_PACKETS) this.#times[ahead] = now;
    else [this.#next, this.#times] = [sequence, [now]];
  }

  /** What to tell now, if anything has come. */
  report(own: number, ssrc: number): Buffer | undefined {
    const { length } = this.#times;
    if (!length) return undefined;
    const report = writeArrivals(own, ssrc, this.#reports++, this.#next!, this.#times);
    this.#next = (this.#next! + length) & 0xffff;
    this.#times = [];
    return report;
  }
}
