/**
 * What page, bridge and noise worker tell each other. Blocks of sound travel between bridge and worker over a
 * channel of their own, the link; each block belongs to whoever holds its buffer.
 */

/** Samples in a block: what the audio thread hands over at a time. */
export const BLOCK = 128;

export interface BridgeOptions {
  /** Blocks in flight and waiting, together. */
  capacity: number;
  /** Blocks that must wait before the first is played. */
  prefill: number;
  /** It grows up to this when blocks come too late. */
  maxPrefill: number;
  /** So many blocks without an answer: the worker hangs. */
  stallLimit: number;
  /** Blocks within which running dry at the largest prefill counts as one trouble. */
  strikeWindow: number;
  /** After so many calm blocks the prefill shrinks by one. */
  shrinkAfter: number;
}

export type PageToBridge = { link: MessagePort } | { active: boolean } | { fault: string };

export type BridgeToPage =
  | { type: 'fault'; reason: string; pending: number }
  | { type: 'underrun'; prefill: number };

export type PageToWorker =
  | { type: 'init'; options: object; link: MessagePort }
  | { type: 'level'; value: number };

export type WorkerToPage = { type: 'ready' } | { type: 'fault'; reason: string };

/** Every reset begins a new epoch: what belongs to an older one is dropped by both sides. */
export interface BlockMessage {
  type: 'frame';
  epoch: number;
  buffer: Float32Array<ArrayBuffer>;
}

export type BridgeToWorker = BlockMessage | { type: 'reset'; epoch: number; active: boolean };

export type WorkerToBridge = BlockMessage | { type: 'fault'; epoch: number; reason: string };
