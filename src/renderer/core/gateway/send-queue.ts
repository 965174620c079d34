import type { ClientFrames } from '../../../domain/frames.ts';

type FrameType = keyof ClientFrames;

/** Of use only at the moment they are sent. */
const NEVER_QUEUED_FRAMES: readonly FrameType[] = ['typing', 'ping'];
/** Each replaces the one before it. */
const LATEST_ONLY_FRAMES: readonly FrameType[] = ['voice_state', 'idle', 'activity', 'listening'];
const OFFLINE_QUEUE_MAX = 100;

/** The frames that wait for the connection. */
export class SendQueue {
  #frames: { type: FrameType; text: string }[] = [];

  add(type: FrameType, text: string): void {
    if (NEVER_QUEUED_FRAMES.includes(type)) return;
    if (LATEST_ONLY_FRAMES.includes(type)) this.#frames = this.#frames.filter((frame) => frame.type !== type);
    this.#frames.push({ type, text });
    this.#frames = this.#frames.slice(-OFFLINE_QUEUE_MAX);
  }

  take(): string[] {
    return this.#frames.splice(0).map((frame) => frame.text);
  }

  clear(): void {
    this.#frames = [];
  }
}
