/**
 * For a receiver whose way is too narrow for even the smallest size: single pictures, whole, and sent no faster than
 * the way takes them. A stream that loses packets would stand still there, and tear the voices beside it.
 */
import type { RtpHeader } from './packets.ts';

export interface Piece {
  header: RtpHeader;
  payload: Buffer;
  index: number;
}

/** Each asks the sender for a picture that needs none before it, which is a large one. */
const BETWEEN_MS = 2000;
const GATHERED_WITHIN_MS = 1000;

export class Slides {
  /** Bytes a millisecond: what the way takes. */
  rate = 1;
  #pieces: Piece[] = [];
  #since = -Infinity;
  #waiting: Buffer[] = [];
  #sentUntil = 0;

  isReady(now: number): boolean {
    return !this.#waiting.length && now - this.#since > BETWEEN_MS;
  }

  /** Gives a picture when all of it has come. */
  gather(piece: Piece, isStart: boolean, now: number): Piece[] | undefined {
    if (isStart && this.isReady(now)) {
      this.#pieces = [];
      this.#since = now;
    } else if (piece.header.timestamp !== this.#pieces[0]?.header.timestamp) {
      if (this.#pieces.length && now - this.#since > GATHERED_WITHIN_MS) this.#pieces = [];
      return undefined;
    }
    this.#pieces.push(piece);
    const pieces = this.#pieces.toSorted((a, b) => a.index - b.index);
    const last = pieces.at(-1)!;
    if (!last.header.marker || last.index - pieces[0]!.index >= pieces.length) return undefined;
    this.#pieces = [];
    return pieces;
  }

  /** How long a picture is on its way. */
  duration(picture: readonly Piece[]): number {
    return picture.reduce((sum, { payload }) => sum + payload.length, 0) / this.rate;
  }

  add(packet: Buffer): void {
    this.#waiting.push(packet);
  }

  /** What may leave by now. */
  take(now: number): Buffer[] {
    this.#sentUntil = Math.max(this.#sentUntil, now - 100);
    let count = 0;
    for (; count < this.#waiting.length && this.#sentUntil < now; count++) {
      this.#sentUntil += this.#waiting[count]!.length / this.rate;
    }
    return this.#waiting.splice(0, count);
  }
}
