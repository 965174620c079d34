/** The stroke that I am drawing now, and its way to the server. */
import { CIZ_CHUNK_POINTS, CIZ_ERASER, type Stroke, strokePointCount } from '../../../../domain/games/ciz.ts';
import type { Act } from '../../kit/index.ts';
import type { CizTool } from './ciz-tool.ts';

const CIZ_SEND_MS = 120;

export class LivePen {
  stroke: Stroke = [];
  /** A second finger on the board draws nothing. */
  #pointer: number | null = null;
  /** So many numbers of the stroke are on their way. */
  #sent = 0;
  /** So many points are left to draw. */
  #budget = 0;
  #act: Act = () => {};
  #timer: ReturnType<typeof setInterval> | undefined;

  get isDown(): boolean {
    return this.#pointer !== null;
  }

  isHeldBy(pointer: number): boolean {
    return this.#pointer === pointer;
  }

  begin(pointer: number, tool: CizTool, point: readonly [number, number], budget: number, act: Act): void {
    this.#pointer = pointer;
    this.stroke = [tool.eraser ? CIZ_ERASER : tool.color, tool.size, ...point];
    this.#sent = 0;
    this.#budget = budget;
    this.#act = act;
    this.#timer = setInterval(() => this.#send(), CIZ_SEND_MS);
  }

  /** False when the point is too near to the last one, or the ink has run out. */
  moveTo([x, y]: readonly [number, number], { w, h }: { w: number; h: number }): boolean {
    const { stroke } = this;
    if (strokePointCount(stroke) >= this.#budget) return false;
    const [lastX, lastY] = stroke.slice(-2) as [number, number];
    const distance = Math.hypot(((x - lastX) * w) / 1000, ((y - lastY) * h) / 1000);
    if (distance < 2.5 + 1.25 * stroke[1]!) return false;
    stroke.push(x, y);
    return true;
  }

  /** Sends the rest. Returns the whole stroke. */
  end(): Stroke {
    this.#send();
    const { stroke } = this;
    this.drop();
    return stroke;
  }

  drop(): void {
    clearInterval(this.#timer);
    this.#pointer = null;
    this.stroke = [];
  }

  #send(): void {
    const [c, w, ...numbers] = this.stroke;
    while (this.#sent < numbers.length) {
      const p = numbers.slice(this.#sent, this.#sent + 2 * CIZ_CHUNK_POINTS);
      this.#act(this.#sent ? { op: 'pts', p } : { op: 'stroke', c, w, p });
      this.#sent += p.length;
    }
  }
}
